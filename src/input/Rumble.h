#pragma once
// How strongly each kind of game pad vibrates for the levels that the game asks for.

#include <vector>

#include "core/Game.h"

namespace Talvo {

ENUM_TABLE(ControllerType, None = 0, Xbox = 1, PS4 = 2, Switch = 3, Count = 4);
ENUM_TABLE(RumblePriority, Low = 0, Medium = 1, High = 2);

struct Rumble {
  std::vector<float> PS4Settings{0.25f, 0.5f, 0.75f, 1}, SwitchSettings{0.2f, 0.4f, 0.6f, 0.8f},
      XboxSettings{0.25f, 0.5f, 0.75f, 1};          // level of the motors, 0..1
  float PS4Delay = 0, SwitchDelay = 0.1f, XboxDelay = 0;   // seconds before a delayed request
  RECORD(Rumble);

  // In use, of the kind of pad last chosen.
  std::vector<float> CurrentSettings;
  float CurrentDelay = 0;
  void UpdateSettings(ControllerType type);
};

// A rumble as level data describes it.
struct RumbleSettings {
  float Duration = 1;
  int Intensity = -1;                               // none
  ::Talvo::RumblePriority RumblePriority = ::Talvo::RumblePriority::Medium;
  RECORD(RumbleSettings);

  void Execute() const;
};

}  // namespace Talvo
