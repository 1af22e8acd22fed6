#pragma once
// A place in the air from which the girl flaps upwards.

#include "core/ComponentsPool.h"
#include "platform/ParticleSystem.h"

namespace Talvo {

class FlapArea : public Component {
  COMPONENT(FlapArea, Component);

 public:
  // Makes the bursts that all flap areas share. An effect without a template is left out.
  static void InitPool(SceneObject* parent, const ParticleSystem* redBurst, const ParticleSystem* yellowBurst);

 protected:
  static inline ComponentsPool<ParticleSystem> ms_RedBursts, ms_YellowBursts;
};

}  // namespace Talvo
