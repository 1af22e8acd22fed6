/*
 * Declares the settings, sub-states and context of the heavy fall, in which Update moves her and
 * advances the sub-state while TestTransitions hands her on.
 */
#pragma once
// The girl of stone in the air: straight down.

#include "character/contexts/MainCharacterContext.h"
#include "core/time/Timer.h"

namespace Talvo {

struct HeavyInAirSettings {
  float Gravity = 100;   // units per second squared
  float TerminalVelocity = 20;
  SpriteRotationSettings SpriteRotation;
  // Nothing reads these.
  float Speed = 0;
  RECORD(HeavyInAirSettings);
};

ENUM_TABLE(HeavyInAirAnimationState, None = 0, Transform = 10, Fall = 20, Detransform = 30);

class HeavyInAirCharacterContext : public MainCharacterContext<CharacterStates::HeavyInAir, HeavyInAirAnimationState> {
 public:
  using MainCharacterContext::MainCharacterContext;
  void Begin() override;
  void Update() override;
  void TestTransitions() override;
  void End(CharacterStates nextStateID) override;

 private:
  using State = HeavyInAirAnimationState;

  void UpdateAnimationState() override;
  void EnterState(State state) override;
  SubStateTable SubStates() const override;
  SynchTable Synchs() const override;

  // Runs from the entry into Fall until End stops it; TestTransitions reads it before that, as the
  // AirTime of the swim context.
  Timer m_FallingTime;
};

}  // namespace Talvo
