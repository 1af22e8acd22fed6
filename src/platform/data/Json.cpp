/*
 * Keeps a JSON value as a tree and turns it into text or a tagged binary form and back. Text is
 * parsed by nlohmann's event parser, whose events JsonBuilder stacks up into a tree; the binary
 * form has its own recursive reader and a writer that must match it byte for byte. Both readers
 * throw DataError on broken input and share one nesting limit, but a repeated key is an error in
 * text and is merged in binary. Objects keep their pairs in order in a plain list, so a lookup
 * walks through it.
 */
#include "platform/data/Json.h"

#include <algorithm>
#include <bit>
#include <charconv>
#include <cmath>
#include <cstdio>
#include <nlohmann/json.hpp>
#include <optional>
#include <random>
#include <unordered_map>

#include "platform/math/Math.h"
#include "platform/system/Log.h"

namespace platform {

Json::Json(bool value) : m_Kind(Kind::Bool), m_Bool(value) {}
Json::Json(double value) : m_Kind(Kind::Number), m_Number(value) {}
Json::Json(std::string value) : m_Kind(Kind::String), m_String(std::move(value)) {}

Json Json::Array() {
  Json json;
  json.m_Kind = Kind::Array;
  return json;
}
Json Json::Object() {
  Json json;
  json.m_Kind = Kind::Object;
  return json;
}

// The order of pairs counts: two objects with the same pairs in another order are not equal.
bool Json::operator==(const Json& o) const {
  return m_Kind == o.m_Kind && m_Bool == o.m_Bool && m_Number == o.m_Number && m_String == o.m_String &&
         m_Items == o.m_Items && m_Pairs == o.m_Pairs;
}

// --- values ----------------------------------------------------------------------------------------------------

bool Json::ToBool() const {
  // "true" and texts that start with a number other than 0 are true, so "1" is true while "yes"
  // and "0" are false.
  if (IsString()) return m_String == "true" || ToDouble() != 0;
  return m_Bool || m_Number != 0;
}

// A text gives the number it starts with: "12px" is 12. Without one, or when it is out of range,
// from_chars leaves the 0 in place. No leading space or "+" is accepted.
double Json::ToDouble() const {
  if (!IsString()) return m_Bool ? 1 : m_Number;
  double number = 0;
  std::from_chars(m_String.data(), m_String.data() + m_String.size(), number);
  return number;
}

int Json::ToInt() const { return ToIntSaturated(ToDouble()); }

std::string Json::ToString() const {
  if (IsString()) return m_String;
  return m_Kind == Kind::Bool || IsNumber() ? Dump() : "";
}

// --- objects and arrays ----------------------------------------------------------------------------------------

const Json* Json::Find(std::string_view key) const {
  for (const Pair& pair : m_Pairs)
    if (pair.first == key) return &pair.second;
  return nullptr;
}
Json* Json::Find(std::string_view key) { return const_cast<Json*>(std::as_const(*this).Find(key)); }

// A value of another kind becomes an empty object first and loses its content. An old pair keeps
// its place. The returned reference holds until the list of pairs grows or changes.
Json& Json::Set(std::string_view key, Json value) {
  if (!IsObject()) *this = Object();
  if (Json* old = Find(key)) return *old = std::move(value);
  return m_Pairs.emplace_back(key, std::move(value)).second;
}

bool Json::Remove(std::string_view key) {
  return std::erase_if(m_Pairs, [&](const Pair& pair) { return pair.first == key; }) > 0;
}

// Reading through the As methods therefore writes: a missing key is added with its fallback and
// shows up in the next Dump. The fallback does not replace a value of the wrong kind.
static Json& FindOrAdd(Json& object, std::string_view key, Json fallback) {
  Json* found = object.Find(key);
  return found ? *found : object.Set(key, std::move(fallback));
}
bool Json::AsBool(std::string_view key) { return FindOrAdd(*this, key, false).ToBool(); }
int Json::AsInt(std::string_view key) { return FindOrAdd(*this, key, 0).ToInt(); }
float Json::AsFloat(std::string_view key) { return FindOrAdd(*this, key, 0).ToFloat(); }
std::string Json::AsString(std::string_view key) { return FindOrAdd(*this, key, "").ToString(); }
Json* Json::AsObject(std::string_view key) {
  Json& value = FindOrAdd(*this, key, Object());
  // A value of another kind stays untouched and gives null, so callers must check. The pointer
  // leads into the list of pairs and may dangle once another key is added.
  return value.IsObject() ? &value : nullptr;
}
Json* Json::AsArray(std::string_view key) {
  Json& value = FindOrAdd(*this, key, Array());
  return value.IsArray() ? &value : nullptr;
}

Json& Json::Add(Json value) {
  if (!IsArray()) *this = Array();
  return m_Items.emplace_back(std::move(value));
}

namespace {

constexpr std::size_t DeepestNesting = 64;  // far beyond what is ever written; keeps broken data off the stack

// A key that stands there more than once, or none. Sorted, because files may hold very many pairs.
std::optional<std::string> RepeatedKey(const std::vector<Json::Pair>& pairs) {
  // Views avoid copying each key. They point into the pairs, so the one that is found is copied
  // before it is returned.
  std::vector<std::string_view> keys;
  keys.reserve(pairs.size());
  for (const Json::Pair& pair : pairs) keys.push_back(pair.first);
  std::sort(keys.begin(), keys.end());
  auto repeated = std::adjacent_find(keys.begin(), keys.end());
  return repeated == keys.end() ? std::nullopt : std::optional<std::string>(*repeated);
}

// A repeated key keeps its place and its last value.
void MergeRepeatedKeys(std::vector<Json::Pair>& pairs) {
  if (!RepeatedKey(pairs)) return;

  std::unordered_map<std::string, std::size_t> places;
  std::vector<Json::Pair> merged;
  // With a=1, b=2, a=3 the first two are moved over at places 0 and 1; the third finds place 0 and
  // replaces the value there, which leaves a=3, b=2.
  for (Json::Pair& pair : pairs) {
    auto [place, isNew] = places.try_emplace(pair.first, merged.size());
    if (isNew)
      merged.push_back(std::move(pair));
    else
      merged[place->second].second = std::move(pair.second);
  }
  pairs = std::move(merged);
}

}  // namespace

// --- text ------------------------------------------------------------------------------------------------------

namespace {

// JSON has no infinity or NaN, so these become null and are no numbers when read again. From 1e-5
// up to but not including 1e15 digits are written out; beyond that the shortest form is taken, so
// 1e15 becomes "1e+15". Either way the text reads back as the same double.
void WriteNumber(double number, std::string& out) {
  if (!std::isfinite(number)) {
    out += "null";
    return;
  }
  number += 0.0;  // no -0
  char text[64];
  double size = std::abs(number);
  bool plain = number == 0 || (size >= 1e-5 && size < 1e15);
  auto end = plain ? std::to_chars(text, text + sizeof text, number, std::chars_format::fixed).ptr
                   : std::to_chars(text, text + sizeof text, number).ptr;
  out.append(text, end);
}

void WriteText(std::string_view text, std::string& out) {
  out += '"';
  for (char c : text) {
    if (c == '"' || c == '\\')
      out += {'\\', c};
    else if (c == '\n')
      out += "\\n";
    else if (c == '\t')
      out += "\\t";
    else if (static_cast<unsigned char>(c) < 0x20)
      out += {'\\', 'u', '0', '0', c & 16 ? '1' : '0', "0123456789abcdef"[c & 15]};
    else
      out += c;
  }
  out += '"';
}

bool IsLeaf(const Json& json) { return !json.IsArray() && !json.IsObject(); }

// A list of plain values stays on one line.
void WriteNode(const Json& json, int indent, int depth, std::string& out) {
  if (json.IsString()) return WriteText(json.ToString(), out);
  if (json.IsNumber()) return WriteNumber(json.ToDouble(), out);
  if (IsLeaf(json)) {
    out += json.IsNull() ? "null" : json.ToBool() ? "true" : "false";
    return;
  }
  // A negative indent means no line breaks and no spaces at all. Otherwise empty nodes and arrays
  // of leaves stay on one line, as in [1, 2], and an object with pairs gets a line for each.
  bool inLine = indent < 0 || json.Size() == 0 ||
                (json.IsArray() && std::all_of(json.Items().begin(), json.Items().end(), IsLeaf));
  auto newLine = [&](int level) {
    if (!inLine) out.append("\n").append(static_cast<std::size_t>(indent * level), ' ');
  };
  out += json.IsArray() ? '[' : '{';
  for (std::size_t i = 0; i < json.Size(); ++i) {
    if (i > 0) out += inLine && indent >= 0 ? ", " : ",";
    newLine(depth + 1);
    if (json.IsObject()) {
      WriteText(json.Pairs()[i].first, out);
      out += indent < 0 ? ":" : ": ";
    }
    WriteNode(json.IsArray() ? json[i] : json.Pairs()[i].second, indent, depth + 1, out);
  }
  newLine(depth);
  out += json.IsArray() ? ']' : '}';
}

}  // namespace

std::string Json::Dump(int indent) const {
  std::string out;
  WriteNode(*this, indent, 0, out);
  return out;
}

// Takes what the parser finds; the open objects and arrays are a stack.
class JsonBuilder : public nlohmann::json_sax<nlohmann::json> {
 public:
  Json result;

  bool null() override { return Put({}); }
  bool boolean(bool value) override { return Put(value); }
  bool number_integer(number_integer_t value) override { return Put(static_cast<double>(value)); }
  bool number_unsigned(number_unsigned_t value) override { return Put(static_cast<double>(value)); }
  bool number_float(number_float_t value, const string_t&) override { return Put(value); }
  bool string(string_t& value) override { return Put(std::move(value)); }
  bool binary(binary_t&) override { return false; }
  bool key(string_t& value) override {
    // Kept in the level of the object itself, so it survives while a nested value is being built
    // and is still there when Close puts that value in.
    m_Open.back().key = std::move(value);
    return true;
  }
  bool start_object(std::size_t) override { return Open(Json::Object()); }
  bool end_object() override {
    // Checked once at the end, when the pairs are complete and the object is still open, so that
    // Place can use its own "name" as well.
    if (auto key = RepeatedKey(m_Open.back().node.m_Pairs))
      throw DataError(Place() + "\"" + *key + "\" is given twice");
    return Close();
  }
  bool start_array(std::size_t) override { return Open(Json::Array()); }
  bool end_array() override { return Close(); }
  bool parse_error(std::size_t, const std::string&, const nlohmann::detail::exception& error) override {
    // The library starts its messages with an identifier in square brackets; only the part after
    // it is kept.
    std::string text = error.what();
    throw DataError(text.substr(text.find("] ") + 2));
  }

 private:
  struct Level {
    Json node;
    std::string key;
  };
  std::string Place() const {   // by the names that stand before it in the text
    std::string place;
    for (const Level& level : m_Open)
      if (const Json* name = level.node.Find("name")) place += "object \"" + name->ToString() + "\": ";
    return place;
  }
  // Finished values all pass through here: into the innermost open array or object, or into the
  // result when nothing is open.
  bool Put(Json value) {
    if (m_Open.empty())
      result = std::move(value);
    else if (Level& level = m_Open.back(); level.node.IsArray())
      level.node.m_Items.push_back(std::move(value));
    else
      level.node.m_Pairs.emplace_back(std::move(level.key), std::move(value));
    return true;
  }
  bool Open(Json node) {
    // 64 levels may be open at once; the 65th throws. JsonBinaryReader::Count draws the same line.
    if (m_Open.size() == DeepestNesting) throw DataError("nested too deeply");
    m_Open.push_back({std::move(node), {}});
    return true;
  }
  bool Close() {
    // The node leaves the stack before Put runs, so that Put sees the parent, or an empty stack
    // for the outermost value.
    Json node = std::move(m_Open.back().node);
    m_Open.pop_back();
    return Put(std::move(node));
  }
  std::vector<Level> m_Open;
};

Json Json::Parse(std::string_view text) {
  JsonBuilder builder;
  // The two flags make text after the value an error and let comments pass. The returned bool is
  // not needed, because parse_error throws.
  nlohmann::json::sax_parse(text, &builder, nlohmann::json::input_format_t::json, true, true);
  return std::move(builder.result);
}

// --- binary form -----------------------------------------------------------------------------------------------

namespace {

// These numbers stand in the written data, so changing their order would make existing data
// unreadable.
enum Tag : std::uint8_t { TagArray = 1, TagObject, TagString, TagNumber, TagNull, TagBool };

// The length of the UTF-8 character at the start of the text, 0 when it is none.
std::size_t CharacterLength(std::string_view text) {
  auto byte = [&](std::size_t i) { return i < text.size() ? static_cast<unsigned char>(text[i]) : 0u; };
  unsigned first = byte(0);
  if (first < 0x80) return 1;
  // The first byte tells the length: 0xc3 begins two bytes, 0xe2 three. 0x80 to 0xc1 cannot begin
  // a character, since they are continuation bytes or would encode plain ASCII in two bytes. A
  // character cut off by the end fails below, as missing bytes count as 0.
  std::size_t length = first < 0xc2 ? 0 : first < 0xe0 ? 2 : first < 0xf0 ? 3 : first < 0xf5 ? 4 : 0;
  for (std::size_t i = 1; i < length; ++i)
    if ((byte(i) & 0xc0) != 0x80) return 0;
  // Longer than needed, one half of a surrogate pair, or beyond the last character.
  if ((first == 0xe0 && byte(1) < 0xa0) || (first == 0xed && byte(1) >= 0xa0) || (first == 0xf0 && byte(1) < 0x90) ||
      (first == 0xf4 && byte(1) >= 0x90))
    return 0;
  return length;
}

// A text is as long as it was, with '?' for each byte that belongs to no character.
std::string MendText(std::string text) {
  for (std::size_t i = 0; i < text.size();) {
    std::size_t length = CharacterLength(std::string_view(text).substr(i));
    // Only this byte is replaced and the next one is looked at afresh: 61 ff 62 becomes "a?b".
    if (length == 0) text[i] = '?';
    i += length ? length : 1;
  }
  return text;
}

// 32 random hex digits, from a device of its own for each thread, so that threads need no lock.
std::string UniqueKey() {
  thread_local std::random_device device;
  std::string key;
  for (int i = 0; i < 4; ++i) {
    char text[9];
    std::snprintf(text, sizeof text, "%08x", device());
    key += text;
  }
  return key;
}

}  // namespace

class JsonBinaryReader {
 public:
  explicit JsonBinaryReader(std::span<const std::uint8_t> bytes) : m_Rest(bytes) {}

  // Reads one tag and what belongs to it, calling itself for the content. The order of reads is
  // the format, so it must change together with WriteBinaryNode.
  Json Node(std::size_t depth = 0) {
    std::uint8_t tag = Byte();
    switch (tag) {
      case TagArray: {
        Json array = Json::Array();
        for (std::uint32_t n = Count(depth); n > 0; --n) array.m_Items.push_back(Node(depth + 1));
        return array;
      }
      case TagObject: {
        Json object = Json::Object();
        for (std::uint32_t n = Count(depth); n > 0; --n) {
          std::string key = Text();
          // Must happen before the merge, which would otherwise take several pairs with empty keys
          // for one and keep just the last value. Such keys differ from one reading to the next.
          if (key.empty()) key = UniqueKey();
          object.m_Pairs.emplace_back(std::move(key), Node(depth + 1));
        }
        MergeRepeatedKeys(object.m_Pairs);
        return object;
      }
      case TagString:
        return Text();
      case TagNumber:
        return std::bit_cast<double>(Fixed<std::uint64_t>());
      case TagNull:
        return {};
      case TagBool:
        return Byte() != 0;
    }
    throw DataError("Error deserializing JSON. Unknown tag: " + std::to_string(tag));
  }

 private:
  // The bytes are reached only through here, so this one check keeps the whole reader inside the
  // data.
  std::span<const std::uint8_t> Take(std::size_t size) {
    if (size > m_Rest.size()) throw DataError("Error deserializing JSON. The data ends too early");
    auto taken = m_Rest.first(size);
    m_Rest = m_Rest.subspan(size);
    return taken;
  }
  std::uint8_t Byte() { return Take(1)[0]; }
  template <class T>
  T Fixed() {
    // The lowest byte comes first, whatever the order of the machine: 02 01 00 00 is 2 + 256 =
    // 258.
    T value = 0;
    int shift = 0;
    for (std::uint8_t byte : Take(sizeof(T))) {
      value |= static_cast<T>(byte) << shift;
      shift += 8;
    }
    return value;
  }
  // The count of an array or object. Negative ones are too large, too.
  std::uint32_t Count(std::size_t depth) {
    std::uint32_t count = Fixed<std::uint32_t>();
    // Each item takes at least one byte, so a count above the bytes left cannot be true and is
    // refused before any item is read.
    if (count > m_Rest.size()) throw DataError("Error deserializing JSON. Impossible count");
    if (depth == DeepestNesting) throw DataError("Error deserializing JSON. Nested too deeply");
    return count;
  }
  std::string Text() {
    // The length comes in groups of seven bits, lowest first, and a set high bit says that another
    // follows: ac 02 is 44 + 2 * 128 = 300. After five bytes, 35 bits, a sixth is refused. 64 bits
    // hold such a length without overflow.
    std::uint64_t length = 0;
    for (int shift = 0;; shift += 7) {
      if (shift == 35) throw DataError("Error deserializing JSON. Impossible text length");
      std::uint8_t byte = Byte();
      length |= static_cast<std::uint64_t>(byte & 0x7f) << shift;
      if (byte < 0x80) break;
    }
    auto bytes = Take(length);
    std::string text(bytes.begin(), bytes.end());
    for (std::size_t i = 0; i < text.size();) {
      std::size_t step = CharacterLength(std::string_view(text).substr(i));
      // Broken text is refused here, not mended as in MendText, since WriteBinaryText lets none
      // out.
      if (step == 0) throw DataError("Error deserializing JSON. Text is not UTF-8");
      i += step;
    }
    return text;
  }

  std::span<const std::uint8_t> m_Rest;
};

Json Json::ReadBinary(std::span<const std::uint8_t> bytes) { return JsonBinaryReader(bytes).Node(); }

namespace {

template <class T>
void WriteFixed(T value, std::vector<std::uint8_t>& out) {
  for (std::size_t i = 0; i < sizeof(T); ++i) out.push_back(static_cast<std::uint8_t>(value >> (8 * i)));
}

// What is written must be readable again, so broken text is mended here.
void WriteBinaryText(const std::string& text, std::vector<std::uint8_t>& out) {
  // The length can be written ahead of the mended text because MendText keeps the number of bytes.
  // The cast keeps the low seven bits and the flag: 300 gives ac, then 02, just as Text reads it.
  std::size_t length = text.size();
  for (; length >= 0x80; length >>= 7) out.push_back(static_cast<std::uint8_t>(length | 0x80));
  out.push_back(static_cast<std::uint8_t>(length));
  std::string mended = MendText(text);
  out.insert(out.end(), mended.begin(), mended.end());
}

void WriteBinaryNode(const Json& json, std::vector<std::uint8_t>& out) {
  switch (json.GetKind()) {
    case Json::Kind::Null:
      out.push_back(TagNull);
      break;
    case Json::Kind::Bool:
      out.push_back(TagBool);
      out.push_back(json.ToBool());
      break;
    case Json::Kind::Number:
      out.push_back(TagNumber);
      // The bits go out as they are, so infinity, NaN and -0 survive here, unlike in WriteNumber.
      WriteFixed(std::bit_cast<std::uint64_t>(json.ToDouble()), out);
      break;
    case Json::Kind::String:
      out.push_back(TagString);
      WriteBinaryText(json.ToString(), out);
      break;
    case Json::Kind::Array:
      out.push_back(TagArray);
      WriteFixed(static_cast<std::uint32_t>(json.Size()), out);
      for (const Json& item : json.Items()) WriteBinaryNode(item, out);
      break;
    case Json::Kind::Object:
      out.push_back(TagObject);
      // The count of pairs comes first, then key and value in turn. Keys carry no tag, because the
      // reader knows that a text must stand there.
      WriteFixed(static_cast<std::uint32_t>(json.Size()), out);
      for (const auto& [key, value] : json.Pairs()) {
        WriteBinaryText(key, out);
        WriteBinaryNode(value, out);
      }
      break;
  }
}

}  // namespace

std::vector<std::uint8_t> Json::WriteBinary() const {
  std::vector<std::uint8_t> out;
  WriteBinaryNode(*this, out);
  return out;
}

}  // namespace platform
