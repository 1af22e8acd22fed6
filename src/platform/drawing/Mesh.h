#pragma once
// Triangles built by data or at run time.

#include <span>
#include <vector>

#include "platform/data/Fields.h"

namespace platform {

struct Mesh {
  std::vector<Vector3> vertices;
  std::vector<Color> colors;      // one a vertex, or none: white
  std::vector<Vector2> uvs;       // one a vertex, or none; (0, 0) is the bottom left of the texture
  std::vector<int> triangles;     // three vertices each, any way round

  void Clear();                   // keeps the memory
  void Check(ReadContext& context);

  // A flat sheet of columns x rows vertices: column after column, each from the top.
  static Mesh Sheet(int columns, int rows, const Vector3& topLeft, const Vector3& right, const Vector3& down);
  RECORD(Mesh);
};

// Adds a band along a line. The texture runs along it, `uv` is the part of it that is used.
struct StripPoint {
  Vector3 position;
  float width = 0;
  Color color = Color::White;
};
void AddStrip(Mesh& mesh, std::span<const StripPoint> line, bool closed = false, const Rect& uv = {0, 0, 1, 1});

// Cuts a simple polygon into triangles: three indices into `polygon` each.
std::vector<int> Triangulate(std::span<const Vector2> polygon);

}  // namespace platform
