/*
 * Collects sprites once, at creation, and recolours them when the background colour changes while
 * the component is enabled. Each sprite keeps the alpha its material had at creation, so only the
 * rest of the colour follows the background.
 */
#include "presentation/BackgroundBlend.h"

namespace Talvo {

FIELDS(BackgroundBlend);
FIELDS(SimpleBackgroundBlend, Amount, m_DefaultMaterial, m_AllRenderers);

namespace {
const int ColorBlend = PropertyId("_ColorBlend");
}

void BackgroundBlend::OnCreate() {
  // The list is filled only here, so a sprite that is put below the object later is not
  // recoloured.
  Object().VisitChildren<SpriteRenderer>(true, [this](SpriteRenderer& renderer) {
    if (!renderer.materials.empty() && renderer.materials[0])
      m_AllMaterials.push_back({&renderer, renderer.GetMaterial().GetColor(ColorBlend).a});
  });
  if (!m_AllMaterials.empty()) OnBackgroundColorChanged(MainManager::GetBackgroundColor());
}

void BackgroundBlend::OnEnable() {
  if (!m_AllMaterials.empty()) MainManager::AddBackgroundColorChanged(*this);
}
void BackgroundBlend::OnDisable() { MainManager::RemoveBackgroundColorChanged(*this); }

void BackgroundBlend::OnBackgroundColorChanged(const Color& color) {
  for (BlendedMaterial& material : m_AllMaterials)
    if (material.renderer) material.renderer->GetMaterial().SetColor(ColorBlend, color.WithAlpha(material.blend));
}

}  // namespace Talvo
