#include "character/contexts/dive/DiveSwimInAirCharacterContext.h"

namespace Talvo {

FIELDS(DiveInAirSettings, Gravity, NoJumpPressedGravity, Speed, HorizontalAcceleration, NoInputHorizontalAcceleration,
       OppositeInputHorizontalAcceleration, TerminalVelocity, MinWaterExitSpeed, ReenterLastWaterTime, ExternalVelocity,
       HorizontalMinInputToMove, SpriteRotation, TrToAirSpriteRotation);

}  // namespace Talvo
