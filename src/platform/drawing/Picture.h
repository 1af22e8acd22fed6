#pragma once
// A picture before it is filled: its triangles, in pixels and in their order. Our own rasterizer fills it, or the
// graphics card.

#include <memory>
#include <vector>

#include "platform/drawing/Painter.h"

namespace platform {

struct Picture {
  struct Vertex {
    Vector2 position;        // pixels from the top left
    Vector2 uv;              // (0, 0) is the top left of the texture
    Color color = Color::White;
  };
  struct Paint {
    const Texture* texture = nullptr;
    Blend blend = Blend::Alpha;
    bool coarse = false;                // needs no soft edges: what covers the whole picture is cheaper so
    bool behind = false;                // its texture is all that was drawn before it
    const Cutout* cutout = nullptr;     // its places are in pixels
  };
  using Image = std::shared_ptr<const Texture::Image>;
  struct Command {
    Blend blend;
    bool coarse, behind;
    bool repeats = false;               // the texture
    int cutout = -1;                    // -1: none
    int firstIndex, endIndex;
    Rect clip;
    float top = INFINITY, bottom = -INFINITY;
    Image texture, mask;
  };

  int width = 0, height = 0;
  bool opaque = true;                   // black where nothing is drawn, or transparent
  std::vector<Vertex> vertices;
  std::vector<int> indices;
  std::vector<Command> commands;
  std::vector<Cutout> cutouts;

  void Begin(int newWidth, int newHeight, bool isOpaque = true);
  void SetClip(const Rect& area) { m_Clip = area; }   // pixels; for what is added from now on
  // Notes what the vertices and indices show that came since the last call; indices count from the first of them.
  void Add(const Paint& paint);
  void End();                           // it is filled: lets go of the textures

 private:
  Rect m_Clip;
  std::size_t m_FirstVertex = 0, m_FirstIndex = 0;
};

// Things dissolve in patches: how late each spot goes, 0..1. The left side goes on at the right one.
namespace Dissolve {
constexpr int Size = 128;               // spots to a side; they cover the reach of the cutout
constexpr float Soft = 0.08f;           // of the patches' edges
constexpr float Patches = 0.45f;        // how much they count beside the distance from the origin
const std::vector<float>& Spots();
}  // namespace Dissolve

}  // namespace platform
