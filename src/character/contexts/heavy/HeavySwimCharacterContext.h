#pragma once
// The girl of stone in water: the longer she fell, the deeper she sinks.

#include "character/contexts/MainCharacterContext.h"
#include "character/contexts/Moves.h"

namespace Talvo {

struct HeavySwimSettings {
  float DownMinGravity = -9;                  // units per second squared, after a long fall
  float DownMaxGravity = -18;                 // and after none
  float UpGravity = -9;                       // on the way up
  float TimeToReachMaxDownGravity = 1;        // seconds of a long fall
  float Speed = 0.6f;                         // sideways, units per second
  float HorizontalAcceleration = 7;           // parts of that speed per second
  float NoInputHorizontalAcceleration = 0.7f;
  float TerminalUpVelocity = 0.75f;
  float EnterWaterDeceleration = 0.5f;        // factor of her velocity as she falls in
  float DistanceToWaterLineToFloat = 0.25f;   // units below the surface
  SpriteRotationSettings SpriteRotation;
  RECORD(HeavySwimSettings);
};

ENUM_TABLE(HeavySwimAnimationState, None = 0, Fall = 10, Fall_Tr_Up = 20, Up = 30);

struct HeavySwimCharacterContextParameters {
  float AirTime = 0;   // seconds of the fall before
};

class HeavySwimCharacterContext : public MainCharacterContext<CharacterStates::HeavySwim, HeavySwimAnimationState> {
 public:
  static inline EntryParameters<HeavySwimCharacterContextParameters> Parameters;

  using MainCharacterContext::MainCharacterContext;
  void ResetParameters() override { Parameters.Reset(); }
  void Begin() override;
  void Update() override;
  void TestTransitions() override;
  void End(CharacterStates nextStateID) override;

 private:
  using State = HeavySwimAnimationState;

  void UpdateAnimationState() override;
  SubStateTable SubStates() const override;
  int TrySynchAnimations(Animation nextAnimation) override;

  SurfaceSwim m_Swim;
  float m_CurrentHorizontalSpeed = 0;         // signed part of the full speed
  float m_DownGravity = 0;                    // of this dive
};

}  // namespace Talvo
