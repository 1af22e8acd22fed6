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
// floating in water. Numbers that count by the frame go through core/time/PerFrame.h.

#include "actors/ActorContext.h"
#include "character/MainCharacterContextFSM.h"

namespace Talvo {

// Entry parameters are a plain struct; its defaults are the reset. GoWith fills them.
template <class Parameters>
struct EntryParameters : Parameters {
  using Values = Parameters;
  void Reset() { static_cast<Parameters&>(*this) = Parameters{}; }
};

// For contexts without sub-states.
template <CharacterStates Id>
class PlainMainCharacterContext : public IdentifiedContext<Id, FSMState<MainCharacterContextFSM, CharacterStates>> {
 public:
  using PlainMainCharacterContext::IdentifiedContext::IdentifiedContext;

 protected:
  using Animation = MainCharacterAnimations;
};

template <CharacterStates Id, class SubState>
class MainCharacterContext : public ActorContext<MainCharacterContextFSM, MainCharacterAnimations, Id, SubState> {
 public:
  using MainCharacterContext::ActorContext::ActorContext;
};

}  // namespace Talvo
