#pragma once
// The girl flying along a path of the level, which leads her.

#include "character/contexts/ChaseTrigger.h"
#include "character/contexts/MainCharacterContext.h"
#include "core/lines/BezierCurve.h"
#include "core/time/Timer.h"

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
  void Begin() override;
  void Update() override;
  void End(CharacterStates nextStateID) override;
  void EnterLoopRoll() { SwitchToState(State::LoopRoll); }

 private:
  using State = LightnessChaseAnimationState;

  void UpdateAnimationState() override;
  void EnterState(State state) override;
  SubStateTable SubStates() const override;

  Timer m_LoopVariationTimer;                        // until the next chance of one
};

// Sends her along its path, and on to another context at the end of it.
class LightnessChaseMainCharacter : public ChaseTrigger {
  COMPONENT(LightnessChaseMainCharacter, ChaseTrigger);

 public:
  void OnUpdate() override;

 private:
  bool Trigger(MainCharacterContextFSM& girl) override;

  CharacterStates m_FinishState = CharacterStates::LightnessGlide;
  float m_Speed = 13;                                // units per second
  Ref<BezierCurve> m_Path;
  float m_PathWidth = 1;                             // to either side
  float m_InterpolationTime = 1;                     // seconds to get onto the path
  bool m_TeleportAtStart = false;                    // to the beginning of the path
  Ref<MainCharacterContextFSM> m_Chased;             // until she reaches the end
  float m_LastPositionOnCurve = 0;
};

}  // namespace Talvo
