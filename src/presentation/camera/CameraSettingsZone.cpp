/*
 * Puts the zone's record on the camera's stack when a followed object enters and takes it off when
 * one leaves. The record is shared with the camera, so changes to its boundaries reach the camera
 * directly. TriggerEntered remembers that the record was handed over.
 */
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

void CameraSettingsZone::CalculateRelativeBoundaries() {
  Rect& area = CameraSettings->Boundaries;
  const Vector3 corner = Object().InverseTransformPoint({area.x, area.y});
  // The size is transformed as a vector, so the object's position does not enter into it.
  const Vector3 size = Object().InverseTransformVector({area.width, area.height});
  area = {corner.x, corner.y, size.x, size.y};
  CameraSettings->RelativeBoundaries = true;
}

void CameraSettingsZone::CalculateWorldBoundaries() {
  Rect& area = CameraSettings->Boundaries;
  const Vector3 corner = Object().TransformPoint({area.x, area.y});
  const Vector3 size = Object().TransformVector({area.width, area.height});
  area = {corner.x, corner.y, size.x, size.y};
  CameraSettings->RelativeBoundaries = false;
}

void CameraSettingsZone::OnTriggerEnter(Collider& other) {
  CameraController* camera = CameraController::Main();
  if (!IsFollowed(other) || !camera) return;
  camera->ActivateSettings(CameraSettings);
  TriggerEntered = true;
}

void CameraSettingsZone::OnTriggerExit(Collider& other) {
  CameraController* camera = CameraController::Main();
  // An exit after the zone was disabled finds the flag cleared and does not deactivate the record
  // twice.
  if (!IsFollowed(other) || !TriggerEntered || !camera) return;
  camera->DeactivateSettings(CameraSettings);
  TriggerEntered = false;
}

void CameraSettingsZone::OnDisable() {
  CameraController* camera = CameraController::Main();
  // A blend may still run from this record after the exit, so the flag alone is not enough.
  if (camera && (TriggerEntered || camera->IsInterpolating(CameraSettings)))
    camera->OnActiveSettingsDeleted(CameraSettings);
  TriggerEntered = false;
}

}  // namespace Talvo
