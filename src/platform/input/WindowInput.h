#pragma once
// What the player does at the window: keys, mouse, touches and game pads become touches and keys of the game.

#include <cstdint>
#include <optional>
#include <vector>

#include "platform/input/GamePads.h"
#include "platform/input/KeyboardFingers.h"

struct SDL_WindowEvent;

namespace platform {

class WindowInput {
 public:
  WindowInput();
  bool Read();   // false when the player wants to leave

 private:
  void SetKey(Key key, bool down);
  void SetStick(Vector2 way);
  void WindowChanged(const SDL_WindowEvent& e);
  int Slot(std::int64_t fingerId);   // small numbers for the system's finger ids

  static constexpr int MouseFinger = 99;
  KeyboardFingers m_Keyboard;
  GamePads m_Pads{[this](Key key, bool down) { SetKey(key, down); }, [this](Vector2 way) { SetStick(way); }};
  std::vector<std::optional<std::int64_t>> m_Fingers;
};

}  // namespace platform
