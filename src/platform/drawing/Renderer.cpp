/*
 * Turns sprites, meshes, lines, trails and strips along bones into triangles for a painter, and
 * keeps a list of the renderers that are enabled. A Draw method gathers vertices, colours and
 * texture coordinates and hands them to DrawWithMaterial, which applies the material and the
 * renderer's own property block before the painter gets them. OnEnable and OnDisable keep the
 * shared list, and SetVisible tells listeners on the same object when visibility changes. A trail
 * is a line whose points OnLateUpdate adds and drops. Sprites and strips with a sprite draw
 * nothing until its atlas is ready.
 */
#include "platform/drawing/Renderer.h"

#include <algorithm>
#include <utility>

#include "platform/drawing/GraphicsDevice.h"
#include "platform/scene/Runtime.h"
#include "platform/system/Clock.h"

namespace platform {

FIELDS(Renderer, sortingLayer, sortingOrder, materials);
FIELDS(SpriteRenderer, sprite, color, flipX, flipY);
FIELDS(MeshFilter, mesh);
FIELDS(MeshRenderer);
FIELDS(LineRenderer, positions, useWorldSpace, loop, startWidth, endWidth, startColor, endColor);
FIELDS(TrailRenderer, time, minVertexDistance, emitting);
FIELDS(StripRenderer, bones, widths, sprite, color, tailColor);

SortingLayer SortingLayerNamed(std::string_view name) {
  // A name that the table does not know gives the layer with value 0.
  return static_cast<SortingLayer>(GetEnumTable(SortingLayer{}).ValueOf(name).value_or(0));
}

namespace {

Bounds3 Around(std::span<const Vector3> points) {
  if (points.empty()) return {};
  // Starts at the first point, not at the origin, which would otherwise be drawn into the box of
  // points that lie far from it.
  Bounds3 b{points[0], points[0]};
  for (const Vector3& p : points) b.Add(p);
  return b;
}

Bounds3 Widened(Bounds3 b, float by) {
  b.min -= {by, by};
  b.max += {by, by};
  return b;
}

// What a component changes, it first makes its own; others may share the rest.
template <class T>
T& MakeOwn(std::shared_ptr<T>& used, std::shared_ptr<T>& own) {
  // Copies only while the one in use is not the own one. The first call on a shared object copies
  // it, later calls return that same copy, and assigning another object to `used` leads to a new
  // copy at the next call.
  if (!used || used != own) used = own = used ? std::make_shared<T>(*used) : std::make_shared<T>();
  return *used;
}

}  // namespace

// --- the list of all -------------------------------------------------------------------------------------------

std::vector<Renderer*>& Renderer::Registered() {
  // Never deleted, so a renderer destroyed while the program ends can still take itself off the
  // list.
  static auto& renderers = *new std::vector<Renderer*>;
  return renderers;
}

Renderer::Renderer() {
  static std::uint32_t created = 0;
  m_Serial = ++created;
}
Renderer::~Renderer() {
  // With the flag down, SetVisible(false) in OnDisable returns at once and does not walk the
  // object's components during destruction.
  m_Visible = false;   // nobody is told any more
  Renderer::OnDisable();
}

void Renderer::OnEnable() {
  if (m_Index >= 0) return;
  m_Index = static_cast<int>(Registered().size());
  Registered().push_back(this);
}

void Renderer::OnDisable() {
  if (m_Index < 0) return;
  // The last renderer takes the freed place, so removal needs no search but the order of the list
  // is not kept. From A, B, C with B leaving, C gets index 1 and the list is A, C. If this one is
  // itself the last, it writes its own index, which is why -1 is set only afterwards.
  Registered().back()->m_Index = m_Index;
  Registered()[static_cast<std::size_t>(m_Index)] = Registered().back();
  Registered().pop_back();
  m_Index = -1;
  SetVisible(false);
}

void Renderer::SetVisible(bool visible) {
  if (m_Visible == visible) return;
  // Set before the listeners run, so one that causes the same call again ends at the test above.
  m_Visible = visible;
  const std::vector<ComponentPtr>& components = Object().Components();
  for (std::size_t i = 0; i < components.size(); ++i) {
    auto* listener = dynamic_cast<VisibilityListener*>(components[i].get());
    if (!listener) continue;
    if (visible) Guarded("OnBecameVisible", *components[i], [&] { listener->OnBecameVisible(); });
    else Guarded("OnBecameInvisible", *components[i], [&] { listener->OnBecameInvisible(); });
  }
}

// --- materials -------------------------------------------------------------------------------------------------

Material& Renderer::GetMaterial(int index) {
  // A negative index counts as 0. An index past the end lengthens both lists with empty slots, and
  // an empty slot gets a new default material.
  std::size_t i = static_cast<std::size_t>(Max(index, 0));
  if (materials.size() <= i) materials.resize(i + 1);
  if (m_Own.size() <= i) m_Own.resize(i + 1);
  return MakeOwn(materials[i], m_Own[i]);
}

Bounds3 Renderer::BoundsInWorld(const Transform& pose, const Bounds3& local) {
  // Turns the middle as a point and the three half sides as vectors, then adds up their absolute
  // parts. Half sides of 2 and 1 turned by 90 degrees about z become (0, 2) and (-1, 0), so the
  // box reaches 1 in x and 2 in y.
  Vector3 center = pose.TransformPoint((local.min + local.max) * 0.5f), half = (local.max - local.min) * 0.5f, reach;
  for (const Vector3& side : {Vector3(half.x, 0), Vector3(0, half.y), Vector3(0, 0, half.z)}) {
    Vector3 v = pose.TransformVector(side);
    reach += {std::fabs(v.x), std::fabs(v.y), std::fabs(v.z)};
  }
  return {center - reach, center + reach};
}

namespace {

const int SwayId = PropertyId("_SpringPosition"), SwayPartId = PropertyId("_SpriteParams"),
          SwayNoiseId = PropertyId("_Noise");

// A plant leans over by the offset of its spring and trembles: not at all at its foot, the more the higher up.
std::span<const Vector3> Swayed(const Triangles& plant, const PropertySet& values) {
  // One buffer for all plants: the span returned holds only until the next call.
  static std::vector<Vector3> vertices;
  const Vector4 part = values.GetVector(SwayPartId);   // of the texture: left, foot, right, top
  const Vector4 noise = values.GetVector(SwayNoiseId);   // phase, speed, width
  const float way = values.GetFloat(SwayId) + std::sin(noise.x + noise.y * Clock::Time()) * noise.z;
  vertices.assign(plant.vertices.begin(), plant.vertices.end());
  // A part without height would divide by zero below.
  if (part.w == part.y) return vertices;
  for (std::size_t i = 0; i < vertices.size() && i < plant.uvs.size(); ++i)
    vertices[i].x += way * Clamp01((plant.uvs[i].y - part.y) / (part.w - part.y));
  return vertices;
}

}  // namespace

// The values that effects set for a renderer, and what they do to the picture.
void Renderer::DrawWithMaterial(Painter& painter, Triangles triangles, const Transform* pose, int material) const {
  static const int colorId = PropertyId("_Color"), textureId = PropertyId("_MainTex");
  static const int blendId = PropertyId("_ColorBlend"), shadowId = PropertyId("_MultiplyBlend");
  static const int alphaIds[] = {PropertyId("_Alpha"), PropertyId("_InstanceAlpha"), PropertyId("_MainTexAlpha"),
                                 PropertyId("_SrcBlend")};
  static const int clearsId = PropertyId("_ClearsFrom"), transparencyId = PropertyId("_WaterTransparency");
  static const int maskId = PropertyId("_MaskTex"), maskPlaceId = PropertyId("_MaskTex_ST");
  static const int dissolveId = PropertyId("_DissolveValue"), dissolveStartId = PropertyId("_DissolveStartPos");
  static const int frostId = PropertyId("_FrozenValue");
  static const int spriteId = PropertyId("_SpriteParams"), magnitudeId = PropertyId("_Magnitude");
  static const int acrossId = PropertyId("_HorizontalMask"), upwardId = PropertyId("_VerticalMask");

  // A negative index becomes a huge number in the cast, so it also ends as no material.
  const Material* m = static_cast<std::size_t>(material) < materials.size() ? materials[material].get() : nullptr;
  if (!m && m_Block.IsEmpty()) {
    if (triangles.tint.a > 0) painter.Draw(triangles, pose);
    return;
  }
  // Chosen for each property by itself: the block wins, and the material fills in what the block
  // lacks.
  auto source = [&](int id) -> const PropertySet* {
    if (m_Block.Has(id)) return &m_Block;
    return m && m->Has(id) ? m : nullptr;
  };
  if (auto* s = source(colorId)) triangles.tint = triangles.tint * s->GetColor(colorId);
  for (int id : alphaIds)
    if (auto* s = source(id)) triangles.tint.a *= s->GetFloat(id);
  // Full up to the given transparency, then fading out until 1. With 0.6 given and a global value
  // of 0.8, alpha is multiplied by 0.2 / 0.4 = 0.5. The lower limit keeps the divisor above zero.
  if (auto* s = source(clearsId))
    triangles.tint.a *= Clamp01((1 - ShaderGlobals().GetFloat(transparencyId)) / Max(1 - s->GetFloat(clearsId), 1e-3f));
  if (auto* s = source(blendId)) {   // its alpha says how much of the colour comes through
    Color blend = s->GetColor(blendId);
    // A red blend with alpha 0.25 multiplies by (1, 0.75, 0.75). The blend is made opaque first so
    // that the tint keeps its own alpha.
    triangles.tint = triangles.tint * Lerp(Color::White, blend.WithAlpha(1), blend.a);
  }
  if (auto* s = source(shadowId)) {
    float light = 1 - Clamp01(s->GetFloat(shadowId));
    triangles.tint = triangles.tint * Color(light, light, light);
  }
  if (auto* s = source(frostId))
    triangles.tint = triangles.tint * Lerp(Color::White, Color(0.55f, 0.78f, 1), Clamp01(s->GetFloat(frostId)));
  // The bend is reported before the test for alpha below, so it takes place even when the
  // triangles themselves turn out invisible. They fade in with the strength and are full from 0.1
  // on.
  if (auto* s = source(magnitudeId)) {
    const Bounds3 bounds = WorldBounds();
    const float strength = s->GetFloat(magnitudeId);
    GraphicsDevice::Get().Bend((bounds.min + bounds.max) * 0.5f, (bounds.max.x - bounds.min.x) * 0.5f, strength);
    triangles.tint.a *= Clamp01(strength * 10);
  }
  if (triangles.tint.a <= 0) return;

  // A texture given by the caller, such as that of a sprite, goes first; this one only fills the
  // gap.
  if (auto* s = source(textureId); s && !triangles.texture && !triangles.uvs.empty())
    triangles.texture = s->GetTexture(textureId).get();
  if (m && triangles.texture) {
    triangles.uvScale = m->TextureScale(textureId);
    triangles.uvOffset = m->TextureOffset(textureId);
  }
  if (m_Block.Has(SwayId)) triangles.vertices = Swayed(triangles, m_Block);
  if (m && m->shader == "Additive") triangles.blend = Blend::Add;
  if (m && m->shader == "Multiply") triangles.blend = Blend::Multiply;
  if (m && m->shader == "Light") triangles.blend = Blend::Light;

  Cutout cutout;
  if (auto* s = source(maskId)) {
    cutout.mask = s->GetTexture(maskId).get();
    if (auto* place = source(maskPlaceId)) {
      // Packed as scale in x and y, offset in z and w.
      Vector4 v = place->GetVector(maskPlaceId);
      cutout.maskScale = {v.x, v.y};
      cutout.maskOffset = {v.z, v.w};
    }
  }
  if (auto* s = source(dissolveId); s && s->GetFloat(dissolveId) < 1) {
    cutout.shown = s->GetFloat(dissolveId);
    if (auto* start = source(dissolveStartId)) cutout.origin = Vector3(start->GetVector(dissolveStartId).x, start->GetVector(dissolveStartId).y);
    const Bounds bounds = WorldBounds().InPlane();
    // The distance to the farthest corner of the bounds. For a box from (0, 0) to (4, 2) and an
    // origin of (1, 0) the way is (3, 2), so the reach is about 3.6.
    Vector2 way{Max(bounds.max.x - cutout.origin.x, cutout.origin.x - bounds.min.x),
                Max(bounds.max.y - cutout.origin.y, cutout.origin.y - bounds.min.y)};
    cutout.reach = Length(way);
  }
  // A band of the sprite: from, to, both moved by an offset; in parts of the sprite.
  auto band = [&](int id, float least, float most, float& from, float& to) {
    auto* s = source(id);
    if (!s) return false;
    Vector4 v = s->GetVector(id);
    // With edges at 0.5 and 1 and a vector of (0.2, 0.6, 0.1), the band runs from 0.65 to 0.85.
    // Not clamped, so the offset can move a band right out of the sprite.
    from = LerpUnclamped(least, most, v.x + v.z);
    to = LerpUnclamped(least, most, v.y + v.z);
    return true;
  };
  Vector4 sprite{0, 0, 1, 1};
  if (auto* s = source(spriteId)) sprite = s->GetVector(spriteId);
  bool banded = band(acrossId, sprite.x, sprite.z, cutout.windowMin.x, cutout.windowMax.x);
  // Joined with |= because || would skip this call, and with it the upward window, whenever the
  // first band is set.
  banded |= band(upwardId, sprite.y, sprite.w, cutout.windowMin.y, cutout.windowMax.y);

  // The cutout lives on this method's stack, so the pointer is good only until the method returns.
  if (banded || cutout.mask || cutout.shown < 1) triangles.cutout = &cutout;
  painter.Draw(triangles, pose);
}

// --- sprites ---------------------------------------------------------------------------------------------------

Rect SpriteRenderer::LocalRect() const {
  // Needs a sprite; callers test for it. Flipping mirrors the rectangle about the pivot: a width
  // of 2 with pivot 0.25 spans -0.5 to 1.5, and flipped -1.5 to 0.5.
  Vector2 size = sprite->Size(), pivot = sprite->pivot;
  if (flipX) pivot.x = 1 - pivot.x;
  if (flipY) pivot.y = 1 - pivot.y;
  return {-pivot.x * size.x, -pivot.y * size.y, size.x, size.y};
}

Bounds3 SpriteRenderer::WorldBounds() const {
  if (!sprite) return {Position(), Position()};
  Rect r = LocalRect();
  return BoundsInWorld(Object(), {{r.x, r.y}, {r.xMax(), r.yMax()}});
}

// Its atlas is asked for when it is drawn, and shall be there before it comes into view.
float SpriteRenderer::SeenFrom() const { return sprite && !sprite->Ready() ? 12 : 0; }

void SpriteRenderer::Draw(Painter& painter) {
  if (!sprite) return;
  if (!sprite->Ready()) sprite->RequestAtlas();
  // Asked again after the request, in case that made it ready at once; otherwise a later Draw
  // tries anew.
  if (!sprite->Ready()) return;
  const auto corners = CornersOf<Vector3>(LocalRect());
  const Rect part = sprite->UvRect();
  float left = part.x, right = part.xMax(), bottom = part.y, top = part.yMax();
  // Only the picture is turned over here; LocalRect has already moved the corners to suit.
  if (flipX) std::swap(left, right);
  if (flipY) std::swap(bottom, top);
  const Vector2 uvs[] = {{left, bottom}, {right, bottom}, {right, top}, {left, top}};
  DrawWithMaterial(painter, {.vertices = corners, .uvs = uvs, .indices = QuadIndices, .tint = color,
                             .texture = sprite->texture.get()}, &Object());
}

// --- meshes ----------------------------------------------------------------------------------------------------

Mesh& MeshFilter::GetMesh() { return MakeOwn(mesh, m_Own); }

Bounds3 MeshRenderer::WorldBounds() const {
  const MeshFilter* filter = GetComponent<MeshFilter>();
  return BoundsInWorld(Object(), filter && filter->mesh ? Around(filter->mesh->vertices) : Bounds3());
}

void MeshRenderer::Draw(Painter& painter) {
  const MeshFilter* filter = GetComponent<MeshFilter>();
  if (!filter || !filter->mesh) return;
  const Mesh& mesh = *filter->mesh;
  // No texture is passed, so it can only come from the block or the material.
  DrawWithMaterial(painter, {.vertices = mesh.vertices, .colors = mesh.colors, .uvs = mesh.uvs, .indices = mesh.triangles},
                   &Object());
}

// --- lines and strips ------------------------------------------------------------------------------------------

Bounds3 LineRenderer::WorldBounds() const {
  Bounds3 b = Widened(Around(positions), Max(startWidth, endWidth));
  // Points in local space are widened before the transform, so the margin scales with the object.
  return useWorldSpace ? b : BoundsInWorld(Object(), b);
}

void LineRenderer::Draw(Painter& painter) {
  if (positions.size() < 2) return;
  bool closed = loop || positions.front() == positions.back();
  m_Points.clear();
  for (const Vector3& p : positions) m_Points.push_back({p});
  // A loop over A, B, C becomes A, B, C, A, with t at 0, 1/3, 2/3 and 1. If the ends already meet,
  // no point is added.
  if (loop && positions.front() != positions.back()) m_Points.push_back({positions.front()});
  for (std::size_t i = 0; i < m_Points.size(); ++i) {
    float t = static_cast<float>(i) / static_cast<float>(m_Points.size() - 1);
    m_Points[i].width = LerpUnclamped(startWidth, endWidth, t);
    m_Points[i].color = Lerp(startColor, endColor, t);
  }
  m_Strip.Clear();
  AddStrip(m_Strip, m_Points, closed);
  DrawWithMaterial(painter, {.vertices = m_Strip.vertices, .colors = m_Strip.colors, .uvs = m_Strip.uvs,
                             .indices = m_Strip.triangles}, useWorldSpace ? nullptr : &Object());
}

void TrailRenderer::Clear() {
  positions.clear();
  m_Ages.clear();
}

void TrailRenderer::OnDisable() {
  LineRenderer::OnDisable();
  // Without this, a trail enabled again elsewhere would start with a streak from its old place.
  Clear();
}

void TrailRenderer::OnLateUpdate() {
  m_Ages.resize(positions.size());   // a copy takes over the trail of its original
  for (float& age : m_Ages) age += Clock::Delta();
  // The newest point is at the front, so the oldest are dropped from the back. Positions and ages
  // must keep the same length.
  while (!m_Ages.empty() && m_Ages.back() > time) {
    m_Ages.pop_back();
    positions.pop_back();
  }
  if (!emitting) return;
  // The first point goes with the object until the next one is far enough.
  if (positions.size() < 2 || Distance(positions[1], Position()) >= minVertexDistance) {
    // The old front stays behind as a fixed point and the new one follows the object. An empty
    // trail also gets its first point here, so front() below is valid.
    positions.insert(positions.begin(), Position());
    m_Ages.insert(m_Ages.begin(), 0);
  }
  positions.front() = Position();
  m_Ages.front() = 0;
}

Bounds3 StripRenderer::WorldBounds() const {
  Bounds3 b{Position(), Position()};
  bool first = true;
  for (const Ref<SceneObject>& bone : bones) {
    if (!bone) continue;
    // The first living bone replaces the starting box, so the renderer's own position counts only
    // when there is no bone.
    if (std::exchange(first, false)) b = {bone->Position(), bone->Position()};
    b.Add(bone->Position());
  }
  float widest = 0;
  for (float width : widths) widest = Max(widest, width);
  return Widened(b, widest);
}

void StripRenderer::Draw(Painter& painter) {
  constexpr int Steps = 6;   // between two bones
  if (sprite && !sprite->Ready()) sprite->RequestAtlas();
  if (sprite && !sprite->Ready()) return;
  m_Spine.clear();
  for (const Ref<SceneObject>& bone : bones)
    if (bone) m_Spine.push_back(bone->Position());
  if (m_Spine.size() < 2 || widths.empty()) return;

  std::size_t last = m_Spine.size() - 1;
  auto widthAt = [&](float t) {
    // Widths are spread evenly over the length. With 4, 2, 1 and t = 0.75, `at` is 1.5 and the
    // width 1.5. The limits on the index keep t = 1 and a single width inside the list.
    float at = t * static_cast<float>(widths.size() - 1);
    std::size_t i = std::min(static_cast<std::size_t>(at), widths.size() - 1);
    return Lerp(widths[i], widths[std::min(i + 1, widths.size() - 1)], at - static_cast<float>(i));
  };
  m_Points.clear();
  for (std::size_t i = 0; i < last; ++i) {
    const Vector3 &b = m_Spine[i], &c = m_Spine[i + 1];
    // The curve needs a neighbour on both sides; at the ends one is made up by continuing the
    // outer piece straight on.
    const Vector3 a = i > 0 ? m_Spine[i - 1] : b * 2 - c, d = i + 1 < last ? m_Spine[i + 2] : c * 2 - b;
    // A piece leaves out its end, since the next one starts there; only the last piece adds it.
    // Three bones give 6 + 7 = 13 points.
    for (int k = 0; k < Steps + (i + 1 == last); ++k) {
      float part = static_cast<float>(k) / Steps, t = (static_cast<float>(i) + part) / static_cast<float>(last);
      m_Points.push_back({CurveThrough(a, b, c, d, part), widthAt(t), tailColor ? Lerp(color, *tailColor, t) : color});
    }
  }
  m_Strip.Clear();
  AddStrip(m_Strip, m_Points, false, sprite ? sprite->UvRect() : Rect{0, 0, 1, 1});
  // The bones' positions are already in world space, so no pose is passed.
  DrawWithMaterial(painter, {.vertices = m_Strip.vertices, .colors = m_Strip.colors, .uvs = m_Strip.uvs,
                             .indices = m_Strip.triangles, .texture = sprite ? sprite->texture.get() : nullptr}, nullptr);
}

}  // namespace platform
