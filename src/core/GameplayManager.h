#pragma once
// Base of the managers that belong to a level, at most one of each class; MainManager::GetGameplayManager finds them.

#include "core/Game.h"

namespace Talvo {

class GameplayManager : public Component {
  COMPONENT(GameplayManager, Component);

 public:
  void OnCreate() override;    // a second one of its class is switched off for good
  void OnDestroy() override;

 protected:
  virtual void OnRegister() {}
  virtual void OnUnregister() {}

 private:
  bool m_Registered = false;
};

}  // namespace Talvo
