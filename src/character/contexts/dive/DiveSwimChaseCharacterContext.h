#pragma once
// The girl diving along a path of the level: she steers across it and boosts.

#include "character/contexts/dive/DiveContext.h"
#include "core/lines/BezierCurve.h"

namespace Talvo {

struct DiveChaseSettings {
  float BoostMaxSpeed = 19;
  float BoostCooldown = 1.5f;
  SpriteRotationSettings SpriteRotation;
  RECORD(DiveChaseSettings);
};

ENUM_TABLE(DiveSwimChaseAnimationState, None = 0, WaitForCurrentAnimationEnd = 10, Idle_Tr_Swim = 20, Swim = 30,
           Boost = 40, Flip = 50, Tr_Stunt = 60, Stunt = 70, Stunt_Tr_Swim = 80, TurnUp = 90);

struct DiveSwimChaseCharacterContextParameters {
  Ref<BezierCurve> Path;
  float PathWidth = 0;
  float InterpolationTime = 0;    // seconds to get onto the path
  float Speed = 0;                // units per second
  float MomentumMultiplier = 1;   // of the velocity that she brings along
};

class DiveSwimChaseCharacterContext : public DiveContext<CharacterStates::DiveSwimChase, DiveSwimChaseAnimationState> {
 public:
  static inline EntryParameters<DiveSwimChaseCharacterContextParameters> Parameters;

  using DiveContext::DiveContext;
};

}  // namespace Talvo
