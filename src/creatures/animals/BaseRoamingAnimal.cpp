/*
 * Runs a strolling animal as a state machine that is stepped once a frame. OnStart picks a first
 * place and idles; when the wait is over, ChangeState picks another place and a direction, and
 * Walk advances until the place is reached, the animal is stuck or the girl is near. Subclasses
 * decide what happens near her and leave that state themselves through ChangeState. The sign of
 * m_MovingSpeed carries the direction, and a speed of 0 keeps the animal from setting out.
 */
#include "character/Girl.h"
#include "creatures/animals/BaseRoamingAnimal.h"
#include "platform/math/Random.h"

namespace Talvo {

FIELDS(BaseRoamingAnimal, m_CustomEdgeCollider, m_SnapPosition, m_Pivot, m_VerticalOffset, m_MovingSpeed,
       m_MovingAcceleration, m_NearPlayerRadius, m_MaxSlope, m_AngularSpeed, m_IgnorePlayer, m_Targets,
       m_AllowMovement);
OPERATIONS(BaseRoamingAnimal, EnableMovement, DisableMovement);
FIELDS(AnimatorRoamingAnimal, m_Animator);

void BaseRoamingAnimal::OnStart() {
  m_CurrentTargetID = Random::Shared().Range(0, static_cast<int>(m_Targets.size()));
  if (m_SnapPosition && m_CustomEdgeCollider) {
    m_CurrentColliderID = m_CustomEdgeCollider->GetVertexIndexAtPosition(Vector2(m_Pivot->Position()));
    SnapPositionToCollider();
  }
  ChangeState(AIState::Idle);
}

void BaseRoamingAnimal::ChangeState(AIState state) {
  if (state == AIState::Moving && m_Targets.empty()) state = AIState::Idle;   // nowhere to go
  m_CurrentState = state;
  switch (state) {
    case AIState::PlayerNear: OnEnterPlayerNear(); break;
    case AIState::Moving:
      m_CurrentTargetID = AnotherIndex(m_CurrentTargetID, static_cast<int>(m_Targets.size()));
      m_MoveDirection = GetMoveDirection(m_Targets[m_CurrentTargetID].TargetObject->Position());
      // The sign left by the last walk is dropped first: -2 with direction 1 becomes 2, and with
      // direction -1 it stays -2.
      m_MovingSpeed = std::fabs(m_MovingSpeed) * static_cast<float>(m_MoveDirection);
      break;
    case AIState::Idle:
      m_MoveDirection = 0;
      m_CurrentSpeed = 0;
      // The target index changes when a walk begins, so this is the wait of the place it was just
      // heading for.
      m_WaitTimer.Start(GetWaitTime());
      break;
  }
  UpdateAnimatorParameters();
}

void BaseRoamingAnimal::OnUpdate() {
  // A frame without time moves nothing, and IsStuck would take that for an obstacle.
  if (Utils::DeltaTime == 0) return;
  switch (m_CurrentState) {
    case AIState::PlayerNear: return OnPlayerNear();
    case AIState::Moving:
      Walk();
      if (IsStuck() || IsTargetReached(m_Pivot->Position().x)) ChangeState(AIState::Idle);
      else if (!m_IgnorePlayer && IsPlayerInsideRadius(m_NearPlayerRadius)) ChangeState(AIState::PlayerNear);
      return;
    case AIState::Idle:
      if (m_MovingSpeed != 0) {   // it still turns to the slope
        m_CurrentSpeed = MoveTowards(m_CurrentSpeed, 0, m_MovingAcceleration * Utils::DeltaTime);
        Move(std::fabs(m_CurrentSpeed * Utils::DeltaTime), m_Pivot->Position(), Sign(m_CurrentSpeed));
      }
      if (!m_WaitTimer.IsElapsed()) return;
      if (IsPlayerInsideRadius(m_NearPlayerRadius)) ChangeState(AIState::PlayerNear);
      else if (m_MovingSpeed != 0) ChangeState(AIState::Moving);
      return;
  }
}

void BaseRoamingAnimal::Walk() {
  // Must be taken before Move, because IsStuck compares against it afterwards.
  m_PreviousPosition = m_Pivot->Position();
  if (!m_AllowMovement) return;
  m_CurrentSpeed = MoveTowards(m_CurrentSpeed, m_MovingSpeed, m_MovingAcceleration * Utils::DeltaTime);
  Move(std::fabs(m_CurrentSpeed * Utils::DeltaTime), m_PreviousPosition, Sign(m_CurrentSpeed));
}

void BaseRoamingAnimal::Move(float displacement, const Vector3& currentPos, float direction) {
  GroundWalk{m_CustomEdgeCollider, m_VerticalOffset, m_MaxSlope, m_AngularSpeed * Utils::DeltaTime}.Move(
      *m_Pivot, m_CurrentColliderID, displacement, currentPos, direction);
}

bool BaseRoamingAnimal::IsPlayerInsideRadius(float radius) const {
  return IsGirlWithin(radius, m_Pivot->Position() - m_Pivot->Up() * m_VerticalOffset);
}

bool BaseRoamingAnimal::IsTargetReached(float positionX) const {   // or passed
  // On the way right to x = 5, the difference has sign -1 at 4.8 and sign 1 at 5.2, which then
  // matches the direction.
  return Sign(positionX - m_Targets[m_CurrentTargetID].TargetObject->Position().x) ==
         static_cast<float>(m_MoveDirection);
}

float BaseRoamingAnimal::GetWaitTime() const {
  return m_Targets.empty() ? 0 : Random::Shared().In(m_Targets[m_CurrentTargetID].WaitTimeRandomRange);
}

void AnimatorRoamingAnimal::UpdateAnimatorParameters() {
  m_Animator->SetBool("Player Near", CurrentState() == AIState::PlayerNear);
  m_Animator->SetInteger("Direction", m_MoveDirection);
}

}  // namespace Talvo
