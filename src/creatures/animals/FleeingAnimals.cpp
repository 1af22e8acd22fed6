// Animals that stay where they are until the girl scares them off.

#include "character/Girl.h"
#include "core/TransformExtensions.h"
#include "core/time/Timer.h"
#include "creatures/GroundWalk.h"
#include "platform/animation/Animator.h"
#include "platform/math/Random.h"
#include "presentation/animation/SimpleSpriteAnimator.h"

namespace Talvo {

// Hangs about until she is heavy near it, and flies away to its side.
class RoamingAnimal_Bat : public Component {
  COMPONENT(RoamingAnimal_Bat, Component);

 public:
  // Passed through once in this order; the class has no way back to Idle.
  NESTED_ENUM_TABLE(State, Idle = 0, TransitionToScare = 1, Scared = 2);

  void EnableMovement() { m_AllowMovement = true; }   // for its animation: it has taken off

  void OnStart() override {
    // The side of the flight follows from how the sprite is mirrored: a scale x of -1 gives 1, to
    // the right, and a positive one gives -1, to the left.
    m_Direction = Pivot->LocalScale().x < 0 ? 1 : -1;
    m_IdleVariationTimer.Start(1);
  }

  void OnUpdate() override {
    switch (m_CurrentState) {
      case State::Idle:
        // Idle variations play only while she is not heavy; once she is, they pause even if she is
        // still too far away to scare it.
        if (!IsGirlHeavy()) return UpdateIdleVariation();
        // Both sides are squared, which spares a square root: with a radius of 3 the limit is 9.
        if (SqrDistanceToGirl(Pivot->Position()) > PlayerNearRadius * PlayerNearRadius) return;
        m_CurrentState = State::TransitionToScare;
        // A random delay lets bats that are scared in the same frame take off at different
        // moments.
        m_RandomScareTimer.Start(RandomTimeToScare ? Random::Shared().Range(0.0f, 0.3f) : FixedTimeToScare);
        return;
      case State::TransitionToScare:
        if (!m_RandomScareTimer.IsElapsed()) return;
        m_CurrentState = State::Scared;
        // The time runs from the trigger, not from the take-off, so the wait for EnableMovement
        // counts towards it.
        m_DisableTimer.Start(TimeToDisapear);
        Animator->SetTrigger("Scare");
        return;
      case State::Scared:
        // Until the animation calls EnableMovement it neither moves nor gets switched off, even if
        // the timer has run out.
        if (!m_AllowMovement) return;
        // With the default values it takes 1.5 seconds to reach the full speed of 1.5.
        m_CurrentSpeed = MoveTowards(m_CurrentSpeed, MovementSpeed, MovementAcceleration * Utils::DeltaTime);
        Pivot->Translate({m_CurrentSpeed * m_Direction * Utils::DeltaTime, 0});
        if (m_DisableTimer.IsElapsed()) Object().SetActive(false);
        return;
    }
  }

 private:
  void UpdateIdleVariation() {
    if (!m_IdleVariationTimer.IsElapsed()) return;
    const bool varies = Random::Shared().Value() <= IdleVariationChance;
    if (varies) Animator->SetTrigger("IdleVariation");
    // After a variation the next draw comes 3 seconds later; without one it draws again after 0.5
    // to 2 seconds.
    m_IdleVariationTimer.Start(varies ? 3 : Random::Shared().Range(0.5f, 2.0f));
  }

  Ref<SceneObject> Pivot;
  Ref<::platform::Animator> Animator;
  float PlayerNearRadius = 3;
  float MovementSpeed = 1.5f, MovementAcceleration = 1;
  float TimeToDisapear = 20;                          // seconds of its flight
  float IdleVariationChance = 0.5f;
  bool RandomTimeToScare = true;                      // up to 0.3 s, or else
  float FixedTimeToScare = 0.2f;
  State m_CurrentState = State::Idle;
  float m_CurrentSpeed = 0, m_Direction = -1;
  bool m_AllowMovement = false;
  Timer m_DisableTimer, m_RandomScareTimer, m_IdleVariationTimer;
};
FIELDS(RoamingAnimal_Bat, Pivot, Animator, PlayerNearRadius, MovementSpeed, MovementAcceleration, TimeToDisapear,
       IdleVariationChance, RandomTimeToScare, FixedTimeToScare);
OPERATIONS(RoamingAnimal_Bat, EnableMovement);

// Pulls itself free and rises into the sky.
class RoamingAnimal_Bettle : public Component {
  COMPONENT(RoamingAnimal_Bettle, Component);

 public:
  // The height to measure the climb from, so it has to be taken before the first move.
  void OnStart() override { m_OriginalY = Pivot->Position().y; }

  void OnUpdate() override {
    // The scare latches: m_IsScared is not cleared again, so the timer is started once and her
    // leaving does not call the flight off.
    if (!m_IsScared) {
      if (SqrDistanceToGirl(Pivot->Position()) > NearPlayerRadius * NearPlayerRadius) return;
      m_IsScared = true;
      Animator->SetBool("PlayerNear", true);
      return m_UnstickTimer.Start(m_TimeToUnstick);
    }
    // Time for the animation that pulls it free; the climb begins when this is over.
    if (!m_UnstickTimer.IsElapsed()) return;
    m_CurrentSpeed = MoveTowards(m_CurrentSpeed, FleeSpeed, FleeAcceleration * Utils::DeltaTime);
    Pivot->Translate({0, m_CurrentSpeed * Utils::DeltaTime});
    // With the default values an upright one speeds up for 1.5 seconds over about 2.25 units, then
    // climbs at 3 units per second, so it is switched off about 34 seconds after coming free.
    if (std::fabs(Pivot->Position().y - m_OriginalY) > m_DistanceToDisable) Object().SetActive(false);
  }

 private:
  Ref<SceneObject> Pivot;
  Ref<::platform::Animator> Animator;
  float FleeSpeed = 3, FleeAcceleration = 2;
  float NearPlayerRadius = 3;
  float m_TimeToUnstick = 1;                          // seconds
  float m_DistanceToDisable = 100;
  float m_CurrentSpeed = 0, m_OriginalY = 0;
  bool m_IsScared = false;
  Timer m_UnstickTimer;
};
FIELDS(RoamingAnimal_Bettle, Pivot, Animator, FleeSpeed, FleeAcceleration, NearPlayerRadius, m_TimeToUnstick,
       m_DistanceToDisable);

// Comes out of the ground as she comes, walks to another place and hides there for good.
class RoamingAnimal_Mushroom : public Component {
  COMPONENT(RoamingAnimal_Mushroom, Component);

  // Indices for PlayAnimation, so they must match the order of the animations in m_Animator.
  static constexpr int UNHIDE_ANIMID = 0, HIDE_ANIMID = 2;
  static constexpr float AngularSpeed = 1.5f;         // radians per second, toward the slope

 public:
  // Goes from Hide to Walk to Scared and ends there; Scared is the second hiding, at the end of
  // the walk.
  NESTED_ENUM_TABLE(State, Hide = 0, Walk = 1, Scared = 2);

  float Radius() const { return m_NearPlayerRadius; }
  void EnableMovement() { m_AllowMovement = true; }
  void DisableMovement() { m_AllowMovement = false; }

  void OnStart() override {
    // The direction is set once here, from the side on which the target lies, and the walk does
    // not correct it later.
    m_Direction = Pivot->Position().x < m_Target->Position().x ? 1 : -1;
    if (m_Direction > 0) SetLocalScaleX(*Pivot, -Object().LocalScale().x);
    // The walk needs to know on which segment of the line it starts.
    if (m_CustomEdgeCollider) m_CurrentColliderID = m_CustomEdgeCollider->GetVertexIndexAtPosition(Vector2(Position()));
    StandOnLine(*Pivot, m_CustomEdgeCollider, m_VerticalOffset);
  }

  void OnUpdate() override {
    // Without this, a frame that moves nothing would look like being stuck and end the walk.
    if (Utils::DeltaTime == 0) return;
    // The sprite animator is stepped by hand and in every state, so the hide animation still plays
    // on after the walk has ended.
    m_Animator->OnUpdate();
    if (m_State == State::Hide && SqrDistanceToGirl(Pivot->Position()) <= m_NearPlayerRadius * m_NearPlayerRadius)
      SwitchTo(State::Walk, UNHIDE_ANIMID);
    else if (m_State == State::Walk) UpdateWalk();
  }

 private:
  void SwitchTo(State state, int animation) {
    m_State = state;
    m_Animator->PlayAnimation(animation);
  }

  void UpdateWalk() {
    // A copy from before the move, to tell below whether it got anywhere.
    const Vector3 before = Pivot->Position();
    // The animation can hold it in place through DisableMovement, for instance while it is still
    // coming out.
    if (m_AllowMovement) {
      m_CurrentSpeed = MoveTowards(m_CurrentSpeed, m_MovementSpeed, m_Acceleration * Utils::DeltaTime);
      GroundWalk{m_CustomEdgeCollider, m_VerticalOffset, m_MaxSlope, AngularSpeed * Utils::DeltaTime}.Move(
          *Pivot, m_CurrentColliderID, m_CurrentSpeed * Utils::DeltaTime, before, static_cast<float>(m_Direction));
    }
    // Only the horizontal distance counts, so the target need not lie exactly on the ground line.
    const bool arrived = std::fabs(Pivot->Position().x - m_Target->Position().x) < 0.1f;
    // Standing still ends the walk only while movement is allowed; otherwise a pause made by the
    // animation would count as being stuck.
    if (arrived || (m_AllowMovement && Pivot->Position() == before)) SwitchTo(State::Scared, HIDE_ANIMID);
  }

  State m_State = State::Hide;
  bool m_AllowMovement = true;
  Ref<SceneObject> Pivot;
  Ref<CustomEdgeCollider> m_CustomEdgeCollider;
  float m_VerticalOffset = 1;
  Ref<SimpleSpriteAnimator> m_Animator;
  float m_MovementSpeed = 3, m_Acceleration = 2;
  float m_NearPlayerRadius = 3;
  float m_MaxSlope = 75;                              // degrees
  Ref<SceneObject> m_Target;
  float m_CurrentSpeed = 0;
  int m_Direction = 1;
  int m_CurrentColliderID = 0;                        // the segment of the line
};
FIELDS(RoamingAnimal_Mushroom, m_AllowMovement, Pivot, m_CustomEdgeCollider, m_VerticalOffset, m_Animator,
       m_MovementSpeed, m_Acceleration, m_NearPlayerRadius, m_MaxSlope, m_Target);
OPERATIONS(RoamingAnimal_Mushroom, EnableMovement, DisableMovement);

}  // namespace Talvo
