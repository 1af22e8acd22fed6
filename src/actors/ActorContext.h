#pragma once
// What the contexts of every actor stand on: a known id, and a table of the sub-states with their animations.

#include "actors/FSMAnimationState.h"

namespace Talvo {

template <auto Id, class State>
class IdentifiedContext : public State {
 public:
  using ContextId = decltype(Id);
  static constexpr ContextId StateId = Id;
  using State::State;
  ContextId GetStateId() const override { return Id; }

 protected:
  using State::Owner;
  using State::StateMachine;

  bool CameFrom(ContextId context) const { return StateMachine.CameFrom(context); }
  bool Finished(auto animation) const { return Owner.IsAnimationFinished(animation); }

  // True ends a chain of tests.
  bool GoTo(ContextId context) { return Owner.GoToContext(context, true); }
  template <class Context>
  bool GoWith(const typename decltype(Context::Parameters)::Values& parameters) {   // GoWith<Glide>({.Jumps = true})
    return Owner.template GoWith<Context>(parameters);
  }
};

// `Actor` can turn its sprite around, `AnimationEnum` is its enum of animations.
template <class Actor, class AnimationEnum, auto Id, class SubState>
class ActorContext
    : public IdentifiedContext<Id, FSMAnimationState<Actor, decltype(Id), AnimationEnum, SubState>> {
  using Base = IdentifiedContext<Id, FSMAnimationState<Actor, decltype(Id), AnimationEnum, SubState>>;

 public:
  using Base::Base;

 protected:
  using Animation = AnimationEnum;
  using Synch = AnimationSynch<AnimationEnum>;
  using Base::CameFrom;
  using Base::Finished;
  using Base::m_Animation;
  using Base::m_CustomState;
  using Base::m_StartFrame;
  using Base::Owner;

  // What is played as a sub-state begins; one that turns has the actor look the other way first.
  struct SubStateEntry {
    SubState state;
    Animation animation;
    bool turns = false;
  };
  using SubStateTable = std::span<const SubStateEntry>;
  virtual SubStateTable SubStates() const = 0;

  // Leaves the current sub-state and enters the next, also when it is the same one.
  void SwitchToState(SubState next) {
    ExitState(m_CustomState);
    m_PreviousState = std::exchange(m_CustomState, next);
    EnterState(next);
  }
  virtual void EnterState(SubState) { PlaySubState(); }
  virtual void ExitState(SubState) {}                          // the animation on the screen is still that of this one

  // As the table says; without a row the animation goes on.
  void PlaySubState(float timeScale = 1) {
    for (const SubStateEntry& entry : SubStates()) {
      if (entry.state != m_CustomState) continue;
      if (entry.turns) Owner.SwitchSpriteHorizontalOrientation();
      this->PlayAnimation(entry.animation, timeScale);
    }
  }
  // What is on the screen goes on as this context's own.
  void KeepAnimation() { m_Animation = Owner.GetCurrentAnimation(); }

  // Of what this context played last: from the moment that it asks for it, whatever is still on the screen.
  bool Finished() const { return Finished(m_Animation); }
  int Frame() const {   // from 1
    return Owner.IsShowing(m_Animation) ? Owner.GetCurrentFrameNumber() : m_StartFrame + 1;
  }
  float Progress() const {
    return Owner.IsShowing(m_Animation) ? Owner.GetCurrentNormalizedTime()
                                        : Owner.GetNormalizedTimeForFrame(m_Animation, m_StartFrame);
  }

  bool CameFrom(SubState state) const { return m_PreviousState == state; }

 private:
  SubState m_PreviousState{};
};

}  // namespace Talvo
