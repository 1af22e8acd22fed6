#pragma once
// The girl leaping out of the water that she dived in.

#include "character/contexts/MainCharacterContext.h"
#include "world/water/WaterArea.h"

namespace Talvo {

struct DiveInAirSettings {
  float Gravity = 18;                             // units per second squared, while the jump button is held
  float NoJumpPressedGravity = 30;
  float Speed = 3.2f;                             // units per second
  float HorizontalAcceleration = 7.5f;            // parts of that speed per second
  float NoInputHorizontalAcceleration = 1.875f;
  float OppositeInputHorizontalAcceleration = 1.875f;   // of what is beyond the speed
  float TerminalVelocity = 14;
  float MinWaterExitSpeed = 8;                    // upwards
  float ReenterLastWaterTime = 0.25f;             // seconds before the same water takes her back
  ExternalVelocitySettings ExternalVelocity;
  float HorizontalMinInputToMove = 0.35f;
  SpriteRotationSettings SpriteRotation;
  SpriteRotationSettings TrToAirSpriteRotation;
  RECORD(DiveInAirSettings);
};

ENUM_TABLE(DiveSwimInAirAnimationState, None = 0, WaitEndBoostAnimation = 10, Tr_InAir = 20);

struct DiveSwimInAirCharacterContextParameters {
  Ref<WaterArea> LastTriggeredWater;
};

class DiveSwimInAirCharacterContext
    : public MainCharacterContext<CharacterStates::DiveSwimInAir, DiveSwimInAirAnimationState> {
 public:
  static inline EntryParameters<DiveSwimInAirCharacterContextParameters> Parameters;

  using MainCharacterContext::MainCharacterContext;
};

}  // namespace Talvo
