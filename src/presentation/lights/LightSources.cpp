/*
 * Once the camera has rendered, draws a soft dot over each light in use, weaker the brighter the
 * camera's background colour is.
 */
#include "presentation/lights/LightSources.h"

#include "platform/drawing/Camera.h"
#include "platform/drawing/Material.h"

namespace Talvo {

FIELDS(LightSources, m_Color, m_Air);

void LightSources::OnCameraRendered(Painter& painter) {
  static constexpr std::array Corners{Vector2(0, 0), Vector2(1, 0), Vector2(1, 1), Vector2(0, 1)};
  const Color& air = GetComponent<Camera>()->backgroundColor;
  // With the default range, an average background of 0.25 gives 1, 0.425 gives 0.5, and 0.6 gives
  // 0, which ends the method.
  const float darkness = Clamp01((m_Air.max - (air.r + air.g + air.b) / 3) / (m_Air.max - m_Air.min));
  if (darkness <= 0) return;
  for (int id : Utils::LightSourceIDs) {
    const Vector4 light = ShaderGlobals().GetVector(id);
    if (light.z < 0 || light.w <= 0) continue;
    std::array<Vector3, 4> vertices;
    // The corners go from 0..1 to -1..1, so the square reaches light.w to each side of the light.
    for (std::size_t i = 0; i < 4; ++i) vertices[i] = Vector2(light.x, light.y) + (Corners[i] * 2 - Vector2(1, 1)) * light.w;
    painter.Draw({.vertices = vertices, .uvs = Corners, .indices = QuadIndices, .tint = m_Color * darkness,
                  .texture = &Texture::SoftDot(), .blend = Blend::Light}, nullptr);
  }
}

}  // namespace Talvo
