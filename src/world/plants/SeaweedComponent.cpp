/*
 * Plays a hiding animation at the first touch by the player or an animal, with a sound and the
 * toggling of a linked object. The saved flag m_IsShowing ties it together: it blocks further
 * touches and lets OnStart() choose between the idle and the hidden animation.
 */
#include "world/plants/SeaweedComponent.h"

#include "audio/AudioManager.h"
#include "core/Utils.h"
#include "core/boot/MainManager.h"
#include "platform/physics/Collider.h"

namespace Talvo {

FIELDS(SeaweedComponent, Animator, ObjectToToggleOnHide, CoralAudioEvent);
FIELDS(ResetSeaweedParameterOnEnter, ResetHide, ResetShow, ResetIdleAction);

void SeaweedComponent::OnStart() {   // the sprite animator has begun its own by now
  if (Animator) Animator->PlayAnimation(m_IsShowing ? IDLE_ANIMATION_INDEX : HIDDEN_ANIMATION_INDEX);
}

void SeaweedComponent::OnTriggerEnter(Collider& other) {
  if (!m_IsShowing || !(Utils::IsPlayer(other.Object()) || Utils::IsTagFromAnimal(other.Object()))) return;
  m_IsShowing = false;
  if (Animator) Animator->PlayAnimation(HIDE_ANIMATION_INDEX);
  if (AudioManager* audio = MainManager::AudioManager()) audio->LaunchEventIfValid(CoralAudioEvent);
  if (ObjectToToggleOnHide) ObjectToToggleOnHide->SetActive(!ObjectToToggleOnHide->ActiveSelf());
}

void SeaweedComponent::ListSaved(SavedFields& saved) {
  saved("Showing", m_IsShowing);
  // Must follow the line above, which fills m_IsShowing when reading. No animation or sound is
  // started here.
  if (saved.IsReading() && !m_IsShowing && ObjectToToggleOnHide) ObjectToToggleOnHide->SetActive(false);
}

}  // namespace Talvo
