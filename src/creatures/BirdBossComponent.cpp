#include "creatures/BirdBossComponent.h"

namespace Talvo {

FIELDS(BirdBossComponent);

float BirdBossComponent::GetCurrentSituationScreamTime() { return 0; }   // it does not attack yet

}  // namespace Talvo
