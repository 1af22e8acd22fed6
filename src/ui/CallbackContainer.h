#pragma once
// What happens when the menu's planet has turned to this entry.

#include "core/Game.h"
#include "platform/data/Callback.h"

namespace Talvo {

class CallbackContainer : public Component {
  COMPONENT(CallbackContainer, Component);

 public:
  virtual void InvokeEvent() { m_Callback.Invoke(); }

 protected:
  CallbackList m_Callback;
};

}  // namespace Talvo
