#pragma once
// How strongly each kind of game pad vibrates for the levels that the game asks for.

#include <vector>

#include "core/Game.h"

namespace Talvo {

ENUM_TABLE(ControllerType, None = 0, Xbox = 1, PS4 = 2, Switch = 3, Count = 4);
ENUM_TABLE(RumblePriority, Low = 0, Medium = 1, High = 2);

struct Rumble {
  // Of the motors, 0..1. Level 0 is a soft landing, 10 the hardest blow.
  std::vector<float> XboxSettings{0.12f, 0.2f, 0.28f, 0.36f, 0.45f, 0.54f, 0.63f, 0.72f, 0.81f, 0.9f, 1};
  std::vector<float> PS4Settings = XboxSettings, SwitchSettings = XboxSettings;
  float PS4Delay = 0, SwitchDelay = 0.1f, XboxDelay = 0;   // seconds before a delayed request
  RECORD(Rumble);

  // In use, of the kind of pad last chosen.
  std::vector<float> CurrentSettings;
  float CurrentDelay = 0;
  void UpdateSettings(ControllerType type);
  float GetIntensity(int level) const;              // 0 for a level that is not in the table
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
