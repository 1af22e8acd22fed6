#pragma once
// Emits a stream of steering creatures, and uses those again that came to the end of their path.

#include "creatures/swarms/SwarmPathPoint.h"

namespace Talvo {

class SwarmSystem : public Component {
  COMPONENT(SwarmSystem, Component);

 public:
  void MakeAvailable(SceneObject& boid);         // it may be emitted again

  void OnStart() override;
  void OnUpdate() override;

 private:
  int EmissionSize() const;
  void Emit(SwarmPathPoint& marker);

  Ref<SceneObject> m_BoidObject;                 // the template
  std::vector<Ref<SwarmPathPoint>> m_StartPoints;
  float m_Flow = 1;                              // emissions a second
  int m_SwarmSize = 1;                           // creatures in each, before the noise
  bool m_LimitBoids = false;
  int m_MaxBoids = -1;                           // ever emitted, when limited; one used again counts again
  float m_NoiseEffect = 0;                       // 0..1, the part of the size that comes and goes
  float m_NoiseThreshold = 0.5f;                 // below it, that part is absent
  bool m_NoiseNormalizePostThres = false;        // it grows from nothing above the threshold
  float m_NoiseFrequency = 1;
  bool m_UsePoolOnly = false;                    // never more than there are below the child "Pool"

  float m_T = 0;                                 // since the last emission
  int m_BoidsLeft = 0;
  std::vector<Ref<SceneObject>> m_PoolAvailable, m_PoolInUse;
  Ref<SceneObject> m_PoolContainer;
  float m_Rand = 0;                              // its own row of the noise
};

}  // namespace Talvo
