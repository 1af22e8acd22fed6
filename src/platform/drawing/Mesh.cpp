#include "platform/drawing/Mesh.h"

#include <numeric>

namespace platform {

FIELDS(Mesh, vertices, colors, uvs, triangles);

void Mesh::Clear() {
  vertices.clear();
  colors.clear();
  uvs.clear();
  triangles.clear();
}

std::vector<int> Triangulate(std::span<const Vector2> polygon) {
  std::vector<int> left(polygon.size()), triangles;
  std::iota(left.begin(), left.end(), 0);
  float area = 0;
  for (std::size_t i = 0; i < polygon.size(); ++i) area += Cross(polygon[i], polygon[(i + 1) % polygon.size()]);
  float turn = area < 0 ? -1.0f : 1.0f;

  auto inside = [&](Vector2 p, Vector2 a, Vector2 b, Vector2 c) {
    if (p == a || p == b || p == c) return false;   // outlines that touch themselves
    return turn * Cross(b - a, p - a) >= 0 && turn * Cross(c - b, p - b) >= 0 && turn * Cross(a - c, p - c) >= 0;
  };
  std::size_t i = 0, tried = 0;
  while (left.size() >= 3) {
    std::size_t n = left.size();
    int ia = left[(i + n - 1) % n], ib = left[i % n], ic = left[(i + 1) % n];
    Vector2 a = polygon[ia], b = polygon[ib], c = polygon[ic];
    float corner = turn * Cross(b - a, c - b);
    bool ear = corner > 0;
    for (std::size_t k = 0; ear && k < n; ++k)
      if (left[k] != ia && left[k] != ib && left[k] != ic) ear = !inside(polygon[left[k]], a, b, c);
    // A flat corner covers nothing. When no ear is left the outline crosses itself: cut on, so that this ends.
    if (ear || corner == 0 || tried > n) {
      if (corner != 0) triangles.insert(triangles.end(), {ia, ib, ic});
      left.erase(left.begin() + static_cast<std::ptrdiff_t>(i % n));
      tried = 0;
      ++i;   // corners in turn: large triangles inside and small ones around are drawn faster than a fan of long ones
    } else {
      ++i;
      ++tried;
    }
    if (i >= left.size()) i = 0;
  }
  return triangles;
}

}  // namespace platform
