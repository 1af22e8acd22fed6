#pragma once
// The girl on the ground: standing, walking, running, turning, landing, and the start of a jump.

#include "character/contexts/MainCharacterContext.h"
#include "core/time/Timer.h"

namespace Talvo {

struct AgilityGroundSettings {
  float Gravity = 18;                          // units per second squared
  float RunHorizontalAcceleration = 7.5f;      // parts of the full speed per second
  float RunSpeed = 3.2f;                       // units per second
  float WalkHorizontalAcceleration = 1;
  float WalkSpeed = 1;
  float MinWalkAnimSpeed = 0.8f;               // of the animator, at the lightest push that walks
  float MaxWalkAnimSpeed = 1.2f;               // and at the strongest
  int FrameToInterruptWalkChangeDir = 8;
  float NormalizedToInterruptSlowTurn = 0.75f;
  float NormalizedToInterruptSlowTurnToRun = 0.5f;
  float JumpHeight = 1.6f;                     // units
  float MinJumpHeight = 0.8f;                  // of a jump whose button was let go
  float NoInputHorizontalAcceleration = 12;
  float IdleInputTime = 0.05f;                 // seconds without a push before it counts as let go
  float WalkInputTime = 0.1f;                  // seconds of a light push before she walks
  float HorizontalMinInputToMove = 0.35f;
  float HorizontalMinInputToJumpDown = 0.35f;  // pushed sideways less than this, a jump down drops through
  float HorizontalMinInputToRun = 0.8f;
  float SingToRunSpeed = 1.65f;
  SpriteRotationSettings SpriteRotation;
  // Nothing reads these.
  float ChanceOfRunVariation = 0.4f;
  float VerticalMinInputToGoDown = -0.25f;
  float HorizontalMinInputToGoDown = 0.92f;
  RECORD(AgilityGroundSettings);
};

ENUM_TABLE(AgilityGroundAnimationState, None = 0, Idle = 10, Idle_ChangeDir = 20, Idle_SlowChangeDir = 25,
           Idle_Tr_Run = 30, Idle_Tr_Walk = 40, Walk = 50, Walk_Tr_Run = 53, Walk_ChangeDir = 55, Walk_Tr_Idle = 60,
           Run = 70, Run_Tr_Walk = 75, Run_Tr_Idle = 80, LightnessLand = 90, Land = 100, Land_Tr_Run = 110,
           Land_Tr_Idle = 120, Run_ChangeDir = 130, WindWalk_Tr_Run = 140, Sing_Tr_Idle = 170, Sing_Tr_Run = 180,
           Sing_No_Voice = 190);

struct AgilityGroundCharacterContextParameters {
  bool NeedToAutoJump = false;               // jump was pressed shortly before the landing
  bool FromAir = false;
  bool FromSlideRun = false;
};

class AgilityGroundCharacterContext
    : public MainCharacterContext<CharacterStates::AgilityGround, AgilityGroundAnimationState> {
 public:
  static inline EntryParameters<AgilityGroundCharacterContextParameters> Parameters;

  using MainCharacterContext::MainCharacterContext;
  void ResetParameters() override { Parameters.Reset(); }
  void Begin() override;
  void Update() override;
  void TestTransitions() override;
  void End(CharacterStates nextStateID) override;

 private:
  using State = AgilityGroundAnimationState;
  struct Input;                                // what the player wants in this frame

  Input ReadInput() const;
  void UpdateAnimationState() override;
  void ChooseEntryState(const Input& input);
  void EnterState(State state) override;
  void ExitState(State state) override;
  SubStateTable SubStates() const override;
  SynchTable Synchs() const override;

  void Run(bool isMoving, float speed);        // approaches the full speed, or rest
  void Walk(bool isMoving, float speed);
  void HorizontalMovementUpdate(bool isMoving, float acceleration, float target, float speed);
  void UpdateJump(float& verticalVelocity);
  bool CanInterruptCurrentAnimationToJump() const;
  void UpdateInputTimers();
  bool TryTransitionToAgilitySlide();

  bool m_JumpStarted = false;                  // in this frame
  bool m_JumpRequested = false;                // waits for an animation that may be interrupted
  float m_CurrentHorizontalStep = 0;           // signed part of the full speed; more after a faster context
  float m_HorizontalSpeed = 0;                 // what a step of 1 stands for, in this frame
  Timer m_WalkInputTimer, m_IdleInputTimer, m_TrToSlideTimer;
};

}  // namespace Talvo
