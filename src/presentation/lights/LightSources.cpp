#include "presentation/lights/LightSources.h"

#include "platform/drawing/Material.h"

namespace Talvo {

FIELDS(LightSources, m_Color);

void LightSources::OnCameraRendered(Painter& painter) {
  static constexpr std::array Corners{Vector2(0, 0), Vector2(1, 0), Vector2(1, 1), Vector2(0, 1)};
  for (int id : Utils::LightSourceIDs) {
    const Vector4 light = ShaderGlobals().GetVector(id);
    if (light.z < 0 || light.w <= 0) continue;
    std::array<Vector3, 4> vertices;
    for (std::size_t i = 0; i < 4; ++i) vertices[i] = Vector2(light.x, light.y) + (Corners[i] * 2 - Vector2(1, 1)) * light.w;
    painter.Draw({.vertices = vertices, .uvs = Corners, .indices = QuadIndices, .tint = m_Color,
                  .texture = &Texture::SoftDot(), .blend = Blend::Light}, nullptr);
  }
}

}  // namespace Talvo
