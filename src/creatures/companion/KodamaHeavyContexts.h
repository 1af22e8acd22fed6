/*
 * Declares the two contexts of the heavy form with their animation states, in which None stands
 * only until UpdateAnimationState has picked the first real one.
 */
#pragma once
// The companion as heavy as she is: it breaks brittle ground, falls straight down, and walks slowly.

#include "creatures/companion/KodamaContext.h"

namespace Talvo {

ENUM_TABLE(KodamaHeavyGroundState, None = 0, Transformation = 1, LandFromAir = 2, Idle = 3, Idle_Variation = 4,
           Tr_Walk = 5, Walk = 6, Walk_Tr_Idle = 7);

class KodamaHeavyGroundContext : public KodamaContext<KodamaCharacterStates::HeavyGround, KodamaHeavyGroundState> {
 public:
  using KodamaContext::KodamaContext;
  void Begin() override;
  void Update() override;
  void UpdateAnimationState() override;
  void TestTransitions() override;
  // The transformation can be left before its end, while Breaking is still set, so the flag is
  // cleared here whatever the state was.
  void End(KodamaCharacterStates) override { Owner.Controller().State().Breaking = false; }

 private:
  using State = KodamaHeavyGroundState;
  void EnterState(State state) override;
  SubStateTable SubStates() const override;
  void MayBlink();

  float m_CurrentHorizontalSpeed = 0;              // signed part of the full speed
  // Spaces the blinks; MayBlink gives it a new random length after each one.
  Timer m_BlinkTimer;
};

ENUM_TABLE(KodamaHeavyInAirState, None = 0, Transformation = 1, Falling = 2);

class KodamaHeavyInAirContext : public KodamaContext<KodamaCharacterStates::HeavyInAir, KodamaHeavyInAirState> {
 public:
  using KodamaContext::KodamaContext;
  void Begin() override;
  void Update() override;
  void UpdateAnimationState() override;
  void TestTransitions() override;
  // Begin sets the flag for the whole stay, and nothing else in this context takes it back.
  void End(KodamaCharacterStates) override { Owner.Controller().State().Breaking = false; }

 private:
  using State = KodamaHeavyInAirState;
  SubStateTable SubStates() const override;
};

}  // namespace Talvo
