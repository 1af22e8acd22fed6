#pragma once
// Blends sprites and lines between two tints: toward one while she is in its area, or while somebody asks for it.

#include "core/ReversibleFade.h"
#include "platform/drawing/Renderer.h"

namespace Talvo {

class TintFaderComponent : public Component {
  COMPONENT(TintFaderComponent, Component);

 public:
  void FadeInTint();    // each of these calls
  void FadeOutTint();   // needs one of these before it fades out

  void OnUpdate() override;
  void OnTriggerEnter(Collider& other) override;
  void OnTriggerExit(Collider& other) override;

 private:
  float m_FadeInTime = 0.5f, m_FadeOutTime = 0.5f;
  Color m_FadeInTint = Color::White, m_FadeOutTint = Color::Black;
  bool m_FadeOutOnExit = true;
  std::vector<Ref<SpriteRenderer>> m_Sprites;
  std::vector<float> m_AlphaTarget;               // of each sprite, times that of the tint
  std::vector<Ref<LineRenderer>> m_LineRenderers;
  std::vector<float> m_LineRendererAlphaTarget;
  int m_FadeInCounter = 0;
  ReversibleFade m_Fade;
};

}  // namespace Talvo
