#pragma once
// The girl flung up by butterflies: she gathers herself, then flies where the stick points.

#include "character/contexts/MainCharacterContext.h"
#include "core/time/Timer.h"
#include "world/flaps/FlapArea.h"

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
  void Begin() override;
  void Update() override;
  void TestTransitions() override;
  void End(CharacterStates nextStateID) override;

 private:
  using State = LightnessFlapAnimationState;

  Vector2 ChooseDirection() const;
  void TriggerFlap();
  void SteerAndFall();
  void TryToFlip();
  void UpdateAnimationState() override;
  void EnterState(State state) override;
  SubStateTable SubStates() const override;

  float m_CurrentHorizontalSpeed = 0;                // signed part of the speed that the player controls
  Vector2 m_FlapVelocity;                            // what is left of it, until she hits something
  Timer m_NoGravityTime;
  Timer m_InterruptFlapTimer;                        // while it runs she can neither flap again nor glide
  Ref<FlapArea> m_FlapComponent;
};

}  // namespace Talvo
