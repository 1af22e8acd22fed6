#include "world/FireflyPickUpTrigger.h"

namespace Talvo {

FIELDS(FireflyPickUpTrigger);

}  // namespace Talvo
