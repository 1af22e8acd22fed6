#include "character/SingManager.h"

namespace Talvo {

FIELDS(SingManager);

}  // namespace Talvo
