/*
 * Builds one mesh of upright sprite quads along the edge collider's points and sways their upper
 * corners in each draw. WorldBounds tries Grow until it succeeds, and Draw shows nothing before
 * that, so the bounds must be asked for first. The fixed seed makes the same plants come up each
 * time. m_Upright keeps the shape at rest, from which Draw works out the moving vertices.
 */
#include "presentation/shapes/GrassOnLine.h"

#include "core/Utils.h"
#include "platform/math/Random.h"
#include "platform/physics/Collider.h"

namespace Talvo {

FIELDS(GrassOnLine::Plant, sprite, color);
FIELDS(GrassOnLine, plants, distance, size, seed);

namespace {

constexpr float SteepestNormal = 0.8f;    // upward part of the normal where something still grows
constexpr float Bend = 0.04f;             // of a plant's height, to each side
constexpr float BendSpeed = 1.3f;         // radians a second
constexpr float TallestPlant = 1;
constexpr float LeastDistance = 0.1f;

}  // namespace

void GrassOnLine::Grow() const {
  m_Mesh.Clear();
  m_Extent = {};
  const auto* edge = GetComponent<EdgeCollider>();
  if (!edge || edge->Points().empty() || plants.empty()) return;
  const std::vector<Vector2>& line = edge->Points();
  m_Extent = {line[0], line[0]};
  for (Vector2 p : line) m_Extent.Add(p);
  // Plants reach beyond the line, so the bounds are widened. This comes before the sprite checks,
  // so the bounds already hold while Grow is still waiting.
  m_Extent.min -= Vector3(TallestPlant, TallestPlant);
  m_Extent.max += Vector3(TallestPlant, TallestPlant);
  for (const Plant& plant : plants) {
    if (!plant.sprite) return;
    // m_Grown stays false, so the next WorldBounds tries again.
    if (!plant.sprite->Ready()) return plant.sprite->RequestAtlas();
  }
  m_Grown = true;

  Random random(static_cast<std::uint64_t>(seed));
  // With a distance of 0 the loop below would never get ahead.
  const float usual = Max(distance, LeastDistance);
  float next = usual * random.Value();   // along the line, from the segment's start
  for (std::size_t i = 0; i + 1 < line.size(); ++i) {
    const Vector2 along = line[i + 1] - line[i];
    const float length = Length(along);
    for (; next < length; next += usual * random.Range(0.5f, 1.5f)) {
      const Plant& plant = plants[static_cast<std::size_t>(random.Range(0, static_cast<int>(plants.size())))];
      const float scale = random.Range(size.x, size.y), flip = random.Value() < 0.5f ? -1.0f : 1.0f;
      // along.x / length is the upward part of the normal. A segment (12, 5) of length 13 passes
      // with 0.92, (5, 12) fails with 0.38, and one that runs to the left always fails.
      if (along.x < SteepestNormal * length) continue;
      const Sprite& sprite = *plant.sprite;
      const Vector2 foot = line[i] + along * (next / length), full = sprite.Size() * scale;
      const Rect uv = sprite.UvRect();
      const int first = static_cast<int>(m_Mesh.vertices.size());
      for (auto [x, y] : {std::pair(0.0f, 0.0f), {1.0f, 0.0f}, {1.0f, 1.0f}, {0.0f, 1.0f}}) {
        m_Mesh.vertices.push_back(foot + Vector2((x - sprite.pivot.x) * flip * full.x, (y - sprite.pivot.y) * full.y));
        m_Mesh.uvs.push_back({uv.x + x * uv.width, uv.y + y * uv.height});
        m_Mesh.colors.push_back(plant.color);
      }
      for (int k : {0, 1, 2, 0, 2, 3}) m_Mesh.triangles.push_back(first + k);
    }
    // The rest goes over into the next segment, so corners don't disturb the spacing: 2.3 on a
    // segment of length 2 leaves 0.3.
    next -= length;
  }
  m_Upright = m_Mesh.vertices;
}

Bounds3 GrassOnLine::WorldBounds() const {
  if (!m_Grown) Grow();
  return BoundsInWorld(Object(), m_Extent);
}

void GrassOnLine::Draw(Painter& painter) {
  if (!m_Grown || m_Mesh.vertices.empty()) return;
  for (std::size_t i = 0; i < m_Upright.size(); i += 4) {
    float phase = m_Upright[i].x * 0.9f;     // the air moves along
    // A plant 1 high leans at most 0.04 to each side. The wave runs towards smaller x at 1.3 /
    // 0.9, about 1.4 units a second.
    float bend = std::sin(Utils::Time * BendSpeed + phase) * Bend * (m_Upright[i + 3].y - m_Upright[i].y);
    for (std::size_t top : {i + 2, i + 3}) m_Mesh.vertices[top].x = m_Upright[top].x + bend;
  }
  DrawWithMaterial(painter, {.vertices = m_Mesh.vertices, .colors = m_Mesh.colors, .uvs = m_Mesh.uvs,
                             .indices = m_Mesh.triangles, .texture = plants.front().sprite->texture.get()}, &Object());
}

}  // namespace Talvo
