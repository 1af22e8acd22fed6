/*
 * Blends the colour and shadow value of the main character's sprite as colliders enter and leave
 * light volumes. All volumes share the list of active lights, the one running blend and her own
 * colour. Entering puts a volume at the end of the list and blends to it; leaving blends to the
 * new last one, or back to her own colour. Each blend starts from what the sprite shows now, so
 * one may interrupt another without a jump.
 */
#include "presentation/lights/CharacterLightArea.h"

#include "character/CharacterComponent.h"
#include "core/boot/MainManager.h"

namespace Talvo {

FIELDS(CharacterLightArea, m_TargetColor, m_TargetShadowValue, m_BlendInDuration, m_BlendOutDuration);

namespace {

const int ColorBlend = PropertyId("_ColorBlend");
const int MultiplyBlend = PropertyId("_MultiplyBlend");

std::vector<Ref<CharacterLightArea>> s_Lights;   // those that she is in, the newest last
Ref<CharacterLightArea> s_Blending;              // the one whose blend runs; she may have left it
Color s_OwnColor;                                // hers without any light

struct Light {
  Color color;
  float shadow;
};

Light Current() {
  CharacterComponent* girl = MainManager::MainCharacter();
  MaterialPropertyBlock block;
  if (girl && girl->Sprite()) girl->Sprite()->GetBlock(block);
  return {block.GetColor(ColorBlend), block.GetFloat(MultiplyBlend)};
}

// Reads the sprite's block before writing, so that its other values are kept.
void Show(const Light& light) {
  CharacterComponent* girl = MainManager::MainCharacter();
  if (!girl || !girl->Sprite()) return;
  static MaterialPropertyBlock block;
  girl->Sprite()->GetBlock(block);
  block.SetColor(ColorBlend, light.color);
  block.SetFloat(MultiplyBlend, light.shadow);
  girl->Sprite()->SetBlock(block);
}

}  // namespace

void CharacterLightArea::OnTriggerEnter(Collider&) {
  // Several colliders may be inside; the first one in and the last one out count.
  if (++m_Inside > 1) return;
  std::erase(s_Lights, nullptr);   // gone with their world
  // Taken when no light is active and no blend runs. During a blend back the sprite still shows a
  // mixture, which would otherwise be kept as her own colour.
  if (s_Lights.empty() && !s_Blending) s_OwnColor = Current().color;
  s_Lights.push_back(this);
  BlendTo(m_TargetColor, m_TargetShadowValue, m_BlendInDuration);
}

void CharacterLightArea::OnTriggerExit(Collider&) {
  if (m_Inside > 0 && --m_Inside == 0) Leave(m_BlendOutDuration);
}

void CharacterLightArea::Leave(float blendDuration) {
  // A volume that was not the last in the list was covered by a newer one, so its leaving changes
  // nothing to be seen.
  const bool shone = !s_Lights.empty() && s_Lights.back() == this;
  std::erase(s_Lights, this);
  if (!shone) return;
  if (s_Lights.empty()) BlendTo(s_OwnColor, 0, blendDuration);
  else BlendTo(s_Lights.back()->m_TargetColor, s_Lights.back()->m_TargetShadowValue, blendDuration);
}

void CharacterLightArea::BlendTo(const Color& color, float shadow, float duration) {
  if (s_Blending) s_Blending->m_ColorBlender.Stop();
  s_Blending = this;
  const Light from = Current();
  m_ShadowValueFrom = from.shadow;
  m_ShadowValueTo = shadow;
  m_ColorBlender.Start(from.color, color, duration);
}

void CharacterLightArea::OnUpdate() {
  if (!m_ColorBlender.Update()) return;
  Show({m_ColorBlender.CurrentColor(),
        m_ShadowValueFrom + m_ColorBlender.ProgressRatio() * (m_ShadowValueTo - m_ShadowValueFrom)});
  if (s_Blending == this && !m_ColorBlender.IsBlending()) s_Blending = nullptr;
}

void CharacterLightArea::OnDisable() {
  m_Inside = 0;
  Leave(0);
  // Leave may just have started a blend here, or an older one may still run. No update will carry
  // it on, so its end is shown at once.
  if (s_Blending != this) return;
  Show({m_ColorBlender.TargetColor(), m_ShadowValueTo});
  m_ColorBlender.Stop();
  s_Blending = nullptr;
}

}  // namespace Talvo
