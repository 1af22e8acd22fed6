#include "world/fireflies/FireflyPickUpTrigger.h"

namespace Talvo {

FIELDS(FireflyPickUpTrigger);

}  // namespace Talvo
