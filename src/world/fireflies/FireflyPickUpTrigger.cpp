/*
 * Runs one collectible firefly from waiting to gone. While m_Collected is false, updates throw
 * particles and now and then a hint wave; the player's touch hands the pick-up to her
 * FirefliesController, hides the sprites and sets the flag. Updates after that wait for the
 * pick-up effects to end before switching the object off. SetCollected and OnStart go through
 * ShowState instead, which switches a collected firefly off at once, without effects.
 */
#include "world/fireflies/FireflyPickUpTrigger.h"

#include "audio/AudioManager.h"
#include "character/CharacterComponent.h"
#include "core/boot/MainManager.h"
#include "core/scenes/ChapterManager.h"
#include "core/time/PerFrame.h"
#include "input/CustomInputManager.h"
#include "platform/math/Random.h"
#include "platform/physics/Collider.h"
#include "presentation/effects/DissolveEffect.h"
#include "presentation/particles/SimpleParticleSystem.h"
#include "world/fireflies/FirefliesController.h"

namespace Talvo {

FIELDS(FireflyPickUpTrigger, m_SaveGameOnPickUp, m_SafeSave, m_MagicWaveAnimator, m_PickupMagicWaveAnimator, m_Visual,
       m_SolidWave, m_MinParticlesElapsedTime, m_ParticlesElapsedTimeDeviation, m_Particles, m_PickUpWave,
       m_HintsObject, m_CollectSound, ProbabilityToHintWave, TimeBetweenHintWaves);

void FireflyPickUpTrigger::SetCollected(bool collected) {
  m_Collected = collected;
  ShowState();
}

void FireflyPickUpTrigger::OnStart() {
  m_HintWaveTimer.Start(TimeBetweenHintWaves);
  if (m_MagicWaveAnimator) m_InitialMagicWaveScale = m_MagicWaveAnimator->Object().LocalScale();
  const ChapterManager* chapters = MainManager::ChapterManager();
  // The chapter can add to a saved true but not clear it, because the results are or-ed.
  m_Collected |= chapters && chapters->BeginsWithFirefly(ComponentID);
  ShowState();
}

void FireflyPickUpTrigger::ShowState() {
  if (!m_Collected) {
    m_ParticlesTimer.Start(m_MinParticlesElapsedTime);
    ShowFirefly(true);
  }
  Object().SetActive(!m_Collected);
}
void FireflyPickUpTrigger::ShowFirefly(bool visible) {
  for (SpriteRenderer* sprite : {m_Visual.Get(), m_SolidWave.Get()})
    if (sprite) sprite->SetEnabled(visible);
}

void FireflyPickUpTrigger::OnUpdate() {
  if (m_MagicWaveAnimator) m_MagicWaveAnimator->OnUpdate();
  // After the pick-up the object stays active until both effects are done; an effect that isn't
  // set counts as done.
  if (!m_Collected) {
    UpdateParticles();
    UpdateHintWave();
  } else if ((!m_PickUpWave || m_PickUpWave->IsFinished()) &&
             (!m_PickupMagicWaveAnimator || m_PickupMagicWaveAnimator->CurrentState().IsName("LuciernagasGlowEnd"))) {
    Object().SetActive(false);
  }
}

void FireflyPickUpTrigger::UpdateParticles() {
  if (!m_ParticlesTimer.IsElapsed()) return;
  Random& random = Random::Shared();
  const Vector3 direction = Normalize(Vector3(random.Range(-0.5f, 0.5f), random.Range(-0.5f, 0.5f)));
  if (m_Particles && m_Visual) m_Particles->ThrowParticle(m_Visual->Position(), direction);
  // With the defaults the next particle comes after 1 ± 0.15 seconds, so between 0.85 and 1.15.
  m_ParticlesTimer.Start(m_MinParticlesElapsedTime + random.Range(-0.5f, 0.5f) * m_ParticlesElapsedTimeDeviation);
}

void FireflyPickUpTrigger::UpdateHintWave() {
  if (!m_HintWaveTimer.IsElapsed() || !PerFrame::Happens(ProbabilityToHintWave)) return;
  if (m_MagicWaveAnimator) {
    // Scaled from the size stored in OnStart, so repeated waves don't shrink it further.
    m_MagicWaveAnimator->Object().SetLocalScale(m_InitialMagicWaveScale * 0.5f);
    m_MagicWaveAnimator->PlayAnimation(0);
  }
  m_HintWaveTimer.Start(TimeBetweenHintWaves);
}

void FireflyPickUpTrigger::OnTriggerEnter(Collider& other) {
  CharacterComponent* girl = MainManager::MainCharacter();
  // The object outlives the pick-up while the effects play, so m_Collected keeps a second touch
  // from counting again.
  if (m_Collected || !Utils::IsPlayer(other.Object()) || !girl || !girl->Fireflies()) return;
  AudioManager::Post(m_CollectSound);
  girl->Fireflies()->PickUpFirefly(Position(), true, m_SaveGameOnPickUp, m_SafeSave);
  if (m_HintsObject) m_HintsObject->SetActive(false);
  if (m_PickupMagicWaveAnimator) m_PickupMagicWaveAnimator->Play("LuciernagaObtained");
  if (CustomInputManager* input = MainManager::InputManager()) input->StopRumble();
  if (m_PickUpWave) {
    m_PickUpWave->Object().SetActive(true);
    m_PickUpWave->Play();
  }
  ShowFirefly(false);
  m_Collected = true;
}

}  // namespace Talvo
