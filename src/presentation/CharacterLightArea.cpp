#include "presentation/CharacterLightArea.h"

#include "character/CharacterComponent.h"
#include "core/MainManager.h"

namespace Talvo {

FIELDS(CharacterLightArea, m_TargetColor, m_TargetShadowValue, m_BlendInDuration, m_BlendOutDuration);

namespace {
const int ColorBlend = PropertyId("_ColorBlend");
const int MultiplyBlend = PropertyId("_MultiplyBlend");
}  // namespace

SpriteRenderer* CharacterLightArea::CharacterRenderer() {
  CharacterComponent* girl = MainManager::MainCharacter();
  return girl ? girl->Sprite() : nullptr;
}

void CharacterLightArea::BlendTo(const Color& color, float shadow, float duration) {
  SpriteRenderer* renderer = CharacterRenderer();
  if (!renderer) return;
  renderer->GetBlock(m_MaterialPropertyBlock);
  m_ShadowValueFrom = m_MaterialPropertyBlock.GetFloat(MultiplyBlend);
  m_ShadowValueTo = shadow;
  m_ColorBlender.Start(m_MaterialPropertyBlock.GetColor(ColorBlend), color, duration);
}

void CharacterLightArea::OnTriggerEnter(Collider&) {
  if (++m_Inside > 1) return;
  if (!m_Lit) {   // coming back while the light still fades, she already has some of its colour
    if (SpriteRenderer* renderer = CharacterRenderer()) renderer->GetBlock(m_MaterialPropertyBlock);
    m_PreviousColor = m_MaterialPropertyBlock.GetColor(ColorBlend);
  }
  m_Lit = true;
  BlendTo(m_TargetColor, m_TargetShadowValue, m_BlendInDuration);
}

void CharacterLightArea::OnTriggerExit(Collider&) {
  if (m_Inside == 0 || --m_Inside > 0) return;
  BlendTo(m_PreviousColor, 0, m_BlendOutDuration);
}

void CharacterLightArea::OnUpdate() {
  if (!m_ColorBlender.Update()) return;
  Show(m_ColorBlender.CurrentColor(),
       m_ShadowValueFrom + m_ColorBlender.ProgressRatio() * (m_ShadowValueTo - m_ShadowValueFrom));
  if (m_Inside == 0 && !m_ColorBlender.IsBlending()) m_Lit = false;
}

void CharacterLightArea::OnDisable() {
  if (m_Lit) Show(m_PreviousColor, 0);
  m_ColorBlender.Stop();
  m_Inside = 0;
  m_Lit = false;
}

void CharacterLightArea::Show(const Color& color, float shadow) {
  SpriteRenderer* renderer = CharacterRenderer();
  if (!renderer) return;
  renderer->GetBlock(m_MaterialPropertyBlock);
  m_MaterialPropertyBlock.SetColor(ColorBlend, color);
  m_MaterialPropertyBlock.SetFloat(MultiplyBlend, shadow);
  renderer->SetBlock(m_MaterialPropertyBlock);
}

}  // namespace Talvo
