#pragma once
// The bird boss.

#include "core/Game.h"

namespace Talvo {

class BirdBossComponent : public Component {
  COMPONENT(BirdBossComponent, Component);

 public:
  static float GetCurrentSituationScreamTime();   // seconds; 0 outside its attacks
};

}  // namespace Talvo
