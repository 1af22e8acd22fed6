#pragma once
// The girl in water before she can dive: it lifts her, then she paddles at the surface.

#include "character/contexts/MainCharacterContext.h"
#include "character/contexts/Moves.h"
#include "core/time/Timer.h"

namespace Talvo {

struct AgilitySwimmingSettings {
  float Gravity = -15;                        // units per second squared; lifts her until she floats
  float SwimUpSpeed = 1;                      // sideways, on the way up
  float FloatingSpeed = 2;
  float SwimUpHorizontalAcceleration = 8;     // parts of the speed per second
  float FloatingHorizontalAcceleration = 5;
  float NoInputHorizontalAcceleration = 2.5f;
  float TerminalUpVelocity = 1.5f;
  float EnterMinWaterDeceleration = 1.25f;    // factor of her velocity as she falls in slowly
  float EnterMaxWaterDeceleration = 0.75f;    // and at the terminal velocity of the air
  float DistanceToWaterLineToFloat = 0.55f;   // units below the surface
  float DistanceToWaterLineToAllowJump = 1;
  float WaterLineJumpHeight = 1.4f;           // from where she floats
  float BeforeWaterLineJumpHeight = 1.9f;     // from the deepest place that allows a jump
  float MinimumTimeToAllowJump = 1;           // seconds in the water
  float JumpGravity = 18;
  float HorizontalMinInputToMove = 0.35f;
  SpriteRotationSettings SpriteRotation;
  RECORD(AgilitySwimmingSettings);
};

ENUM_TABLE(AgilitySwimAnimationState, None = 0, Tr_Up = 10, Up_Loop = 20, Up_ChangeDir = 30, Up_Tr_Idle = 40,
           Up_Tr_Loop = 50, Idle = 60, Idle_Tr_Loop = 70, Loop = 80, Loop_Tr_Idle = 90, Loop_Low_Tr_Idle = 100,
           ChangeDir = 110, Tr_From_Heavy = 120);

class AgilitySwimCharacterContext
    : public MainCharacterContext<CharacterStates::AgilitySwim, AgilitySwimAnimationState> {
 public:
  using MainCharacterContext::MainCharacterContext;
  void Begin() override;
  void Update() override;
  void TestTransitions() override;
  void End(CharacterStates nextStateID) override;

 private:
  using State = AgilitySwimAnimationState;

  void SlowDownInWater();
  std::optional<float> Jump();                       // the vertical displacement of a jump that begins now
  void UpdateCameraPivot();
  void UpdateAnimationState() override;
  State NextState() const;
  void EnterState(State state) override;
  SubStateTable SubStates() const override;
  SynchTable Synchs() const override;
  int TrySynchAnimations(Animation nextAnimation) override;

  SurfaceSwim m_Swim;
  float m_CurrentHorizontalStep = 0;                 // signed part of the speed that the player controls
  bool m_JumpRequested = false;                      // a jump out of the water began in this frame
  Timer m_TimerToAllowJump;
};

}  // namespace Talvo
