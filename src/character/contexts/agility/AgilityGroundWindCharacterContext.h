#pragma once
// The girl walking against the wind.

#include "character/contexts/MainCharacterContext.h"

namespace Talvo {

struct AgilityGroundWindSettings {
  float MoveForwardDuration = 5;         // seconds until the wind stops her
  RECORD(AgilityGroundWindSettings);
};

struct AgilityGroundWindCharacterContextParameters {
  bool FromAir = false;
};

class AgilityGroundWindCharacterContext {
 public:
  static inline EntryParameters<AgilityGroundWindCharacterContextParameters> Parameters;
};

}  // namespace Talvo
