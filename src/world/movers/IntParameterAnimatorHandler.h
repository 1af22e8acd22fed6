#pragma once

#include "core/time/Timer.h"
#include "platform/animation/Animator.h"

namespace Talvo {

// Hands a number on to the animator's "State", some time after it changed.
class IntParameterAnimatorHandler : public Component {
  COMPONENT(IntParameterAnimatorHandler, Component);

 public:
  int Parameter = 0;
  float Delay = 0;                  // seconds; what has changed again by then is what counts

  void OnStart() override;
  void OnUpdate() override;

 private:
  void SetState(int state);

  int m_CurrentState = 0;
  Timer m_DelayTimer;
  Ref<Animator> m_Animator;
};

}  // namespace Talvo
