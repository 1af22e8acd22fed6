/*
 * Fills the two burst pools that flap areas share, with a count of three for each effect.
 */
#include "world/FlapArea.h"

namespace Talvo {

FIELDS(FlapArea);

void FlapArea::InitPool(SceneObject* parent, const ParticleSystem* redBurst, const ParticleSystem* yellowBurst) {
  constexpr int Count = 3;
  if (redBurst) ms_RedBursts.InitializePool(*redBurst, Count, parent, true);
  if (yellowBurst) ms_YellowBursts.InitializePool(*yellowBurst, Count, parent, true);
}

}  // namespace Talvo
