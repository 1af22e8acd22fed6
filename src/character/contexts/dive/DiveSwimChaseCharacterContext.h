#pragma once
// The girl diving along a path of the level: she steers across it and boosts.

#include "character/contexts/ChaseTrigger.h"
#include "character/contexts/dive/DiveContext.h"
#include "core/lines/BezierCurve.h"

namespace Talvo {

struct DiveChaseSettings {
  SpriteRotationSettings SpriteRotation;
  // Nothing reads these.
  float BoostMaxSpeed = 19;
  float BoostCooldown = 1.5f;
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
  void Begin() override;
  void Update() override;
  void End(CharacterStates nextStateID) override;
  void Reset() override { m_DiveAnimationSpeed = FullStroke; }

  void TryGoToStunt() { SwitchToState(State::Tr_Stunt); }
  void SetDiveChaseAnimationSpeed(float speed);      // from now on, also in later chases

 private:
  using State = DiveSwimChaseAnimationState;

  void UpdateAnimationState() override;
  void ContinueState();                              // what the current one does by itself
  State NextState() const;                           // None: the current one goes on
  void EnterState(State state) override;
  void ExitState(State state) override;
  SubStateTable SubStates() const override;
  SynchTable Synchs() const override;
  int TrySynchAnimations(Animation nextAnimation) override;

  static constexpr float FullStroke = 2;
  float m_DiveAnimationSpeed = FullStroke;
};

// Sends her along the nearest of its paths, or moves a chase that runs onto it; or it ends the chase.
class DiveChaseMainCharacter : public ChaseTrigger {
  COMPONENT(DiveChaseMainCharacter, ChaseTrigger);

 private:
  bool Trigger(MainCharacterContextFSM& girl) override;

  bool m_FinishChase = false;
  CharacterStates m_FinishState = CharacterStates::DiveSwim;
  float m_Speed = 15;                                // units per second
  float m_BoostSpeed = 19;                           // when it moves a chase that runs
  float m_MomentumMultiplier = 0.85f;                // of the velocity that she brings along
  std::vector<Ref<BezierCurve>> m_Paths;
  float m_PathWidth = 1;                             // to either side
  float m_InterpolationTime = 1;                     // seconds to get onto the path
};

}  // namespace Talvo
