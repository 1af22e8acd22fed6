/*
 * Puts the girl at this object's position and resets the camera, skipping either step when its
 * switch is off or its target is absent, then disables itself.
 */
#include "world/navigation/SpawnPoint.h"

#include "character/CharacterComponent.h"
#include "core/boot/MainManager.h"
#include "presentation/camera/CameraController.h"

namespace Talvo {

FIELDS(SpawnPoint, m_MovePlayer, m_MoveCamera, CameraSettingsZone);

void SpawnPoint::OnStart() {
  if (CharacterComponent* girl = MainManager::MainCharacter(); girl && m_MovePlayer) girl->Teleport(Position());
  if (CameraController* camera = MainManager::MainCamera(); camera && m_MoveCamera)
    camera->ResetCamera(CameraSettingsZone ? CameraSettingsZone->CameraSettings : camera->DefaultCameraSettings);
  SetEnabled(false);
}

}  // namespace Talvo
