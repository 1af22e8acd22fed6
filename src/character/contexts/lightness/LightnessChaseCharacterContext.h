#pragma once
// The girl flying along a path of the level, which leads her.

#include "character/contexts/MainCharacterContext.h"
#include "core/lines/BezierCurve.h"

namespace Talvo {

ENUM_TABLE(LightnessChaseAnimationState, None = 0, Loop = 1, LoopVariation = 2, LoopRoll = 3);

struct LightnessChaseCharacterContextParameters {
  Ref<BezierCurve> Path;
  float PathWidth = 0;
  float InterpolationTime = 0;    // seconds to get onto the path
  float Speed = 0;                // units per second
  bool TeleportAtStart = false;   // to the beginning of the path
};

class LightnessChaseCharacterContext
    : public MainCharacterContext<CharacterStates::LightnessChase, LightnessChaseAnimationState> {
 public:
  static inline EntryParameters<LightnessChaseCharacterContextParameters> Parameters;

  using MainCharacterContext::MainCharacterContext;
  virtual void EnterLoopRoll() = 0;
};

}  // namespace Talvo
