#pragma once
// A trigger volume that sends the girl along a path, once.

#include "core/Game.h"

namespace Talvo {

class MainCharacterContextFSM;

class ChaseTrigger : public Component {
  COMPONENT(ChaseTrigger, Component);

 public:
  void OnTriggerEnter(Collider& other) override;

 protected:
  virtual bool Trigger(MainCharacterContextFSM& girl) = 0;   // false: nothing came of it, the next time counts

 private:
  bool m_Triggered = false;
};

}  // namespace Talvo
