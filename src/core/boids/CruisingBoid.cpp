/*
 * Chooses the speed of a boid: its own drawn one or that of its target, and the plain value of
 * either where the target forbids randomness.
 */
#include "core/boids/CruisingBoid.h"

namespace Talvo {

FIELDS(CruisingBoid, m_Speed, m_SpeedPercentRnd);

bool CruisingBoid::IsRandomEnabled() const {
  const IBoidTarget* target = CurrentTarget();
  return !target || !target->DisableRandomness();
}

void CruisingBoid::DrawSpeed() {
  m_InitialInstanceSpeed = m_InstanceSpeed = Utils::GetRandomPercentualReduction(m_Speed, m_SpeedPercentRnd);
}

float CruisingBoid::SpeedToTarget() const {
  const IBoidTarget* target = CurrentTarget();
  const bool random = IsRandomEnabled();
  if (!target || !target->ChangeSpeed()) return random ? m_InitialInstanceSpeed : m_Speed;
  // Drawn anew on each call, unlike the cruising speed.
  return random ? Utils::GetRandomPercentualReduction(target->Speed(), m_SpeedPercentRnd) : target->Speed();
}

}  // namespace Talvo
