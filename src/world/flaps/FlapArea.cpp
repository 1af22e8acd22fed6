#include "world/flaps/FlapArea.h"

#include "character/EnvironmentInteraction.h"
#include "core/MainManager.h"
#include "save/PlayerProgressionManager.h"

namespace Talvo {

FIELDS(FlapArea);

void FlapArea::InitPool(SceneObject* parent, const ParticleSystem* redBurst, const ParticleSystem* yellowBurst) {
  constexpr int Count = 3;
  if (redBurst) ms_RedBursts.InitializePool(*redBurst, Count, parent, true);
  if (yellowBurst) ms_YellowBursts.InitializePool(*yellowBurst, Count, parent, true);
}

ParticleSystem* FlapArea::GetBurst(bool isRed) { return (isRed ? ms_RedBursts : ms_YellowBursts).GetElement(); }

void FlapArea::OnEnterTrigger(SceneObject& object) {
  PlayerProgressionManager* progression = MainManager::PlayerProgression();
  if (!progression || !progression->IsPowerUnlocked(PlayerProgressionManager::CharacterPower::Lightness)) return;
  if (EnvironmentInteraction* girl = object.GetInParents<EnvironmentInteraction>()) girl->EnterLightnessFlap(*this);
}

void FlapArea::OnExitTrigger(SceneObject& object) {
  if (EnvironmentInteraction* girl = object.GetInParents<EnvironmentInteraction>()) girl->LeaveLightnessFlap(*this);
}

}  // namespace Talvo
