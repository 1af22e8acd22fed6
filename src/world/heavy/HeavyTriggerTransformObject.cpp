#include "audio/AudioManager.h"
#include "core/time/Easing.h"
#include "core/time/Timer.h"
#include "world/heavy/BaseHeavyTriggeredObject.h"

namespace Talvo {

// Moves things to a pose for each way of standing on it. Once its final state is reached, it stays there for good.
class HeavyTriggerTransformObject : public BaseHeavyTriggeredObject {
  COMPONENT(HeavyTriggerTransformObject, BaseHeavyTriggeredObject);

 public:
  NESTED_ENUM_TABLE(ActionOnEnd, Nothing = 0, DisableObject = 1, DisableComponent = 2);

  struct TransformTarget {
    Ref<SceneObject> m_TargetTransform;            // a marker of the pose
    State m_TargetState = State::Idle;             // from here up to the next one
    Ref<SceneObject> m_ObjectToActivate, m_ObjectToDesactivate;   // when it ends in this pose for good
    std::string AudioEventFromPrevious, AudioEventFromLater;      // as it comes here from below, and from above
    RECORD(TransformTarget);

    Vector3 m_TargetPosition;                      // of the marker when all began: it may move along
    Quaternion m_TargetRotation;
  };
  struct TransformData {
    Ref<SceneObject> m_SourceTransform;            // what moves
    std::vector<TransformTarget> m_Targets;
    RECORD(TransformData);

    State m_State = State::Idle;                   // moved to
    Vector3 m_InitialPosition;
    Quaternion m_InitialRotation;
  };

  bool IsInFinalState() const { return m_LastState >= m_FinalState; }

  void GoToInitialState() override {
    m_State = m_LastState = State::Idle;
    m_IsCompleted = false;
    JumpTo(State::Idle);
  }

  void OnEnable() override {
    BaseHeavyTriggeredObject::OnEnable();
    m_Timer.Stop();
    CaptureTargets();
    m_LastState = m_State = m_IsCompleted ? m_FinalState : State::Idle;
  }
  void OnUpdate() override {
    BaseHeavyTriggeredObject::OnUpdate();
    if (CanFinish()) m_State = m_FinalState;
    if (m_State != m_LastState) StartMove();
    Move();
  }

 protected:
  void ListSaved(SavedFields& saved) override {
    bool completed = m_IsCompleted || CanFinish();
    saved("Completed", completed);
    if (!saved.IsReading() || !completed) return;
    m_State = m_LastState = m_FinalState;
    JumpTo(m_FinalState);
    Finish();
  }

 private:
  bool CanFinish() {
    // Its last answer holds: when a level ends, either may be saved after the other is gone.
    if (m_HeavyTriggeredToBeCompleted) m_IsPartnerReady = m_HeavyTriggeredToBeCompleted->IsInFinalState();
    return IsInFinalState() && m_IsPartnerReady;
  }

  void CaptureTargets() {
    for (TransformData& data : m_Data)
      for (TransformTarget& target : data.m_Targets)
        if (target.m_TargetTransform) {
          target.m_TargetPosition = target.m_TargetTransform->Position();
          target.m_TargetRotation = target.m_TargetTransform->Rotation();
        }
  }

  // For each thing that moves and has a pose for its state.
  template <class F>
  void ForEachMoving(F&& f) {
    for (TransformData& data : m_Data)
      if (TransformTarget* target = FindFitting(data.m_Targets, &TransformTarget::m_TargetState, data.m_State))
        if (data.m_SourceTransform) f(data, *target);
  }

  void StartMove() {
    for (TransformData& data : m_Data) data.m_State = m_State;
    const bool fromBelow = m_State > m_LastState;
    ForEachMoving([&](TransformData& data, const TransformTarget& target) {
      data.m_InitialPosition = data.m_SourceTransform->Position();
      data.m_InitialRotation = data.m_SourceTransform->Rotation();
      if (m_LastState != State::None)
        AudioManager::Post(fromBelow ? target.AudioEventFromPrevious : target.AudioEventFromLater, &Object());
    });
    m_LastState = m_State;
    m_Timer.Start(m_TimeToReach);
  }

  void Move() {
    if (!m_Timer.IsStarted()) return;
    if (m_Timer.IsElapsed()) {
      m_Timer.Stop();
      Snap();
      if (CanFinish()) Finish();
      return;
    }
    const float progress = Utils::Easing::EaseOutCubic(m_Timer.GetProgressRatio());
    ForEachMoving([&](TransformData& data, const TransformTarget& target) {
      data.m_SourceTransform->SetPosition(Lerp(data.m_InitialPosition, target.m_TargetPosition, progress));
      data.m_SourceTransform->SetRotation(Slerp(data.m_InitialRotation, target.m_TargetRotation, progress));
    });
  }

  void JumpTo(State state) {
    CaptureTargets();
    for (TransformData& data : m_Data) data.m_State = state;
    Snap();
  }
  void Snap() {
    ForEachMoving([](TransformData& data, const TransformTarget& target) {
      data.m_SourceTransform->SetPosition(target.m_TargetPosition);
      data.m_SourceTransform->SetRotation(target.m_TargetRotation);
    });
  }

  void Finish() {
    m_IsCompleted = true;
    ForEachMoving([](TransformData&, const TransformTarget& target) {
      if (target.m_ObjectToActivate) target.m_ObjectToActivate->SetActive(true);
      if (target.m_ObjectToDesactivate) target.m_ObjectToDesactivate->SetActive(false);
    });
    if (m_ActionOnEnd == ActionOnEnd::DisableComponent) SetEnabled(false);
    else if (m_ActionOnEnd == ActionOnEnd::DisableObject) Object().SetActive(false);
  }

  std::vector<TransformData> m_Data;
  State m_FinalState = State::None;
  Ref<HeavyTriggerTransformObject> m_HeavyTriggeredToBeCompleted;   // only together with this one
  ActionOnEnd m_ActionOnEnd = ActionOnEnd::Nothing;
  float m_TimeToReach = 0.5f;                      // seconds of each move
  Timer m_Timer;
  State m_LastState = State::None;                 // whose poses they go to or have
  bool m_IsPartnerReady = true;                    // or there is none
  bool m_IsCompleted = false;                      // also after it was switched off and on
};
FIELDS(HeavyTriggerTransformObject::TransformTarget, m_TargetTransform, m_TargetState, m_ObjectToActivate,
       m_ObjectToDesactivate, AudioEventFromPrevious, AudioEventFromLater);
FIELDS(HeavyTriggerTransformObject::TransformData, m_SourceTransform, m_Targets);
FIELDS(HeavyTriggerTransformObject, m_Data, m_FinalState, m_HeavyTriggeredToBeCompleted, m_ActionOnEnd, m_TimeToReach);

}  // namespace Talvo
