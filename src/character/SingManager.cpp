/*
 * Lists the wave settings' fields for FIELDS; SingManager has none.
 */
#include "character/SingManager.h"

namespace Talvo {

FIELDS(SingActionSettings, RadiusCurve, TimeToReachRadius, Radius, TimeToDisappear, DisappearRadiusCurve, SingLayer);
FIELDS(SingManager);

}  // namespace Talvo
