#pragma once
// What the girl's contexts stand on.
//
// A context's header begins with its numbers (a settings record that level data may change while the game runs), its
// sub-states and its entry parameters; its source reads as the rules of that movement, in the order of a frame:
//
//   Begin       chooses the controller and how the sprite turns, then the first sub-state (UpdateAnimationState)
//   Update      the step: Controller().Move once, then UpdateAnimationState
//   TestTransitions    the ways out, in order: slide() || ground() || ...
//   SubStates   which animation each sub-state plays;  Synchs: at which frame one goes on inside another
//   EnterState, ExitState    what else happens as a sub-state begins and ends
//
// AgilityInAirCharacterContext shows all of it. Moves.h has the steps that several contexts share: steering, flying,
// floating in water. Numbers that count by the frame go through core/PerFrame.h.

#include "actors/FSMAnimationState.h"
#include "character/MainCharacterContextFSM.h"

namespace Talvo {

// Entry parameters are a plain struct; its defaults are the reset. GoWith fills them.
template <class Parameters>
struct EntryParameters : Parameters {
  using Values = Parameters;
  void Reset() { static_cast<Parameters&>(*this) = Parameters{}; }
};

template <CharacterStates Id, class State>
class IdentifiedContext : public State {
 public:
  static constexpr CharacterStates StateId = Id;
  using State::State;
  CharacterStates GetStateId() const override { return Id; }

 protected:
  using Animation = MainCharacterAnimations;
  using State::Owner;
  using State::StateMachine;

  bool CameFrom(CharacterStates context) const { return StateMachine.CameFrom(context); }
  bool Finished(Animation animation) const { return Owner.IsAnimationFinished(animation); }

  // True ends a chain of tests.
  bool GoTo(CharacterStates context) { return Owner.GoToContext(context, true); }
  template <class Context>
  bool GoWith(const typename decltype(Context::Parameters)::Values& parameters) {   // GoWith<Glide>({.Jumps = true})
    return Owner.template GoWith<Context>(parameters);
  }
};

// For contexts without sub-states.
template <CharacterStates Id>
class PlainMainCharacterContext : public IdentifiedContext<Id, FSMState<MainCharacterContextFSM, CharacterStates>> {
 public:
  using PlainMainCharacterContext::IdentifiedContext::IdentifiedContext;
};

template <CharacterStates Id, class SubState>
class MainCharacterContext
    : public IdentifiedContext<
          Id, FSMAnimationState<MainCharacterContextFSM, CharacterStates, MainCharacterAnimations, SubState>> {
  using Base = IdentifiedContext<
      Id, FSMAnimationState<MainCharacterContextFSM, CharacterStates, MainCharacterAnimations, SubState>>;

 public:
  using Base::Base;

 protected:
  using typename Base::Animation;
  using Synch = AnimationSynch<MainCharacterAnimations>;
  using Base::CameFrom;
  using Base::Finished;
  using Base::m_Animation;
  using Base::m_CustomState;
  using Base::Owner;

  // What is played as a sub-state begins; one that turns has her look the other way first.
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

  void PlaySubState(float timeScale = 1);                      // as the table says; without a row the animation goes on
  bool Finished() const { return Finished(m_Animation); }      // what this context played last
  bool CameFrom(SubState state) const { return m_PreviousState == state; }

 private:
  SubState m_PreviousState{};
};

template <CharacterStates Id, class SubState>
void MainCharacterContext<Id, SubState>::PlaySubState(float timeScale) {
  for (const SubStateEntry& entry : SubStates()) {
    if (entry.state != m_CustomState) continue;
    if (entry.turns) Owner.SwitchSpriteHorizontalOrientation();
    this->PlayAnimation(entry.animation, timeScale);
  }
}

}  // namespace Talvo
