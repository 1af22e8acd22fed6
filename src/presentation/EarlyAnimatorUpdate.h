#pragma once

#include "platform/animation/Animator.h"
#include "core/Game.h"

namespace Talvo {

// Advances an animator on the game's clock, among the updates of the frame rather than after them.
class EarlyAnimatorUpdate : public Component {
  COMPONENT(EarlyAnimatorUpdate, Component);

 public:
  void OnStart() override;
  void OnUpdate() override;

 private:
  Ref<Animator> m_Animator;
};

}  // namespace Talvo
