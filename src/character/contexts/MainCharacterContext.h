#pragma once
// What the girl's contexts stand on: their id, and her parts at hand.
//
// A context's header begins with its numbers (a settings record that level data may change while the game runs) and its
// entry parameters; its source reads as the rules of that movement.

#include "actors/FSMAnimationState.h"
#include "character/MainCharacterContextFSM.h"

namespace Talvo {

// Entry parameters are a plain struct; its defaults are the reset.
template <class Parameters>
struct EntryParameters : Parameters {
  void Reset() { static_cast<Parameters&>(*this) = Parameters{}; }
};

// For contexts without animations of their own.
template <CharacterStates Id>
class PlainMainCharacterContext : public FSMState<MainCharacterContextFSM, CharacterStates> {
 public:
  using FSMState::FSMState;
  CharacterStates GetStateId() const override { return Id; }
};

template <CharacterStates Id, class SubState>
class MainCharacterContext
    : public FSMAnimationState<MainCharacterContextFSM, CharacterStates, MainCharacterAnimations, SubState> {
 public:
  using AnimationState = FSMAnimationState<MainCharacterContextFSM, CharacterStates, MainCharacterAnimations, SubState>;
  using AnimationState::AnimationState;
  CharacterStates GetStateId() const override { return Id; }

 protected:
  using Animation = MainCharacterAnimations;
  using Synch = AnimationSynch<MainCharacterAnimations>;

  // What is played as a sub-state begins; one that turns has her look the other way first.
  struct SubStateEntry {
    SubState state;
    Animation animation;
    bool turns = false;
  };
  using SubStateTable = std::span<const SubStateEntry>;
  virtual SubStateTable SubStates() const = 0;
  void EnterSubState(SubState state, float timeScale = 1);

  using AnimationState::Owner;
  using AnimationState::StateMachine;
  using AnimationState::m_CustomState;

  bool CameFrom(CharacterStates context) const { return StateMachine.CameFrom(context); }
  bool Finished(Animation animation) const { return Owner.IsAnimationFinished(animation); }
  bool GoTo(CharacterStates context, bool useDefaultParameters = true) {   // true ends a chain of tests
    return Owner.GoToContext(context, useDefaultParameters);
  }
};

template <CharacterStates Id, class SubState>
void MainCharacterContext<Id, SubState>::EnterSubState(SubState state, float timeScale) {
  m_CustomState = state;
  for (const SubStateEntry& entry : SubStates()) {
    if (entry.state != state) continue;
    if (entry.turns) Owner.SwitchSpriteHorizontalOrientation();
    this->PlayAnimation(entry.animation, timeScale);
  }
}

}  // namespace Talvo
