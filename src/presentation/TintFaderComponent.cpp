/*
 * Counts requests for the fade-in tint and starts a fade only when the count leaves zero or comes
 * back to it. The trigger handlers make such requests for the player, and OnUpdate blends the tint
 * while m_Fade.Update() returns true and hands it to the sprites and lines.
 */
#include "presentation/TintFaderComponent.h"

#include "platform/physics/Collider.h"

namespace Talvo {

FIELDS(TintFaderComponent, m_FadeInTime, m_FadeOutTime, m_FadeInTint, m_FadeOutTint, m_FadeOutOnExit, m_Sprites,
       m_AlphaTarget, m_LineRenderers, m_LineRendererAlphaTarget);

void TintFaderComponent::FadeInTint() {
  if (m_FadeInCounter++ == 0) m_Fade.Start(true, m_FadeInTime);
}
void TintFaderComponent::FadeOutTint() {
  // With two requests open the first call leaves 1 and changes nothing; the second reaches 0 and
  // fades out.
  if (--m_FadeInCounter == 0) m_Fade.Start(false, m_FadeOutTime);
}

void TintFaderComponent::OnTriggerEnter(Collider& other) {
  if (Utils::IsPlayer(other.Object())) FadeInTint();
}
void TintFaderComponent::OnTriggerExit(Collider& other) {
  if (m_FadeOutOnExit && Utils::IsPlayer(other.Object())) FadeOutTint();
}

void TintFaderComponent::OnUpdate() {
  if (!m_Fade.Update()) return;
  const Color tint = Lerp(m_FadeOutTint, m_FadeInTint, m_Fade.Value());
  auto tinted = [&](const std::vector<float>& alphas, std::size_t i) {
    // A renderer without an entry in its alpha list counts as 1.
    return tint.WithAlpha(tint.a * (i < alphas.size() ? alphas[i] : 1));
  };
  for (std::size_t i = 0; i < m_Sprites.size(); ++i)
    if (m_Sprites[i]) m_Sprites[i]->color = tinted(m_AlphaTarget, i);
  for (std::size_t i = 0; i < m_LineRenderers.size(); ++i)
    if (LineRenderer* line = m_LineRenderers[i])
      line->startColor = line->endColor = tinted(m_LineRendererAlphaTarget, i);
}

}  // namespace Talvo
