/*
 * Lays out text and draws it as pieces of one texture. LayOut takes the text or its translated
 * term, splits it into letters with their colours, breaks it into lines, and has SDL_ttf render
 * each run of one colour. The runs are packed into a single picture, and each becomes a piece with
 * its place and its part of that picture. PlaceOf aligns a piece only when it is asked for, so
 * moving or aligning the text needs no new layout. TextRenderer uses all this for text in the
 * world, at a fixed sharpness.
 */
#include "platform/drawing/Text.h"

#include <SDL_ttf.h>

#include <cstdlib>
#include <filesystem>
#include <map>

#include "platform/data/Localization.h"
#include "platform/scene/Scene.h"
#include "platform/system/Log.h"

namespace platform {

FIELDS(TextRenderer, text, term, font, fontSize, lineSpacing, alignment, place, wraps, color, width);

namespace {

constexpr float Fineness = 2;          // pixels of a letter's picture to a pixel of the screen
constexpr float WorldSharpness = 64;   // pixels to the height of a text in the world
constexpr int MostPixels = 8192;       // of a text, to a side

// --- fonts -----------------------------------------------------------------------------------------------------------

std::string FindFontFile(const std::string& name) {
  // Takes the errors that would otherwise be thrown, so a folder that does not exist is simply
  // passed over. The data folder comes first and wins over a system font of the same file name.
  std::error_code ignored;
  for (const std::string& folder : {Scenes::DataFolder() + "/fonts", std::string("/usr/share/fonts"), std::string("/usr/local/share/fonts")})
    for (std::filesystem::recursive_directory_iterator file(folder, ignored), end; file != end; file.increment(ignored))
      if (file->path().filename() == name) return file->path().string();
  return "";
}

// None when there is no such font, which is told once.
TTF_Font* OpenFont(const std::string& name) {
  static auto& fonts = *new std::map<std::string, TTF_Font*>;
  // A failed font stays in the map as null, which spares later calls the search through the
  // folders.
  auto [font, isNew] = fonts.try_emplace(name, nullptr);
  if (!isNew) return font->second;
  // The 32 is only a start: the handle is shared by all texts with this font, so LayOut sets its
  // own size before it measures.
  if (TTF_WasInit() || TTF_Init() == 0) font->second = TTF_OpenFont(FindFontFile(name).c_str(), 32);
  if (font->second) TTF_SetFontHinting(font->second, TTF_HINTING_NONE);   // the same lines at every size
  else Log::Error("The font \"" + name + "\" cannot be read: " + TTF_GetError());
  return font->second;
}

// --- letters ---------------------------------------------------------------------------------------------------------

struct Letter {
  char32_t code;
  // The UTF-8 bytes of this one code point, kept so that Join can hand SDL_ttf the original text.
  std::string bytes;
  bool hasColor;
  // Counts only when hasColor is set; otherwise the text's own colour applies.
  Color color;
};

// Reads "<color=#rrggbb>", "<color=blue>" or "</color>" at the start of the text, the last one with anything behind the
// word; its length, or 0.
std::size_t ReadTag(std::string_view text, bool& hasColor, Color& color) {
  constexpr std::string_view Open = "<color=", Close = "</color";
  const std::size_t end = text.find('>');
  // Whatever is no valid tag returns 0 and leaves both outputs as they were, so the '<' is shown
  // as a letter.
  if (end == std::string_view::npos) return 0;
  if (text.starts_with(Close)) {
    hasColor = false;
    return end + 1;
  }
  if (!text.starts_with(Open)) return 0;
  std::string digits(text.substr(Open.size(), end - Open.size()));
  if (digits == "blue") digits = "#0000ff";
  if (!digits.starts_with('#')) return 0;
  digits.erase(0, 1);
  if ((digits.size() != 6 && digits.size() != 8) || digits.find_first_not_of("0123456789abcdefABCDEF") != std::string::npos) return 0;
  auto part = [&](std::size_t i) {
    // Six digits have no part at 6, which makes the alpha 1: "#ff8000" gives about (1, 0.5, 0, 1).
    return i < digits.size() ? static_cast<float>(std::strtol(digits.substr(i, 2).c_str(), nullptr, 16)) / 255 : 1;
  };
  color = {part(0), part(2), part(4), part(6)};
  hasColor = true;
  return end + 1;
}

std::vector<Letter> ReadLetters(std::string_view text) {
  std::vector<Letter> letters;
  // One colour at a time, without nesting: a closing tag goes back to the text's own colour, not
  // to that of an outer tag.
  bool hasColor = false;
  Color color;
  for (std::size_t i = 0; i < text.size();) {
    if (std::size_t tag = text[i] == '<' ? ReadTag(text.substr(i), hasColor, color) : 0) {
      i += tag;
      continue;
    }
    auto first = static_cast<unsigned char>(text[i]);
    std::size_t length = first < 0x80 ? 1 : first < 0xE0 ? 2 : first < 0xF0 ? 3 : 4;
    // A sequence cut off by the end of the text must not be read past it.
    length = std::min(length, text.size() - i);
    // Keeps the payload bits of the first byte; each later byte adds six. For C3 A9, C3 leaves 3,
    // and 3 << 6 | 0x29 is E9, an "é".
    char32_t code = length == 1 ? first : first & (0xFFu >> (length + 1));
    for (std::size_t k = 1; k < length; ++k) code = code << 6 | (static_cast<unsigned char>(text[i + k]) & 0x3F);
    letters.push_back({code, std::string(text.substr(i, length)), hasColor, color});
    i += length;
  }
  return letters;
}

// Scripts without spaces may go on in the next line after any letter, but no line begins with what closes a phrase.
bool MayBreakBetween(char32_t before, char32_t after) {
  constexpr std::u32string_view Closing = U"、。，．！？；：）】》」』”’…—·,.!?;:)%", Opening = U"（【《「『“‘(";
  auto stands = [](char32_t c) { return (c >= 0x2E80 && c < 0xAC00) || (c >= 0xF900 && c < 0xFFF0) || c >= 0x20000; };
  // Comes before the test for closing signs, so a space always allows a break behind it. None is
  // allowed in front of a space, which thus stays at the end of its line, where addLine trims it.
  if (before == ' ') return true;
  if (after == ' ' || Closing.find(after) != Closing.npos || Opening.find(before) != Opening.npos) return false;
  return stands(before) || stands(after);
}

std::string Join(const Letter* begin, const Letter* end) {
  std::string joined;
  for (; begin != end; ++begin) joined += begin->bytes;
  return joined;
}

// In pixels, at the size the font was last set to.
int WidthOf(TTF_Font* font, const std::string& text) {
  int width = 0;
  TTF_SizeUTF8(font, text.c_str(), &width, nullptr);
  return width;
}

// The end of the line that begins here.
const Letter* FindLineEnd(TTF_Font* font, const Letter* begin, const Letter* end, int width) {
  int extent = 0, count = 0;
  // `count` is the number of code points that fit, and each Letter is one code point, so it can be
  // used as an offset into the letters.
  if (TTF_MeasureUTF8(font, Join(begin, end).c_str(), width, &extent, &count) != 0 || count >= end - begin) return end;
  // At least one letter, even if none fits; otherwise LayOut would never get past it.
  const Letter* most = begin + std::max(count, 1);
  // Goes back from the last letter that fits. If "ab c" of "ab cd" fits, the break comes after the
  // space and "cd" starts the next line.
  for (const Letter* at = most; at > begin; --at)
    if (MayBreakBetween(at[-1].code, at->code)) return at;
  return most;   // a word that is longer than the line
}

}  // namespace

// --- layout ----------------------------------------------------------------------------------------------------------

void TextBlock::LayOut(float width, float pixelsPerUnit) const {
  const std::string& shown = text.empty() ? Localization::Text(term) : text;
  // Holds everything that changes the picture. The shown text is compared, not the term, so a new
  // translation is noticed. Alignment, place and the text's colour are missing because they matter
  // only when drawing.
  Key& key = m_Key;
  if (key.text == shown && key.fontSize == fontSize && key.width == width && key.pixelsPerUnit == pixelsPerUnit &&
      key.lineSpacing == lineSpacing && key.wraps == wraps && key.font == font)
    return;
  key = {shown, font, fontSize, lineSpacing, width, pixelsPerUnit, wraps};
  m_Pieces.clear();
  m_Texture = nullptr;
  m_Size = {};

  TTF_Font* file = shown.empty() ? nullptr : OpenFont(font);
  const int letterHeight = RoundToInt(fontSize * pixelsPerUnit * Fineness);
  if (!file || letterHeight < 1) return;
  TTF_SetFontSize(file, std::min(letterHeight, 512));
  // Pixels of the picture to one unit of the layout: what SDL_ttf measures is divided by it, and
  // widths are multiplied by it.
  const float unit = static_cast<float>(letterHeight) / fontSize;   // pixels
  const int lineHeight = TTF_FontHeight(file), lineWidth = wraps && width > 0 ? static_cast<int>(width * unit) : MostPixels;
  const float lineStep = static_cast<float>(TTF_FontLineSkip(file)) * lineSpacing / unit;

  struct Drawn {
    SDL_Surface* letters;
    int x, y;
  };
  // The surfaces wait here until the size of the whole picture is known. Entry i belongs to
  // m_Pieces[i], so both must always be added together.
  std::vector<Drawn> pictures;
  int lines = 0, longest = 0;
  auto addLine = [&](const Letter* begin, const Letter* end) {
    while (end > begin && end[-1].code == ' ') --end;
    const int whole = WidthOf(file, Join(begin, end));
    for (const Letter *from = begin, *to = begin; from < end; from = to) {
      while (to < end && to->hasColor == from->hasColor && (!to->hasColor || to->color == from->color)) ++to;
      // Rendered in white; the colour comes from the piece when it is drawn.
      SDL_Surface* letters = TTF_RenderUTF8_Blended(file, Join(from, to).c_str(), {255, 255, 255, 255});
      if (!letters) continue;
      // Measured over all that stands before the run in its line. The extra row in y keeps the
      // lines apart in the picture.
      const int x = from == begin ? 0 : WidthOf(file, Join(begin, from)), y = lines * (lineHeight + 1);
      pictures.push_back({letters, x, y});
      m_Pieces.push_back({{static_cast<float>(x) / unit, static_cast<float>(lines) * lineStep},
                          Vector2(static_cast<float>(letters->w), static_cast<float>(letters->h)) / unit,
                          static_cast<float>(whole) / unit, {}, from->hasColor, from->color});
      longest = std::max({longest, x + letters->w, whole});
    }
    // Counted even when nothing was drawn, so an empty line keeps its height.
    ++lines;
  };

  const std::vector<Letter> letters = ReadLetters(shown);
  const Letter *at = letters.data(), *last = at + letters.size();
  // `at` may equal `last`: a text that ends with a line break gets one more, empty line. Only
  // after that does end + 1 pass the end.
  while (at <= last) {   // by paragraph
    const Letter* end = std::find_if(at, last, [](const Letter& l) { return l.code == '\n'; });
    do {
      const Letter* next = at == end ? end : FindLineEnd(file, at, end, lineWidth);
      addLine(at, next);
      // Spaces at a wrap are dropped, but those at the start of a paragraph stay.
      for (at = next; at < end && at->code == ' ';) ++at;
    } while (at < end);
    at = end + 1;
  }

  // All letters in one picture, with a clear edge that no neighbour shines into.
  const int pictureWidth = std::min(longest + 2, MostPixels), pictureHeight = std::min(lines * (lineHeight + 1) + 2, MostPixels);
  // Transparent but white, so that smoothing at the letters' edges mixes in no dark colour.
  std::vector<std::uint32_t> pixels(static_cast<std::size_t>(pictureWidth) * pictureHeight, 0x00ffffff);
  for (std::size_t i = 0; i < pictures.size(); ++i) {
    const auto [surface, x, y] = pictures[i];
    for (int row = 0; row < surface->h && y + row + 1 < pictureHeight; ++row) {
      // Rows are stepped by pitch, as a surface may have padding behind each row.
      auto* from = reinterpret_cast<const std::uint32_t*>(static_cast<const std::uint8_t*>(surface->pixels) + static_cast<std::ptrdiff_t>(row) * surface->pitch);
      std::uint32_t* to = &pixels[static_cast<std::size_t>(y + row + 1) * pictureWidth];
      for (int column = 0; column < surface->w && x + column + 1 < pictureWidth; ++column)
        to[x + column + 1] = (from[column] & 0xff000000u) | 0x00ffffffu;
    }
    const float w = static_cast<float>(pictureWidth), h = static_cast<float>(pictureHeight);
    // Rows count from the top, texture coordinates from the bottom. In a picture 100 high, a run
    // 40 high at y 0 covers rows 1 to 40, so it starts at 0.59 and is 0.4 high.
    m_Pieces[i].uv = {static_cast<float>(x + 1) / w, 1 - static_cast<float>(y + 1 + surface->h) / h,
                      static_cast<float>(surface->w) / w, static_cast<float>(surface->h) / h};
    SDL_FreeSurface(surface);
  }
  m_Texture = std::make_shared<Texture>(pictureWidth, pictureHeight, std::move(pixels));
  // Three lines are two steps and one full line height.
  m_Size = {static_cast<float>(longest) / unit, static_cast<float>(lines - 1) * lineStep + static_cast<float>(lineHeight) / unit};
}

Rect TextBlock::PlaceOf(const Piece& piece, const Rect& area) const {
  auto share = [](auto end) { return static_cast<float>(end) / 2; };   // 0, half or all of the room that is left
  float left = area.x + (area.width - piece.lineWidth) * share(alignment) + piece.position.x;
  float top = area.yMax() - (area.height - m_Size.y) * share(place) - piece.position.y;
  return {left, top - piece.size.y, piece.size.x, piece.size.y};
}

// --- in the world ----------------------------------------------------------------------------------------------------

Vector2 TextRenderer::TextSize() const {
  // The font size cancels out: each text gets 64 * Fineness = 128 pixels to its height, however
  // large it is in the world. The lower limit avoids a division by zero.
  LayOut(width, WorldSharpness / Max(fontSize, 1e-3f));
  return LaidOutSize();
}

Bounds3 TextRenderer::WorldBounds() const {
  // Wide enough for any alignment, also when a line is longer than `width`: a text 3 wide with
  // width 4 reaches 7 to both sides.
  Vector2 reach = TextSize() + Vector2(width, 0);
  return BoundsInWorld(Object(), {Vector3(-reach), Vector3(reach)});
}

void TextRenderer::Draw(Painter& painter) {
  // Called for its layout, which returns early when nothing has changed.
  TextSize();
  // The area has no height, so the text is placed against the object's own height: in the middle,
  // half of it lies above and half below.
  ForEachPiece({-width / 2, 0, width, 0}, color, [&](const Triangles& t) { DrawWithMaterial(painter, t, &Object()); });
}

}  // namespace platform
