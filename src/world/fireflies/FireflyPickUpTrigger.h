#pragma once
// A single firefly in the world that waits to be picked up.

#include "core/Game.h"

namespace Talvo {

class FireflyPickUpTrigger : public Component {
  COMPONENT(FireflyPickUpTrigger, Component);

 public:
  void SetCollected(bool collected) { Object().SetActive(!collected); }
};

}  // namespace Talvo
