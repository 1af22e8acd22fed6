#pragma once
// Game time and sounds stand still while the application is in the background.

#include "core/Game.h"

namespace Talvo {

class AppPaused : public Component {
  COMPONENT(AppPaused, Component);

 public:
  void OnFocus(bool focused) override;

 private:
  float previousTimeScale = -1;   // -1: none is remembered
};

}  // namespace Talvo
