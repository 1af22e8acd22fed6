/*
 * Connects flap areas with the girl and plays the effects they share. The trigger handlers tell
 * her EnvironmentInteraction which area she enters or leaves, and a subclass calls PlayBurst and
 * PlayTrace from its flap, with IsRed choosing the colour of both. The burst pools are static, so
 * InitPool fills them for all areas together and has to run before bursts can be seen.
 */
#include "world/flaps/FlapArea.h"

#include "character/CharacterComponent.h"
#include "character/EnvironmentInteraction.h"
#include "character/effects/CharacterParticles.h"
#include "core/boot/MainManager.h"
#include "save/progress/PlayerProgressionManager.h"

namespace Talvo {

FIELDS(FlapArea);

void FlapArea::InitPool(SceneObject* parent, const ParticleSystem* redBurst, const ParticleSystem* yellowBurst) {
  constexpr int Count = 3;
  if (redBurst) ms_RedBursts.InitializePool(*redBurst, Count, parent, true);
  if (yellowBurst) ms_YellowBursts.InitializePool(*yellowBurst, Count, parent, true);
}

ParticleSystem* FlapArea::GetBurst(bool isRed) { return (isRed ? ms_RedBursts : ms_YellowBursts).GetElement(); }

void FlapArea::PlayBurst(const Vector3& position) const {
  ParticleSystem* burst = GetBurst(IsRed());
  if (!burst) return;
  burst->Object().SetPosition(position);
  burst->Play();
}

void FlapArea::PlayTrace() const {
  CharacterComponent* girl = MainManager::MainCharacter();
  if (girl && girl->Particles()) girl->Particles()->PlayFlapFX(IsRed());
}

// No progression manager counts as locked.
bool FlapArea::IsPowerUnlocked() {
  PlayerProgressionManager* progression = MainManager::PlayerProgression();
  return progression && progression->IsPowerUnlocked(CharacterPower::Lightness);
}

void FlapArea::OnEnterTrigger(SceneObject& object) {
  if (!IsPowerUnlocked()) return;
  if (EnvironmentInteraction* girl = object.GetInParents<EnvironmentInteraction>()) girl->EnterLightnessFlap(*this);
}

// Unlike entering, leaving doesn't ask for the power, so an area can't stay registered because of
// it.
void FlapArea::OnExitTrigger(SceneObject& object) {
  if (EnvironmentInteraction* girl = object.GetInParents<EnvironmentInteraction>()) girl->LeaveLightnessFlap(*this);
}

}  // namespace Talvo
