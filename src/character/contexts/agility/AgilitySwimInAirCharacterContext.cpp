#include "character/contexts/agility/AgilitySwimInAirCharacterContext.h"

namespace Talvo {

FIELDS(AgilitySwimmingInAirSettings, Gravity, Speed, HorizontalAcceleration, NoInputHorizontalAcceleration,
       OppositeInputHorizontalAcceleration, TerminalVelocity, ExternalVelocity, HorizontalMinInputToMove,
       SpriteRotation);

}  // namespace Talvo
