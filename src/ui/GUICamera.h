#pragma once
// The camera of everything that lies on the glass of the screen.

#include "core/Game.h"
#include "platform/drawing/Camera.h"
#include "platform/drawing/Sprite.h"

namespace Talvo {

class GUICamera : public Component {
  COMPONENT(GUICamera, Component);

 public:
  Ref<Camera> CameraComponent;   // left out in level data: the one on its object

  void ShowAchievement(const std::string&, const std::string&, const std::shared_ptr<Sprite>&) {}   // the edition has no toast

  void OnCreate() override;
};

}  // namespace Talvo
