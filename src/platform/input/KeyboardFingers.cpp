#include "platform/input/KeyboardFingers.h"

#include "platform/drawing/Screen.h"

namespace platform {
namespace {

constexpr int StickFinger = 100, ThumbFinger = 101;
constexpr float StickWay = 60;      // pixels from the centre: a full deflection, yet no sideways swipe
constexpr float SwipeWay = 110;     // pixels, enough also after a tap
constexpr Vector2 StickHome{0.16f, 0.28f}, ThumbHome{0.72f, 0.42f};   // parts of the screen

Vector2 OnScreen(Vector2 part) { return {part.x * Screen::Width(), part.y * Screen::Height()}; }

}  // namespace

void KeyboardFingers::SetKey(Key key, bool down) {
  auto steer = [&](int& direction) {
    direction = Max(0, direction + (down ? 1 : -1));
    MoveStick();
  };
  switch (static_cast<int>(key)) {
    case static_cast<int>(Key::LeftArrow): case 'a': return steer(m_Left);
    case static_cast<int>(Key::RightArrow): case 'd': return steer(m_Right);
    case static_cast<int>(Key::UpArrow): case 'w': return steer(m_Up);
    case static_cast<int>(Key::DownArrow): case 's': return steer(m_Down);
    case ' ':
      m_Tap = down;
      if (down && !m_ThumbHeld) Press();
      break;
    case 'k':
      m_SwipeDown = down;
      if (down) Swipe(-1);
      break;
    case 'l':
      m_SwipeUp = down;
      if (down) Swipe(1);
      break;
    default: return;
  }
  if (down || !m_ThumbHeld) return;
  if (!m_Tap && !m_SwipeDown && !m_SwipeUp) {
    Lift();
  } else if (m_ThumbSwiped && !m_SwipeDown && !m_SwipeUp) {   // the tap goes on after a swipe: that takes a new touch
    Lift();
    Press();
  }
}

void KeyboardFingers::MoveStick() {
  Vector2 way{static_cast<float>((m_Right > 0) - (m_Left > 0)), static_cast<float>((m_Up > 0) - (m_Down > 0))};
  bool held = m_Left + m_Right + m_Up + m_Down > 0;
  if (held && !m_StickHeld) Input::TouchDown(StickFinger, m_StickStart = m_StickNow = OnScreen(StickHome));
  Vector2 target = m_StickStart + Normalize(way) * StickWay;
  if (held && target != m_StickNow) Input::TouchMove(StickFinger, m_StickNow = target);
  if (!held && m_StickHeld) Input::TouchUp(StickFinger, m_StickNow);
  m_StickHeld = held;
}

void KeyboardFingers::Swipe(float direction) {
  if (m_ThumbHeld && m_ThumbSwiped) Lift();   // one touch makes one swipe
  if (!m_ThumbHeld) Press();
  m_Thumb.y += direction * SwipeWay;
  Input::TouchMove(ThumbFinger, m_Thumb);
  m_ThumbSwiped = true;
}

void KeyboardFingers::Press() {
  Input::TouchDown(ThumbFinger, m_Thumb = OnScreen(ThumbHome));
  m_ThumbHeld = true;
  m_ThumbSwiped = false;
}

void KeyboardFingers::Lift() {
  Input::TouchUp(ThumbFinger, m_Thumb);
  m_ThumbHeld = false;
}

void KeyboardFingers::Release() {
  if (m_StickHeld) Input::TouchUp(StickFinger, m_StickNow);
  if (m_ThumbHeld) Lift();
  *this = {};
}

}  // namespace platform
