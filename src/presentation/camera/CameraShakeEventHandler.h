#pragma once
// Shakes of the camera by name, for animation events and callbacks. Their strength follows a curve.

#include "core/Game.h"
#include "platform/math/Curve.h"

namespace Talvo {

class CameraShakeEventHandler : public Component {
  COMPONENT(CameraShakeEventHandler, Component);

 public:
  NESTED_ENUM_TABLE(CameraShakeType, Strong = 0, Mid = 1, Weak = 2);

  struct CameraShakeSetting {
    Curve IntensityMultiplierCurve;   // over the shake, 0..1
    float Duration = 0.25f;           // seconds
    float Intensity = 1;
    float GetIntensityAt(float t) const { return IntensityMultiplierCurve.Evaluate(t) * Intensity; }
    RECORD(CameraShakeSetting);
  };

  void TriggerCameraShake(CameraShakeType type);
  void TriggerCameraShake(const CameraShakeSetting& setting);
  void TriggerCameraShake(float duration, float intensity);

  void OnUpdate() override;

 private:
  CameraShakeSetting m_StrongShakeSettings, m_MidShakeSettings, m_WeakShakeSettings;
  CameraShakeSetting m_ActiveCameraShakeSettings;
  bool m_FollowsSettings = false;     // while they shake the camera
};

}  // namespace Talvo
