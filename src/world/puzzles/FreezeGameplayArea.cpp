/*
 * Runs a cycle of warnings, a freeze and a cooldown, and looks after the frozen copy that a freeze
 * may leave. OnUpdate hands each frame to the warnings or the cooldown; the last interval of the
 * warnings settles whether she is caught, and TriggerFreeze then clears the old copy and may leave
 * a new one. A copy that may not stay has a timer of its own, which both phases check. Subclasses
 * see the newest copy and the one before it, so the order in which these are overwritten matters.
 */
#include "world/puzzles/FreezeGameplayArea.h"

#include "audio/AudioManager.h"
#include "audio/SoundIds.h"
#include "character/CharacterComponent.h"
#include "character/Girl.h"
#include "character/MainCharacterContextFSM.h"
#include "character/controller/CharacterController2D.h"
#include "core/boot/MainManager.h"
#include "core/time/Easing.h"
#include "input/CustomInputManager.h"

namespace Talvo {

FIELDS(FreezeGameplayArea, m_FrozenSprite, m_RegularColliderObject, m_HeavyColliderObject, m_ForegroundSprite,
       m_ForegroundFreezeValue, m_ForegroundUnfreezeValue, m_BreakFrozenParticles, m_FrozenParticles,
       m_FrozenAirParticles, m_FreezeProgressiveParticles, m_BreakFrozenParticlesOffset, m_FrozenParticlesOffset,
       m_NonValidFreezeFadeTime, m_TimeBetweenWarnings, m_NumWarnings, m_CooldownAfterFreeze, m_FirstWarningAudioEvent,
       m_ExitCopyAudioEvent, m_FailedCopyAudioEvent);

namespace {

constexpr float SpeedOfFullTilt = 3;          // at which the pieces of a copy fly off at the full angle
constexpr float FullTilt = 45;                // degrees

void Shake(int level, float seconds) {
  if (CustomInputManager* input = MainManager::InputManager()) input->StartRumble(level, seconds, RumblePriority::High);
}

void PlayAt(ParticleSystem* particles, const Vector3& position, const Quaternion& rotation = {}) {
  if (!particles) return;
  particles->Object().SetPosition(position);
  particles->Object().SetRotation(rotation);
  particles->Play();
}

}  // namespace

// --- the storm ---------------------------------------------------------------------------------------------------

void FreezeGameplayArea::OnStart() {
  if (m_FrozenSprite) m_FrozenSprite->Object().SetActive(false);
  // Only the size is kept, for ActivateCollider writes x anew with the sign of the sprite.
  if (m_RegularColliderObject) m_RegularScaleX = std::abs(m_RegularColliderObject->LocalScale().x);
  if (m_HeavyColliderObject) m_HeavyScaleX = std::abs(m_HeavyColliderObject->LocalScale().x);
  DisableColliders();
}

void FreezeGameplayArea::OnUpdate() {
  switch (m_CurrentState) {
    case CurrentState::None:
      m_Timer.Start(m_TimeBetweenWarnings);
      m_CurrentState = CurrentState::Warnings;
      return;
    case CurrentState::Warnings: return UpdateWarnings();
    case CurrentState::Cooldown: return UpdateCooldown();
  }
}

void FreezeGameplayArea::UpdateWarnings() {
  const float progress = m_Timer.GetProgressRatio();
  // With 2 warnings there are 3 intervals: the air starts at speed 1, has 1 - 1.5 / 3 = 0.5 in the
  // middle of the second, and comes to rest when the freeze is due.
  if (m_FrozenAirParticles)
    m_FrozenAirParticles->simulationSpeed =
        1 - (progress + static_cast<float>(m_CurrentWarning)) / static_cast<float>(m_NumWarnings + 1);
  if (m_CurrentWarning == m_NumWarnings) {
    // Asked once, in the first frame of the last interval. Entering or leaving after that changes
    // nothing for this storm.
    if (!std::exchange(m_StormStarted, true)) m_FreezePlayer = m_InsideTrigger;
    if (m_FreezePlayer) ShowFrost(m_ForegroundFreezeValue.Evaluate(progress), true);
  }
  if (m_Timer.IsElapsed()) {
    // Her own frost goes before the copy is made, while the foreground keeps its last value for
    // the cooldown to fade.
    if (m_FreezePlayer) ShowFrost(m_ForegroundFreezeValue.Evaluate(1), false);
    // With 2 warnings the count goes to 1, to 2 and then to 3, which freezes.
    if (++m_CurrentWarning > m_NumWarnings) {
      TriggerFreeze();
    } else {
      if (m_CurrentWarning == m_NumWarnings - 1 && m_FreezeProgressiveParticles) m_FreezeProgressiveParticles->Play();
      TriggerWarning();
    }
  }
  UpdateNonValidFrozenSprite();
}

void FreezeGameplayArea::TriggerWarning() {
  // Sound and rumble come with the first warning alone, and only if she is inside.
  if (m_InsideTrigger && m_CurrentWarning == 1) {
    AudioManager::Post(m_FirstWarningAudioEvent, &Object());
    Shake(2, 3);
  }
  m_Timer.Start(m_TimeBetweenWarnings);
}

void FreezeGameplayArea::UpdateCooldown() {
  const float progress = m_Timer.GetProgressRatio();
  if (m_FreezePlayer) ShowFrost(m_ForegroundUnfreezeValue.Evaluate(progress), false);
  // The air rests for the first half and then speeds up again: at a progress of 0.75 it has half
  // its speed.
  if (progress > 0.5f && m_FrozenAirParticles)
    m_FrozenAirParticles->simulationSpeed = Utils::Easing::EaseInOutQuad((progress - 0.5f) * 2);
  UpdateNonValidFrozenSprite();
  if (!m_Timer.IsElapsed()) return;
  m_Timer.Start(m_TimeBetweenWarnings);
  m_CurrentState = CurrentState::Warnings;
  // Without this the next storm would not ask again whether she is there.
  m_FreezePlayer = m_StormStarted = false;
}

void FreezeGameplayArea::ShowFrost(float value, bool onHer) {
  static const int FrozenValueId = PropertyId("_FrozenValue"), InstanceAlphaId = PropertyId("_InstanceAlpha");
  if (m_ForegroundSprite) m_ForegroundSprite->GetMaterial().SetFloat(InstanceAlphaId, value);
  CharacterComponent* girl = MainManager::MainCharacter();
  if (girl && girl->Sprite()) girl->Sprite()->GetMaterial().SetFloat(FrozenValueId, onHer ? value : 0);
}

void FreezeGameplayArea::OnTriggerExit(Collider&) {
  m_InsideTrigger = false;
  if (CustomInputManager* input = MainManager::InputManager()) input->StopRumble();
  StopIceSound();
}

void FreezeGameplayArea::OnDisable() {        // or she would stay white
  if (!m_FreezePlayer) return;
  ShowFrost(0, false);
  if (CustomInputManager* input = MainManager::InputManager()) input->StopRumble();
}

void FreezeGameplayArea::StopIceSound() {
  AudioManager::Post(SoundIds::EVENTS::STOP_SFX_CAVE_TALVO_COPY_ICE, &Object());
}

// --- the copy ----------------------------------------------------------------------------------------------------

FreezeGameplayArea::FrozenCopy FreezeGameplayArea::LastCopy() const {
  // The position is read from the sprite itself, so it is that of the new copy as soon as
  // LeaveCopy has moved it.
  return {m_FrozenSprite ? m_FrozenSprite->Position() : Vector3(), m_LastFreezeWasValid, m_LastFreezeIsHeavy};
}

bool FreezeGameplayArea::IsValidFreeze() const {
  return IsGirlGrounded();
}

bool FreezeGameplayArea::IsHeavyFreeze() {
  const MainCharacterContextFSM* girl = GirlMoves();
  // She still counts as heavy in the first fifth of turning back.
  return girl && (girl->ShouldApplyHeavyWeight(0.28f) ||
                  (girl->IsInHeavyDetransform() && girl->GetCurrentNormalizedTime() < 0.2f));
}

void FreezeGameplayArea::TriggerFreeze() {
  m_Timer.Start(m_CooldownAfterFreeze);
  m_CurrentState = CurrentState::Cooldown;
  m_CurrentWarning = 0;
  // The old copy stops bearing her at once. LeaveCopy switches one collider on again if the new
  // copy may stay.
  DisableColliders();
  m_PreviousCopy.isHeavy = m_LastFreezeIsHeavy;
  // The new copy is invalid until LeaveCopy has found otherwise.
  m_PreviousCopy.isValid = std::exchange(m_LastFreezeWasValid, false);
  if (!m_FrozenSprite) return;
  // Broken before LeaveCopy moves the sprite, so that the pieces fly from the old place.
  if (m_FrozenSprite->Object().ActiveSelf()) {
    BreakCopy({});
    AudioManager::Post(m_FailedCopyAudioEvent, m_BreakFrozenParticles ? &m_BreakFrozenParticles->Object() : &Object());
    StopIceSound();
  }
  if (m_FreezePlayer && MainManager::MainCharacter()) LeaveCopy();
  else m_FrozenSprite->Object().SetActive(false);
}

void FreezeGameplayArea::LeaveCopy() {
  CharacterComponent& girl = *MainManager::MainCharacter();
  SceneObject& copy = m_FrozenSprite->Object();
  const SceneObject& sprite = girl.Sprite()->Object();
  // Must come before SetPosition, or the old place is lost to a subclass that asks for it in
  // IsValidFreeze.
  m_PreviousCopy.position = copy.Position();
  Shake(3, 0.5f);
  m_NonValidTimer.Stop();                     // of the copy before
  m_FrozenSprite->sprite = girl.Sprite()->sprite;
  // Brings back the alpha, which a broken copy leaves at 0.
  m_FrozenSprite->color = Color::White;
  copy.SetActive(true);
  copy.SetPosition(sprite.Position());
  copy.SetRotation(sprite.Rotation());
  copy.SetLocalScale(sprite.WorldScale());
  PlayAt(m_FrozenParticles, copy.Position() + m_FrozenParticlesOffset);
  // Asked only after the sprite stands: a copy that may not stay is still seen until its timer
  // runs out.
  if (!IsValidFreeze()) {
    Shake(1, 0.2f);
    return SetAsNonValidFrozen(m_NonValidFreezeFadeTime);
  }
  m_LastFreezeWasValid = true;
  m_LastFreezeIsHeavy = IsHeavyFreeze();
  if (m_LastFreezeIsHeavy) ActivateCollider(m_HeavyColliderObject, m_HeavyScaleX);
  else ActivateCollider(m_RegularColliderObject, m_RegularScaleX);
  AudioManager::Post(m_ExitCopyAudioEvent, m_BreakFrozenParticles ? &m_BreakFrozenParticles->Object() : &Object());
  StopIceSound();
}

void FreezeGameplayArea::ActivateCollider(SceneObject* collider, float scaleX) {
  if (!collider) return;
  // Needs the main character, whom TriggerFreeze has checked before it calls LeaveCopy.
  const SceneObject& sprite = MainManager::MainCharacter()->Sprite()->Object();
  collider->SetActive(true);
  collider->SetPosition(sprite.Position());
  collider->SetRotation(sprite.Rotation());
  const Vector3 scale = collider->LocalScale();
  // A stored size of 1.2 and a sprite with x = -1 give -1.2, so the collider is mirrored with her.
  collider->SetLocalScale({scaleX * Sign(sprite.LocalScale().x), scale.y, scale.z});
}
void FreezeGameplayArea::DisableColliders() {
  for (SceneObject* collider : {m_RegularColliderObject.Get(), m_HeavyColliderObject.Get()})
    if (collider) collider->SetActive(false);
}

void FreezeGameplayArea::SetAsNonValidFrozen(float delay) {
  const CharacterComponent* girl = MainManager::MainCharacter();
  const float speed = girl ? girl->Controller()->Velocity().x : 0;
  // A speed of 1.5 gives -22.5 degrees, and 3 or more gives -45. The angle is kept now, since the
  // pieces fly only when the timer ends.
  m_NonValidFreezeParticlesAngle = -FullTilt * Clamp(speed / SpeedOfFullTilt, -1.0f, 1.0f);
  if (m_FrozenSprite) m_FrozenSprite->color = Color::White;
  m_NonValidTimer.Start(delay);
  // Nobody can stand on it from here on, though it may still be seen until the delay is over.
  DisableColliders();
  m_LastFreezeWasValid = false;
  AudioManager::Post(m_FailedCopyAudioEvent, m_BreakFrozenParticles ? &m_BreakFrozenParticles->Object() : &Object());
  StopIceSound();
}

void FreezeGameplayArea::UpdateNonValidFrozenSprite() {
  if (!m_NonValidTimer.IsElapsed()) return;
  // Stopped first, so that one copy breaks only once.
  m_NonValidTimer.Stop();
  if (!m_FrozenSprite) return;
  BreakCopy(Quaternion::AroundZ(m_NonValidFreezeParticlesAngle));
  m_FrozenSprite->color.a = 0;
  m_FrozenSprite->Object().SetActive(false);
}

// Only throws the pieces: the callers have made sure of the sprite, and hide or reuse it
// themselves.
void FreezeGameplayArea::BreakCopy(const Quaternion& rotation) {
  PlayAt(m_BreakFrozenParticles, m_FrozenSprite->Position() + m_BreakFrozenParticlesOffset, rotation);
}

}  // namespace Talvo
