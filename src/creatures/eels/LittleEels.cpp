/*
 * Play starts a timer, and while it runs the controller wakes eels from its list, up to a number
 * read off a curve. An eel computes its place afresh each frame from its start, its age and a sine
 * wave, so no error adds up. Past its lifetime it fades and switches itself off.
 */
#include "creatures/eels/LittleEels.h"

#include "platform/math/Random.h"

namespace Talvo {

FIELDS(LittleEel, m_VerticalVelocity, m_Speed, m_RandomSpeedDeviation, m_RandomAmplitudDeviation,
       m_RandomFrequencyDeviation, m_SinAmplitud, m_SinFrequency, m_Rotation, m_LifeDuration, m_FadeOutDuration, m_Sprite);
FIELDS(LittleEelsController, m_SpawnDuration, m_SpawnCurve, m_NumEels, m_Eels);

void LittleEel::OnStart() {
  m_InitPos = Position();
  m_TimeStamp = Utils::Time;
  auto vary = [](float& value, float deviation) {
    if (deviation > 0) value = Utils::GetRandomPercentualDeviation(value, deviation);
  };
  vary(m_Speed, m_RandomSpeedDeviation);
  vary(m_SinFrequency, m_RandomFrequencyDeviation);
  vary(m_SinAmplitud, m_RandomAmplitudDeviation);
  m_SinOffset = Random::Shared().Range(0.0f, 2 * Pi);
}

void LittleEel::OnUpdate() {
  const float phase = m_SinOffset + Utils::Time * m_SinFrequency, age = Utils::Time - m_TimeStamp;
  Object().SetPosition(m_InitPos + Vector3(age * m_Speed, m_VerticalVelocity.Evaluate(age) + std::sin(phase) * m_SinAmplitud));
  // Cosine gives the slope of the sine above, so the tilt follows the wave; a curve value of 1
  // means 90 degrees.
  Object().SetLocalRotation(Quaternion::AroundZ(m_Rotation.Evaluate(std::cos(phase)) * 90));
  if (age <= m_LifeDuration) return;
  // With 25 and 2 seconds, alpha is 0.5 at age 26 and 0 at 27; a fade of 0 ends it at once,
  // without a division.
  const float alpha = m_FadeOutDuration > 0 ? 1 - (age - m_LifeDuration) / m_FadeOutDuration : 0;
  if (m_Sprite) m_Sprite->color.a = Max(alpha, 0.0f);
  if (alpha <= 0) Object().SetActive(false);
}

void LittleEelsController::OnUpdate() {
  if (!m_SpawnTimer.IsStarted()) return;
  const int count = Min(m_NumEels, static_cast<int>(m_Eels.size()));
  int target = count;
  if (!m_SpawnTimer.IsElapsed())
    target = Min(ToIntSaturated(m_SpawnCurve.Evaluate(m_SpawnTimer.GetProgressRatio()) * static_cast<float>(m_NumEels)), count);
  // The number only rises, so a dip in the curve takes no eel back; empty entries are counted but
  // skipped.
  for (; m_NumSpawnedEels < target; ++m_NumSpawnedEels)
    if (LittleEel* eel = m_Eels[static_cast<std::size_t>(m_NumSpawnedEels)]) eel->Object().SetActive(true);
  m_SpawnTimer.StopIfElapsed();
}

}  // namespace Talvo
