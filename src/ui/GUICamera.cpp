#include "ui/GUICamera.h"

namespace Talvo {

FIELDS(GUICamera, CameraComponent);

void GUICamera::OnCreate() {
  if (!CameraComponent) CameraComponent = GetComponent<Camera>();
}

}  // namespace Talvo
