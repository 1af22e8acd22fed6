#pragma once
// Fills triangles in a picture in memory.
//
// What is added is only noted down. Finish draws it, in bands of rows that all cores share; a band is small enough to
// stay in a core's own memory, so it can afford to be drawn finer than the picture, which makes all edges soft.

#include <cstdint>
#include <span>
#include <vector>

#include "platform/drawing/Painter.h"

namespace platform {

class Rasterizer {
 public:
  struct Vertex {
    Vector2 position;        // pixels from the top left
    Vector2 uv;              // (0, 0) is the top left of the texture
    Color color = Color::White;
  };
  struct Paint {
    const Texture* texture = nullptr;
    Blend blend = Blend::Alpha;
    bool coarse = false;                // needs no soft edges: what covers the whole picture is cheaper so
    const Cutout* cutout = nullptr;     // copied; its places are in pixels
  };

  // A new picture; with 2 samples to a pixel in each direction, or 1. `background` has R, G, B, A bytes.
  void Begin(int width, int height, int samples, std::uint32_t background = 0xff000000);
  void SetClip(const Rect& area) { m_Clip = area; }   // pixels; for what is added from now on

  // Between these, vertices are added to `Vertices()`; indices count from the first of them.
  std::vector<Vertex>& Vertices() { return m_Vertices; }
  std::vector<int>& Indices() { return m_Indices; }
  void Add(const Paint& paint);         // the vertices and indices that are new

  void Finish(std::vector<std::uint32_t>& picture);   // R, G, B, A bytes, the top row first

 private:
  friend class Band;
  using Image = std::shared_ptr<const Texture::Image>;
  struct Command {
    Blend blend;
    bool coarse;
    int cutout;                         // -1: none
    Image texture, mask;
    int firstIndex, endIndex;
    Rect clip;
    float top, bottom;
  };

  int m_Width = 0, m_Height = 0, m_Samples = 1;
  std::uint32_t m_Background = 0;
  Rect m_Clip;
  std::vector<Vertex> m_Vertices;
  std::vector<int> m_Indices;
  std::size_t m_FirstVertex = 0, m_FirstIndex = 0;
  std::vector<Command> m_Commands;
  std::vector<Cutout> m_Cutouts;
  std::uint32_t* m_Picture = nullptr;
};

}  // namespace platform
