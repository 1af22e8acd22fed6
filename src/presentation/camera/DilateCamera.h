#pragma once
// Bends the whole picture of its camera. There is one.

#include "core/Game.h"
#include "platform/drawing/Material.h"
#include "platform/drawing/Painter.h"

namespace Talvo {

class DilateCamera : public Component, public CameraEffect {
  COMPONENT(DilateCamera, Component);

 public:
  static DilateCamera* Instance();

  float DisplacementOffset = 0;
  float Speed = 80;
  float Displacement = 30;
  std::shared_ptr<Material> m_Material;

  void OnCreate() override;
  void OnCameraRendered(Painter& painter) override;
};

// Marks the camera of an authoring preview.
class PreviewCamera : public Component {
  COMPONENT(PreviewCamera, Component);
};

}  // namespace Talvo
