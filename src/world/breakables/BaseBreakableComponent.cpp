/*
 * Shows the hits, the break and the hint for kinds that count the hits themselves. A kind counts a
 * hit and calls DoHit, which tells the animator what is left and, at zero, calls the virtual
 * OnBrokenObject. Hints take a second path: the trigger callbacks, a landing or an outside call to
 * TriggerHint only set a flag, and OnUpdate turns it into a signal of one frame.
 */
#include "world/breakables/BaseBreakableComponent.h"

#include "audio/AudioManager.h"
#include "character/CharacterComponent.h"
#include "character/Girl.h"
#include "character/MainCharacterContextFSM.h"
#include "core/boot/MainManager.h"
#include "platform/animation/Animator.h"
#include "platform/drawing/ParticleSystem.h"

namespace Talvo {

FIELDS(BaseBreakableComponent, m_Animator, m_ObjectToToggleOnBreak, m_BreakingSound, m_HintSound, m_BreakParticles,
       m_EffectsAnimator, m_RumbleSettings, m_HintTrigger, m_HintParticles, m_PlayCharacterFXOnLastHit,
       m_RumbleSettingsOnHint);

namespace {

bool LandsOrGrowsHeavy(const MainCharacterContextFSM& girl) {
  using A = MainCharacterAnimations;
  // On heavy ground it waits for the last tenth of the animation: 0.95 passes, 0.5 does not.
  return girl.IsAgilityLanding() ||
         (girl.IsInHeavyGround() && girl.GetCurrentNormalizedTime() > 0.9f &&
          (girl.IsPlayingAnimation(A::Girl_Heavy_Ground_Transform) ||
           girl.IsPlayingAnimation(A::Girl_Heavy_Ground_Walk_Tr_Idle)));
}

}  // namespace

void BaseBreakableComponent::OnEnable() {
  if (m_HintTrigger) m_HintTrigger->RegisterListener(*this);
}
void BaseBreakableComponent::OnDisable() {
  if (m_HintTrigger) m_HintTrigger->UnregisterListener(*this);
}

void BaseBreakableComponent::OnStart() { ShowHitsLeft(); }

void BaseBreakableComponent::OnUpdate() {
  // The frame after a hint only lowers it again, and a request made meanwhile is dropped.
  if (m_HintGiven) return SetAnimatorHint(false);
  MainCharacterContextFSM* girl = GirlMoves();
  if (m_IsInsideTrigger && girl && LandsOrGrowsHeavy(*girl)) TriggerHint();
  if (m_GiveHint) SetAnimatorHint(true);
}

void BaseBreakableComponent::OnListenedTriggerEnter(ListenableTrigger&, Collider* culprit) {
  if (m_IsBroken) return;
  m_IsInsideTrigger = true;
  m_Culprit = culprit ? &culprit->Object() : nullptr;
  MainCharacterContextFSM* girl = GirlMoves();
  // Covers a girl who is on the ground as she comes in; one in the air is left to OnUpdate, which
  // looks for her landing.
  if (girl && girl->IsGrounded()) TriggerHint();
}
void BaseBreakableComponent::OnListenedTriggerExit(ListenableTrigger&, Collider*) {
  m_IsInsideTrigger = false;
  m_Culprit = nullptr;
}

void BaseBreakableComponent::SetAnimatorHint(bool value) {
  if (m_Animator) m_Animator->SetBool("Hint", value);
  if (value) {
    AudioManager::Post(m_HintSound, &Object());
    if (m_HintParticles) m_HintParticles->Play();
    m_RumbleSettingsOnHint.Execute();
  }
  m_GiveHint = false;
  m_HintGiven = value;
}

void BaseBreakableComponent::ShowHitsLeft() const {
  if (m_Animator) m_Animator->SetInteger("HitsLeft", GetHitsLeft());
}

void BaseBreakableComponent::DoHit(bool fromSerialization) {
  // Not IsBroken(): the count is already at zero for the last hit, which would then never be
  // shown.
  if (m_IsBroken) return;
  ShowHitsLeft();
  if (!fromSerialization) {
    if (m_BreakParticles) m_BreakParticles->Play();
    m_RumbleSettings.Execute();
  }
  if (GetHitsLeft() > 0) return;
  // Done for a loaded break as well, so that the object matches the saved count.
  if (m_ObjectToToggleOnBreak) m_ObjectToToggleOnBreak->SetActive(!m_ObjectToToggleOnBreak->ActiveSelf());
  OnBrokenObject(fromSerialization);
}

void BaseBreakableComponent::OnBrokenObject(bool fromSerialization) {
  m_IsBroken = true;
  if (fromSerialization) return;
  AudioManager::Post(m_BreakingSound, &Object());
  if (m_EffectsAnimator) {
    m_EffectsAnimator->SetEnabled(true);
    m_EffectsAnimator->Play("Broken");
  }
  MainCharacterContextFSM* girl = GirlMoves();
  if (girl && m_Culprit && Utils::IsAnyPlayerTag(*m_Culprit))
    girl->CharacterContextHelper().LastBrokenObject = this;
}

}  // namespace Talvo
