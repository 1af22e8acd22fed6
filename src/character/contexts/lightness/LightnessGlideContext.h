#pragma once
// The girl gliding.

#include "character/contexts/MainCharacterContext.h"

namespace Talvo {

struct LightnessGlideSettings {
  float Gravity = 5;                     // units per second squared
  int AllowedDoubleJumps = 1;            // in one stay in the air
  RECORD(LightnessGlideSettings);
};

}  // namespace Talvo
