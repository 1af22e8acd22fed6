#include "world/water/WaterArea.h"

#include "character/CharacterComponent.h"
#include "character/CharacterParticles.h"
#include "core/MainManager.h"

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

int WaterArea::GetAnimationId(SplashType splashType) {
  static const int Ids[] = {NameHash("EnterWater"), NameHash("ExitWater"), NameHash("HeadOut")};
  const auto index = static_cast<std::size_t>(splashType);
  return index < std::size(Ids) ? Ids[index] : 0;
}

const WaterArea::WaterEffect* WaterArea::GetWaterEffect(SplashType splashType) {
  CharacterComponent* girl = MainManager::MainCharacter();
  CharacterParticles* particles = girl ? girl->Particles() : nullptr;
  return particles ? particles->GetWaterEffect(splashType) : nullptr;
}

}  // namespace Talvo
