#pragma once
// The line where up and down meet. Its middle piece comes to the girl and turns over whenever her gravity does.

#include "audio/AudioEventRef.h"
#include "platform/animation/Animator.h"

namespace Talvo {

class GravityLine : public Component {
  COMPONENT(GravityLine, Component);

 public:
  void TriggerGravityChange(const SceneObject& girl, bool inversed);
  void ResetPositions();

  void OnStart() override;
  void OnDisable() override;

 private:
  Ref<SceneObject> LeftSprite, RightSprite, MiddleSprite;
  Ref<Animator> MiddleAnimator;
  ::Talvo::AudioEventRef AudioEvent;
  float m_LeftInitialPositionX = 0, m_RightInitialPositionX = 0, m_MiddleInitialPositionX = 0;
};

}  // namespace Talvo
