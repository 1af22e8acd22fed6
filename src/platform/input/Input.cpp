#include "platform/input/Input.h"

#include <algorithm>
#include <bitset>
#include <vector>

namespace platform::Input {
namespace {

struct Event {
  int finger;
  TouchPhase phase;
  Vector2 position;
};

constexpr std::size_t KeyCount = 512;

std::vector<Touch> s_Touches;
std::vector<Event> s_Events;               // not yet shown
std::bitset<KeyCount> s_Down, s_Before;    // keys now, and at the last frame
std::bitset<KeyCount> s_Held, s_Tapped;    // as the source has it, and what went down since the last frame

Touch* Find(int finger) {
  for (Touch& t : s_Touches)
    if (t.fingerId == finger) return &t;
  return nullptr;
}
bool HasEnded(const Touch& t) { return t.phase == TouchPhase::Ended || t.phase == TouchPhase::Canceled; }

// Shows an event in this frame, unless the finger shows something else in it already: a touch never skips a phase, and
// a fast swipe still moves before it ends.
bool Show(const Event& event) {
  Touch* touch = Find(event.finger);
  if (event.phase == TouchPhase::Began) {
    if (touch) return false;
    s_Touches.push_back({event.finger, event.position, TouchPhase::Began, event.position});
    return true;
  }
  if (!touch) return true;   // of a finger that never came down
  bool free = touch->phase == TouchPhase::Stationary || (touch->phase == TouchPhase::Moved && event.phase == TouchPhase::Moved);
  if (!free) return false;
  touch->phase = event.phase;
  touch->position = event.position;
  return true;
}

}  // namespace

std::span<const Touch> Touches() { return s_Touches; }

bool KeyDown(Key key) {
  auto i = static_cast<std::size_t>(key);
  return i < KeyCount && s_Down[i];
}
bool KeyPressed(Key key) { return KeyDown(key) && !s_Before[static_cast<std::size_t>(key)]; }

Key AnyKeyPressed() {
  const std::bitset<KeyCount> pressed = s_Down & ~s_Before;
  return static_cast<Key>(pressed.any() ? pressed._Find_first() : 0);
}

void TouchDown(int finger, Vector2 position) { s_Events.push_back({finger, TouchPhase::Began, position}); }
void TouchMove(int finger, Vector2 position) { s_Events.push_back({finger, TouchPhase::Moved, position}); }
void TouchUp(int finger, Vector2 position) { s_Events.push_back({finger, TouchPhase::Ended, position}); }

void CancelTouches() {
  s_Events.clear();
  for (const Touch& t : s_Touches)
    if (!HasEnded(t)) s_Events.push_back({t.fingerId, TouchPhase::Canceled, t.position});
}

void SetKey(Key key, bool down) {
  auto i = static_cast<std::size_t>(key);
  if (i >= KeyCount) return;
  if (down) s_Tapped.set(i);
  s_Held.set(i, down);
}

void BeginFrame() {
  std::erase_if(s_Touches, HasEnded);
  for (Touch& t : s_Touches) t.phase = TouchPhase::Stationary;
  // An event that must wait holds back the later ones of its finger.
  std::size_t waiting = 0;
  for (const Event& event : s_Events) {
    bool held = std::any_of(s_Events.begin(), s_Events.begin() + static_cast<std::ptrdiff_t>(waiting),
                            [&](const Event& e) { return e.finger == event.finger; });
    if (held || !Show(event)) s_Events[waiting++] = event;
  }
  s_Events.resize(waiting);

  s_Before = s_Down;
  s_Down = s_Held | s_Tapped;
  s_Tapped.reset();
}

void Reset() {
  s_Touches.clear();
  s_Events.clear();
  s_Down.reset();
  s_Before.reset();
  s_Held.reset();
  s_Tapped.reset();
}

}  // namespace platform::Input
