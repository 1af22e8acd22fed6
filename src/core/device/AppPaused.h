#pragma once
// Game time and sounds stand still while the application is in the background, and no pad vibrates.

#include "core/Game.h"
#include "platform/system/Clock.h"

namespace Talvo {

class AppPaused : public Component {
  COMPONENT(AppPaused, Component);

 public:
  void OnFocus(bool focused) override;

 private:
  Clock::Hold m_Time;
};

}  // namespace Talvo
