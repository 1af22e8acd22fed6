#pragma once
// Shows the tutorial popups.

#include "ui/PopupId.h"

namespace Talvo {

class GUIButtonPopupHandler : public Component {
  COMPONENT(GUIButtonPopupHandler, Component);

 public:
  // None is ever shown yet.
  void ShowTutorial(PopupType, PopupId) {}
  void EndCurrentTutorial() {}
  bool IsShowingTutorial() const { return false; }
  void OnEnablePauseMenu() {}
  void OnDisablePauseMenu() {}
};

}  // namespace Talvo
