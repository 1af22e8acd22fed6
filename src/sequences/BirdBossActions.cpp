// Where the bird boss is next: from level graphs, and from places that the girl comes to.

#include "character/CharacterComponent.h"
#include "character/controller/CharacterController2D.h"
#include "core/MainManager.h"
#include "creatures/birdboss/BirdBossComponent.h"
#include "sequences/BaseActionGraph.h"

namespace Talvo {

struct BirdBossSetSituationActionWrapper : BaseActionWrapper {
  void DoAction() override {
    BirdBossComponent::SetSituation(Situation, SituationStartsWithCinematic, CinematicStance);
  }

  Ref<BirdBossSituation> Situation;
  bool SituationStartsWithCinematic = false;
  BirdBossCharacterStates CinematicStance = BirdBossCharacterStates::Landed;
  RECORD(BirdBossSetSituationActionWrapper);
};
FIELDS(BirdBossSetSituationActionWrapper, Situation, SituationStartsWithCinematic, CinematicStance);

ACTION_GRAPH(BirdBossSetSituationActionGraph, BirdBossSetSituationActionWrapper);

class BirdBossSituationActionTrigger : public Component {
  COMPONENT(BirdBossSituationActionTrigger, Component);

 public:
  void OnTriggerEnter(Collider&) override {
    IsInsideTrigger = GroundedOnly;
    if (!GroundedOnly) Action.DoAction();
    SetEnabled(GroundedOnly);
  }
  void OnTriggerExit(Collider&) override {
    IsInsideTrigger = false;
    SetEnabled(false);
  }
  void OnUpdate() override {
    const CharacterComponent* girl = MainManager::MainCharacter();
    if (!IsInsideTrigger || !girl || !girl->Controller()->IsGrounded()) return;
    Action.DoAction();
    SetEnabled(false);
  }

 private:
  BirdBossSetSituationActionWrapper Action;
  bool GroundedOnly = false;             // waits until she stands
  bool IsInsideTrigger = false;
};
FIELDS(BirdBossSituationActionTrigger, Action, GroundedOnly);

// Holds as long as its state runs.
class BirdBossCurrentSituationIsInStateGraph : public GraphAction {
  VARIANT(BirdBossCurrentSituationIsInStateGraph, GraphAction);

 public:
  void OnEnter() override { OnUpdate(); }
  void OnUpdate() override {
    Send(BirdBossComponent::GetCurrentSituationState() == m_SituationState ? trueEvent : falseEvent);
  }

 private:
  std::string trueEvent, falseEvent;
  BirdBossComponent::SituationState m_SituationState = BirdBossComponent::SituationState::SituationIdle;
};
FIELDS(BirdBossCurrentSituationIsInStateGraph, trueEvent, falseEvent, m_SituationState);

}  // namespace Talvo
