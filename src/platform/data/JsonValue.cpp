/*
 * Turns JSON text into a JsonValue and back. The reading side holds the unread rest of the text
 * and cuts pieces off its front; each step returns false at the first mismatch, and that answer
 * passes up unchanged until Parse drops the half-built value. The writing side visits the variant
 * and calls itself for nested lists and objects, appending to one string. Characters outside plain
 * ASCII go through UTF-8: decoded for writing escapes, encoded when escapes are read.
 */
#include "platform/data/JsonValue.h"

#include <algorithm>
#include <charconv>
#include <cmath>

namespace platform {
namespace {

// Bounds the recursion of Value. The outermost value has depth 0, so 200 brackets inside each
// other can be read, and whatever stands within the 200th is refused.
constexpr int DeepestNesting = 200;
constexpr char32_t Unreadable = 0xfffd;

void AppendCharacter(char32_t c, std::string& out) {
  if (c < 0x80) { out += static_cast<char>(c); return; }
  // The number of bytes after the first. For 0xe9 it is 1: the first byte is 0xc0 | 3 = 0xc3, the
  // second 0x80 | 0x29 = 0xa9.
  const int more = c < 0x800 ? 1 : c < 0x10000 ? 2 : 3;
  out += static_cast<char>((0xf0 << (3 - more) & 0xff) | c >> (6 * more));
  for (int i = more - 1; i >= 0; --i) out += static_cast<char>(0x80 | (c >> (6 * i) & 0x3f));
}

// The character at the start of the text, which is cut off; a byte that begins none is `Unreadable`.
char32_t TakeCharacter(std::string_view& text) {
  // The text must not be empty: the first byte is read unasked.
  const auto byte = [&](std::size_t i) { return static_cast<unsigned char>(text[i]); };
  const unsigned first = byte(0);
  // 0 stands for bytes that begin no character: continuation bytes, 0xc0 and 0xc1, which could
  // only start an overlong form, and those from 0xf5 up, which would pass 0x10ffff.
  const std::size_t length = first < 0x80 ? 1 : first < 0xc2 ? 0 : first < 0xe0 ? 2 : first < 0xf0 ? 3 : first < 0xf5 ? 4 : 0;
  char32_t c = length < 2 ? first : first & (0x7f >> length);
  bool isSound = length > 0 && length <= text.size();
  for (std::size_t i = 1; isSound && i < length; ++i) {
    isSound = (byte(i) & 0xc0) == 0x80;
    c = c << 6 | (byte(i) & 0x3f);
  }
  // Refuses overlong forms, halves of surrogate pairs and values above 0x10ffff.
  if ((length == 3 && (c < 0x800 || (c >= 0xd800 && c < 0xe000))) || (length == 4 && (c < 0x10000 || c > 0x10ffff)))
    isSound = false;
  // After a bad sequence only one byte goes, so a sound character right behind it is still found.
  // Something is cut off on every call, which lets the writer's loop end.
  text.remove_prefix(isSound ? length : 1);
  return isSound ? c : Unreadable;
}

class Reader {
 public:
  explicit Reader(std::string_view text) : m_Rest(text) {}

  bool Whole(JsonValue& out) { return Value(out, 0) && (SkipSpace(), m_Rest.empty()); }

 private:
  // With nothing but space left the search gives npos, and min turns that into the whole length;
  // remove_prefix must not get more than there is.
  void SkipSpace() { m_Rest.remove_prefix(std::min(m_Rest.find_first_not_of(" \t\r\n"), m_Rest.size())); }
  bool Take(std::string_view word) {
    if (!m_Rest.starts_with(word)) return false;
    m_Rest.remove_prefix(word.size());
    return true;
  }
  bool TakeSign(char c) { return SkipSpace(), Take({&c, 1}); }

  // Expects a fresh `out`: "null" leaves it untouched, relying on its being empty already.
  bool Value(JsonValue& out, int depth) {
    SkipSpace();
    if (m_Rest.empty() || depth == DeepestNesting) return false;
    switch (m_Rest[0]) {
      case '{': return Items(out.emplace<JsonObject>(), '}', [&](auto& pair) {
        return TakeSign('"') && String(pair.first) && TakeSign(':') && Value(pair.second, depth + 1);
      });
      case '[': return Items(out.emplace<JsonList>(), ']', [&](JsonValue& item) { return Value(item, depth + 1); });
      case '"': return Take("\"") && String(out.emplace<std::string>());
      case 't': out = true; return Take("true");
      case 'f': out = false; return Take("false");
      case 'n': return Take("null");
      default: return Number(out);
    }
  }

  template <class List, class ReadItem>
  bool Items(List& list, char end, ReadItem read) {
    // The opening bracket is still there, as Value only looked at it. After a comma another item
    // must follow, so "[1,]" fails when Number finds no digits at the bracket.
    m_Rest.remove_prefix(1);
    if (TakeSign(end)) return true;
    do {
      if (!read(list.emplace_back())) return false;
    } while (TakeSign(','));
    return TakeSign(end);
  }

  bool Number(JsonValue& out) {
    const char* begin = m_Rest.data();
    const std::size_t length = std::min(m_Rest.find_first_not_of("-+.eE0123456789"), m_Rest.size());
    const char* end = begin + length;
    // Only text without a point or exponent may become an integer. One too large for 64 bits, such
    // as 9223372036854775808, falls through and is read as a double.
    const bool isWhole = m_Rest.substr(0, length).find_first_of(".eE") == std::string_view::npos;
    m_Rest.remove_prefix(length);
    if (auto read = std::from_chars(begin, end, out.emplace<std::int64_t>()); isWhole && read.ec == std::errc() && read.ptr == end)
      return true;
    auto read = std::from_chars(begin, end, out.emplace<double>());
    return read.ec == std::errc() && read.ptr == end;
  }

  // The opening quote is already taken. Runs without quote or backslash are copied in one go, and
  // Escaped handles what follows each backslash.
  bool String(std::string& out) {
    for (;;) {
      const std::size_t plain = m_Rest.find_first_of("\"\\");
      if (plain == std::string_view::npos) return false;
      out.append(m_Rest, 0, plain);
      const bool isEnd = m_Rest[plain] == '"';
      m_Rest.remove_prefix(plain + 1);
      if (isEnd) return true;
      if (!Escaped(out)) return false;
    }
  }
  bool Escaped(std::string& out) {
    if (m_Rest.empty()) return false;
    const char sign = m_Rest[0];
    m_Rest.remove_prefix(1);
    // The two strings match by position: "n" is at 5 in both, and gives a line feed.
    constexpr std::string_view Signs = "\"\\/bfnrt", Meanings = "\"\\/\b\f\n\r\t";
    if (const std::size_t i = Signs.find(sign); i != std::string_view::npos) return out += Meanings[i], true;
    char32_t c = 0, second = 0;
    if (sign != 'u' || !Code(c)) return false;
    if (c >= 0xd800 && c < 0xdc00) {   // half a pair
      const std::string_view before = m_Rest;
      if (Take("\\u") && Code(second) && second >= 0xdc00 && second < 0xe000) c = 0x10000 + ((c - 0xd800) << 10) + (second - 0xdc00);
      else m_Rest = before, c = Unreadable;
    } else if (c >= 0xdc00 && c < 0xe000) {
      c = Unreadable;
    }
    AppendCharacter(c, out);
    return true;
  }
  bool Code(char32_t& out) {
    unsigned code = 0;
    // All four characters must be hex digits; stopping earlier means failure.
    if (m_Rest.size() < 4 || std::from_chars(m_Rest.data(), m_Rest.data() + 4, code, 16).ptr != m_Rest.data() + 4) return false;
    m_Rest.remove_prefix(4);
    out = code;
    return true;
  }

  std::string_view m_Rest;
};

// Writes four hex digits, so the code must fit 16 bits; the caller splits greater ones into pairs.
void WriteEscape(unsigned code, std::string& out) {
  out += "\\u";
  for (int shift = 12; shift >= 0; shift -= 4) out += "0123456789abcdef"[code >> shift & 15];
}

struct Writer {
  std::string& out;

  void operator()(std::monostate) { out += "null"; }
  void operator()(bool value) { out += value ? "true" : "false"; }
  void operator()(std::int64_t value) { out += std::to_string(value); }
  void operator()(double value) {
    // JSON has no form for infinity or NaN. A double without a fraction is written without a
    // point, so 2.0 becomes 2 and is read back as an integer.
    if (!std::isfinite(value)) { out += "null"; return; }
    char text[32];
    out.append(text, std::to_chars(text, text + sizeof text, value + 0.0).ptr);   // no -0
  }
  void operator()(std::string_view text) {
    out += '"';
    const auto isPlain = [](unsigned char c) { return c >= 32 && c < 127 && c != '"' && c != '\\'; };
    for (;;) {
      const auto plain = std::find_if_not(text.begin(), text.end(), isPlain);
      out.append(text.begin(), plain);
      text.remove_prefix(static_cast<std::size_t>(plain - text.begin()));
      if (text.empty()) break;
      const char32_t c = TakeCharacter(text);
      constexpr std::string_view Signs = "\"\\\b\f\n\r\t", Letters = "\"\\bfnrt";
      if (const std::size_t i = c < 128 ? Signs.find(static_cast<char>(c)) : std::string_view::npos; i != std::string_view::npos)
        out += {'\\', Letters[i]};
      else if (c >= 0x10000)
        WriteEscape(0xd800 + ((c - 0x10000) >> 10), out), WriteEscape(0xdc00 + (c & 0x3ff), out);
      else
        WriteEscape(c, out);
    }
    out += '"';
  }
  void operator()(const JsonList& list) {
    out += '[';
    for (const JsonValue& item : list) out += &item == list.data() ? "" : ",", std::visit(*this, Base(item));
    out += ']';
  }
  void operator()(const JsonObject& object) {
    out += '{';
    for (const auto& pair : object) {
      if (&pair != object.data()) out += ',';
      (*this)(std::string_view(pair.first));
      out += ':';
      std::visit(*this, Base(pair.second));
    }
    out += '}';
  }
  // Gives std::visit the variant itself rather than the struct derived from it.
  static const JsonValue::variant& Base(const JsonValue& value) { return value; }
};

}  // namespace

// Searches from the back, since the reader keeps every pair of a repeated name. Gives null for
// anything but an object.
const JsonValue* JsonValue::Find(std::string_view key) const {
  if (const JsonObject* object = As<JsonObject>())
    for (auto pair = object->rbegin(); pair != object->rend(); ++pair)
      if (pair->first == key) return &pair->second;
  return nullptr;
}

// Text holding just "null" and text that is not JSON give the same empty value; a caller cannot
// tell them apart.
JsonValue JsonValue::Parse(std::string_view text) {
  JsonValue value;
  return Reader(text).Whole(value) ? value : JsonValue();
}

std::string JsonValue::Dump() const {
  std::string out;
  std::visit(Writer{out}, Writer::Base(*this));
  return out;
}

}  // namespace platform
