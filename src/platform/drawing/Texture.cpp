/*
 * Turns PNG files, PNG bytes, plain colours and raw pixels into images whose colours carry their
 * alpha, and hands them out for drawing. Load reads just the size at once and leaves the decoding
 * to a future; Loaded takes the result when pixels are first needed and keeps it in m_Image.
 * Overwrite, and SetPixels through it, puts a new Image in place of the old one, so whoever got
 * the old one from ToDraw can go on using it. Smaller levels are added when a PNG is decoded or on
 * the first ToDraw, and not after an overwrite.
 */
#include "platform/drawing/Texture.h"

#include <SDL.h>
#include <SDL_image.h>

#include <algorithm>
#include <cstring>
#include <fstream>
#include <mutex>
#include <unordered_map>

#include "platform/scene/Scene.h"
#include "platform/system/Clock.h"
#include "platform/system/Log.h"

namespace platform {
namespace {

// Bounds width times height; at four bytes a pixel that is 1 GiB for the largest level.
constexpr int MostPixels = 1 << 28;

// Works on bytes through memcpy, so alpha is the fourth byte whatever the machine's byte order.
// Adding 127 rounds to the nearest: 200 at alpha 128 gives (25600 + 127) / 255 = 100.
void Premultiply(std::vector<std::uint32_t>& pixels) {
  for (std::uint32_t& pixel : pixels) {
    std::uint8_t c[4];
    std::memcpy(c, &pixel, 4);
    if (c[3] == 255) continue;
    if (c[3] == 0) {
      pixel = 0;
      continue;
    }
    for (int i = 0; i < 3; ++i) c[i] = static_cast<std::uint8_t>((c[i] * c[3] + 127) / 255);
    std::memcpy(&pixel, c, 4);
  }
}

std::shared_ptr<Texture::Image> MakeImage(int width, int height, std::vector<std::uint32_t> pixels) {
  // Missing pixels become transparent black, so an empty vector makes a wholly transparent
  // picture; Loaded relies on that.
  pixels.resize(static_cast<std::size_t>(width) * height);
  Premultiply(pixels);
  auto image = std::make_shared<Texture::Image>();
  image->levels.push_back({width, height, std::move(pixels)});
  return image;
}

// Halves until one side is 1: 8 x 4 gives 4 x 2 and 2 x 1. An odd last row or column is left out,
// so a width of 5 becomes 2. Finished levels get nothing added, which lets ToDraw call this every
// time.
void AddSmallerLevels(std::vector<Texture::Level>& levels) {
  while (levels.back().width > 1 && levels.back().height > 1) {
    const Texture::Level& large = levels.back();
    Texture::Level small{large.width / 2, large.height / 2, {}};
    small.pixels.resize(static_cast<std::size_t>(small.width) * small.height);
    for (int y = 0; y < small.height; ++y) {
      const std::uint32_t* upper = &large.pixels[static_cast<std::size_t>(2 * y) * large.width];
      const std::uint32_t* lower = upper + large.width;
      std::uint32_t* to = &small.pixels[static_cast<std::size_t>(y) * small.width];
      for (int x = 0; x < small.width; ++x) {
        // Each byte has 16 bits to itself, and four times 255 plus 2 is 1022, so no sum spills
        // into its neighbour. The 2 rounds: 1, 2, 2, 2 give 9 >> 2 = 2. The last mask drops bits
        // that the shift moved down from the upper half.
        auto average = [&](int shift) {   // of every second byte, two at once
          constexpr std::uint32_t Mask = 0x00ff00ff;
          const std::uint32_t sum = (upper[2 * x] >> shift & Mask) + (upper[2 * x + 1] >> shift & Mask) +
                                    (lower[2 * x] >> shift & Mask) + (lower[2 * x + 1] >> shift & Mask) + 0x00020002;
          return (sum >> 2 & Mask) << shift;
        };
        to[x] = average(0) | average(8);
      }
    }
    // This may move the levels in memory, so `large` must not be used after it; the next turn
    // takes it anew.
    levels.push_back(std::move(small));
  }
}

// Takes the surface; none without one.
std::shared_ptr<Texture::Image> ReadImage(SDL_Surface* loaded) {
  if (!loaded) return nullptr;
  SDL_Surface* surface = SDL_ConvertSurfaceFormat(loaded, SDL_PIXELFORMAT_RGBA32, 0);
  SDL_FreeSurface(loaded);
  if (!surface) return nullptr;
  std::vector<std::uint32_t> pixels(static_cast<std::size_t>(surface->w) * surface->h);
  // Row by row, because a surface's pitch may be larger than its width times four.
  for (int y = 0; y < surface->h; ++y)
    std::memcpy(&pixels[static_cast<std::size_t>(y) * surface->w],
                static_cast<const std::uint8_t*>(surface->pixels) + static_cast<std::size_t>(y) * surface->pitch,
                static_cast<std::size_t>(surface->w) * 4);
  auto image = MakeImage(surface->w, surface->h, std::move(pixels));
  SDL_FreeSurface(surface);
  AddSmallerLevels(image->levels);   // now, rather than in the frame that shows it first
  return image;
}

// The beginning of a PNG says how large it is.
bool ReadSize(const std::string& file, int& width, int& height) {
  // Eight bytes of signature, eight of the first chunk's length and type, then width and height,
  // with the highest byte first.
  std::uint8_t head[24];
  if (!std::ifstream(file, std::ios::binary).read(reinterpret_cast<char*>(head), sizeof head)) return false;
  constexpr std::uint8_t Mark[] = {0x89, 'P', 'N', 'G', '\r', '\n', 0x1a, '\n'};
  if (!std::equal(std::begin(Mark), std::end(Mark), head)) return false;
  auto number = [](const std::uint8_t* b) { return b[0] << 24 | b[1] << 16 | b[2] << 8 | b[3]; };
  width = number(head + 16);
  height = number(head + 20);
  // Dividing avoids a product that could overflow, and height is known to be above 0 by then. A
  // number with its top bit set comes out negative and is refused.
  return width > 0 && height > 0 && width <= MostPixels / height;
}

}  // namespace

Texture::Texture(int width, int height, std::vector<std::uint32_t> pixels)
    : m_Width(width), m_Height(height), m_Image(MakeImage(width, height, std::move(pixels))) {}

const std::shared_ptr<Texture::Image>& Texture::Loaded() const {
  if (m_Image) return m_Image;
  // A future gives its result just once, so it is kept in m_Image. A deferred load is decoded
  // here, on the calling thread.
  m_Image = m_Loading.get();
  if (!m_Image || m_Image->levels[0].width != m_Width || m_Image->levels[0].height != m_Height) {
    Log::Error("a picture of " + std::to_string(m_Width) + " x " + std::to_string(m_Height) + " is damaged");
    // Width() and Height() have already been given out, so the substitute has the promised size
    // and callers get an image in any case.
    m_Image = MakeImage(m_Width, m_Height, {});
  }
  return m_Image;
}

void Texture::SetPixels(std::span<const std::uint32_t> pixels) {
  std::vector<std::uint32_t>& own = Overwrite();
  std::copy_n(pixels.begin(), std::min(pixels.size(), own.size()), own.begin());
  Premultiply(own);
}

std::vector<std::uint32_t>& Texture::Overwrite() {
  m_Changes = true;
  Level level{Width(), Height(), {}};
  // With m_Image as the sole holder the old buffer is reused without a copy; otherwise it stays
  // with the other holder and the new one starts as zeros. So the caller cannot count on the old
  // contents. The returned reference is good until the next Overwrite.
  if (Loaded().use_count() == 1) level.pixels = std::move(m_Image->levels[0].pixels);   // nobody draws with it now
  level.pixels.resize(static_cast<std::size_t>(level.width) * level.height);
  m_Image = std::make_shared<Image>();   // always another one: whoever keeps a copy sees by that that it is old
  m_Image->levels.push_back(std::move(level));
  return m_Image->levels[0].pixels;
}

std::shared_ptr<Texture> Texture::Load(const std::string& path) {
  static std::mutex mutex;
  // Weak pointers let a texture go with its last user; a later Load finds the entry expired and
  // reads the file again. The map itself is never destroyed, so it can still be used while the
  // program exits.
  static auto& loaded = *new std::unordered_map<std::string, std::weak_ptr<Texture>>;
  const std::string file = Scenes::DataFolder() + "/" + path;
  // Held to the end, so that two threads asking for one file get the same texture, and none finds
  // it before m_Loading is set.
  std::lock_guard lock(mutex);
  if (std::shared_ptr<Texture> texture = loaded[file].lock()) return texture;
  int width = 0, height = 0;
  if (!ReadSize(file, width, height)) throw DataError("the picture \"" + path + "\" cannot be read");
  [[maybe_unused]] static const int ready = IMG_Init(IMG_INIT_PNG);   // not left to the first of several threads
  std::shared_ptr<Texture> texture(new Texture(width, height));
  // A run without a display may never show it.
  const bool isBeside = Clock::g_IsRealTime;
  // The task captures the file name and not the texture, so it does not keep the texture alive.
  // Destroying a texture whose thread is still decoding waits for that thread, as futures of
  // std::async do.
  texture->m_Loading = std::async(isBeside ? std::launch::async : std::launch::deferred, [file, isBeside] {
    auto image = ReadImage(IMG_Load(file.c_str()));
    if (isBeside) SDL_TLSCleanup();   // what SDL keeps for this thread
    return image;
  });
  loaded[file] = texture;
  return texture;
}

std::shared_ptr<Texture> Texture::FromPng(const std::vector<std::uint8_t>& bytes) {
  SDL_RWops* source = SDL_RWFromConstMem(bytes.data(), static_cast<int>(bytes.size()));
  if (!source) return nullptr;
  auto image = IMG_isPNG(source) ? ReadImage(IMG_LoadPNG_RW(source)) : nullptr;
  SDL_RWclose(source);
  if (!image) return nullptr;
  // The private constructor, because ReadImage has already multiplied the colours by alpha; the
  // public one would do it a second time.
  std::shared_ptr<Texture> texture(new Texture(image->levels[0].width, image->levels[0].height));
  texture->m_Image = std::move(image);
  return texture;
}

const Texture& Texture::SoftDot() {
  static const auto& dot = *[] {
    constexpr int Size = 32;
    std::vector<std::uint32_t> pixels(Size * Size);
    for (int i = 0; i < Size * Size; ++i) {
      Vector2 p{static_cast<float>(i % Size) + 0.5f, static_cast<float>(i / Size) + 0.5f};
      // Pixel centres are mapped to -1..1, so edge falls from 1 in the middle to 0 at the rim and
      // stays 0 in the corners. The curve below smooths both ends: edge 0.5 gives 0.25 * 2 = 0.5,
      // an alpha of 127.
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
  // Waits for a load that is still running. The levels are complete before the image is first
  // handed out, so later calls do not alter one that is being held.
  if (!m_Changes) AddSmallerLevels(Loaded()->levels);
  return Loaded();
}

std::vector<std::uint8_t> Texture::ToPng() const {
  // The surface borrows the pixels instead of copying them; saving just reads them, hence the
  // const_cast.
  SDL_Surface* surface = SDL_CreateRGBSurfaceWithFormatFrom(const_cast<std::uint32_t*>(Pixels().data()), Width(), Height(), 32,
                                                            Width() * 4, SDL_PIXELFORMAT_RGBA32);
  // Room for the worst case: PNG adds little to pixels that cannot be compressed.
  std::vector<std::uint8_t> bytes(Pixels().size() * 4 + static_cast<std::size_t>(Height()) * 16 + 65536);
  SDL_RWops* out = SDL_RWFromMem(bytes.data(), static_cast<int>(bytes.size()));
  bool saved = surface && out && IMG_SavePNG_RW(surface, out, 0) == 0;
  // The position after writing is the length of the PNG and must be asked before the stream is
  // closed. A failure gives an empty vector.
  std::size_t size = saved ? static_cast<std::size_t>(SDL_RWtell(out)) : 0;
  if (out) SDL_RWclose(out);
  SDL_FreeSurface(surface);
  bytes.resize(size);
  return bytes;
}

}  // namespace platform
