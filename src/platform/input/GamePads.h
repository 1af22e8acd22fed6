#pragma once
// The player's game pads. They press keys and move the stick of the two thumbs, and they vibrate and shine.

#include <array>
#include <functional>
#include <memory>
#include <vector>

#include "platform/input/Input.h"

union SDL_Event;

namespace platform {

class GamePads {
 public:
  // `setKey` gets what the buttons stand for, `setStick` the left stick, up to length 1.
  GamePads(std::function<void(Key, bool)> setKey, std::function<void(Vector2)> setStick);
  ~GamePads();
  GamePads(const GamePads&) = delete;

  void Read(const SDL_Event& event);   // does nothing with those of other devices

 private:
  class Pad;
  void Open(int device);
  void MoveStick();
  void SetButton(Pad& pad, int button, bool down);

  std::function<void(Key, bool)> m_SetKey;
  std::function<void(Vector2)> m_SetStick;
  std::vector<std::shared_ptr<Pad>> m_Pads;
  std::array<bool, 4> m_Arrows{};      // that the stick presses
};

}  // namespace platform
