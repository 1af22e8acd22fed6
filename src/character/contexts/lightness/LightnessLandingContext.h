#pragma once
// The soft end of a long fall: a small bounce, and down like a feather.

#include "character/contexts/MainCharacterContext.h"

namespace Talvo {

struct LightnessLandingSettings {
  float Gravity = 5;         // units per second squared
  float TerminalVelocity = 10;
  float JumpHeight = 0.5f;   // of the bounce
  float NeededAirTime = 2;   // seconds of fall that end softly
  SpriteRotationSettings SpriteRotation;
  RECORD(LightnessLandingSettings);
};

ENUM_TABLE(LightnessLandingAnimationState, None = 0, Tr_Loop = 10, Loop = 20);

class LightnessLandingContext
    : public MainCharacterContext<CharacterStates::LightnessLanding, LightnessLandingAnimationState> {
 public:
  using MainCharacterContext::MainCharacterContext;
  void Begin() override;
  void Update() override;
  void TestTransitions() override;
  void End(CharacterStates nextStateID) override;

 private:
  using State = LightnessLandingAnimationState;

  void TriggerJump();
  void UpdateAnimationState() override;
  void EnterState(State state) override;
  SubStateTable SubStates() const override;
};

}  // namespace Talvo
