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
  RECORD(Mesh);
};

// Cuts a simple polygon into triangles: three indices into `polygon` each.
std::vector<int> Triangulate(std::span<const Vector2> polygon);

}  // namespace platform
