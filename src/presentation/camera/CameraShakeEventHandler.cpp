#include "presentation/camera/CameraShakeEventHandler.h"

#include "presentation/camera/CameraController.h"

namespace Talvo {

FIELDS(CameraShakeEventHandler::CameraShakeSetting, IntensityMultiplierCurve, Duration, Intensity);
FIELDS(CameraShakeEventHandler, m_StrongShakeSettings, m_MidShakeSettings, m_WeakShakeSettings);
OPERATION(CameraShakeEventHandler, TriggerCameraShake, CameraShakeEventHandler::CameraShakeType);

void CameraShakeEventHandler::TriggerCameraShake(CameraShakeType type) {
  switch (type) {
    case CameraShakeType::Strong: return TriggerCameraShake(m_StrongShakeSettings);
    case CameraShakeType::Mid: return TriggerCameraShake(m_MidShakeSettings);
    case CameraShakeType::Weak: return TriggerCameraShake(m_WeakShakeSettings);
  }
}

void CameraShakeEventHandler::TriggerCameraShake(const CameraShakeSetting& setting) {
  TriggerCameraShake(setting.Duration, setting.GetIntensityAt(0));
  m_ActiveCameraShakeSettings = &setting;
}

void CameraShakeEventHandler::TriggerCameraShake(float duration, float intensity) {
  m_ActiveCameraShakeSettings = nullptr;
  if (CameraController* camera = CameraController::Main()) camera->StartCameraShake(duration, intensity);
}

void CameraShakeEventHandler::OnUpdate() {
  CameraController* camera = CameraController::Main();
  if (!m_ActiveCameraShakeSettings) return;
  if (camera && camera->IsCameraShakeStarted())
    camera->SetCameraShakeIntesity(
        Clamp01(m_ActiveCameraShakeSettings->GetIntensityAt(camera->GetCameraShakeProgressRatio())));
  else
    m_ActiveCameraShakeSettings = nullptr;
}

}  // namespace Talvo
