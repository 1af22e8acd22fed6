#include "platform/drawing/Texture.h"

#include <SDL.h>
#include <SDL_image.h>

#include <algorithm>
#include <cstring>
#include <mutex>
#include <unordered_map>

#include "platform/scene/Scene.h"
#include "platform/system/Log.h"

namespace platform {
namespace {

std::shared_ptr<Texture> FromSurface(SDL_Surface* loaded) {
  if (!loaded) return nullptr;
  SDL_Surface* surface = SDL_ConvertSurfaceFormat(loaded, SDL_PIXELFORMAT_RGBA32, 0);
  SDL_FreeSurface(loaded);
  if (!surface) return nullptr;
  std::vector<std::uint32_t> pixels(static_cast<std::size_t>(surface->w) * surface->h);
  for (int y = 0; y < surface->h; ++y)
    std::memcpy(&pixels[static_cast<std::size_t>(y) * surface->w],
                static_cast<const std::uint8_t*>(surface->pixels) + static_cast<std::size_t>(y) * surface->pitch,
                static_cast<std::size_t>(surface->w) * 4);
  auto texture = std::make_shared<Texture>(surface->w, surface->h, std::move(pixels));
  SDL_FreeSurface(surface);
  texture->ToDraw();   // now, rather than in the frame that shows it first
  return texture;
}

void Premultiply(std::vector<std::uint32_t>& pixels) {
  for (std::uint32_t& pixel : pixels) {
    std::uint8_t c[4];
    std::memcpy(c, &pixel, 4);
    if (c[3] == 255) continue;
    for (int i = 0; i < 3; ++i) c[i] = static_cast<std::uint8_t>((c[i] * c[3] + 127) / 255);
    std::memcpy(&pixel, c, 4);
  }
}

}  // namespace

Texture::Texture(int width, int height, std::vector<std::uint32_t> pixels) {
  pixels.resize(static_cast<std::size_t>(width) * height);
  Premultiply(pixels);
  m_Image->levels.push_back({width, height, std::move(pixels)});
}

void Texture::SetPixels(std::span<const std::uint32_t> pixels) {
  std::vector<std::uint32_t>& own = Overwrite();
  std::copy_n(pixels.begin(), std::min(pixels.size(), own.size()), own.begin());
  Premultiply(own);
}

std::vector<std::uint32_t>& Texture::Overwrite() {
  m_Changes = true;
  Level level{Width(), Height(), {}};
  if (m_Image.use_count() == 1) level.pixels = std::move(m_Image->levels[0].pixels);   // nobody draws with it now
  level.pixels.resize(static_cast<std::size_t>(level.width) * level.height);
  m_Image = std::make_shared<Image>();   // always another one: whoever keeps a copy sees by that that it is old
  m_Image->levels.push_back(std::move(level));
  return m_Image->levels[0].pixels;
}

std::shared_ptr<Texture> Texture::Load(const std::string& path) {
  static std::mutex mutex;
  static auto& loaded = *new std::unordered_map<std::string, std::weak_ptr<Texture>>;
  const std::string file = Scenes::DataFolder() + "/" + path;
  {
    std::lock_guard lock(mutex);
    if (std::shared_ptr<Texture> texture = loaded[file].lock()) return texture;
  }
  auto texture = FromSurface(IMG_Load(file.c_str()));
  if (!texture) throw DataError("the picture \"" + path + "\" cannot be read: " + IMG_GetError());
  std::lock_guard lock(mutex);
  loaded[file] = texture;
  return texture;
}

std::shared_ptr<Texture> Texture::FromPng(const std::vector<std::uint8_t>& bytes) {
  SDL_RWops* source = SDL_RWFromConstMem(bytes.data(), static_cast<int>(bytes.size()));
  if (!source) return nullptr;
  auto texture = IMG_isPNG(source) ? FromSurface(IMG_LoadPNG_RW(source)) : nullptr;
  SDL_RWclose(source);
  return texture;
}

const Texture& Texture::SoftDot() {
  static const auto& dot = *[] {
    constexpr int Size = 32;
    std::vector<std::uint32_t> pixels(Size * Size);
    for (int i = 0; i < Size * Size; ++i) {
      Vector2 p{static_cast<float>(i % Size) + 0.5f, static_cast<float>(i / Size) + 0.5f};
      float edge = Clamp01(1 - Length(p * (2.0f / Size) - Vector2(1, 1)));
      const std::uint8_t bytes[4] = {255, 255, 255, static_cast<std::uint8_t>(255 * edge * edge * (3 - 2 * edge))};
      std::memcpy(&pixels[static_cast<std::size_t>(i)], bytes, 4);
    }
    return new Texture(Size, Size, std::move(pixels));
  }();
  return dot;
}

std::shared_ptr<Texture> Texture::FromColor(const Color& color, int width, int height) {
  const float parts[4] = {color.r, color.g, color.b, color.a};
  std::uint8_t bytes[4];
  for (int i = 0; i < 4; ++i) bytes[i] = static_cast<std::uint8_t>(RoundToInt(Clamp01(parts[i]) * 255));
  std::uint32_t pixel;
  std::memcpy(&pixel, bytes, 4);
  return std::make_shared<Texture>(width, height, std::vector(static_cast<std::size_t>(width) * height, pixel));
}

std::shared_ptr<const Texture::Image> Texture::ToDraw() const {
  std::vector<Level>& levels = m_Image->levels;
  while (!m_Changes && levels.back().width > 1 && levels.back().height > 1) {
    const Level& large = levels.back();
    Level small{large.width / 2, large.height / 2, {}};
    small.pixels.resize(static_cast<std::size_t>(small.width) * small.height);
    for (int y = 0; y < small.height; ++y)
      for (int x = 0; x < small.width; ++x) {
        int sums[4] = {2, 2, 2, 2};
        for (int part = 0; part < 4; ++part) {
          std::uint8_t c[4];
          std::memcpy(c, &large.pixels[static_cast<std::size_t>((2 * y + part / 2) * large.width + 2 * x + part % 2)], 4);
          for (int i = 0; i < 4; ++i) sums[i] += c[i];
        }
        const std::uint8_t c[4] = {static_cast<std::uint8_t>(sums[0] / 4), static_cast<std::uint8_t>(sums[1] / 4),
                                   static_cast<std::uint8_t>(sums[2] / 4), static_cast<std::uint8_t>(sums[3] / 4)};
        std::memcpy(&small.pixels[static_cast<std::size_t>(y * small.width + x)], c, 4);
      }
    levels.push_back(std::move(small));
  }
  return m_Image;
}

std::vector<std::uint8_t> Texture::ToPng() const {
  SDL_Surface* surface = SDL_CreateRGBSurfaceWithFormatFrom(const_cast<std::uint32_t*>(Pixels().data()), Width(), Height(), 32,
                                                            Width() * 4, SDL_PIXELFORMAT_RGBA32);
  // Room for the worst case: PNG adds little to pixels that cannot be compressed.
  std::vector<std::uint8_t> bytes(Pixels().size() * 4 + static_cast<std::size_t>(Height()) * 16 + 65536);
  SDL_RWops* out = SDL_RWFromMem(bytes.data(), static_cast<int>(bytes.size()));
  bool saved = surface && out && IMG_SavePNG_RW(surface, out, 0) == 0;
  std::size_t size = saved ? static_cast<std::size_t>(SDL_RWtell(out)) : 0;
  if (out) SDL_RWclose(out);
  SDL_FreeSurface(surface);
  bytes.resize(size);
  return bytes;
}

}  // namespace platform
