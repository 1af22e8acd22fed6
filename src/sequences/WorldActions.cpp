// What level graphs and volumes do with things of the world.

#include "character/MainCharacterContextFSM.h"
#include "core/boids/BoidPath.h"
#include "core/scenes/WorldManager.h"
#include "creatures/butterflies/ButterflyBoid.h"
#include "creatures/companion/KodamaManager.h"
#include "creatures/flocks/GenericBoidController.h"
#include "platform/drawing/ParticleSystem.h"
#include "platform/math/Random.h"
#include "platform/system/Memory.h"
#include "sequences/ActionTrigger.h"
#include "sequences/Actions.h"
#include "sequences/BaseActionGraph.h"
#include "world/breakables/BaseBreakableComponent.h"
#include "world/desert/DesertWindManager.h"
#include "world/machines/MillComponent.h"
#include "world/physics/RopeComponent.h"

namespace Talvo {

// --- machines and effects ------------------------------------------------------------------------------------------

struct Rotate2DObjectActionWrapper : BaseActionWrapper {
  // Remembers the rotation at the start, from which UpdateAction works out each step, so that
  // rounding does not add up from frame to frame.
  void DoAction() override {
    m_Timer.Start(Duration);
    m_OriginalRotation = TargetObject->LocalRotation();
  }
  void UpdateAction() override {
    // Linear and halfway, 90 gives 45 degrees. LerpAngle goes the shorter way, so 270 is a turn of
    // -90 and gives -45 there, and 360 gives no turn.
    float way = LerpAngle(0, RotationAngle, Utils::Easing::DoEase(Easing, m_Timer.GetProgressRatio()));
    TargetObject->SetLocalRotation(m_OriginalRotation * Quaternion::AroundZ(way));
    // Comes last: CanFinishAction takes a stopped timer as the end, and by then the final rotation
    // has to be set.
    m_Timer.StopIfElapsed();
  }
  bool CanFinishAction() override { return !m_Timer.IsStarted(); }

  Ref<SceneObject> TargetObject;
  float Duration = 1;
  float RotationAngle = 0;                 // degrees, taken the shorter way round
  Utils::Easing::Type Easing = Utils::Easing::Type::Linear;
  RECORD(Rotate2DObjectActionWrapper);

 private:
  Timer m_Timer;
  Quaternion m_OriginalRotation;
};
FIELDS(Rotate2DObjectActionWrapper, TargetObject, Duration, RotationAngle, Easing);
ACTION_GRAPH(Rotate2DObjectActionGraph, Rotate2DObjectActionWrapper);

class Rotate2DObjectActionTrigger : public Component {
  COMPONENT(Rotate2DObjectActionTrigger, Component);

 public:
  // The component is switched on only while a turn is running, to get its updates; entering has to
  // reach it while it is off.
  void OnCreate() override { SetEnabled(false); }
  void OnTriggerEnter(Collider&) override {
    if (m_Triggered) return;
    // Stays false without TriggerOnce, and each further entry then turns the object on from where
    // it stands: two completed turns of 90 leave it at 180.
    m_Triggered = TriggerOnce;
    Action.DoAction();
    SetEnabled(true);
  }
  void OnUpdate() override {
    Action.UpdateAction();
    if (Action.CanFinishAction()) SetEnabled(false);
  }

 private:
  Rotate2DObjectActionWrapper Action;
  bool TriggerOnce = false, m_Triggered = false;
};
FIELDS(Rotate2DObjectActionTrigger, Action, TriggerOnce);

class SetMillComponentRotatingSpeedAction : public InstantAction {
  VARIANT(SetMillComponentRotatingSpeedAction, InstantAction);
  void Act() override { Mill->SetRotatingSpeed(RotatingSpeed); }
  float RotatingSpeed = 0;
  Ref<MillComponent> Mill;
};
FIELDS(SetMillComponentRotatingSpeedAction, RotatingSpeed, Mill);

// Lets the end of a rope swing freely.
class RopeAction : public InstantAction {
  VARIANT(RopeAction, InstantAction);
  void Act() override {
    // back() needs at least one hinge, so an empty rope is left alone.
    if (!m_Rope || m_Rope->AllHinges().empty()) return;
    // Only the last hinge gets a dynamic body, which hands its movement to the physics.
    if (HingeJoint* last = m_Rope->AllHinges().back())
      if (auto* body = last->GetComponent<RigidBody>()) body->SetBodyType(BodyType::Dynamic);
  }
  Ref<RopeComponent> m_Rope;
};
FIELDS(RopeAction, m_Rope);

class PlayParticlesAction : public InstantAction {
  VARIANT(PlayParticlesAction, InstantAction);

 public:
  NESTED_ENUM_TABLE(Action, Play = 0, Stop = 1);

 private:
  void Act() override {
    if (m_Action == Action::Play) m_Particles->Play();
    else m_Particles->Stop();
  }
  Action m_Action = Action::Play;
  Ref<ParticleSystem> m_Particles;
};
FIELDS(PlayParticlesAction, m_Action, m_Particles);

class PlayAnimationStateAction : public LastingAction {
  VARIANT(PlayAnimationStateAction, LastingAction);

 public:
  void OnEnter() override {
    // Cleared at each entry, since the same action can be entered again.
    m_IsInAnimation = false;
    m_AnimNameHash = NameHash(Get(m_AnimName));
    m_Animator->Play(m_AnimNameHash, InitialNormalizedTime);
    if (!m_WaitForCompletion) End();
  }
  void OnUpdate() override {
    const AnimatorStateInfo state = m_Animator->CurrentState();
    const bool plays = state.shortNameHash == m_AnimNameHash;
    // Play need not show in the current state at once, so the action first waits until the state
    // is seen. Without that the state from before would count as having left it, and the action
    // would end too early. After that it ends when another state takes over or the time reaches
    // FinalNormalizedTime, where 1 is once through.
    if (!m_IsInAnimation) m_IsInAnimation = plays;
    else if (!plays || state.normalizedTime >= FinalNormalizedTime) End();
  }

 private:
  Ref<Animator> m_Animator;
  GraphValue<std::string> m_AnimName;
  float InitialNormalizedTime = 0, FinalNormalizedTime = 1;
  bool m_WaitForCompletion = true;
  std::int32_t m_AnimNameHash = 0;
  bool m_IsInAnimation = false;
};
FIELDS(PlayAnimationStateAction, m_Animator, m_AnimName, InitialNormalizedTime, FinalNormalizedTime,
       m_WaitForCompletion);

// --- flocks --------------------------------------------------------------------------------------------------------

class GenericBoidControllerAction : public InstantAction {
  VARIANT(GenericBoidControllerAction, InstantAction);

 public:
  NESTED_ENUM_TABLE(Action, ShowBoids = 0, SetPath = 1);

 private:
  // Each choice reads its own fields: m_NumBoids for showing, m_Paths and m_Duration for the path,
  // where m_Paths has to be set.
  void Act() override {
    if (m_Action == Action::ShowBoids) m_BoidController->StartBoids(m_NumBoids);
    else m_BoidController->SendBoidsToPath(*m_Paths, m_Duration);
  }
  Ref<GenericBoidController> m_BoidController;
  Action m_Action = Action::ShowBoids;
  int m_NumBoids = 0;
  Ref<BoidPathCollection> m_Paths;
  float m_Duration = 0;                    // seconds until the last one has left
};
FIELDS(GenericBoidControllerAction, m_BoidController, m_Action, m_NumBoids, m_Paths, m_Duration);

struct StartMovingButterfliesActionWrapper : BaseActionWrapper {
  void DoAction() override {
    for (const Ref<ButterflyBoid>& butterfly : Butterflies->Butterflies) {
      if (!butterfly) continue;
      butterfly->Object().SetLocalRotation({});
      // Each starts at a random point of the animation, so that they do not all flap in step.
      butterfly->SimpleAnimator->PlayAnimation(AnimationIndex, Random::Shared().Value());
      butterfly->EnableMovement = true;
      if (OverrideStartAnimationIdx) butterfly->SimpleAnimator->SetStartAnimationIdx(AnimationIndex);
    }
  }
  Ref<ButterflyCollection> Butterflies;
  int AnimationIndex = 0;
  bool OverrideStartAnimationIdx = true;   // also whenever they are switched on again
  RECORD(StartMovingButterfliesActionWrapper);
};
FIELDS(StartMovingButterfliesActionWrapper, Butterflies, AnimationIndex, OverrideStartAnimationIdx);
ACTION_GRAPH(StartMovingButterfliesActionGraph, StartMovingButterfliesActionWrapper);
ACTION_TRIGGER(StartMovingButterfliesActionTrigger, StartMovingButterfliesActionWrapper, OnceForPlayer);

// --- managers, scenes, memory ----------------------------------------------------------------------------------------

struct DestroyGameplayManagerWrapper : BaseActionWrapper {
  NESTED_ENUM_TABLE(ManagerType, KodamaManager = 0, DesertWindManager = 1);

  // The type to destroy has to be known when compiling, so the stored choice is mapped to a
  // template call here. A new manager needs a branch of its own, or it would fall into the last
  // one.
  void DoAction() override {
    if (m_Type == ManagerType::KodamaManager) MainManager::DestroyGameplayManager<KodamaManager>();
    else MainManager::DestroyGameplayManager<DesertWindManager>();
  }
  ManagerType m_Type = ManagerType::KodamaManager;
  RECORD(DestroyGameplayManagerWrapper);
};
FIELDS(DestroyGameplayManagerWrapper, m_Type);
ACTION_GRAPH(DestroyGameplayManagerGraph, DestroyGameplayManagerWrapper);
ACTION_TRIGGER(DestroyGameplayManagerTrigger, DestroyGameplayManagerWrapper, OnceForAll);

struct StreamingActionWrapper : BaseActionWrapper {
  using SceneState = WorldManager::SceneState;
  NESTED_ENUM_TABLE(StreamingAction, Load = 0, Activate = 1, Unload = 2);

  // Only asks for the change: loading and unloading go on after this returns, and CanFinishAction
  // tells when the scene has got there. Load and Activate differ just in the flag.
  void DoAction() override {
    WorldManager& world = Needed(MainManager::WorldManager());
    if (Action == StreamingAction::Unload) world.UnloadSceneAsync(SceneID);
    else world.LoadAsyncScene(SceneID, Action == StreamingAction::Activate);
  }
  bool CanFinishAction() override {
    // Stands in the order of StreamingAction, whose number is the index: Activate = 1 gives
    // Activated. Changing one order means changing the other.
    constexpr SceneState wanted[] = {SceneState::Loaded, SceneState::Activated, SceneState::Unloaded};
    return MainManager::WorldManager()->GetSceneState(SceneID) == wanted[static_cast<int>(Action)];
  }
  StreamingAction Action = StreamingAction::Load;
  WorldManager::SceneID SceneID = WorldManager::SceneID::Invalid;
  RECORD(StreamingActionWrapper);
};
FIELDS(StreamingActionWrapper, Action, SceneID);
ACTION_TRIGGER(StreamingActionTrigger, StreamingActionWrapper, ForPlayerAndAnimals);

// Once she comes down with all her weight inside, or has broken the ground there.
class StreamingActionOnHeavyTrigger : public Component {
  COMPONENT(StreamingActionOnHeavyTrigger, Component);

 public:
  // Being switched on stands for waiting inside: entering starts the checks of OnUpdate, leaving
  // stops them, and once the action has run entering no longer starts them.
  void OnCreate() override { SetEnabled(false); }
  void OnTriggerEnter(Collider& other) override {
    if (!m_AlreadyTriggered && ForPlayerAndAnimals.Accept(other.Object())) SetEnabled(true);
  }
  void OnTriggerExit(Collider& other) override {
    if (Utils::IsPlayer(other.Object())) SetEnabled(false);
  }
  void OnUpdate() override {
    MainCharacterContextFSM& girl = *Girl().ContextFSM();
    // Goes on if one of three holds: she is landing heavily, DoOnHeavyGround is set and her weight
    // applies, or the named breakable is broken. An unset breakable does not count.
    if (!girl.IsInHeavyLanding(0.1f) && !(DoOnHeavyGround && girl.ShouldApplyHeavyWeight()) &&
        !(BreakableCustomEdgeToCheck && BreakableCustomEdgeToCheck->IsBroken()))
      return;
    Action.DoAction();
    // From here on OnTriggerEnter does not switch the component on again, so the scene is asked
    // for once.
    m_AlreadyTriggered = true;
    SetEnabled(false);
  }

 private:
  StreamingActionWrapper Action;
  bool DoOnHeavyGround = false;            // standing there with her weight is enough
  Ref<BaseBreakableComponent> BreakableCustomEdgeToCheck;
  bool m_AlreadyTriggered = false;
};
FIELDS(StreamingActionOnHeavyTrigger, Action, DoOnHeavyGround, BreakableCustomEdgeToCheck);

// Gives unused memory back, which takes no time.
struct GarbageCollectorActionWrapper : BaseActionWrapper {
  void DoAction() override {
    // Both flags lead to the same single call, so setting the two has no further effect; with
    // neither set nothing happens.
    if (UnloadUnusedAssets || CollectGarbage) Memory::ReleaseUnused();
  }
  bool UnloadUnusedAssets = false, CollectGarbage = false;
  // Nothing reads these.
  bool WaitForUnloadUnusedAssets = false;
  RECORD(GarbageCollectorActionWrapper);
};
FIELDS(GarbageCollectorActionWrapper, UnloadUnusedAssets, WaitForUnloadUnusedAssets, CollectGarbage);
ACTION_GRAPH(GarbageCollectorActionGraph, GarbageCollectorActionWrapper);
ACTION_TRIGGER(GarbageCollectorActionTrigger, GarbageCollectorActionWrapper, OnceForPlayer);

}  // namespace Talvo
