#pragma once
// The bird boss.

#include "core/Game.h"
#include "platform/animation/Animator.h"

namespace Talvo {

class BirdBossComponent : public Component {
  COMPONENT(BirdBossComponent, Component);

 public:
  static BirdBossComponent* Instance();           // none while the level has no bird
  static float GetCurrentSituationScreamTime();   // seconds; 0 outside its attacks

  Ref<Animator> animationController;

  void OnCreate() override;
};

}  // namespace Talvo
