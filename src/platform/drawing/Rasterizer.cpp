/*
 * Fills a picture's triangles into pixels, in bands of 16 rows that workers can draw side by side.
 * Rasterize marks what each band shows, skips those whose mark is unchanged, and splits the
 * commands into passes wherever one reads what lies behind it. In a pass, a Band runs through the
 * commands in order: FillTriangle finds the samples of each row, FillRow makes their colours, and
 * MixRow or DrainRow blends them in. Bands work in samples of their thread, 1 or 4 to a pixel, and
 * bring them back to one before the copy to the result.
 */
#include "platform/drawing/Rasterizer.h"

#include <algorithm>
#include <array>
#include <cstring>
#include <utility>

#include "platform/system/Workers.h"

namespace platform {
namespace {

constexpr int BandRows = 16;    // of the picture
constexpr int Chunk = 64;       // samples of a row that are worked on together

// Two pixels side by side, 16 bits for each of their parts. Colours carry their alpha already.
using Lanes = std::uint16_t __attribute__((vector_size(16)));
using Bytes = std::uint8_t __attribute__((vector_size(8)));

// Two pixels are widened to 16 bits a part, which leaves room for a product: 255 * 255 + 128 =
// 65153.
inline Lanes Load(const std::uint32_t* pixels) {
  Bytes bytes;
  std::memcpy(&bytes, pixels, sizeof bytes);
  return __builtin_convertvector(bytes, Lanes);
}
inline Lanes Load(std::uint32_t first, std::uint32_t second) {
  std::uint64_t both = static_cast<std::uint64_t>(second) << 32 | first;
  Bytes bytes;
  std::memcpy(&bytes, &both, sizeof bytes);
  return __builtin_convertvector(bytes, Lanes);
}
inline void Store(std::uint32_t* pixels, Lanes lanes) {
  Bytes bytes = __builtin_convertvector(lanes, Bytes);
  std::memcpy(pixels, &bytes, sizeof bytes);
}
inline Lanes Times(Lanes a, Lanes b) {   // 255 is one
  // Divides by 255 with rounding, but without a division: 255 * 128 gives t = 32768, and (32768 +
  // 128) >> 8 is 128.
  Lanes t = a * b + 128;
  return (t + (t >> 8)) >> 8;
}
inline Lanes AtMostOne(Lanes v) {
  using Signed = std::int16_t __attribute__((vector_size(16)));
  // The sums that come in reach 510 at most, so reading them as signed changes nothing.
  Signed s = reinterpret_cast<Signed&>(v);
  s = s > 255 ? Signed{} + 255 : s;
  return reinterpret_cast<Lanes&>(s);
}
inline Lanes Alpha(Lanes v) { return __builtin_shufflevector(v, v, 3, 3, 3, 3, 7, 7, 7, 7); }

// std::fill_n writes them one by one.
inline void FillPixels(std::uint32_t* out, int count, std::uint32_t color) {
  using Four = std::uint32_t __attribute__((vector_size(16)));
  const Four four{color, color, color, color};
  for (; count >= 4; out += 4, count -= 4) std::memcpy(out, &four, sizeof four);
  for (; count > 0; --count) *out++ = color;
}

// With premultiplied colours, Alpha keeps of the ground what the new colour leaves open, Multiply
// moves its factor towards one as alpha falls, and Light adds up to the whole ground once more. A
// black with alpha 128 thus makes Multiply keep 127 of 255.
template <Blend mode>
inline Lanes Mix(Lanes from, Lanes onto) {
  if constexpr (mode == Blend::Alpha) return AtMostOne(from + Times(onto, 255 - Alpha(from)));
  if constexpr (mode == Blend::Add) return AtMostOne(from + onto);
  if constexpr (mode == Blend::Multiply) return Times(onto, AtMostOne(from + 255 - Alpha(from)));
  if constexpr (mode == Blend::Light) return AtMostOne(onto + Times(onto, from));
}
template <Blend mode>
void MixRow(const std::uint32_t* from, std::uint32_t* onto, int count) {
  int i = 0;
  for (; i + 1 < count; i += 2) Store(onto + i, Mix<mode>(Load(from + i), Load(onto + i)));
  if (i == count) return;
  // An odd last pixel is mixed beside an empty one and only its half is stored; the place after it
  // is not part of this row piece.
  std::uint32_t last[2];
  Store(last, Mix<mode>(Load(from[i], 0), Load(onto[i], 0)));
  onto[i] = last[0];
}
void MixRow(Blend mode, const std::uint32_t* from, std::uint32_t* onto, int count) {
  switch (mode) {
    case Blend::Alpha: return MixRow<Blend::Alpha>(from, onto, count);
    case Blend::Add: return MixRow<Blend::Add>(from, onto, count);
    case Blend::Multiply: return MixRow<Blend::Multiply>(from, onto, count);
    case Blend::Light: return MixRow<Blend::Light>(from, onto, count);
    case Blend::Drain: return;   // DrainRow
  }
}

// The place of a colour on the circle of hues, 0 to Painter::HueCount.
int HueOf(int r, int g, int b) {
  static const std::array<int, 256> Shares = [] {   // 256 / range, as a division for each pixel would be slow
    // Range 0, a grey, keeps its share of 0 and so gets hue 0 without a division by zero.
    std::array<int, 256> shares{};
    for (int range = 1; range < 256; ++range) shares[static_cast<std::size_t>(range)] = (256 << 16) / range;
    return shares;
  }();
  const int most = std::max({r, g, b}), range = most - std::min({r, g, b});
  // Red lies at 0, green at 512 and blue at 1024, and the difference of the other two parts moves
  // the hue by up to 256 to either side. (255, 128, 0) gives 128; (255, 0, 128) gives -129, which
  // wraps to 1407.
  const int sixth = most == r ? 0 : most == g ? 2 : 4, ahead = most == r ? g - b : most == g ? b - r : r - g;
  const int hue = sixth * 256 + static_cast<int>(std::int64_t{ahead} * Shares[static_cast<std::size_t>(range)] >> 16);
  return hue < 0 ? hue + Painter::HueCount : hue;
}

// `from` says by its alpha how strongly, `left` how much of a colour stays at most.
void DrainRow(const Texture::Level& left, const std::uint32_t* from, std::uint32_t* onto, int count) {
  // Zero for all three is a true result too, as an empty pixel stays empty, so the first
  // comparison needs no special case.
  std::uint32_t before = 0, strength = 0, after = 0;   // neighbours are often alike
  for (int i = 0; i < count; ++i) {
    const std::uint32_t pixel = onto[i];
    if (pixel != before || from[i] != strength) {
      before = pixel;
      strength = from[i];
      const int r = pixel & 255, g = pixel >> 8 & 255, b = pixel >> 16 & 255;
      // The hue of a colour that is nearly grey jumps from one pixel to the next.
      const int sure = Min(std::max({r, g, b}) - std::min({r, g, b}), 16);
      auto leftOf = [&](int hue) { return static_cast<int>(left.pixels[static_cast<std::size_t>(hue)] >> 24); };
      // Below a range of 16 the share of the hue fades into the entry for greys: a range of 4
      // takes a quarter from its hue and three quarters from that entry.
      const int stays = (leftOf(HueOf(r, g, b)) * sure + leftOf(Painter::HueCount) * (16 - sure)) / 16;
      // The weights add up to 256. A pure red of which nothing stays becomes 255 * 77 >> 8 = 76 in
      // all three parts.
      const int gone = (255 - stays) * static_cast<int>(strength >> 24) / 255, grey = (r * 77 + g * 151 + b * 28) >> 8;
      auto part = [&](int c) { return static_cast<std::uint32_t>(c + (grey - c) * gone / 255); };
      after = (pixel & 0xff000000u) | part(b) << 16 | part(g) << 8 | part(r);
    }
    onto[i] = after;
  }
}

// A place in a row or column: the first sample that lies at or after `v`, within the limits; each lies `middle` behind
// its own place.
int ToSample(float v, int least, int most, float middle = 0.5f) {
  v -= middle;
  // Written so that NaN gives `least` and the conversion below sees only values between the
  // limits. For 3.2 the result is 3, since sample 2 lies at 2.5 and sample 3 at 3.5.
  if (!(v > static_cast<float>(least))) return least;
  if (!(v < static_cast<float>(most))) return most;
  const int before = static_cast<int>(v);   // never negative
  return before + (static_cast<float>(before) < v);
}

// A value that changes evenly over a triangle.
struct Ramp {
  float start = 0, perX = 0, perY = 0;   // at the first corner
  float At(float x, float y) const { return start + perX * x + perY * y; }
};

std::array<float, 4> Premultiplied(const Color& c) {
  float a = Clamp01(c.a);
  return {Clamp01(c.r) * a * 255, Clamp01(c.g) * a * 255, Clamp01(c.b) * a * 255, a * 255};
}
std::uint32_t ToPixel(const std::array<float, 4>& c) {
  std::uint32_t pixel = 0;
  // Ends with red in the lowest byte and alpha in the highest, the order that Alpha and DrainRow
  // count on.
  for (int i = 3; i >= 0; --i) pixel = pixel << 8 | static_cast<std::uint32_t>(c[static_cast<std::size_t>(i)] + 0.5f);
  return pixel;
}

// --- textures --------------------------------------------------------------------------------------------------

// Places count in parts of the texture, 2^32 to the whole, so that it repeats by itself.
std::uint32_t ToFraction(float v) {
  // Holds for negative places as well: -0.25 becomes 0.75. A part that rounds up to a whole 1
  // turns into 0 below, where the upper 32 bits are cut off.
  double part = static_cast<double>(v) - std::floor(static_cast<double>(v));
  return static_cast<std::uint32_t>(static_cast<std::uint64_t>(part * 4294967296.0));
}
std::uint32_t ToStep(float v) {
  // A step back becomes a large number whose sum wraps round to the right place; the limit keeps
  // the product within 64 bits.
  return static_cast<std::uint32_t>(static_cast<std::int64_t>(Clamp(v, -1e6f, 1e6f) * 4294967296.0));
}

struct Sampler {
  const Texture::Level* level;
  bool repeats;

  // The two texels around a place, and how near the second one is, 0..256.
  struct Pair {
    int first, second, weight;
  };
  Pair Around(std::uint32_t at, int size) const {
    // The middle of a texel lies at its half, so its first half blends with the texel before it.
    // With 4 texels, place 0.5 falls on the border of texels 1 and 2 and gives {1, 2, 128}, equal
    // parts of both.
    std::uint64_t place = static_cast<std::uint64_t>(at) * static_cast<std::uint32_t>(size);
    int texel = static_cast<int>(place >> 32), part = static_cast<int>(place >> 24 & 255);
    if (part >= 128) {
      int next = texel + 1 < size ? texel + 1 : repeats ? 0 : texel;
      return {texel, next, part - 128};
    }
    int before = texel > 0 ? texel - 1 : repeats ? size - 1 : 0;
    return {before, texel, part + 128};
  }

  void Read(std::uint32_t* out, int count, float u, float v, float uPerSample, float vPerSample) const {
    if (!repeats) {
      Keep(u, uPerSample, count);
      Keep(v, vPerSample, count);
    }
    std::uint32_t x = ToFraction(u), y = ToFraction(v), stepX = ToStep(uPerSample), stepY = ToStep(vPerSample);
    if (stepY == 0) {   // most pictures stand upright
      const Rows rows = RowsAt(y);
      if (std::fabs(uPerSample) * static_cast<float>(level->width) < 0.4f) {   // so large that every other one will do
        // Writes in pairs and so runs one past an odd count; `out` must have room for an even
        // number.
        for (int i = 0; i < count; i += 2, x += 2 * stepX) out[i] = out[i + 1] = At(x, rows);
      } else {
        for (int i = 0; i < count; ++i, x += stepX) out[i] = At(x, rows);
      }
    } else {
      for (int i = 0; i < count; ++i, x += stepX, y += stepY) out[i] = At(x, RowsAt(y));
    }
  }

 private:
  struct Rows {
    const std::uint32_t *upper, *lower;
    Lanes upperWeight, lowerWeight;
  };
  // Within the texture, whatever rounding makes of its last sample.
  static void Keep(float& start, float& step, int count) {
    // Just below 1, as 1 itself would wrap round to the other side of the texture.
    constexpr float Most = 0.999999f;
    float steps = static_cast<float>(Max(count - 1, 1)), end = Clamp(start + step * steps, 0.0f, Most);
    start = Clamp(start, 0.0f, Most);
    // The step is made anew from the clamped ends, so that no sample between them leaves the
    // texture.
    step = (end - start) / steps;
  }
  Rows RowsAt(std::uint32_t y) const {
    Pair down = Around(y, level->height);
    auto row = [&](int index) { return level->pixels.data() + static_cast<std::ptrdiff_t>(index) * level->width; };
    std::uint16_t weight = static_cast<std::uint16_t>(down.weight);
    return {row(down.first), row(down.second), Lanes{} + static_cast<std::uint16_t>(256 - weight), Lanes{} + weight};
  }
  std::uint32_t At(std::uint32_t x, const Rows& rows) const {
    Pair across = Around(x, level->width);
    std::uint16_t right = static_cast<std::uint16_t>(across.weight), left = static_cast<std::uint16_t>(256 - right);
    // Each pair of weights adds up to 256, so a blend reaches at most 255 * 256 and fits into 16
    // bits.
    Lanes sides = (Load(rows.upper[across.first], rows.upper[across.second]) * rows.upperWeight +
                   Load(rows.lower[across.first], rows.lower[across.second]) * rows.lowerWeight) >> 8;
    sides *= Lanes{left, left, left, left, right, right, right, right};
    std::uint32_t pixels[2];
    // The upper four lanes hold the right texel; the shuffle brings them down onto the left one,
    // and the sum there is the result.
    Store(pixels, (sides + __builtin_shufflevector(sides, sides, 4, 5, 6, 7, 0, 1, 2, 3)) >> 8);
    return pixels[0];
  }
};

// --- what dissolves --------------------------------------------------------------------------------------------

// How much of a spot is there, 0..255: it appears from the origin outward, in patches with soft edges.
int Appeared(const Cutout& cutout, float x, float y) {
  using namespace Dissolve;
  Vector2 way = (Vector2(x, y) - Vector2(cutout.origin)) / cutout.reach;
  // The limit keeps far places within the range of an int.
  Vector2 place{Clamp(way.x, -1e3f, 1e3f) * Size - 0.5f, Clamp(way.y, -1e3f, 1e3f) * Size - 0.5f};
  int column = static_cast<int>(std::floor(place.x)), row = static_cast<int>(std::floor(place.y));
  float right = place.x - static_cast<float>(column), down = place.y - static_cast<float>(row);
  const std::vector<float>& spots = Spots();
  auto spot = [&](int dx, int dy) {
    // Size is a power of two, so the mask wraps columns and rows round, negative ones too.
    return spots[static_cast<std::size_t>(((row + dy) & (Size - 1)) * Size + ((column + dx) & (Size - 1)))];
  };
  float noise = Lerp(Lerp(spot(0, 0), spot(1, 0), right), Lerp(spot(0, 1), spot(1, 1), right), down);
  float late = Min(Length(way), 1.0f) * (1 - Patches) + noise * Patches;
  // With `shown` at 1 everything is there, as `late` is at most 1 and the 0.08 on top fills the
  // soft edge. With `shown` at 0.5, a spot whose `late` is 0.5 gets (0.54 - 0.5) / 0.08, which is
  // half.
  const int there = static_cast<int>(Clamp01((cutout.shown * (1 + Soft) - late) / Soft) * 255);
  return cutout.fromOrigin ? 255 - there : there;
}

}  // namespace

// --- bands -----------------------------------------------------------------------------------------------------

// A soft picture has 4 samples to a pixel, in 4 rows that each lie a little to the side: edges are smooth whether they
// are nearly level or nearly upright.
constexpr int SoftRows = 4;
constexpr float SoftPlaces[SoftRows] = {0.375f, 0.875f, 0.125f, 0.625f};

// What is drawn in one go: up to where someone needs to see all that lies behind.
struct Pass {
  const Picture& picture;
  bool soft;
  std::size_t first, end;               // of the commands
  const Texture::Image* behind;
  std::uint32_t* pixels;                // what was there before, and the result
};

// Some rows of the picture.
class Band {
 public:
  Band(const Pass& pass, int index)
      : m_Pass(pass), m_Picture(pass.picture), m_Top(index * BandRows), m_Rows(Min(BandRows, m_Picture.height - m_Top)),
        m_Width(m_Picture.width), m_Samples(ThreadSamples()) {
    m_Samples.resize(static_cast<std::size_t>(m_Width) * m_Rows * (pass.soft ? SoftRows : 1));
  }

  void Draw() {
    std::uint32_t* const pixels = m_Pass.pixels + static_cast<std::ptrdiff_t>(m_Top) * m_Width;
    // The first pass starts on an empty ground; a later one goes on from what the passes before it
    // left in the result.
    if (m_Pass.first == 0) std::fill_n(m_Samples.begin(), m_Width * m_Rows, m_Picture.opaque ? 0xff000000u : 0u);
    else std::copy_n(pixels, m_Width * m_Rows, m_Samples.begin());
    for (std::size_t i = m_Pass.first; i < m_Pass.end; ++i) Draw(m_Picture.commands[i]);
    SetFineness(1);
    std::copy_n(m_Samples.begin(), m_Width * m_Rows, pixels);
  }

 private:
  using Vertex = Picture::Vertex;

  void Draw(const Picture::Command& command) {
    if (command.bottom <= static_cast<float>(m_Top) || command.top >= static_cast<float>(m_Top + m_Rows)) return;
    SetFineness(command.coarse || !m_Pass.soft ? 1 : SoftRows);
    m_Command = &command;
    // A Drain texture is a table for DrainRow, not a picture to be sampled.
    m_Image = command.behind ? m_Pass.behind : command.blend == Blend::Drain ? nullptr : command.texture.get();
    m_Cutout = command.cutout < 0 ? nullptr : &m_Picture.cutouts[static_cast<std::size_t>(command.cutout)];
    const float fine = static_cast<float>(m_Fineness), top = static_cast<float>(m_Top);
    m_First = ToSample((command.clip.y - top) * fine, 0, m_Height);
    m_End = ToSample((command.clip.yMax() - top) * fine, 0, m_Height);
    for (int i = command.firstIndex; i < command.endIndex; i += 3) {
      const int* corner = &m_Picture.indices[static_cast<std::size_t>(i)];
      FillTriangle(m_Picture.vertices[static_cast<std::size_t>(corner[0])],
                   m_Picture.vertices[static_cast<std::size_t>(corner[1])],
                   m_Picture.vertices[static_cast<std::size_t>(corner[2])]);
    }
  }

  static std::vector<std::uint32_t>& ThreadSamples() {
    // Kept from band to band, so a thread may work on only one Band at a time.
    thread_local std::vector<std::uint32_t> samples;
    return samples;
  }

  std::uint32_t* Row(int y) { return m_Samples.data() + static_cast<std::ptrdiff_t>(y) * m_Width; }

  // Goes over to 1 or 4 samples to a pixel, in place.
  void SetFineness(int fineness) {
    int from = std::exchange(m_Fineness, fineness), w = m_Width;
    m_Height = m_Rows * fineness;
    // Samples are converted only when a command needs the other kind, so a run of like commands
    // pays nothing.
    if (from == fineness) return;
    if (fineness == 1) {
      for (int y = 0; y < m_Rows; ++y) {
        // Works in place, since row y is written only from rows 4y to 4y + 3, and later rows read
        // nothing above that.
        const std::uint32_t* p = Row(y * SoftRows);
        std::uint32_t* out = Row(y);
        int x = 0;
        for (; x + 1 < w; x += 2, p += 2)
          Store(out + x, (Load(p) + Load(p + w) + Load(p + 2 * w) + Load(p + 3 * w) + 2) >> 2);
        if (x == w) continue;
        std::uint32_t last[2];
        Store(last, (Load(p[0], 0) + Load(p[w], 0) + Load(p[2 * w], 0) + Load(p[3 * w], 0) + 2) >> 2);
        out[x] = last[0];
      }
      return;
    }
    for (int y = m_Rows - 1; y >= 0; --y)   // from the end, so that nothing is overwritten before it is read
      for (int row = SoftRows - 1; row >= 0; --row)
        if (y + row > 0) std::copy_n(Row(y), w, Row(y * SoftRows + row));
  }

  // Neighbours that share two corners neither overlap nor leave a gap: a side is always followed from its upper end.
  void FillTriangle(const Vertex& v0, const Vertex& v1, const Vertex& v2) {
    const Vertex* v[3] = {&v0, &v1, &v2};
    // Three exchanges sort the corners from top to bottom, as the slopes below expect.
    if (v[1]->position.y < v[0]->position.y) std::swap(v[0], v[1]);
    if (v[2]->position.y < v[1]->position.y) std::swap(v[1], v[2]);
    if (v[1]->position.y < v[0]->position.y) std::swap(v[0], v[1]);
    Vector2 p[3];
    for (int i = 0; i < 3; ++i)
      p[i] = {v[i]->position.x, (v[i]->position.y - static_cast<float>(m_Top)) * static_cast<float>(m_Fineness)};
    int first = ToSample(p[0].y, m_First, m_End), end = ToSample(p[2].y, m_First, m_End);
    float area = Cross(p[1] - p[0], p[2] - p[0]);
    // Drops what misses these rows, and triangles without area or with NaN in their places, as the
    // ramps divide by the area.
    if (first >= end || !(std::fabs(area) > 1e-6f)) return;
    Prepare(v, p, area);

    auto along = [](Vector2 a, Vector2 b) { return (b.x - a.x) / (b.y - a.y); };
    float wholeSlope = along(p[0], p[2]), upperSlope = along(p[0], p[1]), lowerSlope = along(p[1], p[2]);
    for (int y = first; y < end; ++y) {
      float middle = static_cast<float>(y) + 0.5f;
      float a = p[0].x + (middle - p[0].y) * wholeSlope;
      // A level side has an infinite slope, but it is not used: no row's middle lies between its
      // two ends.
      float b = middle < p[1].y ? p[0].x + (middle - p[0].y) * upperSlope : p[1].x + (middle - p[1].y) * lowerSlope;
      const float place = m_Fineness == 1 ? 0.5f : SoftPlaces[y % SoftRows];
      int left = ToSample(Max(Min(a, b), m_Command->clip.x), 0, m_Width, place);
      // Both ends follow the same rule, the left one counting and the right one not, so a sample
      // right on a shared side falls to one triangle only.
      int right = ToSample(Min(Max(a, b), m_Command->clip.xMax()), left, m_Width, place);
      if (m_Cutout) {
        CutBy(m_Ramps[4], m_Cutout->windowMin.x, m_Cutout->windowMax.x, middle, place, left, right);
        CutBy(m_Ramps[5], m_Cutout->windowMin.y, m_Cutout->windowMax.y, middle, place, left, right);
      }
      if (left < right) FillRow(Row(y) + left, right - left, static_cast<float>(left) + place, middle);
    }
  }

  // What holds for all rows of a triangle.
  void Prepare(const Vertex* const v[3], const Vector2 p[3], float area) {
    m_Corner = p[0];
    Vector2 d1 = p[1] - p[0], d2 = p[2] - p[0];
    // Lays a plane through three values. With corners (0, 0), (10, 0), (0, 10) and values 0, 1, 0
    // the area is 100, and the ramp rises by 10 / 100 = 0.1 a sample and by 0 a row.
    auto ramp = [&](float a, float b, float c) {
      float e1 = b - a, e2 = c - a;
      return Ramp{a, (e1 * d2.y - e2 * d1.y) / area, (e2 * d1.x - e1 * d2.x) / area};
    };
    m_Flat = v[0]->color == v[1]->color && v[1]->color == v[2]->color;
    m_ColorLine = -1;
    std::array<float, 4> c0 = Premultiplied(v[0]->color);
    if (m_Flat) {
      m_Color = ToPixel(c0);
    } else {
      std::array<float, 4> c1 = Premultiplied(v[1]->color), c2 = Premultiplied(v[2]->color);
      for (std::size_t i = 0; i < 4; ++i) m_Ramps[i] = ramp(c0[i], c1[i], c2[i]);
    }
    // A cutout needs the texture coordinates for its window and mask even where no texture is
    // drawn.
    if (!m_Image && !m_Cutout) return;
    m_Ramps[4] = ramp(v[0]->uv.x, v[1]->uv.x, v[2]->uv.x);
    m_Ramps[5] = ramp(v[0]->uv.y, v[1]->uv.y, v[2]->uv.y);
    if (m_Image) m_Texture = SamplerOf(*m_Image, m_Ramps[4], m_Ramps[5], v);
  }

  Sampler SamplerOf(const Texture::Image& texture, const Ramp& u, const Ramp& w, const Vertex* const v[3]) const {
    const std::vector<Texture::Level>& levels = texture.levels;
    // The smaller the texture appears, the smaller a copy of it serves: a step is a texel at most, or little more.
    const float across = m_Fineness == 1 ? 1 : 0.5f, down = 1 / across;   // 4 samples stand for 2 x 2
    float step = Max(Max(std::fabs(u.perX) * across, std::fabs(u.perY) * down) * static_cast<float>(levels[0].width),
                     Max(std::fabs(w.perX) * across, std::fabs(w.perY) * down) * static_cast<float>(levels[0].height));
    std::size_t level = 0;
    // A step of 3 texels is halved twice, to 1.5 and 0.75, and ends at level 2; one of 1.4 stays
    // at level 0.
    while (step > 1.4f && level + 1 < levels.size()) {
      step /= 2;
      ++level;
    }
    bool repeats = false;
    for (int i = 0; i < 3; ++i)
      for (float at : {v[i]->uv.x, v[i]->uv.y}) repeats |= !(at > -1e-3f && at < 1.001f);
    return {&levels[level], repeats};
  }

  // Leaves of a row what lies between two values of a ramp.
  void CutBy(const Ramp& ramp, float least, float most, float y, float place, int& left, int& right) const {
    float start = ramp.At(-m_Corner.x, y - m_Corner.y);   // at the left end of the picture
    // Along such a row the value hardly changes, so it stays or goes as a whole, without dividing
    // by almost nothing.
    if (std::fabs(ramp.perX) < 1e-9f) {
      if (start < least || start >= most) right = left;
      return;
    }
    float a = (least - start) / ramp.perX, b = (most - start) / ramp.perX;
    // A falling ramp meets the upper limit first, hence Min and Max. With a start of 0, 0.01 a
    // sample and a window of 0.25 to 0.75, samples 25 to 74 stay. Infinite limits leave the row as
    // it is.
    left = ToSample(Min(a, b), left, right, place);
    right = ToSample(Max(a, b), left, right, place);
  }

  void FillRow(std::uint32_t* row, int count, float x, float y) {
    // Most colours run from top to bottom: then a row has only one.
    bool flat = m_Flat || IsFlat(static_cast<float>(count));
    bool plain = flat && !m_Image && !(m_Cutout && (m_Command->mask || m_Cutout->Dissolves()));
    const int line = static_cast<int>(y) / m_Fineness;
    // The sample rows of one pixel share a colour, taken at the middle of the first of them that
    // is filled.
    if (flat && !m_Flat && std::exchange(m_ColorLine, line) != line)   // once a pixel
      m_Color = ColorAt(x + static_cast<float>(count / 2) - m_Corner.x, y - m_Corner.y);
    // An opaque colour replaces the ground, which then need not be read.
    if (plain && m_Command->blend == Blend::Alpha && m_Color >> 24 == 255) {
      FillPixels(row, count, m_Color);
      return;
    }
    // One chunk filled in advance serves the whole row.
    if (plain) FillPixels(m_Source, Min(count, Chunk), m_Color);
    for (; count > 0; row += Chunk, count -= Chunk, x += Chunk) {
      int n = Min(count, Chunk);
      if (!plain) Prepare(n, x, y, flat);
      // Here m_Source gives only the strength, by its alpha; level 0 is the table by hue.
      if (m_Command->blend == Blend::Drain) DrainRow(m_Command->texture->levels[0], m_Source, row, n);
      else MixRow(m_Command->blend, m_Source, row, n);
    }
  }

  bool IsFlat(float count) const {
    // No part may change by more than half a step of 255 over the row.
    for (int i = 0; i < 4; ++i)
      if (std::fabs(m_Ramps[i].perX) * count > 0.5f) return false;
    return true;
  }
  std::uint32_t ColorAt(float dx, float dy) const {
    std::array<float, 4> color;
    // Rounding can carry a ramp a little past the values at its corners, while ToPixel needs 0 to
    // 255.
    for (std::size_t i = 0; i < 4; ++i) color[i] = Clamp(m_Ramps[i].At(dx, dy), 0.0f, 255.0f);
    return ToPixel(color);
  }

  // The colours of some samples of a row.
  void Prepare(int n, float x, float y, bool flat) {
    float dx = x - m_Corner.x, dy = y - m_Corner.y;
    if (!flat) Shade(n, dx, dy);
    else if (!m_Image) FillPixels(m_Source, n, m_Color);
    if (m_Image) {
      // With one colour the texels go straight into m_Source and are tinted there; otherwise
      // m_Source already holds the shades, and the texels need a place of their own.
      std::uint32_t* out = flat ? m_Source : m_Texels;
      m_Texture.Read(out, n, m_Ramps[4].At(dx, dy), m_Ramps[5].At(dx, dy), m_Ramps[4].perX, m_Ramps[5].perX);
      if (!flat) {
        for (int i = 0; i < n; i += 2) Store(m_Source + i, Times(Load(m_Source + i), Load(m_Texels + i)));
      } else if (m_Color != 0xffffffffu) {
        const Lanes color = Load(m_Color, m_Color);
        for (int i = 0; i < n; i += 2) Store(m_Source + i, Times(Load(m_Source + i), color));
      }
    }
    if (m_Command->mask) {
      const Ramp &u = m_Ramps[4], &v = m_Ramps[5];
      Vector2 scale = m_Cutout->maskScale, offset = m_Cutout->maskOffset;
      // m_Texels is free again by now, as the texture has been worked into m_Source.
      Sampler{&m_Command->mask->levels[0], false}.Read(m_Texels, n, u.At(dx, dy) * scale.x + offset.x,
                                                       v.At(dx, dy) * scale.y + offset.y, u.perX * scale.x,
                                                       v.perX * scale.y);
      for (int i = 0; i < n; i += 2) Store(m_Source + i, Times(Load(m_Source + i), Alpha(Load(m_Texels + i))));
    }
    if (m_Cutout && m_Cutout->Dissolves()) {
      // The origin of the cutout is in pixels of the picture, so the sample row is turned back
      // into one.
      const float row = y / static_cast<float>(m_Fineness) + static_cast<float>(m_Top);
      for (int i = 0; i < n; ++i) {
        int there = Appeared(*m_Cutout, x + static_cast<float>(i), row);
        // The same value in all four bytes fades colour and alpha together, as premultiplied
        // colours need.
        m_Texels[i] = static_cast<std::uint32_t>(there) * 0x01010101u;
      }
      for (int i = 0; i < n; i += 2) Store(m_Source + i, Times(Load(m_Source + i), Load(m_Texels + i)));
    }
  }

  void Shade(int n, float dx, float dy) {
    Lanes at, step;
    for (std::size_t i = 0; i < 4; ++i) {
      const Ramp& ramp = m_Ramps[i];
      float from = Clamp(ramp.At(dx, dy), 0.0f, 255.0f), to = Clamp(ramp.At(dx + static_cast<float>(n), dy), 0.0f, 255.0f);
      int start = static_cast<int>(from * 256), change = static_cast<int>((to - from) * 256) / n;
      // Lanes count in 256ths, and 128 of them round to the nearest; 255 * 256 + 128 still fits
      // into 16 bits.
      at[i] = static_cast<std::uint16_t>(start + 128);
      at[i + 4] = static_cast<std::uint16_t>(start + 128 + change);
      // Two samples are stored at a time, so each lane moves by twice the change; a negative one
      // works by wrapping.
      step[i] = step[i + 4] = static_cast<std::uint16_t>(2 * change);
    }
    for (int i = 0; i < n; i += 2, at += step) Store(m_Source + i, at >> 8);
  }

  const Pass& m_Pass;
  const Picture& m_Picture;
  const int m_Top, m_Rows;              // in the picture
  const int m_Width;
  std::vector<std::uint32_t>& m_Samples;
  int m_Fineness = 1, m_Height = 0;     // rows of samples to a pixel, and in all

  const Picture::Command* m_Command = nullptr;
  const Texture::Image* m_Image = nullptr;
  const Cutout* m_Cutout = nullptr;
  int m_First = 0, m_End = 0;           // the rows of samples within the clip

  Vector2 m_Corner;                     // where the ramps start
  Ramp m_Ramps[6];                      // colour, then texture coordinates
  bool m_Flat = false;                  // one colour
  std::uint32_t m_Color = 0;
  int m_ColorLine = -1;                 // of the picture: where this colour was taken
  Sampler m_Texture{};
  std::uint32_t m_Source[Chunk], m_Texels[Chunk] = {};   // an even number, so that pairs fit
};

// --- what is new -----------------------------------------------------------------------------------------------

namespace {

class Mark {
 public:
  explicit Mark(std::uint64_t start = 0) : value(start) {}
  template <class... T>
  void Add(const T&... values) { (AddOne(values), ...); }
  std::uint64_t value;

 private:
  template <class T>
  void AddOne(const T& v) {
    // Padding bytes could differ between equal values and make their marks differ.
    static_assert(std::has_unique_object_representations_v<T> || std::is_floating_point_v<T>);
    std::uint64_t bits = 0;
    std::memcpy(&bits, &v, sizeof v);
    value = (value ^ bits) * 0x9e3779b97f4a7c15u;
    value ^= value >> 32;
  }
  void AddOne(Vector2 v) { Add(v.x, v.y); }
  void AddOne(const Rect& r) { Add(r.x, r.y, r.width, r.height); }
  void AddOne(const Color& c) { Add(c.r, c.g, c.b, c.a); }
  // The pixels are not read: an image counts by its serial alone.
  void AddOne(const Picture::Image& image) { AddOne(image ? image->serial : 0); }
};

std::uint64_t MarkOf(const Picture& picture, const Picture::Command& c) {
  Mark mark;
  mark.Add(c.blend, c.coarse, c.clip, c.texture, c.mask);
  if (c.cutout >= 0) {
    const Cutout& cut = picture.cutouts[static_cast<std::size_t>(c.cutout)];
    mark.Add(cut.windowMin, cut.windowMax, cut.maskScale, cut.maskOffset, cut.shown, Vector2(cut.origin),
             cut.origin.z, cut.reach, cut.fromOrigin);
  }
  for (int i = c.firstIndex; i < c.endIndex; ++i) {
    // Taken through the indices, so a vertex that no triangle uses does not count.
    const Picture::Vertex& v = picture.vertices[static_cast<std::size_t>(picture.indices[static_cast<std::size_t>(i)])];
    mark.Add(v.position, v.uv, v.color);
  }
  return mark.value;
}

void MarkBands(const Picture& picture, bool soft, BandMarks& marks) {
  Mark whole;
  whole.Add(picture.width, picture.height, picture.opaque, soft);
  // Size, ground and softness go into the start of every mark, so changing one of them redraws all
  // bands.
  marks.assign(static_cast<std::size_t>((picture.height + BandRows - 1) / BandRows), whole.value);
  for (const Picture::Command& c : picture.commands) {
    const std::uint64_t mark = MarkOf(picture, c);
    // From 20 to 40 a command touches bands 1 and 2, that is rows 16 to 47.
    const int end = Min(static_cast<int>(c.bottom) / BandRows + 1, static_cast<int>(marks.size()));
    for (int band = Max(static_cast<int>(c.top) / BandRows, 0); band < end; ++band) {
      // Each mark is worked into the one before it, so the order of the commands counts as well.
      Mark all{marks[static_cast<std::size_t>(band)]};
      all.Add(mark);
      marks[static_cast<std::size_t>(band)] = all.value;
    }
  }
}

}  // namespace

// --- the whole -------------------------------------------------------------------------------------------------

bool Rasterize(const Picture& picture, bool soft, std::vector<std::uint32_t>& into, BandMarks* marks) {
  // These three keep their memory between calls, so only one call may run at a time.
  static auto& behind = *new Texture::Image{{{0, 0, {}}}};
  static auto& bands = *new std::vector<int>;   // to be filled
  static auto& before = *new BandMarks;
  into.resize(static_cast<std::size_t>(picture.width) * picture.height);
  before.clear();
  if (marks) {
    std::swap(before, *marks);
    // Who draws with all that lies behind may take it from any band.
    if (std::ranges::any_of(picture.commands, &Picture::Command::behind)) marks->clear();
    else MarkBands(picture, soft, *marks);
  }
  bands.clear();
  for (int i = 0; i < (picture.height + BandRows - 1) / BandRows; ++i) {
    const std::size_t at = static_cast<std::size_t>(i);
    // A band that is left out keeps its old pixels, so `into` must still hold the result that the
    // old marks were made for.
    if (!marks || at >= marks->size() || at >= before.size() || (*marks)[at] != before[at]) bands.push_back(i);
  }
  if (bands.empty()) return false;
  std::size_t first = 0;
  do {
    if (first > 0) behind.levels[0] = {picture.width, picture.height, into};
    // A command that reads what lies behind begins a pass of its own: if the fourth of five does,
    // the passes are 0 to 2 and 3 to 4. Without commands the loop still runs once and fills the
    // bare ground.
    std::size_t end = first + 1;
    while (end < picture.commands.size() && !picture.commands[end].behind) ++end;
    end = std::min(end, picture.commands.size());
    const Pass pass{picture, soft, first, end, first > 0 ? &behind : nullptr, into.data()};
    // Bands write separate rows and can run together. They refer to the local `pass`, and the next
    // pass reads their result, so all must be done when Share returns.
    Workers::Share(static_cast<int>(bands.size()), [&pass](int i) { Band(pass, bands[static_cast<std::size_t>(i)]).Draw(); });
    first = end;
  } while (first < picture.commands.size());
  return true;
}

}  // namespace platform
