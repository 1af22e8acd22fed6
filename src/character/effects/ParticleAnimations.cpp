/*
 * Plays one effect animation and, while it has a parent, carries the effect along with it by
 * offsets taken at the start.
 */
#include "character/effects/ParticleAnimations.h"

namespace Talvo {

FIELDS(ParticleAnimations, FrontSprite, BackSprite);
OPERATIONS(ParticleAnimations, EndAnimation);

void ParticleAnimations::OnCreate() {
  m_Animator = GetComponent<::platform::Animator>();
  SetEnabled(false);
}

void ParticleAnimations::StartAnimation(NameId animation, SceneObject* parent, bool updateRotation) {
  m_Animator->Play(animation);
  m_Parent = parent;
  // Without a parent the component stays off, so the animation plays where the effect already
  // stands.
  SetEnabled(parent);
  if (!parent) return;
  // The effect must be in place before this call, since its distance from the parent is fixed
  // here.
  m_PositionOffset = Position() - parent->Position();
  m_InvInitialParentRotation = Inverse(parent->Rotation());
  m_RotationOfffset = m_InvInitialParentRotation * Object().Rotation();
  m_UpdateRotation = updateRotation;
}

void ParticleAnimations::OnUpdate() {
  if (!m_Parent) return;
  Object().SetPosition(m_Parent->Position() + m_InvInitialParentRotation * m_Parent->Rotation() * m_PositionOffset);
  if (m_UpdateRotation) Object().SetRotation(m_Parent->Rotation() * m_RotationOfffset);
}

}  // namespace Talvo
