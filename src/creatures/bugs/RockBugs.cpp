// Bugs that scuttle along a ground line, always pressed to it.

#include "core/time/Timer.h"
#include "creatures/GroundWalk.h"
#include "creatures/WalkTarget.h"
#include "platform/animation/Animator.h"
#include "platform/math/Random.h"

namespace Talvo {

// In short walks, with pauses.
class BaseRockBugAIComponent : public Component {
  COMPONENT(BaseRockBugAIComponent, Component);

 public:
  // Idle waits for its timer, Moving speeds up towards m_MovingSpeed, and SlowDown brakes until
  // the bug is slow enough for Idle again.
  NESTED_ENUM_TABLE(AIState, Idle = 0, Moving = 1, SlowDown = 2);

  void OnStart() override { EnterIdle(); }
  void OnUpdate() override {
    if (Utils::DeltaTime == 0) return;   // it would take that for a wall
    switch (m_State) {
      case AIState::Idle:
        if (m_WaitTimer.IsElapsed()) EnterMoving();
        return;
      case AIState::Moving: {
        const Vector3 before = Position();
        StepToSpeed(m_MovingSpeed);
        // The limit is a squared length, so a step under 0.0001 units counts as no progress: the
        // line has ended and put the bug back where it was. A direction of 0 ends its walk here
        // too.
        if (LengthSquared(Position() - before) < 1e-8f || ShouldGoToIdle()) EnterSlowDown();
        return;
      }
      case AIState::SlowDown:
        StepToSpeed(0);
        // From 1 unit per second at an acceleration of 10, braking takes about 0.09 seconds.
        // EnterIdle clears the rest of the speed.
        if (std::fabs(m_CurrentSpeed) < 0.1f) EnterIdle();
        return;
    }
  }

  void EnterIdle() {
    UpdateRockPosition();
    // The wait is asked for on arrival, before the next walk is chosen, so a bug with targets
    // waits as long as the target it was heading for says.
    m_WaitTimer.Start(GetWaitTime());
    m_CurrentSpeed = 0;
    m_State = AIState::Idle;
    m_MoveDirection = 0;
    UpdateAnimatorParameters();
  }
  void EnterMoving() {
    // This has to come before GetMoveDirection: the derived bugs choose their direction or target
    // in it, and the direction is read from that choice.
    OnStartMoving();
    m_MoveDirection = GetMoveDirection();
    // The field still carries the sign of the last walk, hence the magnitude first: -1 with
    // direction 1 becomes 1.
    m_MovingSpeed = std::fabs(m_MovingSpeed) * static_cast<float>(m_MoveDirection);
    UpdateAnimatorParameters();
    m_State = AIState::Moving;
  }
  // The animator is not told, so it keeps the walking direction while the bug brakes; EnterIdle
  // sets it to 0.
  void EnterSlowDown() { m_State = AIState::SlowDown; }
  void UpdateRockPosition() { StandOnLine(Object(), m_CustomEdgeCollider, VerticalOffset); }

 protected:
  // 1 is right, -1 left and 0 stays. It is asked once per walk, while ShouldGoToIdle is asked
  // after the steps of a walk.
  virtual int GetMoveDirection() = 0;
  virtual float GetWaitTime() = 0;
  virtual bool ShouldGoToIdle() = 0;
  virtual void OnStartMoving() {}

  // Takes the offset off again along the bug's own up, which gives the point at its feet.
  Vector3 GroundBelow() const { return Position() - Object().Up() * VerticalOffset; }

 private:
  void UpdateAnimatorParameters() { m_RockBugAnimator->SetInteger("MovingDirection", m_MoveDirection); }
  void StepToSpeed(float speed) {
    m_CurrentSpeed = MoveTowards(m_CurrentSpeed, speed, m_MovingAcceleration * Utils::DeltaTime);
    Object().Translate(Object().Right() * (m_CurrentSpeed * Utils::DeltaTime));
    UpdateRockPosition();
  }

  Ref<CustomEdgeCollider> m_CustomEdgeCollider;
  float VerticalOffset = 1;              // above the line
  float m_MovingSpeed = 1;               // units per second, negative to the left
  float m_MovingAcceleration = 10;
  Ref<Animator> m_RockBugAnimator;
  Timer m_WaitTimer;
  int m_MoveDirection = 0;
  float m_CurrentSpeed = 0;
  AIState m_State = AIState::Idle;
};
FIELDS(BaseRockBugAIComponent, m_CustomEdgeCollider, VerticalOffset, m_MovingSpeed, m_MovingAcceleration,
       m_RockBugAnimator);

// Hither and thither.
class RoamingRockBugAIComponent : public BaseRockBugAIComponent {
  COMPONENT(RoamingRockBugAIComponent, BaseRockBugAIComponent);

 protected:
  void OnStartMoving() override {
    m_CurrentDirection = Random::Shared().Value() > 0.5f ? -1 : 1;
    m_Timer.Start(Random::Shared().Range(MinMovingTimeRange, MaxMovingTimeRange));
  }
  int GetMoveDirection() override { return m_CurrentDirection; }
  float GetWaitTime() override { return Random::Shared().Range(MinIdleTimeRange, MaxIdleTimeRange); }
  // The time runs from the start of the walk, speeding up included; braking comes on top. The end
  // of the line can stop the walk sooner.
  bool ShouldGoToIdle() override { return m_Timer.IsElapsed(); }

 private:
  float MinMovingTimeRange = 0.5f, MaxMovingTimeRange = 3;   // seconds
  float MinIdleTimeRange = 0.25f, MaxIdleTimeRange = 2;
  int m_CurrentDirection = 1;
  Timer m_Timer;                         // of this walk
};
FIELDS(RoamingRockBugAIComponent, MinMovingTimeRange, MaxMovingTimeRange, MinIdleTimeRange, MaxIdleTimeRange);

// From place to place. Without one it stays.
class TargetRockBugAIComponent : public BaseRockBugAIComponent {
  COMPONENT(TargetRockBugAIComponent, BaseRockBugAIComponent);

 public:
  using RockBugAITarget = WalkTarget;

  void OnStart() override {
    // The target must be drawn before the base starts, because EnterIdle at once asks GetWaitTime,
    // which looks it up.
    m_CurrentTarget = Random::Shared().Range(0, static_cast<int>(m_Targets.size()));
    BaseRockBugAIComponent::OnStart();
  }

 protected:
  void OnStartMoving() override { m_CurrentTarget = AnotherIndex(m_CurrentTarget, static_cast<int>(m_Targets.size())); }
  int GetMoveDirection() override {
    if (m_Targets.empty()) return 0;
    // The side is judged once, at the start of the walk. A bug that passes its target without
    // coming within ReachDistance walks on until its line ends.
    return m_Targets[m_CurrentTarget].TargetObject->Position().x > Position().x ? 1 : -1;
  }
  float GetWaitTime() override {
    return m_Targets.empty() ? 0 : Random::Shared().In(m_Targets[m_CurrentTarget].WaitTimeRandomRange);
  }
  bool ShouldGoToIdle() override {
    if (m_Targets.empty()) return true;
    const RockBugAITarget& target = m_Targets[m_CurrentTarget];
    // Measured from the feet: with a VerticalOffset of 1 the body's own position stays about 1
    // away from a target lying on the line, too far for a smaller ReachDistance.
    return LengthSquared(target.TargetObject->Position() - GroundBelow()) <=
           target.ReachDistance * target.ReachDistance;
  }

 private:
  std::vector<RockBugAITarget> m_Targets;
  int m_CurrentTarget = 0;
};
FIELDS(TargetRockBugAIComponent, m_Targets);

// Runs as soon as it has appeared, to the end of its line.
class ScaredRockAIComponent : public Component {
  COMPONENT(ScaredRockAIComponent, Component);

 public:
  NESTED_ENUM_TABLE(AIState, WaitForIdle = 0, Moving = 1);

  void EnterWaitForIdle() { m_State = AIState::WaitForIdle; }
  void EnterMoving() {
    m_Animator->SetInteger("SceneState", 1);
    m_State = AIState::Moving;
  }

  void OnUpdate() override {
    if (m_State == AIState::WaitForIdle) {
      // Whatever other state the animator is in starts the run, so it must already be in this one
      // at the first update if the bug is to appear first.
      if (!m_Animator->CurrentState().IsName("ScaredBug_Appear")) EnterMoving();
      return;
    }
    if (Utils::DeltaTime == 0) return;
    const Vector3 before = Position();
    m_CurrentSpeed = MoveTowards(m_CurrentSpeed, m_MovingSpeed, m_MovingAcceleration * Utils::DeltaTime);
    Object().Translate({m_CurrentSpeed * Utils::DeltaTime, 0});
    UpdateRockPosition();
    // The state stays Moving, so the bug goes on trying the line in later frames, but nothing here
    // sets SceneState back to 1 until EnterMoving runs again.
    if (Position() == before) m_Animator->SetInteger("SceneState", 0);   // its line ends here
  }

 private:
  void UpdateRockPosition() {            // upright on any slope
    // The nearest point is sought from the feet and the offset is added straight up, not along the
    // normal, so the bug is not tilted.
    const Vector3 up(0, VerticalOffset);
    if (m_CustomEdgeCollider)
      Object().SetPosition(
          m_CustomEdgeCollider->GetClosestPointAndNormalAtPosition(Vector2(Position() - up)).point + up);
  }

  Ref<CustomEdgeCollider> m_CustomEdgeCollider;
  float m_MovingSpeed = 1, m_MovingAcceleration = 10;
  Ref<Animator> m_Animator;
  float VerticalOffset = 1;
  float m_CurrentSpeed = 0;
  AIState m_State = AIState::WaitForIdle;
};
FIELDS(ScaredRockAIComponent, m_CustomEdgeCollider, m_MovingSpeed, m_MovingAcceleration, m_Animator, VerticalOffset);
OPERATIONS(ScaredRockAIComponent, EnterWaitForIdle);

}  // namespace Talvo
