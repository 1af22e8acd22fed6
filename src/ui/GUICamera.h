#pragma once
// The camera of everything that lies on the glass of the screen.

#include "core/Game.h"
#include "platform/drawing/Camera.h"

namespace Talvo {

class GUICamera : public Component {
  COMPONENT(GUICamera, Component);

 public:
  Ref<Camera> CameraComponent;   // left out in level data: the one on its object

  void OnCreate() override;
};

}  // namespace Talvo
