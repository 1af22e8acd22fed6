#include "world/FireflyBoid.h"

namespace Talvo {

FIELDS(FireflyBoid);

}  // namespace Talvo
