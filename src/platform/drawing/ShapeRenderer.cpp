/*
 * Turns a shape's settings into one coloured triangle mesh and draws it. Closed shapes pass from
 * an outline to triangulation, with an optional transparent rim; Ground and Surface become a band
 * along the EdgeCollider's line. The mesh and its extent are built when bounds or drawing first
 * ask for them, then kept until Rebuild clears m_Built. The edge's points are copied too, so a
 * changed edge also shows only after Rebuild.
 */
#include "platform/drawing/ShapeRenderer.h"

#include <algorithm>

#include "platform/physics/Collider.h"

namespace platform {

FIELDS(ShapeRenderer, kind, points, smooth, size, radius, color, bottomColor, fadesOut, softness);

namespace {

constexpr int RoundSteps = 12;    // of a quarter circle
constexpr int CurveSteps = 8;     // between two points of a smooth outline

// Both ends are included, so arcs that meet give the same point twice; Outline removes these.
void AddArc(std::vector<Vector2>& outline, Vector2 center, Vector2 radius, int quarter) {
  for (int i = 0; i <= RoundSteps; ++i) {
    float angle = (static_cast<float>(quarter) + static_cast<float>(i) / RoundSteps) * Pi / 2;
    outline.push_back(center + Vector2(std::cos(angle) * radius.x, std::sin(angle) * radius.y));
  }
}

// A curve that passes through every point.
std::vector<Vector2> Smooth(const std::vector<Vector2>& points) {
  std::vector<Vector2> outline;
  std::size_t n = points.size();
  for (std::size_t i = 0; i < n; ++i) {
    Vector2 a = points[(i + n - 1) % n], b = points[i], c = points[(i + 1) % n], d = points[(i + 2) % n];
    // k stops at 7 of 8 because the next stretch starts with its own t = 0. Five points give 40.
    for (int k = 0; k < CurveSteps; ++k) {
      outline.emplace_back(CurveThrough(a, b, c, d, static_cast<float>(k) / CurveSteps));
    }
  }
  return outline;
}

// The way to the right of the path through `at`, longer at a corner so that both sides keep their distance.
Vector2 RightOf(Vector2 before, Vector2 at, Vector2 after) {
  Vector2 in = Normalize(at - before), out = Normalize(after - at);
  if (in == Vector2()) in = out;
  if (out == Vector2()) out = in;
  Vector2 along = Normalize(in + out);
  // At a right angle the dot product is about 0.71, so the result is 1.41 long. The floor of 0.4
  // keeps a sharp spike within 2.5.
  return Vector2(along.y, -along.x) / Max(0.4f, Dot(along, in));
}

}  // namespace

std::vector<Vector2> ShapeRenderer::Outline() const {
  std::vector<Vector2> outline;
  Vector2 half = size * 0.5f;
  if (kind == Kind::Polygon) {
    outline = smooth && points.size() > 2 ? Smooth(points) : points;
  } else {
    // For size 4 by 1 and radius 3 the corner is 0.5 and the inner half size (1.5, 0): a capsule.
    float corner = Min(radius, Min(half.x, half.y));
    Vector2 arc = kind == Kind::Ellipse ? half : Vector2(corner, corner), inner = half - arc;
    AddArc(outline, {inner.x, inner.y}, arc, 0);
    AddArc(outline, {-inner.x, inner.y}, arc, 1);
    AddArc(outline, {-inner.x, -inner.y}, arc, 2);
    AddArc(outline, {inner.x, -inner.y}, arc, 3);
  }
  auto same = [](Vector2 a, Vector2 b) { return Distance(a, b) < 1e-4f; };
  // With radius 0 each arc is 13 times the same corner; this leaves the box its four points.
  outline.erase(std::unique(outline.begin(), outline.end(), same), outline.end());
  while (outline.size() > 1 && same(outline.front(), outline.back())) outline.pop_back();
  return outline;
}

void ShapeRenderer::AddOutline(const std::vector<Vector2>& outline) const {
  m_Mesh.vertices.assign(outline.begin(), outline.end());
  m_Mesh.triangles = Triangulate(outline);
  if (softness <= 0) return;
  float area = 0;
  std::size_t n = outline.size();
  // Twice the signed area: negative means clockwise, where the right side points inwards and
  // softness must change its sign.
  for (std::size_t i = 0; i < n; ++i) area += Cross(outline[i], outline[(i + 1) % n]);
  for (std::size_t i = 0; i < n; ++i) {
    Vector2 out = RightOf(outline[(i + n - 1) % n], outline[i], outline[(i + 1) % n]);
    m_Mesh.vertices.push_back(outline[i] + out * (area < 0 ? -softness : softness));
    int a = static_cast<int>(i), b = static_cast<int>((i + 1) % n), m = static_cast<int>(n);
    m_Mesh.triangles.insert(m_Mesh.triangles.end(), {a, b, m + a, b, m + b, m + a});
  }
}

void ShapeRenderer::AddBand(const std::vector<Vector2>& line) const {
  // Starting from 0 keeps the object's own height in the range. A line between 1 and 3 with height
  // 2 gets its level bottom at -2; with height -2 the level top is at 5.
  float bottom = 0, top = 0;
  for (Vector2 p : line) {
    bottom = Min(bottom, p.y);
    top = Max(top, p.y);
  }
  for (std::size_t i = 0; i < line.size(); ++i) {
    Vector2 p = line[i];
    Vector2 below = kind == Kind::Ground
                        ? Vector2(p.x, (size.y < 0 ? top : bottom) - size.y)
                        : p + RightOf(line[i > 0 ? i - 1 : i], p, line[std::min(i + 1, line.size() - 1)]) * size.y;
    m_Mesh.vertices.push_back(p);
    m_Mesh.vertices.push_back(below);
    // Even vertices lie on the line, odd ones across from it.
    int v = static_cast<int>(2 * i);
    if (i > 0) m_Mesh.triangles.insert(m_Mesh.triangles.end(), {v - 2, v - 1, v, v - 1, v + 1, v});
  }
}

void ShapeRenderer::Build() const {
  m_Built = true;
  m_Mesh.Clear();
  m_Extent = {};
  std::size_t solid = ~std::size_t{0};   // the vertices after it are the faded edge
  if (kind == Kind::Ground || kind == Kind::Surface) {
    if (const auto* edge = GetComponent<EdgeCollider>()) AddBand(edge->Points());
  } else {
    std::vector<Vector2> outline = Outline();
    if (outline.size() > 2) AddOutline(outline);
    solid = outline.size();
  }
  if (m_Mesh.vertices.empty()) return;
  // Starts at a real vertex, so that the origin is not included by mistake.
  m_Extent = {m_Mesh.vertices[0], m_Mesh.vertices[0]};
  for (const Vector3& v : m_Mesh.vertices) m_Extent.Add(v);
  float height = Max(m_Extent.max.y - m_Extent.min.y, 1e-4f), width = Max(m_Extent.max.x - m_Extent.min.x, 1e-4f);
  for (std::size_t i = 0; i < m_Mesh.vertices.size(); ++i) {
    Color c = bottomColor ? Lerp(color, *bottomColor, (m_Extent.max.y - m_Mesh.vertices[i].y) / height) : color;
    if (fadesOut) {
      // 1 at the left end and 0 at the right, eased at both: a quarter of the way from the right
      // about 0.16 of the alpha is left.
      const float part = (m_Extent.max.x - m_Mesh.vertices[i].x) / width;
      c.a *= part * part * (3 - 2 * part);
    }
    m_Mesh.colors.push_back(i < solid ? c : c.WithAlpha(0));
  }
}

Bounds3 ShapeRenderer::WorldBounds() const {
  if (!m_Built) Build();
  return BoundsInWorld(Object(), m_Extent);
}

void ShapeRenderer::Draw(Painter& painter) {
  if (!m_Built) Build();
  DrawWithMaterial(painter, {.vertices = m_Mesh.vertices, .colors = m_Mesh.colors, .indices = m_Mesh.triangles}, &Object());
}

}  // namespace platform
