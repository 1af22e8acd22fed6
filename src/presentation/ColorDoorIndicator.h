#pragma once

#include "platform/drawing/ParticleSystem.h"
#include "save/progress/BaseColorNotifier.h"

namespace Talvo {

// A mark on a door that is lit while its colour is the newest one.
class ColorDoorIndicator : public BaseColorNotifier {
  COMPONENT(ColorDoorIndicator, BaseColorNotifier);

 public:
  void OnColorLocked(ColorManager::ColorType) override { Refresh(); }
  void OnColorUnlocked(ColorManager::ColorType) override { Refresh(); }
  void OnEnable() override;
  void OnDisable() override;

 private:
  void Refresh();

  Ref<SpriteRenderer> m_SelfRenderer;
  Ref<ParticleSystem> m_ParticleSystem;
  ColorManager::ColorType m_LastUnlockedColor = ColorManager::ColorType::None;
  float m_LockedAlpha = 0.2f;
  Ref<SceneObject> m_ObjectToActivate;
};

}  // namespace Talvo
