// What level graphs and volumes do with the companion and the mimic, and what they ask about them.

#include "audio/AudioManager.h"
#include "audio/SoundIds.h"
#include "creatures/companion/Apples.h"
#include "creatures/companion/KodamaContextFSM.h"
#include "creatures/companion/KodamaManager.h"
#include "creatures/companion/MimicCharacterContext.h"
#include "platform/drawing/Renderer.h"
#include "sequences/ActionTrigger.h"
#include "sequences/Actions.h"
#include "sequences/BaseActionGraph.h"

namespace Talvo {

struct KodamaAISettingsWrapper : BaseActionWrapper {
  NESTED_ENUM_TABLE(Action, ActivateSettings = 0, DisableObject = 1);

  void DoAction() override {
    auto* manager = MainManager::GetGameplayManager<KodamaManager>();
    if (!manager) return;
    // Disabling returns here, so neither the apples nor the settings are touched.
    if (m_Action == Action::DisableObject) return manager->DisableAllKodamasObject();
    // The apples are cleared by the flag in m_Settings even when one of the two presets below is
    // applied and the rest of m_Settings is unused.
    if (m_Settings.ClearAvailableApples) manager->ClearApples();
    SceneObject* place = m_ActivateSettingsInitialPosition;
    // The first flag that is set wins: the default settings go before the end settings, and
    // m_Settings is used when neither flag is set.
    if (m_UseDefaultFollowPlayerSettings)
      manager->ApplySettingsToAllKodamas(KodamaAIComponent::DefaultFollowPlayerSettings, place);
    else if (m_IsEndSequenceSettings) manager->ApplyEndSettingsToAllKodamas(place);
    else manager->ApplySettingsToAllKodamas(m_Settings, place);
  }

  Ref<SceneObject> m_ActivateSettingsInitialPosition;   // may be none: it stays where it is
  Action m_Action = Action::ActivateSettings;
  bool m_UseDefaultFollowPlayerSettings = false;
  bool m_IsEndSequenceSettings = false;
  KodamaAIComponent::KodamaAISettings m_Settings;
  RECORD(KodamaAISettingsWrapper);
};
FIELDS(KodamaAISettingsWrapper, m_ActivateSettingsInitialPosition, m_Action, m_UseDefaultFollowPlayerSettings,
       m_IsEndSequenceSettings, m_Settings);
ACTION_GRAPH(KodamaAISettingsGraph, KodamaAISettingsWrapper);

class KodamaAISettingsTrigger : public ActionTrigger<KodamaAISettingsWrapper, OnceForPlayerAndAnimals> {
  COMPONENT(KodamaAISettingsTrigger, ActionTrigger);
  void OnVisit() override {
    using Mute = SoundIds::STATES::ST_KODAMA_MUTE;
    // The state is set both ways. A volume with m_MuteKodamaSounds off sets ST_KODAMA_MUTE_OFF and
    // so ends a mute that an earlier volume began; it doesn't leave the sounds as they were.
    if (AudioManager* audio = MainManager::AudioManager())
      audio->SetState(Mute::GROUP, m_MuteKodamaSounds ? Mute::STATE::ST_KODAMA_MUTE_ACTIVE : Mute::STATE::ST_KODAMA_MUTE_OFF);
  }
  bool m_MuteKodamaSounds = false;
};
FIELDS(KodamaAISettingsTrigger, m_MuteKodamaSounds);

class KodamaManagerDisableCinematicCollider : public InstantAction {
  VARIANT(KodamaManagerDisableCinematicCollider, InstantAction);
  // Nothing in this action switches the collider on again, not even when the state is left.
  void Act() override { Needed(MainManager::GetGameplayManager<KodamaManager>()).SetCinematicSafetyColliderEnabled(false); }
};
FIELDS(KodamaManagerDisableCinematicCollider);

class KodamaRegisterAppleToPickupGraph : public InstantAction {
  VARIANT(KodamaRegisterAppleToPickupGraph, InstantAction);
  void Act() override { Needed(MainManager::GetGameplayManager<KodamaManager>()).RegisterApple(Apple); }
  Ref<AppleObject> Apple;
};
FIELDS(KodamaRegisterAppleToPickupGraph, Apple);

// Brings it back when it has strayed. Without a companion the state goes on.
class TeleportKodamaIfNotInTriggerGraph : public GraphAction {
  VARIANT(TeleportKodamaIfNotInTriggerGraph, GraphAction);

 public:
  void OnEnter() override {
    KodamaAIComponent* kodama = KodamaManager::GetKodamaComponent();
    if (!kodama) return;
    // Called before the test, so the action finishes whether the companion has to be moved or not.
    Finish();
    // Without a trigger there is no inside, so the companion is moved. Vector2 drops the depth, so
    // only x and y decide.
    if (m_Trigger && m_Trigger->Contains(Vector2(kodama->Position()))) return;
    kodama->Object().SetPosition(m_TeleportLocation->Position());
    // Follows the move, so that the reset happens at the new place.
    kodama->Reset();
  }

 private:
  Ref<BoxCollider> m_Trigger;
  Ref<SceneObject> m_TeleportLocation;
};
FIELDS(TeleportKodamaIfNotInTriggerGraph, m_Trigger, m_TeleportLocation);

class KodamaChangeSortingOrderGraph : public GraphAction {
  VARIANT(KodamaChangeSortingOrderGraph, GraphAction);

 public:
  void OnEnter() override {
    m_KodamaSpriteRenderer = KodamaManager::GetKodamaSpriteRenderer();
    if (!m_KodamaSpriteRenderer) return;
    // std::exchange writes the new value and hands back the old one. With the defaults, a renderer
    // at order 5 goes to 40 and m_PreviousSortingOrder keeps 5 for OnExit.
    m_PreviousSortingLayer = std::exchange(m_KodamaSpriteRenderer->sortingLayer, SortingLayerNamed(m_SortingLayer));
    m_PreviousSortingOrder = std::exchange(m_KodamaSpriteRenderer->sortingOrder, m_SortingOrder);
  }
  void OnExit() override {
    // Without a renderer at entry nothing was saved, and the test keeps the exit from writing.
    // Otherwise the saved values are written back over whatever the renderer has got in the
    // meantime.
    if (!m_RevertOnExit || !m_KodamaSpriteRenderer) return;
    m_KodamaSpriteRenderer->sortingLayer = m_PreviousSortingLayer;
    m_KodamaSpriteRenderer->sortingOrder = m_PreviousSortingOrder;
  }

 private:
  std::string m_SortingLayer = "Background";
  int m_SortingOrder = 40;
  bool m_RevertOnExit = false;
  SortingLayer m_PreviousSortingLayer = SortingLayer::Default;
  int m_PreviousSortingOrder = 0;
  Ref<SpriteRenderer> m_KodamaSpriteRenderer;
};
FIELDS(KodamaChangeSortingOrderGraph, m_SortingLayer, m_SortingOrder, m_RevertOnExit);

class MimicSetTargetAction : public InstantAction {
  VARIANT(MimicSetTargetAction, InstantAction);
  void Act() override { m_Mimic->SetTarget(m_Target); }
  Ref<MimicCharacterContext> m_Mimic;
  Ref<SceneObject> m_Target;
};
FIELDS(MimicSetTargetAction, m_Mimic, m_Target);

// --- conditions: silent in the frame in which they find the companion ----------------------------------------------

class CompanionCondition : public ConditionAction {
  VARIANT(CompanionCondition, ConditionAction);

 public:
  void OnUpdate() override {
    // This test is what lets Holds in the derived classes use m_AIComponent unasked. The answer is
    // given anew at each update, and a search that finds nothing is repeated at the next.
    if (m_AIComponent) Answer(Holds());
    else m_AIComponent = KodamaManager::GetKodamaComponent();
  }

 protected:
  // The Ref lasts only for this expression; what is returned refers to the object behind it. Needs
  // m_AIComponent, so call it from Holds.
  KodamaContextFSM& Body() const { return *Ref<KodamaContextFSM>(m_AIComponent->ContextFSM()); }
  bool IsNear(const SceneObject* object, float distance) const {
    // No object counts as not near. Squares are compared to save the root: with a distance of 2,
    // an object 1.5 across and 1.5 up gives 4.5 against 4 and isn't near. Exactly at the distance
    // isn't near either.
    return object && LengthSquared(object->Position() - m_AIComponent->Position()) < distance * distance;
  }
  Ref<KodamaAIComponent> m_AIComponent;
};
FIELDS(CompanionCondition);

class IsKodamaNearGraph : public CompanionCondition {
  VARIANT(IsKodamaNearGraph, CompanionCondition);
  bool Holds() override { return IsNear(ObjectOrOwn(owner), DistanceToTarget); }
  GraphValue<Ref<SceneObject>> owner;
  float DistanceToTarget = 2;
};
FIELDS(IsKodamaNearGraph, owner, DistanceToTarget);

class KodamaIsInDistanceToTargetGraph : public CompanionCondition {
  VARIANT(KodamaIsInDistanceToTargetGraph, CompanionCondition);
  // The target is asked for at each test, so the answer follows a companion that changes its
  // target. Without one it is false.
  bool Holds() override { return IsNear(m_AIComponent->GetTargetObject(), DistanceToTarget); }
  float DistanceToTarget = 2;
};
FIELDS(KodamaIsInDistanceToTargetGraph, DistanceToTarget);

class KodamaIsFacingTargetGraph : public CompanionCondition {
  VARIANT(KodamaIsFacingTargetGraph, CompanionCondition);
  bool Holds() override { return Body().IsLookingAtTarget(); }
};
FIELDS(KodamaIsFacingTargetGraph);

class KodamaIsInAIComponentActionGraph : public CompanionCondition {
  VARIANT(KodamaIsInAIComponentActionGraph, CompanionCondition);
  bool Holds() override { return m_AIComponent->TargetAction() == m_Action; }
  KodamaAIComponent::Action m_Action = KodamaAIComponent::Action::Friendship;
};
FIELDS(KodamaIsInAIComponentActionGraph, m_Action);

class KodamaIsInStateGraph : public CompanionCondition {
  VARIANT(KodamaIsInStateGraph, CompanionCondition);
  bool Holds() override {
    // The custom state is compared only after the context matches, and not asked for at all when
    // m_KodamaCustomState is -1. With PickupApple and 2, being in PickupApple with custom state 1
    // gives false.
    return Body().IsInContext(m_KodamaState) &&
           (m_KodamaCustomState == -1 || Body().GetCurrentCustomStatePerState(m_KodamaState) == m_KodamaCustomState);
  }
  KodamaCharacterStates m_KodamaState = KodamaCharacterStates::PickupApple;
  int m_KodamaCustomState = -1;            // -1: any
};
FIELDS(KodamaIsInStateGraph, m_KodamaState, m_KodamaCustomState);

}  // namespace Talvo
