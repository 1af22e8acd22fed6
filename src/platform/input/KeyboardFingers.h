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
  enum class Task { Play, Wait, Choose };
  static inline ThumbKeys g_Keys;      // the player's
  // What is pressed while the game waits counts as soon as it goes on, if it is still held. Of what is pressed in a
  // menu only the stick does.
  static inline Task g_Task = Task::Play;
  static constexpr int StickFinger = 100, ThumbFinger = 101;

  void SetKey(Key key, bool down);
  void SetStick(Vector2 way) { m_PadStick = way; }   // of a pad, up to length 1; the keys go first
  void Update();                       // each frame, after the keys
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
  std::vector<Key> m_Waiting;                 // held, too, but not yet played
  Vector2 m_PadStick;
  bool m_StickHeld = false, m_ThumbHeld = false, m_ThumbSwiped = false;
  Vector2 m_StickStart, m_StickNow, m_Thumb;
};

}  // namespace platform
