#pragma once
// Animals that stroll along a ground line from place to place, pause there, and notice when the girl comes near. What
// they do then is up to their kind.

#include "core/time/Timer.h"
#include "creatures/GroundWalk.h"
#include "creatures/WalkTarget.h"
#include "platform/animation/Animator.h"

namespace Talvo {

class BaseRoamingAnimal : public Component {
  COMPONENT(BaseRoamingAnimal, Component);

 public:
  NESTED_ENUM_TABLE(AIState, Idle = 0, Moving = 1, PlayerNear = 2);
  using RoamingAITarget = WalkTarget;

  AIState CurrentState() const { return m_CurrentState; }
  void EnableMovement() { m_AllowMovement = true; }    // for animations
  void DisableMovement() { m_AllowMovement = false; }

  void OnStart() override;
  void OnUpdate() override;

 protected:
  virtual void OnPlayerNear() = 0;                     // each frame while she is noticed
  virtual void OnEnterPlayerNear() = 0;
  virtual void UpdateAnimatorParameters() = 0;         // after each change of state

  void ChangeState(AIState state);
  void Walk();                                         // a frame of it
  bool IsStuck() const { return m_AllowMovement && m_Pivot->Position() == m_PreviousPosition; }   // after a walk
  bool IsPlayerInsideRadius(float radius) const;       // around the ground below it
  int GetMoveDirection(const Vector3& target) const { return target.x > m_Pivot->Position().x ? 1 : -1; }

  Ref<SceneObject> m_Pivot;                            // the body
  float m_MovingSpeed = 1;                             // units per second; negative to the left, 0: it never walks
  float m_MovingAcceleration = 10;
  float m_NearPlayerRadius = 3;
  Timer m_WaitTimer;                                   // before it goes on
  int m_MoveDirection = 0;
  float m_CurrentSpeed = 0;
  bool m_AllowMovement = true;

 private:
  void SnapPositionToCollider() { StandOnLine(*m_Pivot, m_CustomEdgeCollider, m_VerticalOffset); }
  void Move(float displacement, const Vector3& currentPos, float direction);
  bool IsTargetReached(float positionX) const;
  float GetWaitTime() const;

  Ref<CustomEdgeCollider> m_CustomEdgeCollider;
  bool m_SnapPosition = true;                          // onto the line at first
  float m_VerticalOffset = 1;                          // of the pivot above the line
  float m_MaxSlope = 45;                               // degrees
  float m_AngularSpeed = 0.5f;                         // radians per second, toward the slope
  bool m_IgnorePlayer = false;                         // while it walks
  std::vector<RoamingAITarget> m_Targets;
  int m_CurrentTargetID = 0;
  int m_CurrentColliderID = 0;                         // the segment of the line
  Vector3 m_PreviousPosition;
  AIState m_CurrentState = AIState::Idle;
};

// Tells an animator which way it goes and whether she is near.
class AnimatorRoamingAnimal : public BaseRoamingAnimal {
  COMPONENT(AnimatorRoamingAnimal, BaseRoamingAnimal);

 protected:
  void UpdateAnimatorParameters() override;
  Ref<Animator> m_Animator;
};

}  // namespace Talvo
