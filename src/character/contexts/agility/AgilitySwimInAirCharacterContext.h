#pragma once
// The girl in a jump out of the water.

#include "character/contexts/agility/AgilityInAirCharacterContext.h"

namespace Talvo {

struct AgilitySwimmingInAirSettings {
  float Gravity = 18;                    // units per second squared
  float Speed = 3.2f;                    // units per second
  float HorizontalAcceleration = 7.5f;   // parts of that speed per second
  float NoInputHorizontalAcceleration = 1.875f;
  float TerminalVelocity = 14;
  ExternalVelocitySettings ExternalVelocity;
  float HorizontalMinInputToMove = 0.35f;
  SpriteRotationSettings SpriteRotation;
  // Nothing reads these.
  float OppositeInputHorizontalAcceleration = 1.875f;
  RECORD(AgilitySwimmingInAirSettings);
};

class AgilitySwimInAirCharacterContext : public PlainMainCharacterContext<CharacterStates::AgilitySwimInAir> {
 public:
  using PlainMainCharacterContext::PlainMainCharacterContext;
  void Begin() override;
  void Update() override;
  void TestTransitions() override;
  void End(CharacterStates nextStateID) override;

 private:
  AgilityInAirCharacterContext m_InAirAnimationHandler{StateMachine, Owner};
  float m_CurrentHorizontalSpeed = 0;    // signed part of the speed that the player controls
  bool m_HasLeftWater = false;
};

}  // namespace Talvo
