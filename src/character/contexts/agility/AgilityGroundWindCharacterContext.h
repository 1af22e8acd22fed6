#pragma once
// The girl on the ground in wind: she walks against it for a while, then it rolls her along.

#include "character/contexts/MainCharacterContext.h"
#include "core/time/Timer.h"

namespace Talvo {

struct AgilityGroundWindSettings {
  float Gravity = 18;                 // units per second of sinking; units per second squared while she stumbles
  float WalkSpeed = 1;                // against the wind at first, units per second
  float MoveForwardDuration = 5;      // seconds until the wind stops her
  float TerminalVelocity = 14;
  float HorizontalInputToMove = 0.35f;
  float DownSlowdownFactor = 12;      // units per second squared, lying
  float InterruptAnimation = 0.85f;   // part of getting up after which a push ends it
  float ExitGravity = 18;
  float ExitJump = 1.2f;              // units, out of a stumble
  float ExitHorizontalDrag = 4;       // per second
  SpriteRotationSettings StumbleSpriteRotation;
  ExternalVelocitySettings ExternalVelocity;
  RECORD(AgilityGroundWindSettings);
};

ENUM_TABLE(AgilityGroundWindAnimationState, None = 0, Tr_Stumble = 5, Stumble = 10, Tr_WindWalk = 15, WindWalk = 20,
           Stumble_Tr_Down = 30, Down = 40, Tr_Up = 50);

struct AgilityGroundWindCharacterContextParameters {
  bool FromAir = false;
};

class AgilityGroundWindCharacterContext
    : public MainCharacterContext<CharacterStates::AgilityGroundWind, AgilityGroundWindAnimationState> {
 public:
  static inline EntryParameters<AgilityGroundWindCharacterContextParameters> Parameters;

  using MainCharacterContext::MainCharacterContext;
  void ResetParameters() override { Parameters.Reset(); }
  void Begin() override;
  void Update() override;
  void TestTransitions() override;
  void End(CharacterStates nextStateID) override;

 private:
  using State = AgilityGroundWindAnimationState;

  void UpdateAnimationState() override;
  void EnterState(State state) override;
  SubStateTable SubStates() const override;
  int TrySynchAnimations(Animation nextAnimation) override;
  void Walk();
  void Slide();                       // to a stop, lying

  bool IsInWalkingState() const { return m_CustomState == State::Tr_WindWalk || m_CustomState == State::WindWalk; }
  bool IsInStumbleState() const { return m_CustomState == State::Tr_Stumble || m_CustomState == State::Stumble; }
  bool IsInDownState() const { return m_CustomState >= State::Stumble_Tr_Down; }
  bool IsFacingWind() const { return Owner.IsLookingLeft() == (m_Wind.Velocity.x >= 0); }
  bool IsWalkingAgainstWind() const;
  bool IsRolledOn() const;            // by the wind, or through a gap in it

  // The wind that met her. It stays what it was, but may turn strong.
  struct Wind {
    bool IsStrong = false;
    bool DoEdgeClamping = true;
    Vector2 Velocity;
    float RollTime = 0.5f;
  } m_Wind;
  float m_SlideSpeed = 0;             // sideways, lying
  bool m_PlayTrStumbleCompletely = true;
  Timer m_StumbleTime;
};

}  // namespace Talvo
