#pragma once
// A single firefly in the world that waits to be picked up.

#include "core/Game.h"

namespace Talvo {

class FireflyPickUpTrigger : public Component {
  COMPONENT(FireflyPickUpTrigger, Component);

 public:
  void SetCollected(bool collected) {
    m_Collected = collected;
    Object().SetActive(!collected);
  }
  bool IsCollected() const { return m_Collected; }

 private:
  bool m_Collected = false;
};

}  // namespace Talvo
