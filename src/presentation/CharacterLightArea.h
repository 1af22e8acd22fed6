#pragma once
// A volume whose light falls on the girl: it tints and shades her sprite while something is inside.

#include "core/Timer.h"
#include "platform/drawing/Renderer.h"

namespace Talvo {

class CharacterLightArea : public Component {
  COMPONENT(CharacterLightArea, Component);

 public:
  void OnTriggerEnter(Collider& other) override;
  void OnTriggerExit(Collider& other) override;
  void OnUpdate() override;
  void OnDisable() override;   // her own light comes back at once

 private:
  SpriteRenderer* CharacterRenderer();
  void BlendTo(const Color& color, float shadow, float duration);
  void Show(const Color& color, float shadow);

  Color m_TargetColor;
  float m_TargetShadowValue = 0;
  float m_BlendInDuration = 0, m_BlendOutDuration = 0;   // seconds

  MaterialPropertyBlock m_MaterialPropertyBlock;
  Color m_PreviousColor;                                 // without this light
  float m_ShadowValueFrom = 0, m_ShadowValueTo = 0;
  BlendColor m_ColorBlender;
  int m_Inside = 0;                                      // colliders
};

}  // namespace Talvo
