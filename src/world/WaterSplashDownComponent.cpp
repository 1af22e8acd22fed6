/*
 * Gives WaterSplashDownComponent a FIELDS list that names no fields.
 */
#include "world/WaterSplashDownComponent.h"

namespace Talvo {

FIELDS(WaterSplashDownComponent);

}  // namespace Talvo
