/*
 * Copies the animator's state hash in each late update; reading plays the saved state from its
 * end, unless the hash is 0.
 */
#include "save/persistent/PersistentAnimator.h"

#include "platform/animation/Animator.h"

namespace Talvo {

FIELDS(PersistentAnimator);

void PersistentAnimator::OnCreate() {
  // Fetched before the base's OnCreate, which may already read the saved state and need the
  // animator.
  m_Animator = GetComponent<Animator>();
  PersistentComponent::OnCreate();
}

void PersistentAnimator::OnLateUpdate() {
  if (m_Animator) m_State = m_Animator->CurrentState().shortNameHash;
}

void PersistentAnimator::ListSaved(SavedFields& saved) {
  saved("State", m_State);
  if (saved.IsReading() && m_Animator && m_State != 0) m_Animator->Play(m_State, 1);
}

}  // namespace Talvo
