/*
 * Tints the main character's sprite through its property block while colliders are inside the
 * volume. The first entry notes the colour to return to and starts a blend, the last exit starts
 * the blend back, and OnUpdate writes each step to the sprite. The areas share s_FadingOut, so one
 * that is entered while another still fades out takes over the colour from before both.
 */
#include "presentation/CharacterLightArea.h"

#include "character/CharacterComponent.h"
#include "core/MainManager.h"

namespace Talvo {

FIELDS(CharacterLightArea, m_TargetColor, m_TargetShadowValue, m_BlendInDuration, m_BlendOutDuration);

namespace {
const int ColorBlend = PropertyId("_ColorBlend");
const int MultiplyBlend = PropertyId("_MultiplyBlend");

Ref<CharacterLightArea> s_FadingOut;   // she left it, and has some of its colour still
}  // namespace

SpriteRenderer* CharacterLightArea::CharacterRenderer() {
  CharacterComponent* girl = MainManager::MainCharacter();
  return girl ? girl->Sprite() : nullptr;
}

// Starts from what the sprite shows now, so turning round in the middle of a blend makes no jump.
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
  // Coming back into the same area also ends up here: its blend out is stopped, and BlendTo starts
  // a new one from the colour reached.
  if (s_FadingOut) {   // what comes back in the end is what she had before that one
    m_PreviousColor = s_FadingOut->m_PreviousColor;
    s_FadingOut->m_ColorBlender.Stop();
    s_FadingOut = nullptr;
  } else {
    if (SpriteRenderer* renderer = CharacterRenderer()) renderer->GetBlock(m_MaterialPropertyBlock);
    m_PreviousColor = m_MaterialPropertyBlock.GetColor(ColorBlend);
  }
  BlendTo(m_TargetColor, m_TargetShadowValue, m_BlendInDuration);
}

void CharacterLightArea::OnTriggerExit(Collider&) {
  // An exit after OnDisable has set the count to zero is ignored, so the count never becomes
  // negative.
  if (m_Inside == 0 || --m_Inside > 0) return;
  s_FadingOut = this;
  BlendTo(m_PreviousColor, 0, m_BlendOutDuration);
}

void CharacterLightArea::OnUpdate() {
  if (!m_ColorBlender.Update()) return;
  Show(m_ColorBlender.CurrentColor(),
       m_ShadowValueFrom + m_ColorBlender.ProgressRatio() * (m_ShadowValueTo - m_ShadowValueFrom));
  // Given up only after the last step has been shown; until then another area may still take over
  // m_PreviousColor.
  if (s_FadingOut == this && !m_ColorBlender.IsBlending()) s_FadingOut = nullptr;
}

void CharacterLightArea::OnDisable() {
  // Has to come before s_FadingOut is cleared, because the condition reads it.
  if (m_Inside > 0 || s_FadingOut == this) Show(m_PreviousColor, 0);
  if (s_FadingOut == this) s_FadingOut = nullptr;
  m_ColorBlender.Stop();
  m_Inside = 0;
}

void CharacterLightArea::Show(const Color& color, float shadow) {
  SpriteRenderer* renderer = CharacterRenderer();
  if (!renderer) return;
  // The block is read before it is changed, so its other properties stay as they are when it is
  // set again.
  renderer->GetBlock(m_MaterialPropertyBlock);
  m_MaterialPropertyBlock.SetColor(ColorBlend, color);
  m_MaterialPropertyBlock.SetFloat(MultiplyBlend, shadow);
  renderer->SetBlock(m_MaterialPropertyBlock);
}

}  // namespace Talvo
