#pragma once
// Fills pictures with the graphics card, by OpenGL ES 3. The context that was current when it was made must be current
// in all its calls.

#include <memory>
#include <vector>

#include "platform/drawing/Picture.h"

namespace platform {

class GraphicsCard {
 public:
  GraphicsCard();                         // throws std::runtime_error when the card cannot do what is needed
  ~GraphicsCard();
  GraphicsCard(const GraphicsCard&) = delete;
  GraphicsCard& operator=(const GraphicsCard&) = delete;

  static bool IsSoftware();               // there is no card: the processor does its work
  bool HasFailed() const;                 // the context is lost, or out of memory

  void Fill(const Picture& picture);
  void CopyTo(const Picture::Image& target);   // the last picture, into a texture of its size
  void Show(int width, int height);       // in the window, which has this size in pixels
  void Read(std::vector<std::uint32_t>& pixels);   // as Rasterize gives them

 private:
  struct Surface {                        // where pictures of one size are drawn
    int width = 0, height = 0;
    unsigned samples = 0, fineColor = 0;  // with several samples to a pixel,
    unsigned pixels = 0, color = 0;       // and the result
    int lastUsed = 0;
  };
  struct Program {
    unsigned name;
    int scale, window, mask, dissolve, fromOrigin;
  };
  // Images never change, so each is uploaded once.
  struct Upload {
    const Texture::Image* image;
    std::weak_ptr<const Texture::Image> alive;
    unsigned name;
    int width, height, levels;
  };

  static Program Build(const char* defines);
  static void Delete(const Surface& surface);
  void UseSurface(int width, int height);
  void CopyPixels(unsigned from, unsigned to);
  unsigned TextureOf(const Picture::Image& image);
  void ForgetUnused();
  void Use(const Picture& picture, const Picture::Command& command);

  Program m_Plain, m_Cut, m_Drain;
  int m_SampleCount = 0, m_PictureCount = 0;
  std::vector<Surface> m_Surfaces;
  Surface m_Surface;                      // of the last picture
  std::vector<Upload> m_Uploads;
  unsigned m_Layout = 0, m_Vertices = 0, m_Indices = 0;
  std::size_t m_VertexRoom = 0, m_IndexRoom = 0;
  unsigned m_Kept = 0, m_Repeated = 0;    // samplers: a texture ends at its edges, or begins anew there
  unsigned m_White = 0, m_Spots = 0, m_Copier = 0;
};

}  // namespace platform
