#include "world/BaseColorNotifier.h"

namespace Talvo {

FIELDS(BaseColorNotifier);

}  // namespace Talvo
