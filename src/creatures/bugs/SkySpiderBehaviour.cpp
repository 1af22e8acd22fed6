/*
 * Listened triggers steer this creature: one area switches its updates on and off, others set
 * flags that bar the way to the left or right. Discovery makes it Active, and once its opening
 * animation is over OnUpdate moves it towards the girl's x with limited speed and acceleration.
 * Saving keeps whether it was enabled and, once it is discovered, where it stood. Loading goes
 * through the same OnDiscovered as the song and then skips the opening.
 */
#include "core/Utils.h"
#include "core/triggers/ListenableTrigger.h"
#include "presentation/animation/AnimationEvents.h"
#include "world/sing/BaseSingColorComponent.h"

namespace Talvo {

// Once it is revealed it follows her sideways, within limits, and carries whoever stands on it.
class SkySpiderBehaviour : public BaseSingColorComponent, public ITriggerListener {
  COMPONENT(SkySpiderBehaviour, BaseSingColorComponent);

 public:
  NESTED_ENUM_TABLE(State, Inactive = 0, Active = 1);

  void OnCreate() override;
  void OnDestroy() override;
  void OnUpdate() override;
  void OnListenedTriggerEnter(ListenableTrigger& trigger, Collider*) override { TellTrigger(trigger, true); }
  void OnListenedTriggerExit(ListenableTrigger& trigger, Collider*) override { TellTrigger(trigger, false); }

  void OnEnterStopLeftMovementTrigger() { m_IsAtStopLeftTrigger = true; }
  void OnExitStopLeftMovementTrigger() { m_IsAtStopLeftTrigger = false; }
  void OnEnterStopRightMovementTrigger() { m_IsAtStopRightTrigger = true; }
  void OnExitStopRightMovementTrigger() { m_IsAtStopRightTrigger = false; }
  void OnEnterUpdateTrigger();             // she is near: it lives
  void OnExitUpdateTrigger();

 protected:
  void OnDiscovered() override;
  void AfterDeserialize() override {}      // the rest of what is saved comes first
  void DeserializeObject(Json& objectJSON) override;
  void SerializeObject(Json& objectJSON) override;

 private:
  // Registering and unregistering both go through here, so they cover the same triggers. Empty
  // entries are passed over.
  template <class F>
  void VisitTriggers(F&& visit) {
    for (const auto* triggers : {&StopRightTriggers, &StopLeftTriggers})
      for (ListenableTrigger* trigger : *triggers)
        if (trigger) visit(*trigger);
    if (UpdateListenableTrigger) visit(*UpdateListenableTrigger);
  }
  void TellTrigger(const ListenableTrigger& trigger, bool entered);

  float Speed = 0.05f;                     // units per second
  float Acceleration = 0.05f;              // also to slow down
  Ref<Animator> m_Animator;
  Ref<EarlyAnimatorUpdate> m_EarlyAnimator;
  float DistanceToFollow = 1;              // to each side, within which it is content
  std::vector<Ref<ListenableTrigger>> StopLeftTriggers, StopRightTriggers;   // where it goes no further
  Ref<ListenableTrigger> UpdateListenableTrigger;   // where she must be for it to live
  std::vector<Ref<SceneObject>> ObjectsToDeactivate, ObjectsToActivate;      // as it is revealed
  State m_State = State::Inactive;
  float m_CurrentSpeed = 0;
  // What the animator was last told, so that it hears of changes and not of every frame.
  int m_PreviousDesiredDirection = 0;
  bool m_IsAtStopLeftTrigger = false, m_IsAtStopRightTrigger = false;
};
OPERATIONS(SkySpiderBehaviour, OnEnterStopLeftMovementTrigger, OnExitStopLeftMovementTrigger,
           OnEnterStopRightMovementTrigger, OnExitStopRightMovementTrigger, OnEnterUpdateTrigger, OnExitUpdateTrigger);
FIELDS(SkySpiderBehaviour, Speed, Acceleration, m_Animator, m_EarlyAnimator, DistanceToFollow, StopLeftTriggers,
       StopRightTriggers, UpdateListenableTrigger, ObjectsToDeactivate, ObjectsToActivate);

void SkySpiderBehaviour::OnCreate() {
  // The listening does not depend on being enabled: the update area has to reach it while it is
  // switched off, as that is what switches it on.
  VisitTriggers([&](ListenableTrigger& trigger) { trigger.RegisterListener(*this); });
  BaseSingColorComponent::OnCreate();
}
void SkySpiderBehaviour::OnDestroy() {
  VisitTriggers([&](ListenableTrigger& trigger) { trigger.UnregisterListener(*this); });
  BaseSingColorComponent::OnDestroy();
}

// --- its areas ---------------------------------------------------------------------------------------------------

void SkySpiderBehaviour::TellTrigger(const ListenableTrigger& trigger, bool entered) {
  // A trigger that is neither the update area nor in the right list is taken for a left one. One
  // that stands in both lists counts as right.
  const bool right = std::find(StopRightTriggers.begin(), StopRightTriggers.end(), &trigger) != StopRightTriggers.end();
  if (UpdateListenableTrigger == &trigger) entered ? OnEnterUpdateTrigger() : OnExitUpdateTrigger();
  else if (right) entered ? OnEnterStopRightMovementTrigger() : OnExitStopRightMovementTrigger();
  else entered ? OnEnterStopLeftMovementTrigger() : OnExitStopLeftMovementTrigger();
}

void SkySpiderBehaviour::OnEnterUpdateTrigger() {
  SetEnabled(true);
  // Before the reveal this stays off; OnDiscovered switches it on if she is in the area by then.
  if (m_EarlyAnimator && IsDiscovered()) m_EarlyAnimator->SetEnabled(true);
}
void SkySpiderBehaviour::OnExitUpdateTrigger() {
  // The speed is not cleared, so it goes on with what it had when she comes back.
  SetEnabled(false);
  if (m_EarlyAnimator) m_EarlyAnimator->SetEnabled(false);
}

// --- life --------------------------------------------------------------------------------------------------------

void SkySpiderBehaviour::OnUpdate() {
  const AnimatorStateInfo state = m_Animator->CurrentState();
  // It is Active as soon as it is discovered, but stays put until the animator has left these two
  // states.
  if (m_State != State::Active || state.IsName("Off") || state.IsName("Activate")) return;

  const float way = Utils::MainCharacterPosition.x - Position().x;
  // With a distance of 1, a spider at x 1 starts right for her at 3, as 2 is more than 1, and is
  // content with her at 1.5.
  int direction = std::fabs(way) <= DistanceToFollow ? 0 : static_cast<int>(Sign(way));
  // A bar holds for its own side, so the spider can still turn and leave. Here it halts dead,
  // whereas a direction of 0 from the line above lets it brake gently.
  if ((direction > 0 && m_IsAtStopRightTrigger) || (direction < 0 && m_IsAtStopLeftTrigger)) {
    m_CurrentSpeed = 0;
    direction = 0;
  } else {
    // At the default values full speed takes one second to reach, and turning from full speed one
    // way to full speed the other takes two.
    m_CurrentSpeed =
        MoveTowards(m_CurrentSpeed, static_cast<float>(direction) * Speed, Acceleration * Utils::DeltaTime);
  }
  if (direction != m_PreviousDesiredDirection) {
    m_PreviousDesiredDirection = direction;
    m_Animator->SetInteger("Direction", direction);
  }
  Object().Translate({m_CurrentSpeed * Utils::DeltaTime, 0});
}

void SkySpiderBehaviour::OnDiscovered() {
  // Both the song and loading come here; a second call must not switch the objects again.
  if (m_State != State::Inactive) return;
  for (SceneObject* object : ObjectsToDeactivate)
    if (object) object->SetActive(false);
  // This comes second, so an object in both lists ends up active.
  for (SceneObject* object : ObjectsToActivate)
    if (object) object->SetActive(true);
  if (m_EarlyAnimator) m_EarlyAnimator->SetEnabled(Enabled());
  m_State = State::Active;
  m_Animator->SetBool("Active", true);
}

// --- saving ------------------------------------------------------------------------------------------------------

void SkySpiderBehaviour::DeserializeObject(Json& objectJSON) {
  // The base goes first, since the position is read only if IsDiscovered says so.
  BaseSingColorComponent::DeserializeObject(objectJSON);
  SavedFields saved(objectJSON, SavedFields::Way::Read);
  bool enabled = false;
  saved("SkySpider_Enabled", enabled);
  // This has to be done before OnDiscovered, which hands the enabled state on to m_EarlyAnimator.
  SetEnabled(enabled);
  if (!IsDiscovered()) return;
  Vector3 position;
  saved("SkySpider_Position_X", position.x);
  saved("SkySpider_Position_Y", position.y);
  Object().SetPosition(position);
  OnDiscovered();
  // Jumps past Activate, so a loaded spider can follow her without opening again.
  m_Animator->Play("Idle");
}

void SkySpiderBehaviour::SerializeObject(Json& objectJSON) {
  SavedFields saved(objectJSON, SavedFields::Way::Write);
  // The reader looks for a position under the same condition and the same keys; change both
  // together.
  if (IsDiscovered()) {
    Vector3 position = Position();
    saved("SkySpider_Position_X", position.x);
    saved("SkySpider_Position_Y", position.y);
  }
  bool enabled = Enabled();
  saved("SkySpider_Enabled", enabled);
  BaseSingColorComponent::SerializeObject(objectJSON);
}

}  // namespace Talvo
