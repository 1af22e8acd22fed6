#pragma once
// The girl of stone on the ground: slow, and the ground feels her.

#include "character/contexts/MainCharacterContext.h"
#include "character/effects/GameplayEventHandler.h"
#include "core/time/Timer.h"

namespace Talvo {

struct HeavyGroundSettings {
  float Gravity = 100;            // units per second squared
  float Speed = 1;                // units per second
  float Acceleration = 0.05f;     // parts of that speed per frame
  float HorizontalMinInputToMove = 0.35f;
  float TimeToAllowJump = 0.1f;   // seconds that a jump waits while she turns back
  float NoInputTime = 0.2f;       // seconds without a push before she stops
  float ShakeRadius = 8;          // units in which a landing shakes the plants
  std::uint32_t ShakeLayer = 0;   // mask of the layers of those
  float ShakeForce = 0.05f;
  SpriteRotationSettings SpriteRotation;
  RECORD(HeavyGroundSettings);
};

ENUM_TABLE(HeavyGroundAnimationState, None = 0, Transform = 10, Transform_Tr_Walk = 11, Transform_From_Heavy = 15,
           Idle = 20, Idle_Tr_Walk = 30, Walk = 40, Walk_StepBack = 43, Walk_ChangeDir = 45, Walk_Tr_Idle = 50,
           Landing = 60, Land_Idle = 70, Land_Idle_Tr_Walk = 80, Detransform = 90);

struct HeavyGroundCharacterContextParameters {
  bool FromAir = false;
  bool FromWind = false;
};

class HeavyGroundCharacterContext
    : public MainCharacterContext<CharacterStates::HeavyGround, HeavyGroundAnimationState> {
 public:
  static inline EntryParameters<HeavyGroundCharacterContextParameters> Parameters;

  using MainCharacterContext::MainCharacterContext;
  void ResetParameters() override { Parameters.Reset(); }
  void Begin() override;
  void Update() override;
  void TestTransitions() override;
  void End(CharacterStates nextStateID) override;

 private:
  using State = HeavyGroundAnimationState;

  void UpdateAnimationState() override;
  void EnterState(State state) override;
  SubStateTable SubStates() const override;
  SynchTable Synchs() const override;
  void Land(GameplayEventHandler::FXType stomp);
  void ChooseChangeDirectionState();

  bool HasHorizontalInput() const;
  bool LeadsUpASlide(float side) const;
  bool CanMove() const;                // and is let, and pushes where there is no wall
  bool StateAllowsMovement() const;    // she goes where she looks, or turns
  bool WantsToGoToIdle() const;
  void ShakePlants() const;
  void TryPlayStompFX();

  float m_CurrentHorizontalSpeed = 0;  // signed part of the full speed
  bool m_SwitchDirection = false;      // in this frame she is pushed against where she looks
  bool m_MeetsSlide = false;           // in the way that she is pushed
  bool m_HadInputOnEntryTransform = false;
  GameplayEventHandler::FXType HeavyFX = GameplayEventHandler::FXType::None;   // of a landing that is still to sound
  Timer m_NoInputTimer;
  Timer m_AllowJumpTimer;              // while it runs she jumps as soon as she has turned back
};

}  // namespace Talvo
