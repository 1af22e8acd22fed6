#pragma once
// The stances of the bird, its absence, and its part in scripted scenes.

#include "actors/ActingContext.h"
#include "creatures/birdboss/BirdBossContextFSM.h"

namespace Talvo {

// What all stances share: once asked to be gone the bird disappears, whatever it was doing.
template <BirdBossCharacterStates Id, class SubState>
class BirdBossStance : public ActorContext<BirdBossContextFSM, BirdBossCharacterAnimation, Id, SubState> {
 public:
  using BirdBossStance::ActorContext::ActorContext;

  void Begin() override {
    m_CustomState = SubState::None;
    UpdateAnimationState();
  }
  void UpdateAnimationState() final {
    if (m_CustomState == SubState::Disappear) return;
    if (Owner.NextState == BirdBossCharacterStates::Invisible) this->SwitchToState(SubState::Disappear);
    else UpdateStance();
  }
  void TestTransitions() override {
    if (m_CustomState != SubState::Disappear || !HasDisappeared()) return;
    Owner.LeavePicture();
    this->GoTo(BirdBossCharacterStates::Invisible);
  }

 protected:
  using Contexts = BirdBossCharacterStates;
  using BirdBossStance::ActorContext::m_CustomState;
  using BirdBossStance::ActorContext::Owner;

  virtual void UpdateStance() = 0;                       // the step of the current sub-state
  virtual bool HasDisappeared() const { return true; }

  void EnterState(SubState state) override {
    this->PlaySubState();
    Owner.BirdCurrentAction = ActionOf(state);
  }
  bool Wants(BirdAction action) const { return Owner.DesiredBirdAction == action; }
  // What the bird does from the sub-state's first frame on.
  static BirdAction ActionOf(SubState state) {
    if (state == SubState::Disappear) return BirdAction::Disappearing;
    if constexpr (requires { SubState::Appear; })
      if (state == SubState::Appear) return BirdAction::Appearing;
    if constexpr (requires { SubState::Scream; })
      if (state == SubState::Scream) return BirdAction::Scream;
    if constexpr (requires { SubState::SuperScream; })
      if (state == SubState::SuperScream) return BirdAction::SuperScream;
    return BirdAction::Idle;
  }
  // A scream lasts until the bird is to be silent, or to scream louder.
  void UpdateScream() {
    if (Wants(BirdAction::SuperScream)) this->SwitchToState(SubState::SuperScream);
    else if (m_CustomState == SubState::Scream && Wants(BirdAction::Idle)) this->SwitchToState(SubState::Scream_Tr_Idle);
    else if (m_CustomState == SubState::Scream_Tr_Idle && this->Finished()) this->SwitchToState(SubState::Idle);
  }
  // A scream counts from the frame at which it is heard.
  void ReportFrom(int frame, BirdAction action) {
    if (this->Frame() >= frame) Owner.BirdCurrentAction = action;
  }
};

ENUM_TABLE(BirdBossFlyState, None = 0, Appear = 10, Idle = 20, Tr_Scream_Low = 30, Tr_Scream = 40, Scream = 50,
           SuperScream = 60, Scream_Tr_Idle = 70, Disappear = 500);
ENUM_TABLE(BirdBossFlyUpState, None = 0, Appear = 10, Idle = 20, SuperScream = 30, Disappear = 500);
ENUM_TABLE(BirdBossLandedState, None = 0, Idle = 10, Tr_Scream = 30, Scream = 40, SuperScream = 50, Scream_Tr_Idle = 60,
           Disappear = 500);
ENUM_TABLE(BirdBossLandedLowState, None = 0, Appear = 10, Idle = 20, Tr_Scream = 30, Disappear = 500);

class BirdBossFlyContext : public BirdBossStance<BirdBossCharacterStates::Fly, BirdBossFlyState> {
 public:
  using AnimationState = BirdBossFlyState;
  using BirdBossStance::BirdBossStance;

 protected:
  SubStateTable SubStates() const override;
  SynchTable Synchs() const override;
  void EnterState(AnimationState state) override;
  void UpdateStance() override;
  bool HasDisappeared() const override { return Finished(); }
};

// Beside the girl, on her way up: once it screams it goes on until it is asked to be gone.
class BirdBossFlyUpContext : public BirdBossStance<BirdBossCharacterStates::FlyUp, BirdBossFlyUpState> {
 public:
  using AnimationState = BirdBossFlyUpState;
  using BirdBossStance::BirdBossStance;

 protected:
  SubStateTable SubStates() const override;
  void UpdateStance() override;
};

class BirdBossLandedContext : public BirdBossStance<BirdBossCharacterStates::Landed, BirdBossLandedState> {
 public:
  using AnimationState = BirdBossLandedState;
  using BirdBossStance::BirdBossStance;

 protected:
  SubStateTable SubStates() const override;
  SynchTable Synchs() const override;
  void EnterState(AnimationState state) override;
  void UpdateStance() override;
};

// Crouched a unit lower and mirrored, until it rises to scream.
class BirdBossLandedLowContext : public BirdBossStance<BirdBossCharacterStates::LandedLow, BirdBossLandedLowState> {
 public:
  using AnimationState = BirdBossLandedLowState;
  using BirdBossStance::BirdBossStance;

  void Begin() override;
  void End(BirdBossCharacterStates) override;

 protected:
  SubStateTable SubStates() const override;
  void EnterState(AnimationState state) override;
  void UpdateStance() override;

 private:
  float m_InitialXScale = 1;
};

// Where every stance ends and the next one begins.
class BirdBossInvisibleContext : public IdentifiedContext<BirdBossCharacterStates::Invisible,
                                                          FSMState<BirdBossContextFSM, BirdBossCharacterStates>> {
 public:
  using IdentifiedContext::IdentifiedContext;
  void Begin() override { Owner.PlayAnimation(BirdBossCharacterAnimation::BirdBoss_Invisible); }
  void TestTransitions() override {
    if (Owner.NextState != BirdBossCharacterStates::Invisible) GoTo(Owner.NextState);
  }
};

class BirdBossActingContext : public ActingContext<BirdBossContextFSM, BirdBossCharacterStates::Acting> {
 public:
  using ActingContext::ActingContext;
  void Begin() override;
  void End(BirdBossCharacterStates next) override;

 private:
  float m_ScaleMultiplier = 1;
  Vector3 m_Scale;                                       // before
};

}  // namespace Talvo
