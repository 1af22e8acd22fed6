/*
 * A Boid under a component type of its own, with no behaviour added here.
 */
#pragma once

#include "creatures/Boid.h"

namespace Talvo {

class FireflyBoid : public Boid {
  COMPONENT(FireflyBoid, Boid);
};

}  // namespace Talvo
