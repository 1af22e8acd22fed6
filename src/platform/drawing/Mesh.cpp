/*
 * Builds and checks triangle meshes: strips along a line, flat grids, and polygons cut into
 * triangles. AddStrip appends to a mesh that may already hold something, Sheet makes a new one,
 * and Triangulate returns only indices into the outline it was given. Triangles are triples of
 * indices into the vertices, and Check drops them when one points outside.
 */
#include "platform/drawing/Mesh.h"

#include <algorithm>
#include <numeric>

namespace platform {

FIELDS(Mesh, vertices, colors, uvs, triangles);

void Mesh::Check(ReadContext& context) {
  int count = static_cast<int>(vertices.size());
  if (std::all_of(triangles.begin(), triangles.end(), [count](int i) { return i >= 0 && i < count; })) return;
  // One bad index costs all triangles, while the vertices stay. Clearing comes before the report,
  // so no bad index is left whatever Fail does.
  triangles.clear();
  context.Fail("triangles: there are only " + std::to_string(count) + " vertices");
}

void Mesh::Clear() {
  vertices.clear();
  colors.clear();
  uvs.clear();
  triangles.clear();
}

// Each point gives two vertices, one on either side. A closed line must repeat its first point at
// the end: the neighbours across the seam are then the last but one and the second.
void AddStrip(Mesh& mesh, std::span<const StripPoint> line, bool closed, const Rect& uv) {
  std::size_t n = line.size();
  if (n < 2) return;
  for (std::size_t i = 0; i < n; ++i) {
    Vector2 at{line[i].position};
    Vector2 before{line[i > 0 ? i - 1 : closed ? n - 2 : i].position};
    Vector2 after{line[i + 1 < n ? i + 1 : closed ? 1 : i].position};
    Vector2 in = Normalize(at - before), out = Normalize(after - at);
    Vector2 along = Normalize(in + out);
    // The directions cancel out where the line turns straight back, and an open end has only one
    // of them.
    if (along == Vector2()) along = in == Vector2() ? out : in;
    // A corner is wider than the line; a sharp one is cut off.
    float stretch = 1 / Max(0.5f, Dot(along, in == Vector2() ? out : in));
    // At a right angle the dot product is 0.707, so a width of 10 reaches 7.07 to each side
    // instead of 5. The limit of 0.5 stops this at twice the half width.
    Vector2 side = Vector2(-along.y, along.x) * (line[i].width / 2 * stretch);
    float u = uv.x + uv.width * static_cast<float>(i) / static_cast<float>(n - 1);
    int v = static_cast<int>(mesh.vertices.size());
    for (float sign : {1.0f, -1.0f}) {
      mesh.vertices.push_back(line[i].position + Vector3(side * sign));
      mesh.colors.push_back(line[i].color);
      mesh.uvs.push_back({u, sign > 0 ? uv.yMax() : uv.y});
    }
    if (i > 0) mesh.triangles.insert(mesh.triangles.end(), {v - 2, v - 1, v, v - 1, v + 1, v});
  }
}

// Both counts must be at least 2, as the steps divide by one less.
Mesh Mesh::Sheet(int columns, int rows, const Vector3& topLeft, const Vector3& right, const Vector3& down) {
  Mesh mesh;
  for (int column = 0; column < columns; ++column) {
    for (int row = 0; row < rows; ++row) {
      const float x = static_cast<float>(column) / static_cast<float>(columns - 1);
      const float y = static_cast<float>(row) / static_cast<float>(rows - 1);
      mesh.vertices.push_back(topLeft + right * x + down * y);
      mesh.uvs.push_back({x, 1 - y});
      if (column == 0 || row == 0) continue;
      // Vertices run down each column. With 3 rows the second vertex of the second column is 4,
      // and its cell gives the triangles 0, 3, 4 and 0, 4, 1.
      const int v = column * rows + row;
      mesh.triangles.insert(mesh.triangles.end(), {v - rows - 1, v - 1, v, v - rows - 1, v, v - rows});
    }
  }
  return mesh;
}

// Cuts off one corner after another as long as no other point lies in its triangle. A square gives
// 3, 0, 1 and then 3, 1, 2; fewer than three points give nothing.
std::vector<int> Triangulate(std::span<const Vector2> polygon) {
  std::vector<int> left(polygon.size()), triangles;
  std::iota(left.begin(), left.end(), 0);
  float area = 0;
  for (std::size_t i = 0; i < polygon.size(); ++i) area += Cross(polygon[i], polygon[(i + 1) % polygon.size()]);
  // The sign of the area tells which way the outline runs, and multiplying by it lets the tests
  // below serve both ways.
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
    Bounds around{a, a};   // asked first: of a rock's 1,700 points few are near
    around.Add(b);
    around.Add(c);
    for (std::size_t k = 0; ear && k < n; ++k) ear = !around.Contains(polygon[left[k]]) || !inside(polygon[left[k]], a, b, c);
    // A flat corner covers nothing. When no ear is left the outline crosses itself: cut on, so that this ends.
    if (ear || corner == 0 || tried > n) {
      if (corner != 0) triangles.insert(triangles.end(), {ia, ib, ic});
      // i stays, so it now means the corner after the one cut off; the line at the end of the loop
      // brings it back to 0 past the last.
      left.erase(left.begin() + static_cast<std::ptrdiff_t>(i % n));
      tried = 0;
    } else {
      ++i;
      ++tried;
    }
    if (i >= left.size()) i = 0;
  }
  return triangles;
}

}  // namespace platform
