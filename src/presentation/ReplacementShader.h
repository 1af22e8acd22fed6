#pragma once
// Makes its camera see through things.

#include "core/Game.h"

namespace Talvo {

class ReplacementShader : public Component {
  COMPONENT(ReplacementShader, Component);

 public:
  void OnEnable() override;
  void OnDisable() override;

 private:
  std::string XRayShader;
};

}  // namespace Talvo
