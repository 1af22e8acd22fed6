#pragma once
// The girl before she has any power: she lies, gets up slowly, and hardly walks.

#include "character/contexts/MainCharacterContext.h"
#include "core/time/Timer.h"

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
  void Begin() override;
  void Update() override;
  void TestTransitions() override;
  void End(CharacterStates nextStateID) override;

 private:
  using State = SadGroundAnimationState;

  void UpdateAnimationState() override;
  void EnterState(State state) override;
  SubStateTable SubStates() const override;
  SynchTable Synchs() const override;
  int TrySynchAnimations(Animation nextAnimation) override;

  bool CanMove() const;                 // is let, and pushes where there is no wall
  bool HasHorizontalInput() const;
  bool CanStateApplyMovement() const;
  bool ShouldFall() const;              // any wish beyond walking is too much for her
  bool ShouldChangeDirection() const;
  bool WantsToGoToIdle() const;

  float m_CurrentHorizontalSpeed = 0;   // signed part of the full speed
  Timer m_MinFellTimer, m_NoInputTimer;
};

}  // namespace Talvo
