#pragma once
// Pictures in memory.

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "platform/math/Math.h"

namespace platform {

class Texture {
 public:
  Texture(int width, int height, std::vector<std::uint32_t> pixels);   // R, G, B, A bytes, the top row first
  Texture(const Texture&) = delete;
  Texture& operator=(const Texture&) = delete;

  static std::shared_ptr<Texture> Load(const std::string& path);   // a PNG below the data folder; throws DataError
  static std::shared_ptr<Texture> FromColor(const Color& color, int width = 1, int height = 1);
  static std::shared_ptr<Texture> FromPng(const std::vector<std::uint8_t>& bytes);   // none when it is no picture

  static const Texture& SoftDot();                                 // white, fading toward its edge

  int Width() const { return m_Levels[0].width; }
  int Height() const { return m_Levels[0].height; }
  // The top row first, as what it is made from, but here the colours carry their alpha.
  const std::vector<std::uint32_t>& Pixels() const { return m_Levels[0].pixels; }
  std::vector<std::uint8_t> ToPng() const;         // of an opaque one

  // For drawing: itself, then copies that are each half as large as the one before.
  struct Level {
    int width, height;
    std::vector<std::uint32_t> pixels;
  };
  const std::vector<Level>& Levels() const;        // made on the first call

 private:
  mutable std::vector<Level> m_Levels;
};

}  // namespace platform
