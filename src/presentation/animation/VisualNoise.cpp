/*
 * Moves an object on two sine waves and turns it to a random angle at intervals. OnStart draws the
 * deviations of this instance once; OnUpdate then adds up game time and sets the position and,
 * when its timer is over, the rotation, each only if switched on.
 */
#include "presentation/animation/VisualNoise.h"

#include "platform/math/Random.h"

namespace Talvo {

FIELDS(VisualNoise, m_AffectPosition, m_RelativeToInitialPosition, m_Amplitude, m_Frequency, m_Phase,
       m_AmplituteDeviationPercent, m_FrequencyDeviationPercent, m_PhaseDeviation, m_AffectRotation,
       m_RotationUpdatePeriod);

void VisualNoise::OnStart() {
  Random& random = Random::Shared();
  if (m_RelativeToInitialPosition) m_InitialPosition = Object().LocalPosition();
  // A deviation of 0.2 gives factors from 0.8 to 1.2, drawn apart for x and y; SetAmplitude below
  // needs both.
  auto spread = [&] { return random.Range(1 - m_AmplituteDeviationPercent, 1 + m_AmplituteDeviationPercent); };
  m_RandomAmplitudeDeviation.x = spread();
  m_RandomAmplitudeDeviation.y = spread();
  SetAmplitude(m_Amplitude);
  m_InstanceFrequency = Utils::GetRandomPercentualDeviation(m_Frequency, m_FrequencyDeviationPercent);
  m_InstancePhase = Utils::GetRandomDeviation(m_Phase, m_PhaseDeviation);
  m_UpdateRotationTimer.Start(m_RotationUpdatePeriod);
}

void VisualNoise::OnUpdate() {
  m_NoiseTime += Utils::DeltaTime;
  if (m_AffectPosition) {
    auto swing = [this](float Vector2::*axis) {
      return m_InstanceAmplitude.*axis * std::sin(m_NoiseTime * m_InstanceFrequency.*axis + m_InstancePhase.*axis);
    };
    m_SinusOffset = {swing(&Vector2::x), swing(&Vector2::y)};
    // Counts from the stored place, not from the present one, so the offsets do not add up to a
    // drift.
    Object().SetLocalPosition(m_InitialPosition + m_SinusOffset);
  }
  if (m_AffectRotation && m_UpdateRotationTimer.IsElapsed()) {
    Object().SetLocalRotation(Quaternion::AroundZ(360 * Random::Shared().Value()));
    m_UpdateRotationTimer.Start(m_RotationUpdatePeriod);
  }
}

void VisualNoise::SetAmplitude(Vector2 amplitude) {
  m_Amplitude = amplitude;
  m_InstanceAmplitude = Scale(amplitude, m_RandomAmplitudeDeviation);
}

void VisualNoise::ResetPosition() {
  m_SinusOffset = {};
  // Goes to the parent's origin, whatever place was stored at the start.
  Object().SetLocalPosition({});
}
void VisualNoise::ResetRotation() { Object().SetLocalRotation({}); }

}  // namespace Talvo
