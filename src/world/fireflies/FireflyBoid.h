#pragma once

#include "creatures/boids/Boid.h"

namespace Talvo {

class FireflyBoid : public Boid {
  COMPONENT(FireflyBoid, Boid);

 protected:
  void UpdateMovement() override;

 private:
  float m_Speed = 3;   // units per second
};

}  // namespace Talvo
