#pragma once
// Geometry of the pieces that colliders are made of: a circle, a segment, or a convex polygon.

#include <span>
#include <vector>

#include "platform/math/Math.h"

namespace platform {

struct ConvexShape {
  static constexpr int MostPoints = 8;

  Vector2 points[MostPoints];   // one: a circle; two: a segment; more: a polygon, counter-clockwise
  int count = 0;
  float radius = 0;             // of a circle

  Bounds GetBounds() const;
  bool Contains(Vector2 point) const;
};

// How two shapes lie to each other. Overlapping, the separation is negative: the way out along the normal.
struct Separation {
  float distance = 0;
  Vector2 normal;               // unit, from the second toward the first
  Vector2 pointOnFirst, pointOnSecond;
};

bool Overlap(const ConvexShape& a, const ConvexShape& b);
Separation Separate(const ConvexShape& a, const ConvexShape& b);

// Along a unit direction. A start inside a solid hits at once, against the direction; a segment is hit from either
// side, and the normal faces the ray.
bool CastRay(const ConvexShape& shape, Vector2 origin, Vector2 direction, float length, float& distance,
             Vector2& normal);

// Adds the convex pieces of a closed outline, in either sense of turning.
void FillOutline(std::span<const Vector2> outline, std::vector<ConvexShape>& pieces);

}  // namespace platform
