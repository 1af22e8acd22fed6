#pragma once
// A trigger volume that gives the camera other settings while the girl, or an animal, is inside.

#include "presentation/camera/CameraSettings.h"

namespace Talvo {

class CameraSettingsZone : public Component {
  COMPONENT(CameraSettingsZone, Component);

 public:
  SharedCameraSettings CameraSettings = std::make_shared<::Talvo::CameraSettings>();

  // The boundaries keep their place, and are given in the other space from now on.
  void CalculateRelativeBoundaries();
  void CalculateWorldBoundaries();

  void OnTriggerEnter(Collider& other) override;
  void OnTriggerExit(Collider& other) override;
  void OnDisable() override;

 private:
  bool TriggerEntered = false;
};

}  // namespace Talvo
