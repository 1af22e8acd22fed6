/*
 * Tells how far a circle covers a collider: as a share, completely, or at all. Circles are judged
 * by distance and radii, boxes and polygons by their corners in world space, except that a box is
 * tested for touching by its world bounds. Other shapes have no corners here and count as not
 * covered.
 */
#include "core/lines/Collider2DExtensions.h"

#include <algorithm>
#include <vector>

namespace Talvo {

namespace {

// Keeps the depth of the shape, which counts in IntersectsWithCircle; the other two tests drop it
// for circles.
Vector3 CentreOf(const Collider& shape) { return {shape.WorldBounds().Center(), shape.Position().z}; }

// The squared distances from the centre to the corners of a box or a polygon; none for other shapes.
std::vector<float> CornerDistances(const Collider* shape, const Vector3& centre) {
  std::vector<Vector2> corners;
  if (auto* box = dynamic_cast<const BoxCollider*>(shape)) {
    Vector2 half = box->Size() / 2, offset = box->Offset();
    corners = {offset - half, offset + Vector2(half.x, -half.y), offset + half, offset + Vector2(-half.x, half.y)};
  } else if (auto* polygon = dynamic_cast<const PolygonCollider*>(shape); polygon && !polygon->Paths().empty()) {
    // Only the first path counts.
    corners = polygon->Paths().front();
  }
  std::vector<float> distances;
  for (Vector2 corner : corners) distances.push_back(LengthSquared(shape->Object().TransformPoint(corner) - centre));
  return distances;
}

}  // namespace

float GetPercentageCoveredByCircle(const Collider* shape, const Vector3& centre, float radius) {
  if (auto* circle = dynamic_cast<const CircleCollider*>(shape)) {
    float distance = Distance(Vector2(centre), Vector2(CentreOf(*circle)));
    float smaller = Min(radius, circle->Radius()), larger = Max(radius, circle->Radius());
    // One circle lies within the other, whichever is larger, so a small circle inside a big
    // collider also gives 1.
    if (distance <= larger - smaller) return 1;
    if (distance > larger + smaller) return 0;
    // Falls evenly from inner to outer contact: with radii 3 and 1, a distance of 2 gives 1, 3
    // gives 0.5 and 4 gives 0. A radius of 0 has returned above, so nothing is divided by 0.
    return Clamp01(1 - (distance - (larger - smaller)) / (2 * smaller));
  }
  std::vector<float> corners = CornerDistances(shape, centre);
  if (corners.empty()) return 0;
  // A share of corners, not of area: three of a box's four inside give 0.75.
  auto inside = std::count_if(corners.begin(), corners.end(), [&](float d) { return d < radius * radius; });
  return static_cast<float>(inside) / static_cast<float>(corners.size());
}

bool IsFullyCoveredByCircle(const Collider* shape, const Vector3& centre, float radius) {
  if (auto* circle = dynamic_cast<const CircleCollider*>(shape))
    return Distance(Vector2(centre), Vector2(CentreOf(*circle))) <= radius - circle->Radius();
  std::vector<float> corners = CornerDistances(shape, centre);
  bool touchingCounts = dynamic_cast<const PolygonCollider*>(shape);
  // The check for emptiness is needed because all_of is true for an empty list.
  return !corners.empty() && std::all_of(corners.begin(), corners.end(), [&](float d) {
    return d < radius * radius || (touchingCounts && d == radius * radius);
  });
}

bool IntersectsWithCircle(const Collider* shape, const Vector3& centre, float radius) {
  if (auto* circle = dynamic_cast<const CircleCollider*>(shape))
    return Distance(centre, CentreOf(*circle)) < radius + circle->Radius();
  if (dynamic_cast<const BoxCollider*>(shape)) {
    Bounds b = shape->WorldBounds();
    // A centre inside the bounds is its own nearest point, at distance 0, so any positive radius
    // intersects.
    Vector2 nearest{Clamp(centre.x, b.min.x, b.max.x), Clamp(centre.y, b.min.y, b.max.y)};
    return Distance(nearest, Vector2(centre)) < radius;
  }
  // For a polygon this means at least one corner inside the circle.
  return GetPercentageCoveredByCircle(shape, centre, radius) > 0;
}

}  // namespace Talvo
