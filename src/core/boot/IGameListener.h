#pragma once

namespace Talvo {

// For whoever outlives the levels and keeps something of a game besides its saved state. Once a game has ended and its
// levels are gone, it forgets that: the menu, and whatever is played next, find it as after the start of the program.
class IGameListener {
 public:
  virtual ~IGameListener() = default;
  virtual void OnGameEnded() = 0;
};

}  // namespace Talvo
