#pragma once
// Makes its object tremble: it swings around its place, and turns at random.

#include "core/time/Timer.h"

namespace Talvo {

class VisualNoise : public Component {
  COMPONENT(VisualNoise, Component);

 public:
  bool AffectPosition() const { return m_AffectPosition; }
  void SetAffectPosition(bool affect) { m_AffectPosition = affect; }   // off, the object stays where it is
  bool AffectRotation() const { return m_AffectRotation; }
  void SetAffectRotation(bool affect) { m_AffectRotation = affect; }
  void ResetPosition();
  void ResetRotation();
  Vector2 Amplitude() const { return m_Amplitude; }
  void SetAmplitude(Vector2 amplitude);                                // this instance keeps its own spread

  void OnStart() override;
  void OnUpdate() override;

 private:
  bool m_AffectPosition = true, m_AffectRotation = true;
  bool m_RelativeToInitialPosition = false;    // else around the parent's origin
  Vector2 m_Amplitude{1, 1};
  Vector2 m_Frequency{1, 1};                   // radians per second
  Vector2 m_Phase;
  float m_AmplituteDeviationPercent = 0, m_FrequencyDeviationPercent = 0, m_PhaseDeviation = 0;
  float m_RotationUpdatePeriod = 0.15f;        // seconds between turns

  float m_NoiseTime = 0;
  Vector3 m_InitialPosition, m_SinusOffset;
  Vector2 m_InstanceAmplitude{1, 1}, m_InstanceFrequency{1, 1}, m_InstancePhase, m_RandomAmplitudeDeviation;
  Timer m_UpdateRotationTimer;
};

}  // namespace Talvo
