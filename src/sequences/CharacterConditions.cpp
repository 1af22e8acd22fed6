// What level graphs ask about the girl, and about things of the world.

#include "character/EnvironmentInteraction.h"
#include "character/MainCharacterContextFSM.h"
#include "character/MainCharacterStateSelection.h"
#include "character/controller/CharacterController2D.h"
#include "core/triggers/ListenableTrigger.h"
#include "creatures/companion/KodamaManager.h"
#include "sequences/Actions.h"
#include "world/movers/MoveObjectToTarget.h"
#include "world/sing/BaseSingColorComponent.h"

namespace Talvo {

CONDITION(IsCharacterGroundedAction, Girl().Controller()->IsGrounded());
CONDITION(IsMainCharacterInFlapAreaAction, Girl().Environment()->IsInLightnessFlap());
CONDITION(IsMainCharacterLookingLeftAction, Girl().ContextFSM()->IsLookingLeft());

class IsInCharacterStateAction : public ConditionAction {
  VARIANT(IsInCharacterStateAction, ConditionAction);
  bool Holds() override { return MainCharacterStateSelection.IsValidated(); }
  ::Talvo::MainCharacterStateSelection MainCharacterStateSelection;
};
FIELDS(IsInCharacterStateAction, MainCharacterStateSelection);

class IsHeavyLandingInColliderAction : public ConditionAction {
  VARIANT(IsHeavyLandingInColliderAction, ConditionAction);
  bool Holds() override {
    // The object is tested first, so an unset collider gives false before the girl is asked. A
    // heavy landing elsewhere doesn't count: her controller must also have hit this very object.
    return ColliderTransform && Girl().ContextFSM()->IsHeavyLanding() &&
           Girl().Controller()->State().HasHit(ColliderTransform);
  }
  Ref<SceneObject> ColliderTransform;
};
FIELDS(IsHeavyLandingInColliderAction, ColliderTransform);

// --- where she is, seen from something that may move on: its place counts when the state is entered ----------------

class TargetCondition : public ConditionAction {
  VARIANT(TargetCondition, ConditionAction);

 public:
  void OnEnter() override {
    SceneObject* target = Get(Target);
    // No target means no position to compare with, so the action finishes without going on to the
    // test.
    if (!target) return Finish();
    // Stored before OnUpdate, because Holds in the derived classes reads it.
    m_TargetPosition = target->Position();
    OnUpdate();
  }

 protected:
  GraphValue<Ref<SceneObject>> Target;
  Vector3 m_TargetPosition;
};
FIELDS(TargetCondition, Target);

class IsMainCharacterNearbyTarget : public TargetCondition {
  VARIANT(IsMainCharacterNearbyTarget, TargetCondition);
  bool Holds() override {
    Vector3 way = m_TargetPosition - Utils::MainCharacterPosition;
    // With the default 0.5, a target 0.4 to the side and 0.4 up is near when the height is left
    // out (0.4 < 0.5), but not otherwise: 0.16 + 0.16 = 0.32, and the square of the distance is
    // 0.25. Comparing squares saves the root. Exactly at the distance is not near.
    return CheckHorizontalOnly ? std::fabs(way.x) < DistanceToTarget
                               : LengthSquared(way) < DistanceToTarget * DistanceToTarget;
  }
  float DistanceToTarget = 0.5f;
  bool CheckHorizontalOnly = true;
};
FIELDS(IsMainCharacterNearbyTarget, DistanceToTarget, CheckHorizontalOnly);

class IsMainCharacterTargetToTheLeft : public TargetCondition {
  VARIANT(IsMainCharacterTargetToTheLeft, TargetCondition);
  bool Holds() override { return m_TargetPosition.x < Utils::MainCharacterPosition.x; }
};
FIELDS(IsMainCharacterTargetToTheLeft);

class FacingCondition : public GraphAction {
  VARIANT(FacingCondition, GraphAction);

 protected:
  void Test(const SceneObject& target) {
    float way = target.Position().x - Utils::MainCharacterPosition.x;
    bool looksLeft = Girl().ContextFSM()->IsLookingLeft();
    // way is negative when the target is to her left. With her at x 5 and the target at 3, way is
    // -2: looking left sends trueEvent, looking right sends PlayerToTheRightEvent, since that name
    // tells where she stands seen from the target. With way 0 she faces it in neither direction
    // and PlayerToTheLeftEvent goes out.
    if (looksLeft ? way < 0 : way > 0) Send(trueEvent);
    else Send(way < 0 ? PlayerToTheRightEvent : PlayerToTheLeftEvent);
  }

 private:
  std::string trueEvent, PlayerToTheLeftEvent, PlayerToTheRightEvent;
};
FIELDS(FacingCondition, trueEvent, PlayerToTheLeftEvent, PlayerToTheRightEvent);

class MainCharacterIsFacingTargetGraph : public FacingCondition {
  VARIANT(MainCharacterIsFacingTargetGraph, FacingCondition);

 public:
  void OnEnter() override {
    // Tests once, on entry, with the place that the target has then. If no object is found, no
    // event is sent.
    if (SceneObject* target = ObjectOrOwn(Target)) Test(*target);
  }

 private:
  GraphValue<Ref<SceneObject>> Target;
};
FIELDS(MainCharacterIsFacingTargetGraph, Target);

class MainCharacterIsFacingKodamaGraph : public FacingCondition {   // silent in the frame in which it finds it
  VARIANT(MainCharacterIsFacingKodamaGraph, FacingCondition);

 public:
  void OnEnter() override { OnUpdate(); }
  void OnUpdate() override {
    // Nothing here finishes the action, so once the companion is found an event goes out at each
    // update. While none is found, each update looks again.
    if (m_KodamaObject) Test(*m_KodamaObject);
    else m_KodamaObject = KodamaManager::GetKodamaObject();
  }

 private:
  Ref<SceneObject> m_KodamaObject;
};
FIELDS(MainCharacterIsFacingKodamaGraph);

// --- things --------------------------------------------------------------------------------------------------------

// Waits for the answer that has an event. It comes after the entry, so that the other actions of the state begin too.
class ThingCondition : public ConditionAction {
  VARIANT(ThingCondition, ConditionAction);

 public:
  void OnEnter() override {
    // An existing thing is left to OnUpdate. A missing one is answered with false at once, and the
    // action ends even if false has no event.
    if (Exists()) return;
    Answer(false);
    Finish();
  }
  void OnUpdate() override {
    // The thing may vanish while the state waits; then the action stays silent instead of
    // answering.
    if (!Exists()) return;
    const std::string& event = EventFor(Holds());
    // An empty event means that this answer isn't waited for. With just the event for true filled
    // in, false is passed over at each update until Holds turns true.
    if (event.empty()) return;
    Finish(event);
  }

 protected:
  // Holds in the derived classes uses its reference without testing it, so Exists has to be asked
  // first, as OnUpdate does.
  virtual bool Exists() const = 0;
};
FIELDS(ThingCondition);

class IsMoveObjectToTargetCompleted : public ThingCondition {
  VARIANT(IsMoveObjectToTargetCompleted, ThingCondition);
  bool Exists() const override { return static_cast<bool>(m_MoveToTargetComponent); }
  bool Holds() override { return m_MoveToTargetComponent->IsCompleted(); }
  Ref<MoveObjectToTarget> m_MoveToTargetComponent;
};
FIELDS(IsMoveObjectToTargetCompleted, m_MoveToTargetComponent);

class IsSingObjectRevealedAction : public ThingCondition {
  VARIANT(IsSingObjectRevealedAction, ThingCondition);
  bool Exists() const override { return static_cast<bool>(m_SingComponent); }
  bool Holds() override { return m_SingComponent->IsDiscovered(); }
  Ref<BaseSingColorComponent> m_SingComponent;
};
FIELDS(IsSingObjectRevealedAction, m_SingComponent);

class IsInAnimationStateAction : public ConditionAction {
  VARIANT(IsInAnimationStateAction, ConditionAction);

 public:
  void OnEnter() override {
    // Hashed once on entry and before OnUpdate, as Holds compares with it. A later change of the
    // name is noticed at the next entry.
    m_AnimNameHash = NameHash(Get(m_AnimName));
    OnUpdate();
  }

 private:
  bool Holds() override { return m_Animator->CurrentState().shortNameHash == m_AnimNameHash; }
  Ref<Animator> m_Animator;
  GraphValue<std::string> m_AnimName;
  std::int32_t m_AnimNameHash = 0;
};
FIELDS(IsInAnimationStateAction, m_Animator, m_AnimName);

// Tells the graph of a volume's visitors.
class ListenableTriggerAction : public GraphAction {
  VARIANT(ListenableTriggerAction, GraphAction);

 public:
  void OnEnter() override {
    // Set before registering, because the relay's callbacks go through this pointer.
    m_Relay.action = this;
    Trigger->RegisterListener(m_Relay);
  }
  void OnExit() override {
    // The volume may be gone before the state is left, so it is tested here.
    if (Trigger) Trigger->UnregisterListener(m_Relay);
  }

 private:
  struct Relay : Entity, ITriggerListener {
    ListenableTriggerAction* action = nullptr;
    // Sending doesn't finish the action, so one state can hear several visitors come and go.
    void OnListenedTriggerEnter(ListenableTrigger&, Collider*) override { action->Send(action->m_EnterEvent); }
    void OnListenedTriggerExit(ListenableTrigger&, Collider*) override { action->Send(action->m_ExitEvent); }
  };
  Ref<ListenableTrigger> Trigger;
  std::string m_EnterEvent, m_ExitEvent;
  Relay m_Relay;
};
FIELDS(ListenableTriggerAction, Trigger, m_EnterEvent, m_ExitEvent);

}  // namespace Talvo
