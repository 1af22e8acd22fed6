#pragma once
// Lets a keyboard play a game that is made for two thumbs: one finger on a stick in the left half of the screen, one
// that taps, holds and swipes in the right half.
//
//   arrows or WASD   the stick
//   space            a tap, held as long as the key
//   K                a swipe down
//   L                a swipe up

#include "platform/input/Input.h"

namespace platform {

class KeyboardFingers {
 public:
  void SetKey(Key key, bool down);
  void Release();                      // all keys at once

 private:
  void MoveStick();
  void Swipe(float direction);
  void Press();
  void Lift();

  int m_Left = 0, m_Right = 0, m_Up = 0, m_Down = 0;          // keys held for each direction
  bool m_Tap = false, m_SwipeDown = false, m_SwipeUp = false;   // keys held
  bool m_StickHeld = false, m_ThumbHeld = false, m_ThumbSwiped = false;
  Vector2 m_StickStart, m_StickNow, m_Thumb;
};

}  // namespace platform
