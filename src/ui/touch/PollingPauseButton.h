#pragma once
// The pause button of the running game. It fades in, waits for a tap and fades out by itself.

#include "ui/touch/PollingButton.h"

namespace Talvo {

class PollingPauseButton : public PollingButton {
  COMPONENT(PollingPauseButton, PollingButton);

 public:
  NESTED_ENUM_TABLE(TouchButtonState, HIDDEN = 0, SHOW_ANIM = 1, SHOWING = 2, HIDE_ANIM = 3, COUNT = 4);

  void Show();        // a fade-out turns round where it stands
  void Hide();
  void FastHide();    // at once

  void OnUpdate() override;

 private:
  void SetAlpha(float alpha) { image->color.a = alpha; }

  Ref<Image> image;
  float timer = 0;    // seconds since the fade-in began; of a fade-out, those left
  TouchButtonState state = TouchButtonState::HIDDEN;
};

}  // namespace Talvo
