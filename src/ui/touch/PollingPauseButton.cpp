/*
 * A timer that runs up while the button shows and down while it fades out drives both its alpha
 * and its state. OnUpdate advances it by unscaled time, and a tap counts only in SHOWING, where it
 * sets the pause press on the input manager.
 */
#include "ui/touch/PollingPauseButton.h"

#include "core/boot/MainManager.h"
#include "input/CustomInputManager.h"
#include "platform/system/Clock.h"

namespace Talvo {

constexpr float FadeSeconds = 0.25f;
constexpr float ShowSeconds = 2.5f;   // with the fade-in

FIELDS(PollingPauseButton, image);

// A quarter of a sine: 0 s gives 0, 0.125 s gives 0.71 and 0.25 s gives 1.
static float FadeAlpha(float timer) { return std::sin(timer / FadeSeconds * Pi / 2); }

void PollingPauseButton::OnUpdate() {
  PollingButton::OnUpdate();
  float seconds = Clock::UnscaledDelta();
  switch (state) {
    case TouchButtonState::SHOW_ANIM:
      timer += seconds;
      if (timer > FadeSeconds) state = TouchButtonState::SHOWING;
      SetAlpha(timer > FadeSeconds ? 1 : FadeAlpha(timer));
      break;
    case TouchButtonState::SHOWING:
      timer += seconds;
      if (TapWithinBounds()) MainManager::InputManager()->SetPausePress(true);
      if (timer > ShowSeconds) Hide();
      break;
    case TouchButtonState::HIDE_ANIM:
      timer -= seconds;
      SetAlpha(timer < 0 ? 0 : FadeAlpha(timer));
      if (timer < 0) FastHide();
      break;
    default: FastHide();
  }
}

void PollingPauseButton::Show() {
  if (state == TouchButtonState::SHOW_ANIM || state == TouchButtonState::SHOWING) return;
  if (state == TouchButtonState::HIDDEN) timer = 0;
  state = TouchButtonState::SHOW_ANIM;
  Object().SetActive(true);
}

void PollingPauseButton::Hide() {
  if (state == TouchButtonState::HIDDEN || state == TouchButtonState::HIDE_ANIM) return;
  // While showing, the timer runs on towards 2.5 s, so it is set back to the length of a fade-out;
  // from SHOW_ANIM it goes down from where it stands.
  if (state == TouchButtonState::SHOWING) timer = FadeSeconds;
  state = TouchButtonState::HIDE_ANIM;
}

void PollingPauseButton::FastHide() {
  state = TouchButtonState::HIDDEN;
  Object().SetActive(false);
}

}  // namespace Talvo
