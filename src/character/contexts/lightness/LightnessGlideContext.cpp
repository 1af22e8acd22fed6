#include "character/contexts/lightness/LightnessGlideContext.h"

namespace Talvo {

FIELDS(LightnessGlideSettings, Gravity, Speed, HorizontalAcceleration, NoInputHorizontalAcceleration,
       OppositeInputHorizontalAcceleration, TerminalVelocity, SpeedTowardsTerminalVelocity, WindGravity,
       WindNoInputHorizontalAcceleration, JumpHeight, MinJumpHeightPercentage, AllowedDoubleJumps,
       ProbabilityOfLoopVariation, HorizontalMinInputToMove, ExternalVelocity, SpriteRotation);

}  // namespace Talvo
