#pragma once
// The girl in a jump out of the water.

#include "character/contexts/MainCharacterContext.h"

namespace Talvo {

struct AgilitySwimmingInAirSettings {
  float Gravity = 18;                    // units per second squared
  float Speed = 3.2f;                    // units per second
  float HorizontalAcceleration = 7.5f;   // parts of that speed per second
  float NoInputHorizontalAcceleration = 1.875f;
  float OppositeInputHorizontalAcceleration = 1.875f;
  float TerminalVelocity = 14;
  ExternalVelocitySettings ExternalVelocity;
  float HorizontalMinInputToMove = 0.35f;
  SpriteRotationSettings SpriteRotation;
  RECORD(AgilitySwimmingInAirSettings);
};

class AgilitySwimInAirCharacterContext : public PlainMainCharacterContext<CharacterStates::AgilitySwimInAir> {
 public:
  using PlainMainCharacterContext::PlainMainCharacterContext;
  void Update() override = 0;
};

}  // namespace Talvo
