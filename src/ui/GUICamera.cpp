#include "ui/GUICamera.h"

#include "core/Utils.h"

namespace Talvo {

FIELDS(GUICamera, CameraComponent);

void GUICamera::OnCreate() {
  if (!Utils::IsUnique(*this)) return World::Destroy(Object());
  if (!CameraComponent) CameraComponent = GetComponent<Camera>();
}

}  // namespace Talvo
