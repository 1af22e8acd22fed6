#pragma once
// What renderers and camera effects draw with.

#include <array>
#include <span>

#include "platform/drawing/Texture.h"
#include "platform/math/Math.h"

namespace platform {

class Camera;
class Transform;

enum class Blend {
  Alpha,
  Add,
  Multiply,   // darkens what lies behind; alpha says how strongly
  Light,      // brightens what lies behind, up to twice
  Drain,      // takes colours out of what lies behind; see Painter::Drain
};

// Which parts of a picture are seen.
struct Cutout {
  Vector2 windowMin{-INFINITY, -INFINITY}, windowMax{INFINITY, INFINITY};   // texture coordinates

  const Texture* mask = nullptr;        // where it is opaque; its coordinates are the picture's ones, scaled and moved
  Vector2 maskScale{1, 1}, maskOffset;

  float shown = 1;                      // below 1 it is eaten away in patches, last at the origin
  Vector3 origin;
  float reach = 1;                      // how far from the origin the last of it goes
  bool fromOrigin = false;              // eaten away at the origin first: what it uncovers spreads
  bool Dissolves() const { return shown < 1 || fromOrigin; }
};

struct Triangles {
  std::span<const Vector3> vertices;
  std::span<const Color> colors;        // one a vertex, or none
  std::span<const Vector2> uvs;         // one a vertex, or none
  std::span<const int> indices;
  Color tint = Color::White;
  const Texture* texture = nullptr;     // repeated outside 0..1
  Vector2 uvScale{1, 1}, uvOffset;
  Blend blend = Blend::Alpha;
  const Cutout* cutout = nullptr;       // none: all is seen
};

// A rectangle as triangles.
inline constexpr std::array QuadIndices{0, 1, 2, 0, 2, 3};
template <class Point>
std::array<Point, 4> CornersOf(const Rect& r) {
  return {Point(r.x, r.y), Point(r.xMax(), r.y), Point(r.xMax(), r.yMax()), Point(r.x, r.yMax())};
}

// What it is given only needs to last for the call, textures too.
class Painter {
 public:
  // In the world, as the current camera sees it. Vertices are local to `pose`, or in world space without one.
  void Draw(const Triangles& triangles, const Transform* pose);

  // On the finished picture of the current camera; rectangles in parts of it (0..1) from the bottom left.
  void Fill(const Color& color, Blend blend = Blend::Alpha, const Rect& area = {0, 0, 1, 1});
  void DrawTexture(const Texture& texture, const Rect& part, const Color& tint = Color::White,
                   Blend blend = Blend::Alpha, const Rect& area = {0, 0, 1, 1});   // `part` in parts of the texture
  void Brighten(float amount);          // -1 black .. 1 white

  // Turns colours to grey. `left` says how much of each hue stays, by the alpha of its pixels: one row of HueCount, from
  // red over green and blue, and one more for what has hardly any. The cutout's places are those of the world.
  static constexpr int HueCount = 6 * 256;
  void Drain(const Texture& left, const Cutout* cutout = nullptr);

 private:
  friend struct GraphicsDevice;
  Painter() = default;
};

// A component on a camera's object that works on the picture after that camera has rendered. Effects are called in the
// order of the components.
class CameraEffect {
 public:
  virtual ~CameraEffect() = default;
  virtual void OnCameraRendered(Painter& painter) = 0;
};

}  // namespace platform
