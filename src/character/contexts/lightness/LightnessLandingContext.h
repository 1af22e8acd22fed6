#pragma once
// The soft end of a long fall.

#include "character/contexts/MainCharacterContext.h"

namespace Talvo {

struct LightnessLandingSettings {
  float NeededAirTime = 2;               // seconds of fall that end softly
  RECORD(LightnessLandingSettings);
};

}  // namespace Talvo
