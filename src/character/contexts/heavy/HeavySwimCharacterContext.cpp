#include "character/contexts/heavy/HeavySwimCharacterContext.h"

namespace Talvo {

FIELDS(HeavySwimSettings, DownMinGravity, DownMaxGravity, UpGravity, TimeToReachMaxDownGravity, Speed,
       HorizontalAcceleration, NoInputHorizontalAcceleration, TerminalUpVelocity, EnterWaterDeceleration,
       DistanceToWaterLineToFloat, SpriteRotation);

}  // namespace Talvo
