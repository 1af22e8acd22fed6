#pragma once
// Pictures in memory.

#include <atomic>
#include <cstdint>
#include <future>
#include <memory>
#include <span>
#include <string>
#include <vector>

#include "platform/math/Math.h"

namespace platform {

class Texture {
 public:
  Texture(int width, int height, std::vector<std::uint32_t> pixels);   // R, G, B, A bytes, the top row first
  Texture(const Texture&) = delete;
  Texture& operator=(const Texture&) = delete;

  // A PNG below the data folder, the same one for all who hold it; throws DataError when it is none. Any thread may load.
  // Its pixels are read beside the frames: only who needs them at once waits for them.
  static std::shared_ptr<Texture> Load(const std::string& path);
  static std::shared_ptr<Texture> FromColor(const Color& color, int width = 1, int height = 1);
  static std::shared_ptr<Texture> FromPng(const std::vector<std::uint8_t>& bytes);   // none when it is no picture

  static const Texture& SoftDot();                                 // white, fading toward its edge

  int Width() const { return m_Width; }
  int Height() const { return m_Height; }
  // The top row first, as what it is made from, but here the colours carry their alpha.
  const std::vector<std::uint32_t>& Pixels() const { return Loaded()->levels[0].pixels; }
  std::vector<std::uint8_t> ToPng() const;         // of an opaque one

  // All pixels anew, given as to the constructor: a video's next frame, a text that changed. What was drawn with it
  // before keeps its look. A texture that changes looks best near its own size.
  void SetPixels(std::span<const std::uint32_t> pixels);

  // --- for drawing ---
  struct Level {
    int width, height;
    std::vector<std::uint32_t> pixels;
  };
  struct Image {
    std::vector<Level> levels;   // the pixels, then copies that are each half as large as the one before
    std::uint64_t serial = ++s_Images;   // no other one has had it
  };
  // Whoever draws holds on to this until the picture is finished, whatever becomes of the texture.
  std::shared_ptr<const Image> ToDraw() const;
  std::vector<std::uint32_t>& Overwrite();         // all pixels will be written by the caller, colours with their alpha

 private:
  Texture(int width, int height) : m_Width(width), m_Height(height) {}
  const std::shared_ptr<Image>& Loaded() const;

  static inline std::atomic<std::uint64_t> s_Images;

  int m_Width, m_Height;
  mutable std::shared_ptr<Image> m_Image;          // none until it is taken from m_Loading
  mutable std::future<std::shared_ptr<Image>> m_Loading;
  bool m_Changes = false;                          // smaller copies would cost more than they show
};

}  // namespace platform
