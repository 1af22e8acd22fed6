#pragma once
// Soft plain shapes, for levels that are drawn without pictures.

#include <optional>
#include <vector>

#include "platform/drawing/Renderer.h"

namespace platform {

class ShapeRenderer : public Renderer {
  COMPONENT(ShapeRenderer, Renderer);

 public:
  // Ground is what lies below the line of the EdgeCollider on the same object, down to a level bottom, or with a negative
  // height what lies above it; Surface is a band along that line.
  NESTED_ENUM_TABLE(Kind, Polygon, Ellipse, Box, Ground, Surface);
  Kind kind = Kind::Polygon;
  std::vector<Vector2> points;           // of a polygon
  bool smooth = false;                   // a polygon's outline is curved through its points
  Vector2 size{1, 1};                    // of the other kinds; ground and surface take only the height
  float radius = 0;                      // of a box's corners; half its width makes it a capsule
  Color color = Color::White;            // at the top
  std::optional<Color> bottomColor;      // the colour runs to this one at the bottom
  bool fadesOut = false;                 // of ground and surface: to their right end
  float softness = 0;                    // how far the edge of a closed shape fades out, in world units

  void Rebuild() { m_Built = false; }    // after a change of any of these
  Bounds3 WorldBounds() const override;
  void Draw(Painter& painter) override;
  void OnFieldsChanged() override { Rebuild(); }

 private:
  void Build() const;
  std::vector<Vector2> Outline() const;
  void AddOutline(const std::vector<Vector2>& outline) const;
  void AddBand(const std::vector<Vector2>& line) const;

  mutable Mesh m_Mesh;
  mutable Bounds3 m_Extent;
  mutable bool m_Built = false;
};

}  // namespace platform
