#pragma once
// A volume whose light falls on the girl: it tints and shades her sprite while something is inside. Where volumes lie
// over each other, the light that she came into last shines; her own colour comes back after the last one.

#include "core/time/Timer.h"
#include "platform/drawing/Renderer.h"

namespace Talvo {

class CharacterLightArea : public Component {
  COMPONENT(CharacterLightArea, Component);

 public:
  void OnTriggerEnter(Collider& other) override;
  void OnTriggerExit(Collider& other) override;
  void OnUpdate() override;
  void OnDisable() override;   // its light goes at once

 private:
  void Leave(float blendDuration);
  void BlendTo(const Color& color, float shadow, float duration);

  Color m_TargetColor;
  float m_TargetShadowValue = 0;
  float m_BlendInDuration = 0, m_BlendOutDuration = 0;   // seconds

  float m_ShadowValueFrom = 0, m_ShadowValueTo = 0;
  BlendColor m_ColorBlender;
  int m_Inside = 0;                                      // colliders
};

}  // namespace Talvo
