// What level graphs and volumes do with the bird boss, and what they ask about it.

#include "audio/AudioManager.h"
#include "audio/SoundIds.h"
#include "character/controller/CharacterController2D.h"
#include "core/boot/MainManager.h"
#include "creatures/birdboss/BirdBossComponent.h"
#include "creatures/birdboss/BirdBossContextFSM.h"
#include "presentation/camera/CameraController.h"
#include "sequences/Actions.h"
#include "sequences/BaseActionGraph.h"

namespace Talvo {

// --- where it is next ------------------------------------------------------------------------------------------------

struct BirdBossSetSituationActionWrapper : BaseActionWrapper {
  // The situation goes through a static function, so the level data needs no reference to the
  // bird. Nothing is taken back when the action ends: the situation stays set after the state or
  // volume is left.
  void DoAction() override {
    BirdBossComponent::SetSituation(Situation, SituationStartsWithCinematic, CinematicStance);
  }

  Ref<BirdBossSituation> Situation;
  bool SituationStartsWithCinematic = false;
  BirdBossCharacterStates CinematicStance = BirdBossCharacterStates::Landed;
  RECORD(BirdBossSetSituationActionWrapper);
};
FIELDS(BirdBossSetSituationActionWrapper, Situation, SituationStartsWithCinematic, CinematicStance);

// The wrapper keeps the default CanFinishAction, so the state's action is finished in the frame in
// which it is entered.
ACTION_GRAPH(BirdBossSetSituationActionGraph, BirdBossSetSituationActionWrapper);

// Sets the situation at once on entry or, with GroundedOnly, at the first update in which the girl
// stands. Being enabled is what keeps that wait going. It tests no visitor itself, so whatever the
// layers let in starts it.
class BirdBossSituationActionTrigger : public Component {
  COMPONENT(BirdBossSituationActionTrigger, Component);

 public:
  void OnTriggerEnter(Collider&) override {
    IsInsideTrigger = GroundedOnly;
    if (!GroundedOnly) Action.DoAction();
    SetEnabled(GroundedOnly);
  }
  // Leaving ends the wait: if she jumps through the volume without landing in it, nothing is set.
  void OnTriggerExit(Collider&) override {
    IsInsideTrigger = false;
    SetEnabled(false);
  }
  void OnUpdate() override {
    const CharacterComponent* girl = MainManager::MainCharacter();
    // OnCreate does not disable the component, so it may get updates before any visit.
    // IsInsideTrigger keeps those from acting.
    if (!IsInsideTrigger || !girl || !girl->Controller()->IsGrounded()) return;
    Action.DoAction();
    // Ends the wait, so one visit sets the situation once, however long she stands there. The next
    // entry enables it again.
    SetEnabled(false);
  }

 private:
  BirdBossSetSituationActionWrapper Action;
  bool GroundedOnly = false;             // waits until she stands
  bool IsInsideTrigger = false;
};
FIELDS(BirdBossSituationActionTrigger, Action, GroundedOnly);

// --- what it does ----------------------------------------------------------------------------------------------------

class BirdBossCurrentSituationIsInStateGraph : public ConditionAction {
  VARIANT(BirdBossCurrentSituationIsInStateGraph, ConditionAction);
  // Asks for the state afresh each time and keeps no reference, so it answers from the entry on.
  bool Holds() override { return BirdBossComponent::GetCurrentSituationState() == m_SituationState; }
  BirdBossComponent::SituationState m_SituationState = BirdBossComponent::SituationState::SituationIdle;
};
FIELDS(BirdBossCurrentSituationIsInStateGraph, m_SituationState);

// Silent in the frame in which it finds the bird.
class BirdBossInStateGraph : public ConditionAction {
  VARIANT(BirdBossInStateGraph, ConditionAction);

 public:
  void OnEnter() override {
    // Looked up again at each entry, so a bird from an earlier visit to this state is not kept. If
    // there is one now, the answer goes out on entry; only a bird found in a later update costs a
    // silent frame.
    m_BirdBossFSM = BirdBossComponent::GetContextFSM();
    OnUpdate();
  }
  void OnUpdate() override {
    // Without a bird neither event is sent, not even falseEvent, so the graph stays where it is
    // until one is found.
    if (m_BirdBossFSM) Answer(Holds());
    else m_BirdBossFSM = BirdBossComponent::GetContextFSM();
  }

 private:
  // Call it only when m_BirdBossFSM is set, as OnUpdate makes sure. All the tests that are
  // switched on must pass.
  bool Holds() override {
    const BirdBossContextFSM& bird = *m_BirdBossFSM;
    if (!bird.IsInContext(m_BirdBossState)) return false;
    // The custom state is the one kept for m_BirdBossState, so it is compared only after the bird
    // is known to be in that context.
    if (m_BirdBossCustomState != -1 && bird.GetCurrentCustomStatePerState(m_BirdBossState) != m_BirdBossCustomState)
      return false;
    // The time counts only within the asked animation. With m_AnimatorNormalizedTime at 0.5, that
    // animation at 0.6 holds, while at 0.4, or another animation at 0.6, does not.
    return !m_CheckAnimatorNormalizedTime || (bird.IsPlayingAnimation(m_AnimationToCheck) &&
                                              bird.GetCurrentNormalizedTime() >= m_AnimatorNormalizedTime);
  }
  BirdBossCharacterStates m_BirdBossState = BirdBossCharacterStates::Fly;
  int m_BirdBossCustomState = -1;        // -1: any
  bool m_CheckAnimatorNormalizedTime = false;
  BirdBossCharacterAnimation m_AnimationToCheck = BirdBossCharacterAnimation::BirdBoss_FlyUp_Scream;
  float m_AnimatorNormalizedTime = 0;    // reached in that animation
  Ref<BirdBossContextFSM> m_BirdBossFSM;
};
FIELDS(BirdBossInStateGraph, m_BirdBossState, m_BirdBossCustomState, m_CheckAnimatorNormalizedTime, m_AnimationToCheck,
       m_AnimatorNormalizedTime);

// --- its scenes ------------------------------------------------------------------------------------------------------

// The butterflies that it is made of fly in.
class BirdBossSendBoidsToPathGraph : public GraphAction {
  VARIANT(BirdBossSendBoidsToPathGraph, GraphAction);

 public:
  // Paths is dereferenced, so the level data must set it; ParticlesPath is handed on as it is.
  void OnEnter() override {
    Needed(BirdBossComponent::Instance())
        .SendBoidsToIntroCinematic(*Paths, NumMainPathBoids, NumMainPaths, SpawnDuration, ParticlesPath, ParticlesDelay);
    if (!WaitForBoids) Finish();
  }
  void OnUpdate() override {
    // The count must exceed the limit: with NumBoidsToFinish at 0 the first arrival ends the
    // action, with 5 the sixth does.
    if (Needed(BirdBossComponent::Instance()).NumFinishedBoids() > NumBoidsToFinish) Finish();
  }

 private:
  Ref<BoidPathCollection> Paths;
  Ref<BoidPath> ParticlesPath;
  float ParticlesDelay = 3;              // seconds
  bool WaitForBoids = true;              // until more than NumBoidsToFinish have arrived
  int NumMainPathBoids = 100;
  float SpawnDuration = 1.5f;
  int NumMainPaths = 3;                  // the first of the paths
  int NumBoidsToFinish = 0;
};
FIELDS(BirdBossSendBoidsToPathGraph, Paths, ParticlesPath, ParticlesDelay, WaitForBoids, NumMainPathBoids,
       SpawnDuration, NumMainPaths, NumBoidsToFinish);

// Layer and order are changed independently, and each keeps its value if its flag is off. Leaving
// the state does not restore them.
class BirdBossSetSortingLayerOrderGraph : public InstantAction {
  VARIANT(BirdBossSetSortingLayerOrderGraph, InstantAction);
  void Act() override {
    SpriteRenderer* sprite = Needed(BirdBossComponent::GetContextFSM()).GetSpriteRenderer();
    if (!sprite) return;
    // The layer is looked up by name each time the action runs.
    if (ChangeSortingLayer) sprite->sortingLayer = SortingLayerNamed(SortingLayerName);
    if (ChangeSortingOrder) sprite->sortingOrder = SortingOrder;
  }
  bool ChangeSortingLayer = true, ChangeSortingOrder = true;
  std::string SortingLayerName;
  int SortingOrder = 0;
};
FIELDS(BirdBossSetSortingLayerOrderGraph, ChangeSortingLayer, ChangeSortingOrder, SortingLayerName, SortingOrder);

class GetBirdBossObjectAction : public InstantAction {
  VARIANT(GetBirdBossObjectAction, InstantAction);
  // Stores the scene object that carries the state machine, not the machine itself. Each entry
  // looks it up again and replaces what was stored.
  void Act() override { Store(store, Ref<SceneObject>(&Needed(BirdBossComponent::GetContextFSM()).Object())); }
  GraphValue<Ref<SceneObject>> store;
};
FIELDS(GetBirdBossObjectAction, store);

// A heavy step somewhere out of sight.
class BirdBossAmbientAction : public InstantAction {
  VARIANT(BirdBossAmbientAction, InstantAction);
  // Uses only the audio target and the main camera, so it does not ask for the bird.
  void Act() override {
    AudioManager::Post(SoundIds::EVENTS::PLAY_SFX_BOSSBIRD_FOOTSTEPS, AudioTargetObject);
    Needed(MainManager::MainCamera()).StartCameraShake(CameraShakeTime, CameraShakeIntensity);
  }
  float CameraShakeTime = 0.3f, CameraShakeIntensity = 2;
  Ref<SceneObject> AudioTargetObject;
};
FIELDS(BirdBossAmbientAction, CameraShakeTime, CameraShakeIntensity, AudioTargetObject);

}  // namespace Talvo
