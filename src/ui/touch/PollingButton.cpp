/*
 * Turns the touch held by the input manager into presses of buttons on the screen. A derived
 * button first runs PollingButton::OnUpdate, which brings the bounds and the time of appearance up
 * to date, and only then asks TapWithinBounds, which relies on both. Two things hold buttons back:
 * a visible exclusive button, kept in waitingForExclusive, and a running pauseRoutine. The place
 * of the last press is remembered to tell a meant tap from one of a series.
 */
#include "ui/touch/PollingButton.h"

#include "core/boot/MainManager.h"
#include "input/CustomInputManager.h"
#include "input/MorvDebugTouchController.h"
#include "platform/system/Clock.h"
#include "publisher/services/MorvOstrelManager.h"
#include "ui/menus/CallbackContainer.h"
#include "ui/menus/MenuSelectionPlanet.h"

namespace Talvo {

constexpr int PauseFrames = 60;
constexpr float VisibleAlpha = 0.9f;
constexpr float ReactionTime = 0.15f;   // seconds until a player can mean what has just appeared
constexpr float ReadingTime = 0.3f;     // the same for a question
constexpr float PauseTime = 1;          // seconds after which a player no longer just goes on tapping
constexpr float SameSpot = 75;          // units of the canvas that a finger strays from tap to tap

FIELDS(PollingButton, isExclusive, isCostly, OFFSET_LEFT, OFFSET_RIGHT, OFFSET_TOP, OFFSET_BOT);
FIELDS(PollingCancelButton);
OPERATIONS(PollingCancelButton, Press);
FIELDS(PollingActionButton, isLoginButton);
FIELDS(PollingClickButton);
FIELDS(PollingEventButton, callback);
FIELDS(PollingEventIfVisible, cg);
FIELDS(PollingPlanetButton);

static bool IsFadedIn(const SceneObject& object) {
  // Each group is tested alone and alphas are not multiplied: a parent and a child at 0.92 both
  // pass.
  for (const SceneObject* o = &object; o; o = o->Parent())
    if (const auto* group = o->GetComponent<CanvasGroup>(); group && group->alpha < VisibleAlpha) return false;
  return true;
}

void PollingButton::OnEnable() { m_SeenSince = Clock::UnscaledTime(); }

bool PollingButton::IsWhereLastPressWas(Vector2 position) const {
  return Distance(position, s_LastPress) < SameSpot * Canvas::ScaleFactorOf(*this);
}

void PollingButton::OnUpdate() {
  // Restarted while fading, so the waiting time counts from the moment it can be seen.
  if (!IsFadedIn(Object())) m_SeenSince = Clock::UnscaledTime();
  auto* rect = GetComponent<RectTransform>();
  if (!rect) return;
  corners = rect->WorldCorners();
  if (corners[0].x > corners[2].x) std::swap(corners[0].x, corners[2].x);   // turned round
  if (corners[0].y > corners[2].y) std::swap(corners[0].y, corners[2].y);
  // Positive offsets widen the area, which needs the corners in order first: a left edge at 100
  // with OFFSET_LEFT 10 moves to 90.
  corners[0] -= {OFFSET_LEFT, OFFSET_BOT};
  corners[2] += {OFFSET_RIGHT, OFFSET_TOP};
}

bool PollingButton::WithinBounds(float x, float y) const {
  return x >= corners[0].x && x <= corners[2].x && y >= corners[0].y && y <= corners[2].y;
}

bool PollingButton::TapWithinBounds() {
  if ((waitingForExclusive && !isExclusive) || pauseRoutine) return false;
  CustomInputManager* input = MainManager::InputManager();
  if (!input) return false;
  TouchInfo& touch = input->uiTouch;
  // Negative if the finger came down before the button was seen; such a touch is refused too.
  const float seenFor = touch.beginTime - m_SeenSince;
  if (seenFor < (isCostly ? ReadingTime : ReactionTime)) return false;
  const bool isForTheGirl = input->ActiveInputMap() == CustomInputManager::InputMaps::InGame &&
                            !MorvDebugTouchController::CheckTopRight(touch.beginPos);
  const bool isPressed = isForTheGirl ? touch.ReadActionWithinBounds(TouchInfo::MoveType::TAP, *this)
                                      : touch.ReadPressWithinBounds(*this);
  if (!isPressed) return false;
  // A costly button seen for 0.5 seconds refuses a tap where the last press was, and its waiting
  // starts over. Elsewhere 0.3 seconds are enough.
  if (isCostly && seenFor < PauseTime && IsWhereLastPressWas(touch.pos)) {
    m_SeenSince = Clock::UnscaledTime();   // not yet, or the player would have stopped
    return false;
  }
  s_LastPress = touch.pos;
  waitingForExclusive = nullptr;
  return true;
}

void PollingButton::PauseTouchButtons() {
  // The lambda is gone while its routine still runs, so it must not capture anything.
  auto wait = []() -> Routine {
    for (int i = 0; i < PauseFrames; ++i) co_await NextFrame();
  };
  if (MainManager* manager = MainManager::Instance()) pauseRoutine = StartRoutine(*manager, wait());
}

void PollingCancelButton::OnUpdate() {
  PollingButton::OnUpdate();
  if (TapWithinBounds()) Press();
}
void PollingCancelButton::Press() { MainManager::InputManager()->SetCancelPress(true); }

void PollingActionButton::OnUpdate() {
  if (isLoginButton && !MorvOstrelManager::canInteractWithLogin) return;
  PollingButton::OnUpdate();
  if (!TapWithinBounds()) return;
  EventSystem::Select(&Object());
  Invoke();
}

void PollingClickButton::Invoke() {
  if (const auto* button = GetComponent<Button>()) button->onClick.Invoke();
}

void PollingEventIfVisible::OnUpdate() {
  bool visible = cg && cg->alpha > VisibleAlpha;
  if (!visible) return StopWaiting();
  // Claimed before the tap is tested, so that a press can clear it again.
  if (isExclusive) waitingForExclusive = this;
  PollingEventButton::OnUpdate();
}

void PollingEventIfVisible::StopWaiting() {
  if (waitingForExclusive == this) waitingForExclusive = nullptr;   // another one may still be seen
}

void PollingPlanetButton::OnUpdate() {
  PollingButton::OnUpdate();
  // The routine doubles as the pause: TapWithinBounds refuses taps while the planet turns.
  if (TapWithinBounds()) pauseRoutine = StartRoutine(*this, TurnPlanetAndInvoke());
}

Routine PollingPlanetButton::TurnPlanetAndInvoke() {
  EventSystem::Select(&Object());   // the planet begins to turn
  // One frame for the transition to begin; asked at once, IsInTransition might still say no.
  co_await NextFrame();
  while (MenuSelectionPlanet::IsInTransition()) co_await NextFrame();
  // Cleared before the event, or a pause that the event starts would be lost.
  pauseRoutine = {};
  if (auto* container = GetComponent<CallbackContainer>()) container->InvokeEvent();
}

}  // namespace Talvo
