/*
 * Changes the colour filter or the background colour when the player passes through a volume. The
 * base class works out a colour and a duration, and the subclasses pass them on in Apply. A Time
 * trigger fires on entry; the other kinds work out the colour from the player's position during
 * stay and exit, with no duration because the movement itself is the blend.
 */
#include "presentation/ColorTriggers.h"

#include "core/boot/MainManager.h"
#include "presentation/PostFX.h"

namespace Talvo {

FIELDS(ColorTrigger, m_TargetColor, m_BlendType, m_BlendDuration, m_FromColor, m_PlayOnce, m_OneWay, m_FromPercentage,
       m_TargetPercentage, m_Collider);
FIELDS(ColorFilterTrigger);
FIELDS(BackgroundColorTrigger);

void ColorFilterTrigger::Apply(const Color& color, float duration) {
  if (PostFX* postFX = MainManager::PostFX()) postFX->FadeColorFilter(color, duration);
}
void BackgroundColorTrigger::Apply(const Color& color, float duration) {
  MainManager::SetBackgroundColor(color, duration);
}

void ColorTrigger::OnTriggerEnter(Collider& other) {
  if (!Utils::IsPlayer(other.Object()) || !m_Active || m_BlendType != BlendType::Time) return;
  Apply(m_TargetColor, m_BlendDuration);
  m_Active = !m_PlayOnce;
}
void ColorTrigger::OnTriggerStay(Collider& other) { BlendAcross(other); }
// One more step on leaving: beyond the edge the position is clamped, so the end value is reached
// even if the last stay fell short of it.
void ColorTrigger::OnTriggerExit(Collider& other) { BlendAcross(other); }

void ColorTrigger::BlendAcross(const Collider& other) {
  if (!Utils::IsPlayer(other.Object()) || !m_Active || m_BlendType == BlendType::Time || !m_Collider) return;
  const Bounds bounds = m_Collider->WorldBounds();
  const Vector2 size = bounds.Size(), way = Vector2(Utils::MainCharacterPosition) - bounds.min;
  const bool sideways = m_BlendType == BlendType::LeftToRight || m_BlendType == BlendType::RightToLeft;
  const float length = sideways ? size.x : size.y;
  // In a volume 4 wide, a player 1 from the left edge gives 0.25, which the next line turns into
  // 0.75 for RightToLeft.
  float t = length > 0 ? Clamp01((sideways ? way.x : way.y) / length) : 0;
  if (m_BlendType == BlendType::RightToLeft || m_BlendType == BlendType::TopToBottom) t = 1 - t;

  if (t >= 1 && m_PlayOnce) m_Active = false;
  const float parameter = m_FromPercentage + t * (m_TargetPercentage - m_FromPercentage);
  // With m_OneWay only a greater value is taken. Percentages of 0.2 and 0.8 give 0.5 half way
  // across, and that stays when the player turns back.
  if (!m_OneWay || parameter > m_BlendParameter) m_BlendParameter = parameter;
  const Color from = m_FromColor * (1 - m_BlendParameter), to = m_TargetColor * m_BlendParameter;
  Apply({from.r + to.r, from.g + to.g, from.b + to.b, from.a + to.a}, 0);
}

}  // namespace Talvo
