#pragma once
// The girl leaping out of the water that she dived in.

#include "character/contexts/MainCharacterContext.h"
#include "core/time/Timer.h"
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
  SpriteRotationSettings TrToAirSpriteRotation;
  // Nothing reads these.
  SpriteRotationSettings SpriteRotation;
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
  void Begin() override;
  void Update() override;
  void TestTransitions() override;
  void End(CharacterStates nextStateID) override;

 private:
  using State = DiveSwimInAirAnimationState;

  void UpdateCameraPivot();
  void UpdateAnimationState() override;
  void EnterState(State state) override;
  void UpdateFall();
  void CheckForGravityChange();
  bool CanUsePowers() const { return !m_ChangeGravityTimer.IsStarted() || m_ChangeGravityTimer.IsElapsed(); }
  SubStateTable SubStates() const override;

  float m_CurrentHorizontalSpeed = 0;                // signed part of the speed that the player controls
  bool m_IsGoingDown = false;                        // as she left the water
  bool m_GravityInversed = false;                    // as last seen
  Timer m_ChangeGravityTimer;                        // while it runs she can neither grow heavy nor glide
  Ref<WaterArea> m_LastTriggeredWater;
  Timer m_EnterLastTriggeredWaterTimer;              // while it runs that water does not take her back
};

}  // namespace Talvo
