#pragma once

#include "core/boids/BoidPath.h"
#include "core/time/Timer.h"
#include "platform/drawing/ParticleSystem.h"

namespace Talvo {

// Lets a cloud of particles fly along a path once, as if it were a swarm.
class CloudFlight {
 public:
  void Send(BoidPath* path, float delay);                // seconds until it begins
  bool Update(ParticleSystem& cloud, float speed);       // whether it has arrived now; units per second

 private:
  Ref<BoidPath> m_Path;
  int m_TargetIdx = 0;
  Timer m_WaitTimer;
};

}  // namespace Talvo
