#pragma once

#include "core/boids/Boid.h"

namespace Talvo {

// A boid with a cruising speed, each of a flock a little slower than the others. Targets may change it.
class CruisingBoid : public Boid {
  COMPONENT(CruisingBoid, Boid);

 protected:
  bool IsRandomEnabled() const;          // unless the current target forbids it
  void DrawSpeed();                      // its own, once
  float SpeedToTarget() const;

  float m_Speed = 3;                     // units per second
  float m_SpeedPercentRnd = 0;           // the part of it that may be missing
  float m_InitialInstanceSpeed = 0, m_InstanceSpeed = 0;   // as drawn, and now
};

}  // namespace Talvo
