/*
 * Steers a fish towards its current target and, apart from that, sways its picture. MoveBoid
 * measures how fast the target moves, lets GoalSpeed choose a speed from that, and eases speed and
 * direction towards their goals. UpdateVisual shifts only the picture's local position, so the
 * sway never disturbs the steering.
 */
#include "creatures/fish/FishBoid.h"

#include <limits>

namespace Talvo {

FIELDS(FishBoid, m_Animator, m_DirectionChangeSmoothTime, m_MinSpeed, m_CatchUpSpeed, m_AccelerationSmoothTime,
       m_IdleDistance, m_NoiseFrequency, m_NoiseAmplitude, m_RotationSpeed, m_NoiseAmplitudeAccel);

constexpr float NoLimit = std::numeric_limits<float>::infinity();

void FishBoid::ExternalAwake() {
  // Speed and noise seed are drawn once, however often this is called; the animator is set up at
  // each call.
  if (!m_Initialized) {
    Init();
    DrawSpeed();
    m_NoiseSeed = Utils::RandomVector2();
  }
  if (m_Animator) m_Animator->Init();
}

void FishBoid::OnNewTargetPathIdx() {
  m_InstanceSpeed = SpeedToTarget();
  // Without this, the jump from the old target to the new one would count as movement in MoveBoid
  // and give a huge target speed.
  if (const IBoidTarget* target = CurrentTarget()) m_LastTargetPosition = target->Position();
}

void FishBoid::UpdateMovement() {
  const Vector2 way(CurrentTarget()->Position() - m_Position);
  // A way more than 120 degrees off is taken in one snap, covered by the turn animation. Smaller
  // angles are turned gradually, at 360 degrees a second by 7.2 in a frame of 0.02 seconds.
  if (m_Visual && Angle(Vector2(m_Visual->Right()), way) > 120) {
    if (m_Animator) m_Animator->PlayAnimation(TURN_ANIMATION);
    m_Visual->SetRight(way);
  } else if (m_Visual && m_SwimDirection != Vector2()) {
    m_Visual->SetRight(RotateTowards(m_Visual->Right(), Normalize(m_SwimDirection),
                                     m_RotationSpeed * DegToRad * Utils::DeltaTime, 0));
  }
  MoveBoid();
}

void FishBoid::MoveBoid() {
  const float dt = Utils::DeltaTime;
  const IBoidTarget& target = *CurrentTarget();
  const Vector3 goal = target.Position();
  const Vector2 way(goal - m_Position), direction = Normalize(way);
  // The target's speed is its step since the last frame over dt, so dt must not be 0 and the last
  // position may be overwritten only afterwards.
  m_CurrentSpeed = SmoothDamp(m_CurrentSpeed, GoalSpeed(way, Distance(goal, m_LastTargetPosition) / dt), m_Acceleration,
                              m_AccelerationSmoothTime, NoLimit, dt);
  m_LastTargetPosition = goal;
  m_SwimDirection = target.Accurate() ? direction
                                      : SmoothDamp(m_SwimDirection, direction, m_DirectionChangeVelocity,
                                                   m_DirectionChangeSmoothTime, NoLimit, dt);
  SetPosition(m_Position + m_SwimDirection * m_CurrentSpeed * dt);
}

// A target moving at 3 is matched at 3 within the idle distance and chased at 4 beyond it. One at
// rest gives 0.4 when near, else the speed drawn for this target.
float FishBoid::GoalSpeed(Vector2 way, float targetSpeed) const {
  const bool near = LengthSquared(way) <= m_IdleDistance * m_IdleDistance;
  if (targetSpeed > 0) return near ? targetSpeed : targetSpeed + m_CatchUpSpeed;
  return near ? m_MinSpeed : m_InstanceSpeed;
}

void FishBoid::UpdateVisual() {
  if (m_Animator) m_Animator->OnUpdate();
  const IBoidTarget* target = CurrentTarget();
  const bool calm = target && target->DisableVisualNoise();
  // Fades the sway in and out instead of switching it: from 0.5 to 0 at 0.6 a second takes about
  // 0.8 seconds.
  m_CurrentNoiseAmplitude =
      MoveTowards(m_CurrentNoiseAmplitude, calm ? 0 : m_NoiseAmplitude, m_NoiseAmplitudeAccel * Utils::DeltaTime);
  const float phase = Utils::Time * m_NoiseFrequency;
  if (m_Visual)
    m_Visual->SetLocalPosition(Vector2(std::cos(phase + m_NoiseSeed.x), std::sin(phase + m_NoiseSeed.y)) *
                               m_CurrentNoiseAmplitude);
}

}  // namespace Talvo
