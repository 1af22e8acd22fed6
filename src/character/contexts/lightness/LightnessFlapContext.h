#pragma once
// The girl flung up by butterflies: she gathers herself, then flies where the stick points.

#include "character/contexts/MainCharacterContext.h"

namespace Talvo {

struct LightnessFlapSettings {
  float Gravity = 18;                             // units per second squared
  float Speed = 3.2f;                             // steered, units per second
  float HorizontalAcceleration = 10;              // parts of that speed per second
  float NoInputHorizontalAcceleration = 10;
  float OppositeInputHorizontalAcceleration = 10;
  float TerminalVelocity = 25;                    // of each component
  float FlagAgainDrag = 0.85f;                    // what each frame leaves of her velocity before the next flap
  float FlapAgainPrepareTimeScale = 1.75f;
  float TimeToFlapAgain = 0.75f;                  // seconds
  float VerticalVelocityToSwitchToGlide = 4;
  float VerticalVelocityToPlayFlipAnimation = 0.1f;   // how far she hangs upside down, 0..1
  float HorizontalMinInputToMove = 0.35f;
  SpriteRotationSettings PrepareSpriteRotation;
  SpriteRotationSettings FlapSpriteRotation;
  RECORD(LightnessFlapSettings);
};

ENUM_TABLE(LightnessFlapAnimationState, None = 0, Prepare = 10, Tr_Loop = 20, Loop = 30, Loop_Variation = 40,
           FlapAgain = 50, FlipTurn = 60, Loop_Roll = 70, Change_Gravity = 80);

class LightnessFlapContext : public MainCharacterContext<CharacterStates::LightnessFlap, LightnessFlapAnimationState> {
 public:
  using MainCharacterContext::MainCharacterContext;
};

}  // namespace Talvo
