#pragma once
// What the companion's contexts stand on. They are built like the girl's.

#include "actors/ActorContext.h"
#include "character/controller/CharacterController2D.h"
#include "creatures/companion/KodamaAIComponent.h"
#include "creatures/companion/KodamaContextFSM.h"

namespace Talvo {

// For contexts without sub-states.
template <KodamaCharacterStates Id>
class PlainKodamaContext : public IdentifiedContext<Id, FSMState<KodamaContextFSM, KodamaCharacterStates>> {
 public:
  using PlainKodamaContext::IdentifiedContext::IdentifiedContext;
};

template <KodamaCharacterStates Id, class SubState>
class KodamaContext : public ActorContext<KodamaContextFSM, KodamaCharacterAnimation, Id, SubState> {
 public:
  using KodamaContext::ActorContext::ActorContext;

 protected:
  using Action = KodamaAIComponent::Action;
  using Contexts = KodamaCharacterStates;

  KodamaAIComponent& Mind() const { return this->Owner.AIComponent(); }
  bool Wants(Action action) const { return Mind().TargetAction() == action; }

  // On its feet, or whatever it falls upon.
  void BeginOnFoot() {
    this->Owner.Controller().ActivateController(CharacterController2D::ControllerType::Ground, false);
    this->m_CustomState = SubState::None;
  }
};

}  // namespace Talvo
