#pragma once
// The girl gliding, with one more jump as it begins.

#include "character/contexts/MainCharacterContext.h"

namespace Talvo {

struct LightnessGlideSettings {
  float Gravity = 5;                              // units per second squared
  float Speed = 3.2f;                             // units per second
  float HorizontalAcceleration = 7.5f;            // parts of that speed per second
  float NoInputHorizontalAcceleration = 1.875f;
  float OppositeInputHorizontalAcceleration = 1.875f;   // of what is beyond the speed
  float TerminalVelocity = 10;                    // of each component
  float SpeedTowardsTerminalVelocity = 15;        // units per second squared, back from beyond it
  float WindGravity = 3.2f;
  float WindNoInputHorizontalAcceleration = 10;
  float JumpHeight = 1.25f;                       // units
  float MinJumpHeightPercentage = 0.5f;           // part of the jump that is lost when the button is let go
  int AllowedDoubleJumps = 1;                     // in one stay in the air
  float ProbabilityOfLoopVariation = 0.1f;        // in each frame
  float HorizontalMinInputToMove = 0.35f;
  ExternalVelocitySettings ExternalVelocity;
  SpriteRotationSettings SpriteRotation;
  RECORD(LightnessGlideSettings);
};

ENUM_TABLE(LightnessGlideAnimationState, None = 0, Tr_Loop = 10, Tr_Loop_NoJump = 20, Loop = 30, Loop_Variation = 40,
           ChangeDir = 50, Tr_FromFlap = 60, Tr_FromFlapToDoubleJump = 70, Tr_FromDive = 75, Change_Gravity = 80);

struct LightnessGlideContextParameters {
  bool DoubleJumpRequested = true;
  bool DiveTrGlide = false;   // out of the pose of a dive
};

class LightnessGlideContext
    : public MainCharacterContext<CharacterStates::LightnessGlide, LightnessGlideAnimationState> {
 public:
  static inline EntryParameters<LightnessGlideContextParameters> Parameters;

  using MainCharacterContext::MainCharacterContext;
  void ResetParameters() override { Parameters.Reset(); }
  void Begin() override;
  void Update() override;
  void TestTransitions() override;
  void End(CharacterStates nextStateID) override;

 private:
  using State = LightnessGlideAnimationState;

  void TriggerJump();
  void UpdateSteering();
  void UpdateAnimationState() override;
  void ChooseEntryState();
  void EnterState(State state) override;
  void TurnOutOfDive();
  void StraightenAfterFlap();
  void UpdateTurn();
  bool LooksAwayFrom(float direction) const;         // 0 is no direction
  SubStateTable SubStates() const override;
  SynchTable Synchs() const override;
  int TrySynchAnimations(Animation nextAnimation) override;

  float m_CurrentHorizontalSpeed = 0;                // signed part of the speed that the player controls
  float m_DesiredGlideDirection = 0;                 // where she is to look: -1, 1, or 0 for no matter
  float m_CachedDesiredGlideDirection = 0;           // the same as the current turn began
};

}  // namespace Talvo
