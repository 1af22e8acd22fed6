#include "world/water/WaterSplashDownComponent.h"

namespace Talvo {

FIELDS(WaterSplashDownComponent);

}  // namespace Talvo
