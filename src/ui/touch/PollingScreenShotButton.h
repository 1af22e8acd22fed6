#pragma once
// The button that takes a picture to share. Level scripts show it, for good or for a minute; menus hide it meanwhile.

#include "ui/touch/PollingButton.h"

namespace Talvo {

class PollingScreenShotButton : public PollingButton {
  COMPONENT(PollingScreenShotButton, PollingButton);

 public:
  NESTED_ENUM_TABLE(TouchButtonState, HIDDEN = 0, SHOWINGBYTIME = 1, SHOWING = 2, COUNT = 3);

  void Show();
  void ShowBySixtySecond();
  void Hide();
  void HideOnMenuOpen();      // until checkStateByClose
  void checkStateByClose();   // a minute begins anew

  void OnUpdate() override;

 private:
  void ShowAs(TouchButtonState shown);

  Ref<Image> image;
  float timer = 0;            // seconds shown
  TouchButtonState curState = TouchButtonState::HIDDEN;   // to come back to after a menu
  TouchButtonState state = TouchButtonState::HIDDEN;
};

}  // namespace Talvo
