#pragma once

#include "core/Game.h"

namespace Talvo {

// One game action with its settings, started by a level graph, a trigger volume or code.
class BaseActionWrapper {
 public:
  virtual ~BaseActionWrapper() = default;
  virtual void DoAction() = 0;
  virtual bool CanFinishAction() { return true; }   // asked after DoAction and each UpdateAction
  virtual void UpdateAction() {}
  virtual void OnFinishAction() {}                  // takes back what must not outlast the action
};

}  // namespace Talvo
