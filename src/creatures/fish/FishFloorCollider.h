#pragma once

#include "core/Game.h"

namespace Talvo {

// Ground into which the insects of a swarm dig themselves.
class FishFloorCollider : public Component {
  COMPONENT(FishFloorCollider, Component);

 public:
  void OnTriggerEnter(Collider& other) override;

 private:
  float m_DiveDelay = 0;                          // seconds at most
  bool m_EffectSingleGroup = false;               // only those of one emitter
  Ref<SceneObject> m_GroupEmitter;
  float m_MinDustScale = 0.2f, m_MaxDustScale = 1;
};

}  // namespace Talvo
