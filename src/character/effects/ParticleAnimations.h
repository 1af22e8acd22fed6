#pragma once
// One of the small animated effects that the girl leaves behind. It may stay with what it was played on.

#include "core/Game.h"
#include "platform/animation/Animator.h"
#include "platform/drawing/Renderer.h"

namespace Talvo {

class ParticleAnimations : public Component {
  COMPONENT(ParticleAnimations, Component);

 public:
  static constexpr int StepOrder = 40;    // after whatever it stays with

  Ref<SpriteRenderer> FrontSprite, BackSprite;

  void StartAnimation(NameId animation, SceneObject* parent = nullptr, bool updateRotation = false);
  void EndAnimation() { SetEnabled(false); }   // stays where it is from now on

  void OnCreate() override;
  void OnUpdate() override;

 private:
  Ref<::platform::Animator> m_Animator;
  Ref<SceneObject> m_Parent;
  Vector3 m_PositionOffset;
  Quaternion m_RotationOfffset, m_InvInitialParentRotation;
  bool m_UpdateRotation = false;
};

}  // namespace Talvo
