/*
 * Steers a butterfly towards the current target of its path and lays a flutter over that flight.
 * UpdateMovement moves the boid itself, while UpdateVisual shifts only the local position of
 * m_Visual, so the noise stays out of the steering and the distance tests. Both read values that
 * ExternalAwake draws once for each butterfly.
 */
#include "creatures/butterflies/ButterflyBoid.h"

#include <limits>

#include "core/TransformExtensions.h"

namespace Talvo {

FIELDS(ButterflyBoid, m_DirectionChangeSmoothTime, MinVelocityPercent, BreakingDistance, m_NoiseFrequency,
       m_NoiseAmplitude, m_SubNoiseFrequency, m_SubNoiseAmplitude, m_SubNoisePercentRnd, SimpleAnimator, EnableMovement);
FIELDS(ButterflyCollection, Butterflies);

void ButterflyBoid::ExternalAwake() {
  // A second call must not draw again, or speed and flutter would jump in mid-flight.
  if (m_Initialized) return;
  Init();
  DrawSpeed();
  m_NoiseSeed = Utils::RandomVector2();
  m_InstanceSubNoiseFrequency = Utils::GetRandomPercentualReduction(m_SubNoiseFrequency, m_SubNoisePercentRnd);
  m_InstanceSubNoiseAmplitude = Utils::GetRandomPercentualReduction(m_SubNoiseAmplitude, m_SubNoisePercentRnd);
  if (SimpleAnimator) SimpleAnimator->Init();
}

void ButterflyBoid::Reset() {
  m_FlightDirection = {};
  m_InstanceSpeed = m_InitialInstanceSpeed;
}

// What one target changed about its speed holds until another changes it again.
void ButterflyBoid::OnNewTargetPathIdx() {
  const IBoidTarget* target = CurrentTarget();
  if (!target || target->ChangeSpeed()) m_InstanceSpeed = SpeedToTarget();
  // UpdateMovement adds how far the target has moved since this position. Without the update here,
  // the gap between the old and the new target would count as such a movement.
  if (target) m_PreviousTargetPos = Vector2(target->Position());
}

void ButterflyBoid::UpdateMovement() {
  if (!EnableMovement) return;
  const IBoidTarget& target = *CurrentTarget();
  const Vector2 goal(target.Position());
  Vector2 position(m_Position);
  if (TargetPath()->AddTargetMovement()) position += goal - m_PreviousTargetPos;
  m_PreviousTargetPos = goal;

  if (m_Visual && Sign(m_FlightDirection.x) != Sign(m_Visual->LocalScale().x))
    SetLocalScaleX(*m_Visual, -m_Visual->LocalScale().x);

  const Vector2 way = goal - position;
  const float distance = Length(way);
  const float step = m_InstanceSpeed * Utils::DeltaTime * BrakeTo(target, distance);
  // The last step lands on the goal instead of passing it. This also catches a distance of 0, by
  // which the code below would divide.
  if (distance <= step) {
    SetPosition(goal);
    m_FlightDirection = {};
    return;
  }
  m_FlightDirection =
      target.Accurate() ? way / distance
                        : SmoothDamp(m_FlightDirection, way / distance, m_DirectionChangeVelocity,
                                     m_DirectionChangeSmoothTime, std::numeric_limits<float>::infinity(), Utils::DeltaTime);
  SetPosition(position + m_FlightDirection * step);
}

float ButterflyBoid::BrakeTo(const IBoidTarget& target, float distance) const {
  const bool stops = target.IsStop() || TargetPathIdx() + 1 == TargetPath()->NumTargets();
  // With MinVelocityPercent 0.2 and BreakingDistance 2, the factor is 1 from 1.6 units outwards,
  // 0.7 at 1 unit and close to 0.2 at the goal. The minimum keeps it from creeping ever more
  // slowly.
  return BreakingDistance > 0 && stops ? Clamp01(MinVelocityPercent + distance / BreakingDistance) : 1;
}

void ButterflyBoid::UpdateVisual() {
  if (SimpleAnimator) SimpleAnimator->OnUpdate();
  if (!EnableMovement || !m_Visual) return;
  auto noise = [](float frequency, float a, float b) { return 1 - 2 * PerlinNoise(Utils::Time * frequency + a, b); };
  const auto [s1, s2] = m_NoiseSeed;
  m_Visual->SetLocalPosition({m_NoiseAmplitude * noise(m_NoiseFrequency, s1, s1),
                              m_NoiseAmplitude * noise(m_NoiseFrequency, s2, s2) +
                                  m_InstanceSubNoiseAmplitude * noise(m_InstanceSubNoiseFrequency, s1, s2)});
}

}  // namespace Talvo
