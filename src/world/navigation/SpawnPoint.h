#pragma once
// Where the girl and the camera stand when its scene begins.

#include "presentation/camera/CameraSettingsZone.h"

namespace Talvo {

class SpawnPoint : public Component {
  COMPONENT(SpawnPoint, Component);

 public:
  Ref<::Talvo::CameraSettingsZone> CameraSettingsZone;   // none: the default settings of the camera

  void OnStart() override;

 private:
  bool m_MovePlayer = true;
  bool m_MoveCamera = true;
};

}  // namespace Talvo
