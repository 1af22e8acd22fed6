#include "platform/drawing/Renderer.h"

#include <algorithm>
#include <array>

namespace platform {

FIELDS(Renderer, sortingLayer, sortingOrder, materials);
FIELDS(SpriteRenderer, sprite, color, flipX, flipY);
FIELDS(MeshFilter, mesh);
FIELDS(MeshRenderer);
FIELDS(LineRenderer, positions, useWorldSpace, loop, startWidth, endWidth, startColor, endColor);

SortingLayer SortingLayerNamed(std::string_view name) {
  return static_cast<SortingLayer>(GetEnumTable(SortingLayer{}).ValueOf(name).value_or(0));
}

namespace {

constexpr std::array QuadIndices{0, 1, 2, 0, 2, 3};

Bounds Around(std::span<const Vector3> points) {
  if (points.empty()) return {};
  Bounds b{Vector2(points[0]), Vector2(points[0])};
  for (const Vector3& p : points) b.Add(Vector2(p));
  return b;
}

}  // namespace

// --- the list of all -------------------------------------------------------------------------------------------

std::vector<Renderer*>& Renderer::Registered() {
  static auto& renderers = *new std::vector<Renderer*>;
  return renderers;
}

Renderer::Renderer() {
  static std::uint32_t created = 0;
  m_Serial = ++created;
}
Renderer::~Renderer() { Renderer::OnDisable(); }

void Renderer::OnEnable() {
  if (m_Index >= 0) return;
  m_Index = static_cast<int>(Registered().size());
  Registered().push_back(this);
}

void Renderer::OnDisable() {
  if (m_Index < 0) return;
  Registered().back()->m_Index = m_Index;
  Registered()[static_cast<std::size_t>(m_Index)] = Registered().back();
  Registered().pop_back();
  m_Index = -1;
  m_Visible = false;
}

// --- materials -------------------------------------------------------------------------------------------------

Material& Renderer::GetMaterial(int index) {
  std::size_t i = static_cast<std::size_t>(Max(index, 0));
  if (materials.size() <= i) materials.resize(i + 1);
  if (m_Own.size() <= i) m_Own.resize(i + 1);
  if (!materials[i] || materials[i] != m_Own[i])
    materials[i] = m_Own[i] = materials[i] ? std::make_shared<Material>(*materials[i]) : std::make_shared<Material>();
  return *materials[i];
}

Bounds Renderer::BoundsInWorld(const Transform& pose, const Bounds& local) {
  Vector2 first{pose.TransformPoint(local.min)};
  Bounds b{first, first};
  b.Add(Vector2(pose.TransformPoint(local.max)));
  b.Add(Vector2(pose.TransformPoint({local.min.x, local.max.y})));
  b.Add(Vector2(pose.TransformPoint({local.max.x, local.min.y})));
  return b;
}

void Renderer::DrawWithMaterial(Painter& painter, Triangles triangles, const Transform* pose, int material) const {
  static const int colorId = PropertyId("_Color"), textureId = PropertyId("_MainTex");
  static const int blendId = PropertyId("_ColorBlend"), shadowId = PropertyId("_MultiplyBlend");
  static const int alphaIds[] = {PropertyId("_Alpha"), PropertyId("_InstanceAlpha")};
  const Material* m = static_cast<std::size_t>(material) < materials.size() ? materials[material].get() : nullptr;
  if (m || !m_Block.IsEmpty()) {
    auto source = [&](int id) -> const PropertySet* {
      if (m_Block.Has(id)) return &m_Block;
      return m && m->Has(id) ? m : nullptr;
    };
    if (auto* s = source(colorId)) triangles.tint = triangles.tint * s->GetColor(colorId);
    for (int id : alphaIds)
      if (auto* s = source(id)) triangles.tint.a *= s->GetFloat(id);
    if (auto* s = source(blendId)) {   // its alpha says how much of the colour comes through
      Color blend = s->GetColor(blendId);
      triangles.tint = triangles.tint * Lerp(Color::White, blend.WithAlpha(1), blend.a);
    }
    if (auto* s = source(shadowId)) {
      float light = 1 - Clamp01(s->GetFloat(shadowId));
      triangles.tint = triangles.tint * Color(light, light, light);
    }
    if (auto* s = source(textureId); s && !triangles.texture && !triangles.uvs.empty())
      triangles.texture = s->GetTexture(textureId).get();
    if (m && m->shader == "Additive") triangles.blend = Blend::Add;
    if (m && m->shader == "Multiply") triangles.blend = Blend::Multiply;
  }
  if (triangles.tint.a > 0) painter.Draw(triangles, pose);
}

// --- sprites ---------------------------------------------------------------------------------------------------

Rect SpriteRenderer::LocalRect() const {
  Vector2 size = sprite->Size(), pivot = sprite->pivot;
  if (flipX) pivot.x = 1 - pivot.x;
  if (flipY) pivot.y = 1 - pivot.y;
  return {-pivot.x * size.x, -pivot.y * size.y, size.x, size.y};
}

Bounds SpriteRenderer::WorldBounds() const {
  if (!sprite) return {Vector2(Position()), Vector2(Position())};
  Rect r = LocalRect();
  return BoundsInWorld(Object(), {{r.x, r.y}, {r.xMax(), r.yMax()}});
}

void SpriteRenderer::Draw(Painter& painter) {
  if (!sprite) return;
  if (!sprite->Ready()) sprite->RequestAtlas();
  if (!sprite->Ready()) return;
  Rect r = LocalRect();
  float width = static_cast<float>(sprite->texture->Width()), height = static_cast<float>(sprite->texture->Height());
  Rect part{sprite->rect.x / width, sprite->rect.y / height, sprite->rect.width / width, sprite->rect.height / height};
  float left = part.x, right = part.xMax(), bottom = part.y, top = part.yMax();
  if (flipX) std::swap(left, right);
  if (flipY) std::swap(bottom, top);
  const Vector3 corners[] = {{r.x, r.y}, {r.xMax(), r.y}, {r.xMax(), r.yMax()}, {r.x, r.yMax()}};
  const Vector2 uvs[] = {{left, bottom}, {right, bottom}, {right, top}, {left, top}};
  DrawWithMaterial(painter, {.vertices = corners, .uvs = uvs, .indices = QuadIndices, .tint = color,
                             .texture = sprite->texture.get()}, &Object());
}

// --- meshes ----------------------------------------------------------------------------------------------------

Bounds MeshRenderer::WorldBounds() const {
  const MeshFilter* filter = GetComponent<MeshFilter>();
  return BoundsInWorld(Object(), filter && filter->mesh ? Around(filter->mesh->vertices) : Bounds());
}

void MeshRenderer::Draw(Painter& painter) {
  const MeshFilter* filter = GetComponent<MeshFilter>();
  if (!filter || !filter->mesh) return;
  const Mesh& mesh = *filter->mesh;
  DrawWithMaterial(painter, {.vertices = mesh.vertices, .colors = mesh.colors, .uvs = mesh.uvs, .indices = mesh.triangles},
                   &Object());
}

// --- lines -----------------------------------------------------------------------------------------------------

Bounds LineRenderer::WorldBounds() const {
  Bounds b = Around(positions);
  float half = Max(startWidth, endWidth) / 2;
  b.min -= {half, half};
  b.max += {half, half};
  return useWorldSpace ? b : BoundsInWorld(Object(), b);
}

void LineRenderer::Draw(Painter& painter) {
  std::size_t n = positions.size();
  if (n < 2) return;
  bool closed = loop || positions.front() == positions.back();
  std::size_t steps = loop ? n + 1 : n;
  m_Strip.Clear();
  for (std::size_t i = 0; i < steps; ++i) {
    const Vector3& p = positions[i % n];
    std::size_t last = loop ? n - 1 : n - 2;   // the point before the first one of a closed line
    Vector2 before{i > 0 ? positions[i - 1] : closed ? positions[last] : p};
    Vector2 after{i + 1 < steps ? positions[(i + 1) % n] : closed ? positions[1] : p};
    Vector2 in = Normalize(Vector2(p) - before), out = Normalize(after - Vector2(p));
    Vector2 along = Normalize(in + out);
    if (along == Vector2()) along = in == Vector2() ? out : in;
    // A corner is wider than the line; a sharp one is cut off.
    float stretch = 1 / Max(0.5f, Dot(along, in == Vector2() ? out : in));
    float t = static_cast<float>(i) / static_cast<float>(steps - 1);
    Vector2 side = Vector2(-along.y, along.x) * (LerpUnclamped(startWidth, endWidth, t) / 2 * stretch);
    Color color = Lerp(startColor, endColor, t);
    int v = static_cast<int>(m_Strip.vertices.size());
    for (float sign : {1.0f, -1.0f}) {
      m_Strip.vertices.push_back(p + Vector3(side * sign));
      m_Strip.colors.push_back(color);
      m_Strip.uvs.push_back({t, sign > 0 ? 1.0f : 0.0f});
    }
    if (i > 0) m_Strip.triangles.insert(m_Strip.triangles.end(), {v - 2, v - 1, v, v - 1, v + 1, v});
  }
  DrawWithMaterial(painter, {.vertices = m_Strip.vertices, .colors = m_Strip.colors, .uvs = m_Strip.uvs,
                             .indices = m_Strip.triangles}, useWorldSpace ? nullptr : &Object());
}

}  // namespace platform
