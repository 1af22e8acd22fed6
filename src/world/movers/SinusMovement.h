#pragma once

#include "core/Game.h"

namespace Talvo {

// Swings its object about the place where it stands.
class SinusMovement : public Component {
  COMPONENT(SinusMovement, Component);

 public:
  void SetBasePosition(float x, float y, float z) { m_InitialPos = {x, y, z}; }

  void OnStart() override;
  void OnUpdate() override;

 private:
  bool m_UseGlobalCoordinates = false;          // or those of its parent
  float m_X_Amplitude = 1, m_Y_Amplitude = 1;
  float m_X_Frequency = 1, m_Y_Frequency = 1;   // radians a second
  float m_X_Phase = 0, m_Y_Phase = 0;           // radians
  bool m_Randomize = false;                     // each object swings a little differently:
  float m_X_AmplituteDeviationPercent = 0, m_Y_AmplituteDeviationPercent = 0;   // parts of the value
  float m_X_FrequencyDeviationPercent = 0, m_Y_FrequencyDeviationPercent = 0;
  float m_X_PhaseDeviation = 0, m_Y_PhaseDeviation = 0;                         // radians
  Vector3 m_InitialPos;
  float m_T = 0;
};

}  // namespace Talvo
