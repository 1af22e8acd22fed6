#pragma once

namespace Talvo {

// For whoever outlives the levels and keeps something of a game besides its saved state. Whichever way a game is left
// (EndGameAction), once its levels are gone it is forgotten here: the menu, and whatever is played next, find everything
// as after the start of the program.
class IGameListener {
 public:
  virtual ~IGameListener() = default;
  virtual void OnGameEnded() = 0;
};

}  // namespace Talvo
