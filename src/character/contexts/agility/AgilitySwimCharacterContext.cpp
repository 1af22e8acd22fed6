#include "character/contexts/agility/AgilitySwimCharacterContext.h"

namespace Talvo {

FIELDS(AgilitySwimmingSettings, Gravity, SwimUpSpeed, FloatingSpeed, SwimUpHorizontalAcceleration,
       FloatingHorizontalAcceleration, NoInputHorizontalAcceleration, TerminalUpVelocity, EnterMinWaterDeceleration,
       EnterMaxWaterDeceleration, DistanceToWaterLineToFloat, DistanceToWaterLineToAllowJump, WaterLineJumpHeight,
       BeforeWaterLineJumpHeight, MinimumTimeToAllowJump, JumpGravity, HorizontalMinInputToMove, SpriteRotation);

}  // namespace Talvo
