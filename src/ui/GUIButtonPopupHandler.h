#pragma once
// Shows the tutorial popups.

#include "core/Game.h"

namespace Talvo {

class GUIButtonPopupHandler : public Component {
  COMPONENT(GUIButtonPopupHandler, Component);

 public:
  void EndCurrentTutorial() {}   // none is ever shown yet
};

}  // namespace Talvo
