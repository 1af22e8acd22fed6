#include "character/contexts/agility/AgilityGroundWindCharacterContext.h"

namespace Talvo {

FIELDS(AgilityGroundWindSettings, Gravity, WalkSpeed, MoveForwardDuration, TerminalVelocity, HorizontalInputToMove,
       DownSlowdownFactor, InterruptAnimation, ExitGravity, ExitJump, ExitHorizontalDrag, StumbleSpriteRotation,
       ExternalVelocity);

}  // namespace Talvo
