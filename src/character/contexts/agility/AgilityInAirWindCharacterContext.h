#pragma once
// The girl adrift in wind. Only level data enters it.

#include "character/contexts/MainCharacterContext.h"

namespace Talvo {

class AgilityInAirWindCharacterContext : public PlainMainCharacterContext<CharacterStates::AgilityInAirWind> {
 public:
  using PlainMainCharacterContext::PlainMainCharacterContext;
  void Begin() override;
  void Update() override;
  void TestTransitions() override;
  void End(CharacterStates nextStateID) override;
};

}  // namespace Talvo
