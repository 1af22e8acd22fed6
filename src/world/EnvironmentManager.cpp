#include "world/EnvironmentManager.h"

namespace Talvo {

FIELDS(EnvironmentManager);

}  // namespace Talvo
