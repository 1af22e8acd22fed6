/*
 * Fills the three splash pools, with a count of four for each effect, and lists the fields of
 * WaterArea and its WaterEffect. The pools are static, so one call serves every area.
 */
#include "world/WaterArea.h"

namespace Talvo {

FIELDS(WaterArea::WaterEffect, Type, Orientate, VerticalOffstet, ScaleMultiplier);
FIELDS(WaterArea, DiveableArea, m_MaterialBehaviour);

void WaterArea::InitPool(SceneObject* parent, const ParticleSystem* smallSplash, const Animator* largeSplash,
                         const WaterSplashDownComponent* largeSplashDown) {
  constexpr int Count = 4;
  if (smallSplash) ms_WaterSmallSplashes.InitializePool(*smallSplash, Count, parent, false);
  if (largeSplash) ms_WaterLargeSplashes.InitializePool(*largeSplash, Count, parent, false);
  if (largeSplashDown) ms_WaterLargeSplashesDown.InitializePool(*largeSplashDown, Count, parent, false);
}

}  // namespace Talvo
