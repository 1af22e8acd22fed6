#include "character/contexts/dive/DiveSwimChaseCharacterContext.h"

namespace Talvo {

FIELDS(DiveChaseSettings, BoostMaxSpeed, BoostCooldown, SpriteRotation);

}  // namespace Talvo
