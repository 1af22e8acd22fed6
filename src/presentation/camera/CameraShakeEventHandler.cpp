/*
 * Starts camera shakes of three stored kinds or of a given length and strength. For a stored kind,
 * each update reads the camera's shake progress and sets the strength from the curve, until the
 * camera reports that the shake is over.
 */
#include "presentation/camera/CameraShakeEventHandler.h"

#include "presentation/camera/CameraController.h"

namespace Talvo {

FIELDS(CameraShakeEventHandler::CameraShakeSetting, IntensityMultiplierCurve, Duration, Intensity);
FIELDS(CameraShakeEventHandler, m_StrongShakeSettings, m_MidShakeSettings, m_WeakShakeSettings);
OPERATION(CameraShakeEventHandler, TriggerCameraShake, CameraShakeEventHandler::CameraShakeType);
OPERATION(CameraShakeEventHandler, TriggerCameraShake, float, float);

void CameraShakeEventHandler::TriggerCameraShake(CameraShakeType type) {
  switch (type) {
    case CameraShakeType::Strong: return TriggerCameraShake(m_StrongShakeSettings);
    case CameraShakeType::Mid: return TriggerCameraShake(m_MidShakeSettings);
    case CameraShakeType::Weak: return TriggerCameraShake(m_WeakShakeSettings);
  }
}

void CameraShakeEventHandler::TriggerCameraShake(const CameraShakeSetting& setting) {
  TriggerCameraShake(setting.Duration, setting.GetIntensityAt(0));
  // Set after the call above, which clears the flag.
  m_ActiveCameraShakeSettings = setting;
  m_FollowsSettings = true;
}

void CameraShakeEventHandler::TriggerCameraShake(float duration, float intensity) {
  // A plain shake keeps its strength; otherwise the update would go on applying the curve of an
  // earlier one.
  m_FollowsSettings = false;
  if (CameraController* camera = CameraController::Main()) camera->StartCameraShake(duration, intensity);
}

void CameraShakeEventHandler::OnUpdate() {
  if (!m_FollowsSettings) return;
  CameraController* camera = CameraController::Main();
  m_FollowsSettings = camera && camera->IsCameraShakeStarted();
  if (m_FollowsSettings)
    camera->SetCameraShakeIntesity(
        Clamp01(m_ActiveCameraShakeSettings.GetIntensityAt(camera->GetCameraShakeProgressRatio())));
}

}  // namespace Talvo
