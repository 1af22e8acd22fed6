#include "presentation/PostFX.h"

namespace Talvo {

FIELDS(PostFX);

namespace {
const int FilterColor = PropertyId("_FilterColor");
const int BrightnessCorrection = PropertyId("_BrightnessCorrection");
}  // namespace

void PostFX::FadeColorFilter(const Color& color, float duration) {
  m_fadeColorFilter.Start(m_material.GetColor(FilterColor), color, duration);
  if (duration == 0) m_material.SetColor(FilterColor, color);
}

void PostFX::SetBrightness(float brightness) { m_material.SetFloat(BrightnessCorrection, Clamp(brightness, -1.0f, 1.0f)); }

void PostFX::OnUpdate() {
  if (m_fadeColorFilter.Update()) m_material.SetColor(FilterColor, m_fadeColorFilter.CurrentColor());
}

}  // namespace Talvo
