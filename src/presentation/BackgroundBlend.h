#pragma once
// Sprites that take the colour of the background behind them.

#include "core/boot/MainManager.h"
#include "platform/drawing/Renderer.h"

namespace Talvo {

// All sprites below its object, each as strongly as its material was authored.
class BackgroundBlend : public Component, public MainManager::ChangedColorHandler {
  COMPONENT(BackgroundBlend, Component);

 public:
  void OnCreate() override;
  void OnEnable() override;
  void OnDisable() override;
  void OnBackgroundColorChanged(const Color& color) override;

 private:
  struct BlendedMaterial {
    Ref<Renderer> renderer;
    float blend;
  };
  std::vector<BlendedMaterial> m_AllMaterials;
};

class SimpleBackgroundBlend : public Component {
  COMPONENT(SimpleBackgroundBlend, Component);

 public:
  // Nothing reads these.
  float Amount = 0;
  std::shared_ptr<Material> m_DefaultMaterial;
  std::vector<Ref<Renderer>> m_AllRenderers;
};

}  // namespace Talvo
