#pragma once
// The girl in a hop out of a stumble. Only level data enters it, and has to end it.

#include "character/contexts/MainCharacterContext.h"

namespace Talvo {

ENUM_TABLE(AgilityExitWindAnimationState, None = 0, Stumble_WaitJump = 10, Stumble_Tr_Air = 20);

class AgilityExitWindCharacterContext
    : public MainCharacterContext<CharacterStates::AgilityExitWind, AgilityExitWindAnimationState> {
 public:
  using MainCharacterContext::MainCharacterContext;
  void Begin() override;
  void Update() override;
  void TestTransitions() override;
  void End(CharacterStates nextStateID) override;

 private:
  using State = AgilityExitWindAnimationState;

  void UpdateAnimationState() override;
  SubStateTable SubStates() const override { return {}; }   // the stumble goes on

  float m_ExitJumpVelocity = 0;   // sideways
};

}  // namespace Talvo
