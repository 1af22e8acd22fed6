#pragma once

#include "core/Game.h"

namespace Talvo {

// Gives the girl exactly these powers when she comes.
class SetPlayerProgressionTrigger : public Component {
  COMPONENT(SetPlayerProgressionTrigger, Component);

 public:
  void OnTriggerEnter(Collider& other) override;

 private:
  bool Agility = false, Heavy = false, Lightness = false, Dive = false, Sing = false;
  bool TriggerOnce = true;
  bool m_Triggered = false;
};

}  // namespace Talvo
