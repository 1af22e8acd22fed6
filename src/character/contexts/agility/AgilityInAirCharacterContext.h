#pragma once
// The girl in the air: control while jumping and falling, a late jump after a ledge, and a jump kept for the landing.

#include "character/contexts/MainCharacterContext.h"
#include "core/time/Timer.h"

namespace Talvo {

struct AgilityInAirSettings {
  float Gravity = 18;                                // units per second squared
  float Speed = 3.2f;                                // units per second
  float HorizontalAcceleration = 7.5f;               // parts of that speed per second
  float NoInputHorizontalAcceleration = 1.875f;
  float OppositeInputHorizontalAcceleration = 1.875f;   // of what is beyond the speed, while pushing on
  float TerminalVelocity = 14;
  float FlapAreaTerminalVelocity = 3;                // inside a flap area she sinks slowly
  float FlapAreaGravity = 5;
  float FlapAreaSpeed = 2.5f;
  float MinVelocityToPlayUpAnimation = 3;
  float HorizontalMinInputToMove = 0.35f;
  float TimeToAllowJump = 0.1f;                      // seconds, after a ledge and before a landing
  SpriteRotationSettings SpriteRotation;
  ExternalVelocitySettings ExternalVelocity;
  float MaxClothSoundSpeed = 10.5f;
  RECORD(AgilityInAirSettings);
};

ENUM_TABLE(AgilityInAirAnimationState, None = 0, Tr_From_Glide = 10, Tr_From_Heavy = 20, Tr_From_Sing = 25, Tr_In = 30,
           In_Loop = 40, Tr_Fall = 50, Fall_Loop = 60, ChangeDir = 70, Change_Gravity = 80);

struct AgilityInAirCharacterContextParameters {
  bool JumpWasRequested = false;                   // a press is pending from the context before
  bool AlreadyJumped = false;
  bool FromGlide = false;                          // or from a flap
  bool FromChangeGravity = false;
  int TargetCustomState = -1;                      // to go on in, after a slide in the air
};

class AgilityInAirCharacterContext
    : public MainCharacterContext<CharacterStates::AgilityInAir, AgilityInAirAnimationState> {
 public:
  static inline EntryParameters<AgilityInAirCharacterContextParameters> Parameters;

  using MainCharacterContext::MainCharacterContext;
  void ResetParameters() override { Parameters.Reset(); }
  void Begin() override;
  void Update() override;
  void UpdateAnimationState() override;              // other contexts run an own copy for its animations alone
  void TestTransitions() override;
  void End(CharacterStates nextStateID) override;

 private:
  using State = AgilityInAirAnimationState;

  void ChooseEntryState();
  void EnterState(State state) override;
  SubStateTable SubStates() const override;
  SynchTable Synchs() const override;
  bool IsInFlapArea() const;
  bool IsMovingUp() const;
  void UpdateAirControl(float speed);
  bool UpdateJump();                                 // true when a jump began in the air

  Timer m_GroundtoAirJumpTimer;                      // while it runs, a jump is still one from the ground
  Timer m_AirToGroundJumpTimer;                      // while it runs, she jumps as soon as she lands
  Timer m_InAirTimer;
  float m_CurrentHorizontalSpeed = 0;                // signed part of the speed that the player controls
  bool m_ReachedTerminalVelocity = false;            // ever
  bool m_ShouldTriggerJump = false;
  bool m_AllowGlide = false;                         // not while the button of an air jump is held
  bool m_AllowHeavy = false;                         // not while the press is held that an updraft has undone
};

}  // namespace Talvo
