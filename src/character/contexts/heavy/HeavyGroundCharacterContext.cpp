#include "character/contexts/heavy/HeavyGroundCharacterContext.h"

namespace Talvo {

FIELDS(HeavyGroundSettings, Gravity, Speed, Acceleration, HorizontalMinInputToMove, TimeToAllowJump, NoInputTime,
       ShakeRadius, ShakeLayer, ShakeForce, SpriteRotation);

}  // namespace Talvo
