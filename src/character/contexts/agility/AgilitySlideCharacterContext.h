#pragma once
// The girl on a slide.

#include "character/contexts/MainCharacterContext.h"

namespace Talvo {

struct AgilitySlideSettings {
  float WalkingTimeBeforeSlide = 0.4f;   // seconds that she stands on a slide before she slides
  RECORD(AgilitySlideSettings);
};

}  // namespace Talvo
