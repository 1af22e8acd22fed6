#pragma once
// Lets a keyboard and a game pad play a game that is made for two thumbs: one finger on a stick in the left half of the
// screen, one that taps, holds and swipes in the right half. The arrows always steer too.

#include "platform/input/Input.h"

namespace platform {

// What the two thumbs do, by key.
struct ThumbKeys {
  Key up = Key{'w'}, down = Key{'s'}, left = Key{'a'}, right = Key{'d'};   // the stick
  Key tap = Key::Space;                                                    // held as long as the key
  Key swipeDown = Key{'k'}, swipeUp = Key{'l'};
};

class KeyboardFingers {
 public:
  static inline ThumbKeys g_Keys;      // the player's
  static inline bool g_ArePlaying = true;   // off while keys have another task; what is held is let go as usual
  static constexpr int StickFinger = 100, ThumbFinger = 101;

  void SetKey(Key key, bool down);
  void SetStick(Vector2 way);          // of a pad, up to length 1; the keys go first
  void Release();                      // all at once

 private:
  enum class Move { None, Up, Down, Left, Right, Tap, SwipeDown, SwipeUp };
  static Move MoveOf(Key key);
  int Held(Move move) const;           // keys
  void MoveStick();
  void MoveThumb(Move move, bool down);
  void Swipe(float direction);
  void Press();
  void Lift();

  std::vector<std::pair<Key, Move>> m_Held;   // what a key began it ends, whatever it means by then
  Vector2 m_PadStick;
  bool m_StickHeld = false, m_ThumbHeld = false, m_ThumbSwiped = false;
  Vector2 m_StickStart, m_StickNow, m_Thumb;
};

}  // namespace platform
