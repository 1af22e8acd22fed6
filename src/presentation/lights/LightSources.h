#pragma once
// On the main camera: the game's four lights, which lanterns and glowing creatures write (Utils::LightSourceIDs),
// brighten what lies around them.

#include "core/Utils.h"
#include "platform/drawing/Painter.h"

namespace Talvo {

class LightSources : public Component, public CameraEffect {
  COMPONENT(LightSources, Component);

 public:
  void OnCameraRendered(Painter& painter) override;

 private:
  Color m_Color{0.55f, 0.42f, 0.2f};           // how much of each colour is added to what is there
  Range m_Air{0.25f, 0.6f};                    // as bright as where they shine in full, and where they are lost in the day
};

}  // namespace Talvo
