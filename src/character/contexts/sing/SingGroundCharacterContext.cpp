#include "character/contexts/sing/SingGroundCharacterContext.h"

namespace Talvo {

FIELDS(SingGroundSettings, Gravity, SlowDownFactor, GoToInAirTime, SingSettings, TapSingSettings, SpriteRotation);
FIELDS(SingInAirContextSettings, Gravity, TerminalVelocity, TimeWithoutGravityOnStartSinging, SingSettings,
       SpriteRotation);

}  // namespace Talvo
