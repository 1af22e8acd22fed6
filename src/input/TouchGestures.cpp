// The fingers' side of the input manager: the stick in the left half of the screen, taps and swipes in the right half,
// and the taps and sideways swipes that menus read.

#include <algorithm>

#include "core/boot/MainManager.h"
#include "core/time/Easing.h"
#include "input/CustomInputManager.h"
#include "input/MorvDebugTouchController.h"
#include "platform/drawing/Screen.h"
#include "platform/input/KeyboardFingers.h"
#include "platform/system/Clock.h"
#include "ui/touch/GUIMobileButtonHandler.h"

namespace Talvo {

constexpr float SlowestSwipe = 1500, FastestSwipe = 5500;   // pixels a second
constexpr float SlowestDots = 0.8f, FastestDots = 3;

using MoveType = TouchInfo::MoveType;
using ActivePart = TouchInfo::ActivePart;
using SwipeDirection = TouchInfo::SwipeDirection;

namespace {

// The exact middle belongs to the left half. The result also serves as the index into
// gameplayTouch: 0 for left, 1 for right.
bool InRightHalf(Vector2 position) { return position.x > static_cast<float>(Screen::Width()) / 2; }
bool HasEnded(const Touch& touch) { return touch.phase == TouchPhase::Ended || touch.phase == TouchPhase::Canceled; }

}  // namespace

void CustomInputManager::ResetMobileInput() {
  m_StickInput = {};
  touchingStick = stickPastDeadZone = false;
  // Clears the entries from 0 up to and including Sing; those after it keep their values.
  for (auto* states : {&m_MobileButtonStates, &m_MobileButtonDownStates})   // of what gestures press
    std::fill_n(states->begin(), static_cast<int>(InputAction::Sing) + 1, false);

  // A press noted in a pre_ flag between two calls shows from this call until the next one, so it
  // lasts for one update.
  cancel_press = pre_cancel_press;
  pause_press = pre_pause_press;
  pre_cancel_press = pre_pause_press = false;
}

void CustomInputManager::UpdateMobileInput() {
  ResetMobileInput();
  uiTouch.moveTypeDetectedThisFrame = uiTouch.hasEndedThisFrame = false;
  const bool isPlaying = m_CurrentInputMap == InputMaps::InGame ||
                         (m_CurrentInputMap == InputMaps::Menu && m_LastFrameInGame == Clock::FrameCount());
  std::span<const Touch> touches = Input::Touches();
  std::array<int, TouchesRead> fingers;
  // -1 marks a place without a finger. The list replaces m_Fingers at the end, so each update
  // compares its touches with those of the one before.
  fingers.fill(-1);
  for (std::size_t k = 0; k < touches.size() && k < TouchesRead; ++k) {
    const Touch& touch = touches[k];
    // By where the finger is now: one that crosses the middle goes on as the other half's last touch.
    TouchInfo& info = gameplayTouch[InRightHalf(touch.position)];
    info.moveTypeDetectedThisFrame = false;
    // The finger that came down last owns uiTouch; an older one that is still held no longer
    // updates it.
    if (touch.phase == TouchPhase::Began) m_UIFinger = touch.fingerId;
    if (touch.fingerId == m_UIFinger) UpdateUITouch(touch);
    // What was held when a menu opened goes on behind it; what came down meanwhile, or as a third, begins now.
    const bool isKnown = std::ranges::find(m_Fingers, touch.fingerId) != m_Fingers.end();
    const bool begins = touch.phase == TouchPhase::Began || !isKnown;
    // A finger left out here is unknown in the next update, which is what makes it begin then.
    if (isPlaying || !begins) fingers[k] = touch.fingerId;
    if (!isPlaying || !UpdateGameplayTouch(info, touch, begins)) continue;
    if (InRightHalf(touch.position)) PressGesture(info);
    else MoveStick(info, touch.position);
  }
  m_Fingers = fingers;
}

void CustomInputManager::UpdateUITouch(const Touch& touch) {
  TouchInfo& info = uiTouch;
  if (touch.phase == TouchPhase::Began) return info.Begin(touch.position);
  if (HasEnded(touch)) {
    // A canceled touch does not count as let go.
    info.hasEndedThisFrame = touch.phase == TouchPhase::Ended;
    if (info.moveType == MoveType::NONE) info.Detect(MoveType::TAP);
    return;
  }
  info.Advance(touch.position, Clock::UnscaledDelta());
  if (info.moveType != MoveType::NONE) return;
  // Time is tested before length, so a finger that passes both limits in the same frame is INVALID
  // and not a swipe. As moveType is no longer NONE, it stays so until the next touch begins.
  if (info.timeDelta >= UI_SWIPE_DURATION_THRESHOLD) {
    info.Detect(MoveType::INVALID);
    info.totalDelta = {};
  } else if (std::abs(info.totalDelta.x) > SWIPE_LENGTH_THRESHOLD) {
    info.Detect(MoveType::SWIPE);
    info.swipeDir = info.totalDelta.x > 0 ? SwipeDirection::RIGHT : SwipeDirection::LEFT;
  }
}

bool CustomInputManager::UpdateGameplayTouch(TouchInfo& info, const Touch& touch, bool begins) {
  // A touch that is already over when it is first seen starts nothing.
  if (begins && HasEnded(touch)) return false;
  if (begins) {
    // Begins at touch.start and not at the current position, so the next Advance adds the whole
    // way between the two.
    info.Begin(touch.start);
    info.activePart = InRightHalf(touch.position) ? ActivePart::RIGHT : ActivePart::LEFT;
    const bool inPauseCorner = MorvDebugTouchController::CheckTopRight(touch.start);   // not for the girl
    // NONE keeps canDetect false in the following frames, so moveType stays NONE and PressGesture
    // presses nothing for this touch.
    if (inPauseCorner) info.activePart = ActivePart::NONE;
    return !inPauseCorner;
  }
  bool canDetect = info.activePart == ActivePart::RIGHT;
  // The last frame still returns true, so a quick tap that is recognised only on release is
  // pressed for that one frame.
  if (HasEnded(touch)) {
    if (canDetect && info.moveType == MoveType::NONE) info.Detect(MoveType::TAP);
    return true;
  }
  info.Advance(touch.position, Clock::UnscaledDelta());
  if (!canDetect) return true;
  const float way = std::abs(info.totalDelta.y);
  if (info.moveType == MoveType::NONE) {
    const bool isSwipe = way > SWIPE_LENGTH_THRESHOLD;
    const bool isOfKey = touch.fingerId == KeyboardFingers::ThumbFinger;   // quick, however long the frame was
    if (info.timeDelta >= GAMEPLAY_SWIPE_DURATION_THRESHOLD && !(isSwipe && isOfKey)) {
      // Holding on becomes a tap before the finger is lifted, which lets the tap's actions be
      // held. The total restarts, so a later swipe is measured from here and not from where the
      // finger came down.
      info.Detect(MoveType::TAP);
      info.totalDelta = {};
    } else if (isSwipe) {
      RecognizeSwipe(info);
    }
  } else if (info.moveType == MoveType::TAP && way > SWIPE_AFTER_TAP_LENGTH_THRESHOLD) {
    // A tap may still turn into a swipe, but a swipe is final: neither branch takes it again, so
    // changing direction needs a new touch.
    RecognizeSwipe(info);
  }
  return true;
}

void CustomInputManager::RecognizeSwipe(TouchInfo& info) {
  info.Detect(MoveType::SWIPE);
  info.swipeDir = info.totalDelta.y > 0 ? SwipeDirection::UP : SwipeDirection::DOWN;
  // For example, 300 pixels in 0.1 seconds are 3000 pixels a second and stay as they are, while
  // 300 pixels in 0.3 seconds are 1000 and are raised to 1500. The speed serves only the
  // animation, not the gesture.
  float speed = Clamp(Length(info.totalDelta) / info.timeDelta, SlowestSwipe, FastestSwipe);
  if (auto* hud = MainManager::GUIMobileButtonHandler())
    hud->DoTriggerSwipeAnimation(info.beginPos, info.swipeDir == SwipeDirection::DOWN,
                                 MorvEasing::MoveRamp(SlowestSwipe, FastestSwipe, SlowestDots, FastestDots, speed));
}

void CustomInputManager::PressGesture(const TouchInfo& info) {
  auto press = [&](InputAction action) {
    // The action counts as held in each frame in which the finger is down, but as newly pressed
    // only in the frame that detected the gesture.
    m_MobileButtonStates[static_cast<std::size_t>(action)] = true;
    m_MobileButtonDownStates[static_cast<std::size_t>(action)] = info.moveTypeDetectedThisFrame;
  };
  if (info.moveType == MoveType::TAP) {
    press(InputAction::Jump);
    press(InputAction::Lightness);
    press(InputAction::DiveBoost);
  } else if (info.moveType == MoveType::SWIPE) {
    press(info.swipeDir == SwipeDirection::DOWN ? InputAction::Heavy : InputAction::Sing);
  }
}

void CustomInputManager::MoveStick(const TouchInfo& info, Vector2 position) {
  if (auto* hud = MainManager::GUIMobileButtonHandler()) {
    hud->UpdateJoystickCenter(info.beginPos);   // each time: a tap in a menu has moved it
    hud->UpdateLeftPartTouchPosition(position);
  }
  touchingStick = true;
  Vector2 way = info.pos - info.beginPos;
  float length = Length(way);
  stickPastDeadZone = length > MOVE_DEAD_ZONE;
  m_StickInput = {};
  // Leaving here also keeps a length of 0 out of the division below.
  if (!stickPastDeadZone) return;
  // The dead zone is subtracted so that the stick grows from 0 at its edge and does not jump. With
  // a dead zone of 20 and a range of 100, say, a pull of 70 to the right gives (70 - 20) / 100 =
  // 0.5.
  Vector2 stick = way / length * ((length - MOVE_DEAD_ZONE) / MOVE_RANGE_ZONE);
  // Each axis is clamped by itself, so a long diagonal pull can reach (1, 1).
  m_StickInput = {Clamp(stick.x, -1.0f, 1.0f), Clamp(stick.y, -1.0f, 1.0f)};
}

}  // namespace Talvo
