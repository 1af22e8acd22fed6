#include "character/contexts/sad/SadGroundCharacterContext.h"

namespace Talvo {

FIELDS(SadGroundSettings, Gravity, Speed, Acceleration, HorizontalMinInputToMove, NoInputTime, MinFellTime,
       SpriteRotation);

}  // namespace Talvo
