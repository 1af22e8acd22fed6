#pragma once
// Water that the girl swims in.

#include "core/ComponentsPool.h"
#include "platform/Animator.h"
#include "platform/ParticleSystem.h"
#include "world/WaterSplashDownComponent.h"

namespace Talvo {

class WaterArea : public Component {
  COMPONENT(WaterArea, Component);

 public:
  // Makes the splashes that all water shares. An effect without a template is left out.
  static void InitPool(SceneObject* parent, const ParticleSystem* smallSplash, const Animator* largeSplash,
                       const WaterSplashDownComponent* largeSplashDown);

 protected:
  static inline ComponentsPool<ParticleSystem> ms_WaterSmallSplashes;
  static inline ComponentsPool<Animator> ms_WaterLargeSplashes;
  static inline ComponentsPool<WaterSplashDownComponent> ms_WaterLargeSplashesDown;
};

}  // namespace Talvo
