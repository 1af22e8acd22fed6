#pragma once
// The girl in the air off a cinematic slide: she keeps its direction and speed, and lands on the next one.

#include "character/contexts/MainCharacterContext.h"

namespace Talvo {

struct AgilitySlideInAirCharacterContextParameters {
  float Speed = 0;   // of the slide
  bool SlideRight = false;
};

class AgilitySlideInAirCharacterContext : public PlainMainCharacterContext<CharacterStates::AgilitySlideInAir> {
 public:
  static inline EntryParameters<AgilitySlideInAirCharacterContextParameters> Parameters;

  using PlainMainCharacterContext::PlainMainCharacterContext;
  void Update() override = 0;
};

}  // namespace Talvo
