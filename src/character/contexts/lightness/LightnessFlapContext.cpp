#include "character/contexts/lightness/LightnessFlapContext.h"

namespace Talvo {

FIELDS(LightnessFlapSettings, Gravity, Speed, HorizontalAcceleration, NoInputHorizontalAcceleration,
       OppositeInputHorizontalAcceleration, TerminalVelocity, FlagAgainDrag, FlapAgainPrepareTimeScale, TimeToFlapAgain,
       VerticalVelocityToSwitchToGlide, VerticalVelocityToPlayFlipAnimation, HorizontalMinInputToMove,
       PrepareSpriteRotation, FlapSpriteRotation);

}  // namespace Talvo
