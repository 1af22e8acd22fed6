/*
 * Turns what renderers and camera effects ask for into pixels and notes it in the device's
 * picture; nothing is filled here. Draw places triangles through a pose, Bend lays a warped grid
 * over the picture, and Fill, DrawTexture, Brighten and Drain share one rectangle in Quad. Each
 * path appends vertices, then indices that count from its own first vertex, and ends with one Add,
 * which claims what was appended since the last.
 */
#include "platform/drawing/Painter.h"

#include "platform/drawing/GraphicsDevice.h"
#include "platform/scene/SceneObject.h"

namespace platform {

void Painter::Draw(const Triangles& t, const Transform* pose) {
  GraphicsDevice& d = GraphicsDevice::Get();
  Vector3 origin, x{1, 0, 0}, y{0, 1, 0}, z{0, 0, 1};
  if (pose) {
    origin = pose->Position();
    x = pose->TransformVector(x);
    y = pose->TransformVector(y);
    z = pose->TransformVector(z);
  }
  origin -= d.eye;
  auto place = [&](const Vector3& v) { return origin + x * v.x + y * v.y + z * v.z; };   // as the camera sees it

  auto& vertices = d.picture.vertices;
  bool behind = false;   // some of it lies too near to the camera, or behind it
  for (std::size_t i = 0; i < t.vertices.size(); ++i) {
    Vector3 p = place(t.vertices[i]);
    behind |= p.z < d.nearPlane;
    Picture::Vertex& out = vertices.emplace_back();
    out.position = d.ToPixels(p);
    out.color = i < t.colors.size() ? t.colors[i] * t.tint : t.tint;
    // Flips v, as the picture counts it from the top: y 0.25 with scale 2 and offset 0.1 gives 1 -
    // 0.5 - 0.1 = 0.4.
    if (i < t.uvs.size()) out.uv = {t.uvs[i].x * t.uvScale.x + t.uvOffset.x, 1 - t.uvs[i].y * t.uvScale.y - t.uvOffset.y};
  }
  auto& indices = d.picture.indices;
  auto visible = [&](int i) { return place(t.vertices[static_cast<std::size_t>(i)]).z >= d.nearPlane; };
  // A triangle with a corner nearer than the near plane is left out whole, not cut; its vertices
  // stay, so the other indices keep their meaning.
  for (std::size_t i = 0; i + 2 < t.indices.size(); i += 3) {
    if (behind && !(visible(t.indices[i]) && visible(t.indices[i + 1]) && visible(t.indices[i + 2]))) continue;
    indices.insert(indices.end(), &t.indices[i], &t.indices[i] + 3);
  }

  Picture::Paint paint{.texture = t.texture, .blend = t.blend};
  Cutout cutout;
  if (t.cutout) {   // texture coordinates from the top, places in pixels
    cutout = *t.cutout;
    // The flip swaps the ends: a window of 0.2 to 0.5 from the bottom is 0.5 to 0.8 from the top.
    cutout.windowMin.y = 1 - t.cutout->windowMax.y;
    cutout.windowMax.y = 1 - t.cutout->windowMin.y;
    cutout.maskOffset.y = 1 - cutout.maskScale.y - cutout.maskOffset.y;
    d.ToPixels(cutout, origin.z);
    paint.cutout = &cutout;
  }
  d.picture.Add(paint);
}

void GraphicsDevice::Bend(const Vector3& middle, float radius, float strength) {
  constexpr int Rings = 8, Corners = 48;
  const Vector3 from = middle - eye;
  const float size = radius * ScaleAt(from.z);
  if (from.z < nearPlane || !(size > 1) || strength == 0) return;
  const Vector2 whole(static_cast<float>(picture.width), static_cast<float>(picture.height));
  for (int ring = 0; ring <= Rings; ++ring) {
    // The push is 0 at the middle and at the rim, so the bent disc joins the picture around it;
    // halfway out it is sin(45 degrees) = 0.71 of the strength.
    const float way = static_cast<float>(ring) / Rings, push = std::sin(way * way * Pi) * strength;   // none at both ends
    for (int i = 0; i < Corners; ++i) {
      const Vector2 out = Rotate({size, 0}, 360.0f * static_cast<float>(i) / Corners);
      const Vector2 place = center + Vector2(from.x, -from.y) * ScaleAt(from.z) + out * way, source = place - out * push;
      picture.vertices.push_back({place, {Clamp01(source.x / whole.x), Clamp01(source.y / whole.y)}});
      if (ring == Rings) continue;
      // The modulo closes the ring: corner 47 is joined to corner 0.
      const int a = ring * Corners + i, b = ring * Corners + (i + 1) % Corners;
      picture.indices.insert(picture.indices.end(), {a, b, b + Corners, a, b + Corners, a + Corners});
    }
  }
  picture.Add({.coarse = true, .behind = true});
}

static void Quad(const Rect& target, const Rect& part, const Color& color, const Texture* texture, Blend blend,
                 const Cutout* cutout = nullptr) {
  GraphicsDevice& d = GraphicsDevice::Get();
  for (Vector2 corner : {Vector2(0, 0), Vector2(1, 0), Vector2(1, 1), Vector2(0, 1)})
    d.picture.vertices.push_back({{d.area.x + (target.x + corner.x * target.width) * d.area.width,
                                   d.area.y + (1 - target.y - corner.y * target.height) * d.area.height},
                                  {part.x + corner.x * part.width, 1 - part.y - corner.y * part.height},
                                  color});
  d.picture.indices.insert(d.picture.indices.end(), {0, 1, 2, 0, 2, 3});
  d.picture.Add({.texture = texture, .blend = blend, .coarse = true, .cutout = cutout});
}

void Painter::Fill(const Color& color, Blend blend, const Rect& area) {
  Quad(area, {}, color, nullptr, blend);
}

void Painter::DrawTexture(const Texture& texture, const Rect& part, const Color& tint, Blend blend, const Rect& area) {
  Quad(area, part, tint, &texture, blend);
}

// 0.3 adds 30% of white; -0.3 lays black of alpha 0.3 over the picture, which leaves 0.7 of each
// colour. 0 draws nothing.
void Painter::Brighten(float amount) {
  if (amount > 0) Fill(Color(1, 1, 1, amount), Blend::Add);
  if (amount < 0) Fill(Color(0, 0, 0, -amount));
}

void Painter::Drain(const Texture& left, const Cutout* cutout) {
  const GraphicsDevice& d = GraphicsDevice::Get();
  Cutout inPixels;
  if (cutout) {
    inPixels = *cutout;
    d.ToPixels(inPixels, cutout->origin.z - d.eye.z);
  }
  // White gives full strength everywhere, which the cutout can only lessen; `left` is looked up by
  // hue and not spread over the rectangle.
  Quad({0, 0, 1, 1}, {0, 0, 1, 1}, Color::White, &left, Blend::Drain, cutout ? &inPixels : nullptr);
}

}  // namespace platform
