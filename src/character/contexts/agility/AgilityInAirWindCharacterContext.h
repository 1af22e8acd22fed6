#pragma once
// The girl adrift in wind. Only level data enters it.

#include "character/contexts/MainCharacterContext.h"

namespace Talvo {

class AgilityInAirWindCharacterContext : public PlainMainCharacterContext<CharacterStates::AgilityInAirWind> {
 public:
  using PlainMainCharacterContext::PlainMainCharacterContext;
  void Update() override = 0;
};

}  // namespace Talvo
