// Animals that hide from the girl.

#include "character/Girl.h"
#include "core/TransformExtensions.h"
#include "core/time/Timer.h"
#include "creatures/GroundWalk.h"
#include "creatures/WalkTarget.h"
#include "platform/animation/Animator.h"
#include "platform/math/Random.h"

namespace Talvo {

// Walks between places along a ground line, and freezes when she comes close.
class CowardAnimal_Behaviour : public Component {
  COMPONENT(CowardAnimal_Behaviour, Component);

 public:
  // Idle and Hide both lead to Moving, and Moving leads to either of them. Hide is entered from
  // Moving alone, so there is at least one target whenever it is left.
  NESTED_ENUM_TABLE(AIState, Idle = 0, Moving = 1, Hide = 2);

  void OnStart() override { EnterState(AIState::Idle); }
  void OnUpdate() override {
    // A frame without time would leave the position unchanged, which UpdateMoving takes for the
    // end of the walk.
    if (Utils::DeltaTime == 0) return;
    switch (m_State) {
      case AIState::Idle:
        // Without targets it idles for good; EnterState would otherwise index an empty list.
        if (m_WaitTimer.IsElapsed() && !m_Targets.empty()) EnterState(AIState::Moving);
        return;
      case AIState::Hide:
        // Both are needed: the minimum time keeps it frozen even if she only rushes past.
        if (m_WaitTimer.IsElapsed() && !IsNear(m_UnhideRadius)) EnterState(AIState::Moving);
        return;
      case AIState::Moving: return UpdateMoving();
    }
  }

 private:
  // The radii stand for squared distances.
  bool IsNear(float radius) const { return SqrDistanceToGirl(Position()) < radius; }

  void EnterState(AIState state) {
    m_State = state;
    if (state == AIState::Moving) {
      // A new place is drawn after hiding too, so it may turn round instead of finishing the
      // interrupted walk.
      m_CurrentTargetID = AnotherIndex(m_CurrentTargetID, static_cast<int>(m_Targets.size()));
      m_MoveDirection = m_Targets[m_CurrentTargetID]->Position().x > Position().x ? 1 : -1;
      // The old sign is removed before the new one is applied, as the field keeps the direction of
      // the last walk.
      m_MovingSpeed = std::fabs(m_MovingSpeed) * static_cast<float>(m_MoveDirection);
    } else {
      m_MoveDirection = 0;
      m_CurrentSpeed = 0;
      m_WaitTimer.Start(state == AIState::Hide ? m_MinimumHideTime : Random::Shared().Range(2.0f, 2.5f));
    }
    // Sent after both branches, so the animator gets the direction that belongs to the new state.
    m_Animator->SetBool(m_HideBoolName, state == AIState::Hide);
    m_Animator->SetInteger(m_DirectionIntName, m_MoveDirection);
  }

  void UpdateMoving() {
    const Vector3 before = Position();
    m_CurrentSpeed = MoveTowards(m_CurrentSpeed, m_MovingSpeed, m_MovingAcceleration * Utils::DeltaTime);
    // The step follows its own right axis, and StandOnLine then puts it back on the ground line.
    Object().Translate(Object().Right() * (m_CurrentSpeed * Utils::DeltaTime));
    StandOnLine(Object(), m_CustomEdgeCollider, VerticalOffset);
    const Vector3& target = m_Targets[m_CurrentTargetID]->Position();
    const Vector3 foot = Position() - Object().Up() * VerticalOffset;
    // A target may lie on the ground or at body height: the foot must come within about 0.32 units
    // or the body within about 0.71. Not having moved also ends the walk, and arrival takes
    // precedence over hiding.
    if (LengthSquared(foot - target) <= 0.1f || Position() == before || LengthSquared(Position() - target) <= 0.5f)
      EnterState(AIState::Idle);
    else if (IsNear(m_HideRadius)) EnterState(AIState::Hide);
  }

  Ref<CustomEdgeCollider> m_CustomEdgeCollider;
  float VerticalOffset = 1;                // above the line
  float m_MovingSpeed = 1, m_MovingAcceleration = 10;
  float m_MinimumHideTime = 0.3f;          // seconds
  Ref<Animator> m_Animator;
  // As squares these are about 2.24 and 2.65 units; the gap keeps it from switching back and forth
  // when she stands at the edge.
  float m_HideRadius = 5, m_UnhideRadius = 7;
  std::vector<Ref<SceneObject>> m_Targets;
  std::string m_HideBoolName = "Hide", m_DirectionIntName = "Direction";
  AIState m_State = AIState::Idle;
  Timer m_WaitTimer;
  int m_MoveDirection = 0, m_CurrentTargetID = 0;
  float m_CurrentSpeed = 0;
};
FIELDS(CowardAnimal_Behaviour, m_CustomEdgeCollider, VerticalOffset, m_MovingSpeed, m_MovingAcceleration,
       m_MinimumHideTime, m_Animator, m_HideRadius, m_UnhideRadius, m_Targets, m_HideBoolName, m_DirectionIntName);

// Hides, peeks at her, and comes out again when she has gone.
class GuimetBehaviour : public Component {
  COMPONENT(GuimetBehaviour, Component);

  static constexpr const char *HIDE_ANIMATION = "Animal_Guimet_Hide", *PEAK_ANIMATION = "Animal_Guimet_Peak",
                              *PEAKTRHIDE_ANIMATION = "Animal_Guimet_Peak_Tr_Hide",
                              *UNHIDE_ANIMATION = "Animal_Guimet_Unhide";

 public:
  // Idle leads to Hide and Hide to Peak; from Peak it either hides again or returns to Idle.
  NESTED_ENUM_TABLE(State, Idle = 0, Peak = 1, Hide = 2);

  void OnUpdate() override {
    const float distance = SqrDistanceToGirl(m_Transform->Position());
    switch (m_State) {
      case State::Idle:
        if (distance < HideRadius * HideRadius) Enter(State::Hide, HIDE_ANIMATION);
        return;
      case State::Hide:
        // Waits until the hide animation is no longer the current one, so that the peek does not
        // cut it off.
        if (distance <= PeekRadius * PeekRadius || Animator->CurrentState().IsName(HIDE_ANIMATION)) return;
        // It turns to her side while still hidden: with a scale x of 1 and the girl on its left, x
        // becomes -1.
        if (IsLookingLeft() != IsPlayerLeft()) SetLocalScaleX(*m_Transform, -m_Transform->LocalScale().x);
        return Enter(State::Peak, PEAK_ANIMATION);
      case State::Peak:
        // With the default radii nothing changes at 5.5 units: an idle one stays idle, as that is
        // beyond 5, and a peeking one goes on peeking, as that is not beyond 6.
        if (distance < PeekRadius * PeekRadius) Enter(State::Hide, PEAKTRHIDE_ANIMATION);
        else if (distance > UnhideRadius * UnhideRadius) Enter(State::Idle, UNHIDE_ANIMATION);
        return;
    }
  }

 private:
  void Enter(State state, const char* animation) {
    m_State = state;
    Animator->Play(animation);
  }
  // A negative scale x means left, and the turn before a peek relies on this.
  bool IsLookingLeft() const { return m_Transform->LocalScale().x < 0; }
  bool IsPlayerLeft() const { return Utils::MainCharacterPosition.x < m_Transform->Position().x; }

  Ref<SceneObject> m_Transform;
  Ref<::platform::Animator> Animator;
  float HideRadius = 5, PeekRadius = 2, UnhideRadius = 6;
  State m_State = State::Idle;
};
FIELDS(GuimetBehaviour, m_Transform, Animator, HideRadius, PeekRadius, UnhideRadius);

}  // namespace Talvo
