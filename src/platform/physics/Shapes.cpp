/*
 * Measures overlap, separation and ray hits of convex shapes, and cuts outlines into such shapes.
 * Box2D finds the nearest points of the bare cores, without any radius; Overlap and Separate then
 * account for the radii themselves. Once the cores touch, those points give no direction, so
 * Separate looks through the sides of both shapes for the shortest way out. Rays are solved here,
 * by one function for each sort of shape. The tests on polygons count on counter-clockwise points,
 * which FillOutline provides in the pieces it adds.
 */
#include "platform/physics/Shapes.h"

#include <box2d/b2_distance.h>

#include "platform/drawing/Mesh.h"

namespace platform {
namespace {

constexpr float TouchDistance = 1e-5f;   // shapes closer than this overlap
constexpr float CoreDistance = 1e-4f;    // too close for a normal from the nearest points

// NearestPoints hands the point arrays to Box2D through a cast, so both vector types must have the
// same size.
static_assert(sizeof(b2Vec2) == sizeof(Vector2));

Vector2 FromB2(b2Vec2 v) { return {v.x, v.y}; }

// The nearest points of two shapes, without the radii of circles.
b2DistanceOutput NearestPoints(const ConvexShape& a, const ConvexShape& b) {
  b2DistanceInput input;
  input.proxyA.Set(reinterpret_cast<const b2Vec2*>(a.points), a.count, 0);
  input.proxyB.Set(reinterpret_cast<const b2Vec2*>(b.points), b.count, 0);
  input.transformA.SetIdentity();
  input.transformB.SetIdentity();
  input.useRadii = false;
  b2SimplexCache cache;
  // A count of zero makes b2Distance start afresh instead of from the result of an earlier call.
  cache.count = 0;
  b2DistanceOutput output;
  b2Distance(&output, &cache, &input);
  return output;
}

// The right of a counter-clockwise side is outside: (0, 0) to (1, 0) gives (0, -1). A segment
// counts as two sides, there and back, and so yields both of its normals.
Vector2 OutwardNormal(const ConvexShape& shape, int side) {
  Vector2 along = shape.points[(side + 1) % shape.count] - shape.points[side];
  return Normalize(Vector2(along.y, -along.x));
}

// The side of `solid` through which `other` gets out by the shortest way.
struct WayOut {
  float separation = -INFINITY;
  Vector2 normal;               // out of the solid
  Vector2 deepest;              // point of the other one
};
WayOut FindWayOut(const ConvexShape& solid, const ConvexShape& other) {
  WayOut best;
  if (solid.count < 2) return best;
  // `least` tells how far the other shape's rearmost point lies in front of this side, negative
  // when behind it. The greatest `least` is the shortest way out: with -0.3 at the right side of a
  // box and -3 at the left, the right one wins.
  for (int side = 0; side < solid.count; ++side) {
    Vector2 normal = OutwardNormal(solid, side);
    if (normal == Vector2()) continue;
    float depths[ConvexShape::MostPoints], least = INFINITY;
    for (int i = 0; i < other.count; ++i)
      least = Min(least, depths[i] = Dot(normal, other.points[i] - solid.points[side]));
    if (least <= best.separation) continue;
    Vector2 sum;
    int deepest = 0;   // of a side that lies level, its middle
    for (int i = 0; i < other.count; ++i) {
      if (depths[i] > least + CoreDistance) continue;
      sum += other.points[i];
      ++deepest;
    }
    best = {least, normal, sum / static_cast<float>(deepest)};
  }
  return best;
}

bool CastOnSegment(const ConvexShape& s, Vector2 origin, Vector2 direction, float length, float& distance,
                   Vector2& normal) {
  constexpr float Reach = 1e-5f;   // so that no ray slips through between two neighbours
  Vector2 start = s.points[0] - origin, along = s.points[1] - s.points[0];
  float across = Cross(direction, along);
  if (std::abs(across) <= 1e-6f * Length(along)) return false;
  // Solves origin + direction * t = first point + along * part. From (0, 0) along (1, 0) against
  // (2, -1) to (2, 1), across is 2, t is 4 / 2 = 2 and part is 1 / 2, the middle.
  float t = Cross(start, along) / across, part = Cross(start, direction) / across;
  if (!(t >= 0 && t <= length && part >= -Reach && part <= 1 + Reach)) return false;
  distance = t;
  normal = Normalize(Vector2(along.y, -along.x));
  if (Dot(normal, direction) > 0) normal = -normal;
  return true;
}

bool CastOnCircle(const ConvexShape& s, Vector2 origin, Vector2 direction, float length, float& distance,
                  Vector2& normal) {
  Vector2 from = origin - s.points[0];
  float beyond = LengthSquared(from) - s.radius * s.radius, along = Dot(from, direction);
  if (beyond < 0) {
    distance = 0;
    normal = -direction;
    return true;
  }
  // The hit solves t * t + 2 * along * t + beyond = 0. From (-3, 0) along (1, 0) at a unit circle
  // round (0, 0), along is -3, beyond 8 and root 1, so the nearer hit is at 3 - 1 = 2.
  float root = along * along - beyond;
  if (along >= 0 || root < 0) return false;
  float t = Max(0.0f, -along - std::sqrt(root));
  if (!(t <= length)) return false;
  distance = t;
  normal = Normalize(from + direction * t);
  return true;
}

bool CastOnPolygon(const ConvexShape& s, Vector2 origin, Vector2 direction, float length, float& distance,
                   Vector2& normal) {
  // The ray is inside between the last side it enters and the first it leaves, and an empty
  // stretch is a miss. `out` need not be normalized, because its length cancels in depth / speed.
  float enter = 0, leave = length;
  bool inside = true;
  normal = {};
  for (int i = 0; i < s.count; ++i) {
    Vector2 along = s.points[(i + 1) % s.count] - s.points[i], out(along.y, -along.x);
    float depth = Dot(out, s.points[i] - origin);   // positive behind this side
    float speed = Dot(out, direction);
    if (depth <= 0) inside = false;
    if (speed == 0) {
      if (depth <= 0) return false;
    } else if (speed < 0) {
      // Equality counts, so that a ray starting on a side and heading inward takes the normal of
      // that side at distance 0.
      if (depth / speed >= enter) {
        enter = depth / speed;
        normal = out;
      }
    } else {
      leave = Min(leave, depth / speed);
    }
    if (leave < enter) return false;
  }
  if (!inside && normal == Vector2()) return false;   // starts on a side and goes away from it
  normal = inside ? -direction : Normalize(normal);
  distance = inside ? 0 : enter;
  return true;
}

float Turn(Vector2 a, Vector2 b, Vector2 c) { return Cross(b - a, c - b); }

// Takes the triangle into the piece when they share a side and stay convex together.
bool Join(ConvexShape& piece, Vector2 a, Vector2 b, Vector2 c) {
  if (piece.count == ConvexShape::MostPoints) return false;
  int n = piece.count;
  for (int i = 0; i < n; ++i) {   // the triangle's side a-b runs the other way in the piece
    Vector2 from = piece.points[i], to = piece.points[(i + 1) % n];
    if (from != b || to != a) continue;
    // With c put in, the corners at both ends of the shared side must not bend inward; a straight
    // one is allowed.
    if (Turn(piece.points[(i + n - 1) % n], from, c) < 0 || Turn(c, to, piece.points[(i + 2) % n]) < 0) return false;
    for (int j = n; j > i + 1; --j) piece.points[j] = piece.points[j - 1];
    piece.points[i + 1] = c;
    ++piece.count;
    return true;
  }
  return false;
}

}  // namespace

Bounds ConvexShape::GetBounds() const {
  Bounds bounds{points[0], points[0]};
  for (int i = 1; i < count; ++i) bounds.Add(points[i]);
  return {bounds.min - Vector2(radius, radius), bounds.max + Vector2(radius, radius)};
}

bool ConvexShape::Contains(Vector2 point) const {
  if (count == 1) return LengthSquared(point - points[0]) <= radius * radius;
  if (count == 2) return false;
  for (int i = 0; i < count; ++i)
    if (Cross(points[(i + 1) % count] - points[i], point - points[i]) < 0) return false;
  return true;
}

bool Overlap(const ConvexShape& a, const ConvexShape& b) {
  return NearestPoints(a, b).distance <= a.radius + b.radius + TouchDistance;
}

Separation Separate(const ConvexShape& a, const ConvexShape& b) {
  Separation result;
  b2DistanceOutput nearest = NearestPoints(a, b);
  float cores = nearest.distance;
  result.pointOnFirst = FromB2(nearest.pointA);
  result.pointOnSecond = FromB2(nearest.pointB);
  if (cores > CoreDistance) {
    result.normal = (result.pointOnFirst - result.pointOnSecond) / cores;
  } else {
    WayOut outOfB = FindWayOut(b, a), outOfA = FindWayOut(a, b);
    // A single point has no sides and comes back with -INFINITY and a zero normal, so the other
    // shape decides. If neither has sides, as with two circles on one centre, the normal is simply
    // up.
    if (outOfB.separation >= outOfA.separation && outOfB.normal != Vector2()) {
      cores = outOfB.separation;
      result.normal = outOfB.normal;
      result.pointOnFirst = outOfB.deepest;
      result.pointOnSecond = outOfB.deepest - outOfB.normal * cores;
    } else if (outOfA.normal != Vector2()) {
      cores = outOfA.separation;
      result.normal = -outOfA.normal;
      result.pointOnSecond = outOfA.deepest;
      result.pointOnFirst = outOfA.deepest - outOfA.normal * cores;
    } else {
      result.normal = {0, 1};
    }
  }
  // A circle of radius 1 centred 0.8 above a floor segment has cores 0.8 and so distance -0.2; its
  // point moves down by 1, to 0.2 below the floor.
  result.distance = cores - a.radius - b.radius;
  result.pointOnFirst -= result.normal * a.radius;
  result.pointOnSecond += result.normal * b.radius;
  return result;
}

bool CastRay(const ConvexShape& shape, Vector2 origin, Vector2 direction, float length, float& distance,
             Vector2& normal) {
  auto cast = shape.count == 1 ? CastOnCircle : shape.count == 2 ? CastOnSegment : CastOnPolygon;
  return cast(shape, origin, direction, length, distance, normal);
}

void FillOutline(std::span<const Vector2> outline, std::vector<ConvexShape>& pieces) {
  // Triangles are joined only to pieces of this call, not to those already in the list.
  std::size_t first = pieces.size();
  std::vector<int> corners = Triangulate(outline);
  for (std::size_t i = 0; i < corners.size(); i += 3) {
    Vector2 a = outline[corners[i]], b = outline[corners[i + 1]], c = outline[corners[i + 2]];
    if (Turn(a, b, c) < 0) std::swap(a, c);
    if (Turn(a, b, c) <= 0) continue;
    // Join looks only at side a-b, so the triangle is turned twice to offer its other two sides.
    bool joined = pieces.size() > first && (Join(pieces.back(), a, b, c) || Join(pieces.back(), b, c, a) ||
                                            Join(pieces.back(), c, a, b));
    if (!joined) pieces.push_back({{a, b, c}, 3});
  }
}

}  // namespace platform
