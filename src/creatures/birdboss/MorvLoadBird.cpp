/*
 * Swaps the boss's animator controller for a fully animated one, loaded in the background, and
 * later gives the old one back. The stage only moves forward, so one volume does this once, and
 * frames are used only while a load runs.
 */
#include "creatures/birdboss/MorvLoadBird.h"

#include "core/Utils.h"
#include "creatures/birdboss/BirdBossComponent.h"
#include "platform/physics/Collider.h"

namespace Talvo {

FIELDS(MorvLoadBird);

static Animator* BirdAnimator() {
  BirdBossComponent* bird = BirdBossComponent::Instance();
  return bird ? bird->animationController.Get() : nullptr;
}

void MorvLoadBird::OnTriggerEnter(Collider& other) {
  if (m_Stage != Stage::Waiting || !Utils::IsPlayer(other.Object()) || !BirdAnimator()) return;
  m_Stage = Stage::Loading;
  m_Operation = LoadAssetAsync<AnimatorController>(
      "resources/Objects/Characters/Bosses/Bird/Animations/BirdBossFullOverride.json");
  SetEnabled(true);
}

void MorvLoadBird::OnUpdate() {
  if (!m_Operation || !m_Operation->IsDone()) return;
  // Moving the operation out empties the member, so the result is taken once.
  auto operation = std::move(m_Operation);
  SetEnabled(false);
  m_Stage = Stage::Unloaded;   // also when it cannot be read
  auto fullAnimator = std::any_cast<std::shared_ptr<AnimatorController>>(operation->Take());
  Animator* bird = BirdAnimator();
  if (!bird) return;
  // Kept for OnTriggerExit, which hands it back.
  emptyAnimator = bird->Controller();
  bird->SetController(std::move(fullAnimator));
  m_Stage = Stage::Loaded;
}

// Leaving sideways or downwards keeps the full set and the stage, so a later exit upwards can
// still restore it.
void MorvLoadBird::OnTriggerExit(Collider& other) {
  if (m_Stage != Stage::Loaded || !Utils::IsPlayer(other.Object()) || Utils::MainCharacterPosition.y <= Position().y)
    return;
  if (Animator* bird = BirdAnimator()) bird->SetController(std::move(emptyAnimator));
  m_Stage = Stage::Unloaded;
}

}  // namespace Talvo
