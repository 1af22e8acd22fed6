#pragma once
// The girl before she has any power: she lies, gets up slowly, and hardly walks.

#include "character/contexts/MainCharacterContext.h"

namespace Talvo {

struct SadGroundSettings {
  float Gravity = 18;           // units per second squared
  float Speed = 0.25f;          // units per second
  float Acceleration = 0.02f;   // parts of that speed per frame
  float HorizontalMinInputToMove = 0.35f;
  float NoInputTime = 0.2f;     // seconds without a push before she stops
  float MinFellTime = 4.5f;     // seconds that she lies at least
  SpriteRotationSettings SpriteRotation;
  RECORD(SadGroundSettings);
};

ENUM_TABLE(SadGroundAnimationState, None = 0, Idle = 10, Fell_Idle = 20, Walk = 30, Tr_Fell = 40, Fell_Tr_Idle = 50,
           ChangeDir_Tr_Walk = 60, ChangeDir_LegsCrossed_Tr_Walk = 65, ChangeDir_Tr_Idle = 70, Walk_Tr_Idle = 80,
           Idle_Tr_Walk = 90, Fell_Tr_Agility = 100);

class SadGroundCharacterContext : public MainCharacterContext<CharacterStates::SadGround, SadGroundAnimationState> {
 public:
  using MainCharacterContext::MainCharacterContext;
};

}  // namespace Talvo
