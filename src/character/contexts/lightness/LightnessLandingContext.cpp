#include "character/contexts/lightness/LightnessLandingContext.h"

namespace Talvo {

FIELDS(LightnessLandingSettings, Gravity, TerminalVelocity, JumpHeight, NeededAirTime, SpriteRotation);

}  // namespace Talvo
