#pragma once
// Fingers on the screen and keys, as they are in this frame.

#include <span>

#include "platform/data/Enum.h"
#include "platform/math/Math.h"

namespace platform {

ENUM_TABLE(TouchPhase, Began, Moved, Stationary, Ended, Canceled);

struct Touch {
  int fingerId = 0;
  Vector2 position;   // pixels from the bottom left
  TouchPhase phase = TouchPhase::Began;
  Vector2 start;      // where it came down
};

// The numbers are those that player settings store. Letters and digits are their ASCII codes: 'a', '1'.
ENUM_TABLE(Key, None = 0, Backspace = 8, Tab = 9, Return = 13, Escape = 27, Space = 32, Delete = 127, Keypad0 = 256,
           Keypad1 = 257, Keypad2 = 258, Keypad3 = 259, Keypad4 = 260, Keypad5 = 261, Keypad6 = 262, Keypad7 = 263,
           Keypad8 = 264, Keypad9 = 265, KeypadEnter = 271, UpArrow = 273, DownArrow = 274, RightArrow = 275,
           LeftArrow = 276, Home = 278, End = 279, RightShift = 303, LeftShift = 304, RightControl = 305,
           LeftControl = 306);
constexpr Key LetterKey(char letter) { return static_cast<Key>(letter); }

namespace Input {

inline bool g_HasTouchScreen = true;   // else keys and a mouse play the fingers
inline bool g_PlaysWithPad = false;    // it was the last to be used

// In the order in which they came down. Each is seen at least once as Began and once as Ended or Canceled, however
// short it was.
std::span<const Touch> Touches();
bool KeyDown(Key key);
bool KeyPressed(Key key);   // went down since the last frame
Key AnyKeyPressed();        // one that did; None without any

// --- the source's side: a window, a script or a test ------------------------------------------------------------

void TouchDown(int finger, Vector2 position);
void TouchMove(int finger, Vector2 position);
void TouchUp(int finger, Vector2 position);
void CancelTouches();                   // the system took the screen away
void SetKey(Key key, bool down);
void BeginFrame();                      // what came in since the last frame becomes this frame's state
void Reset();

}  // namespace Input
}  // namespace platform
