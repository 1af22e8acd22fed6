#include "character/contexts/heavy/HeavyInAirCharacterContext.h"

namespace Talvo {

FIELDS(HeavyInAirSettings, Gravity, Speed, TerminalVelocity, SpriteRotation);

}  // namespace Talvo
