#include "presentation/camera/CameraSettingsZone.h"

#include "core/Utils.h"
#include "presentation/camera/CameraController.h"

namespace Talvo {

FIELDS(CameraSettingsZone, CameraSettings);

namespace {
bool IsFollowed(const Collider& other) {
  return Utils::IsPlayer(other.Object()) || Utils::IsTagFromAnimal(other.Object());
}
}  // namespace

void CameraSettingsZone::OnTriggerEnter(Collider& other) {
  CameraController* camera = CameraController::Main();
  if (!IsFollowed(other) || !camera) return;
  camera->ActivateSettings(CameraSettings);
  TriggerEntered = true;
}

void CameraSettingsZone::OnTriggerExit(Collider& other) {
  CameraController* camera = CameraController::Main();
  if (!IsFollowed(other) || !TriggerEntered || !camera) return;
  camera->DeactivateSettings(CameraSettings);
  TriggerEntered = false;
}

void CameraSettingsZone::OnDisable() {
  CameraController* camera = CameraController::Main();
  if (camera && (TriggerEntered || camera->IsInterpolating(CameraSettings)))
    camera->OnActiveSettingsDeleted(CameraSettings);
  TriggerEntered = false;
}

}  // namespace Talvo
