/*
 * Places an object each frame at a base position plus one sine wave for x and another for y, both
 * running on the same clock m_T.
 */
#include "world/movers/SinusMovement.h"

#include "core/Utils.h"
#include "platform/system/Clock.h"

namespace Talvo {

FIELDS(SinusMovement, m_UseGlobalCoordinates, m_X_Amplitude, m_X_Frequency, m_X_Phase, m_Y_Amplitude, m_Y_Frequency,
       m_Y_Phase, m_Randomize, m_X_AmplituteDeviationPercent, m_X_FrequencyDeviationPercent, m_X_PhaseDeviation,
       m_Y_AmplituteDeviationPercent, m_Y_FrequencyDeviationPercent, m_Y_PhaseDeviation);
OPERATIONS(SinusMovement, SetBasePosition);

void SinusMovement::OnStart() {
  // Noted in the same space that OnUpdate writes to, so SetBasePosition has to be given
  // coordinates of that space as well.
  m_InitialPos = m_UseGlobalCoordinates ? Position() : Object().LocalPosition();
  if (!m_Randomize) return;
  // Drawn once and written over the set values, so an object keeps its own swing from then on.
  m_X_Amplitude = Utils::GetRandomPercentualDeviation(m_X_Amplitude, m_X_AmplituteDeviationPercent);
  m_X_Frequency = Utils::GetRandomPercentualDeviation(m_X_Frequency, m_X_FrequencyDeviationPercent);
  m_X_Phase = Utils::GetRandomDeviation(m_X_Phase, m_X_PhaseDeviation);
  m_Y_Amplitude = Utils::GetRandomPercentualDeviation(m_Y_Amplitude, m_Y_AmplituteDeviationPercent);
  m_Y_Frequency = Utils::GetRandomPercentualDeviation(m_Y_Frequency, m_Y_FrequencyDeviationPercent);
  m_Y_Phase = Utils::GetRandomDeviation(m_Y_Phase, m_Y_PhaseDeviation);
}

void SinusMovement::OnUpdate() {
  // The phase sets where the swing begins: with amplitude 2 and a phase of a quarter turn it
  // starts 2 from the base.
  const Vector3 position = m_InitialPos + Vector3(m_X_Amplitude * std::sin(m_X_Frequency * m_T + m_X_Phase),
                                                  m_Y_Amplitude * std::sin(m_Y_Frequency * m_T + m_Y_Phase));
  if (m_UseGlobalCoordinates) Object().SetPosition(position);
  else Object().SetLocalPosition(position);
  m_T += Clock::Delta();
}

}  // namespace Talvo
