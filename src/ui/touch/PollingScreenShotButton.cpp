/*
 * Hides by state alone: OnUpdate sees HIDDEN on its next run and switches the object off, and
 * otherwise passes taps to the input manager. Hide and HideOnMenuOpen therefore set only fields,
 * while ShowAs and checkStateByClose must also switch the object on.
 */
#include "ui/touch/PollingScreenShotButton.h"

#include "core/boot/MainManager.h"
#include "input/CustomInputManager.h"
#include "platform/system/Clock.h"

namespace Talvo {

constexpr float ShowSeconds = 60;

FIELDS(PollingScreenShotButton, image);
OPERATIONS(PollingScreenShotButton, Show, ShowBySixtySecond, Hide);

void PollingScreenShotButton::OnUpdate() {
  PollingButton::OnUpdate();
  if (state == TouchButtonState::HIDDEN) {
    timer = 0;
    Object().SetActive(false);
    return;
  }
  const bool isAway = MainManager::IsCinematic();
  if (image) image->color.a = isAway ? 0 : 1;
  // A cinematic takes no taps and does not use up the 60 seconds.
  if (isAway) return;
  if (TapWithinBounds()) MainManager::InputManager()->SetScreenShotPress(true);
  if (state != TouchButtonState::SHOWINGBYTIME) return;
  timer += Clock::UnscaledDelta();
  if (timer > ShowSeconds) Hide();
}

void PollingScreenShotButton::ShowAs(TouchButtonState shown) {
  if (state == shown || MainManager::InputManager()->HasControllerConnected()) return;
  timer = 0;
  state = shown;
  Object().SetActive(true);
}
void PollingScreenShotButton::Show() { ShowAs(TouchButtonState::SHOWING); }
void PollingScreenShotButton::ShowBySixtySecond() { ShowAs(TouchButtonState::SHOWINGBYTIME); }

// Clearing curState too keeps checkStateByClose from bringing the button back after a menu.
void PollingScreenShotButton::Hide() { curState = state = TouchButtonState::HIDDEN; }

void PollingScreenShotButton::HideOnMenuOpen() {
  curState = state;
  state = TouchButtonState::HIDDEN;
}

void PollingScreenShotButton::checkStateByClose() {
  state = curState;
  if (state != TouchButtonState::HIDDEN) Object().SetActive(true);
}

}  // namespace Talvo
