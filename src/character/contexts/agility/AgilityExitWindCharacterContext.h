#pragma once
// The girl in a hop out of a stumble. Only level data enters it, and has to end it.

#include "character/contexts/MainCharacterContext.h"

namespace Talvo {

ENUM_TABLE(AgilityExitWindAnimationState, None = 0, Stumble_WaitJump = 10, Stumble_Tr_Air = 20);

class AgilityExitWindCharacterContext
    : public MainCharacterContext<CharacterStates::AgilityExitWind, AgilityExitWindAnimationState> {
 public:
  using MainCharacterContext::MainCharacterContext;
};

}  // namespace Talvo
