#pragma once
// An ordered tree of values: level data, settings and save sections are all made of it.
//
// Reading a key with As...(key) is how the game's saved state gets its defaults: a missing key is added to the object
// with the default of the asked kind. Find never adds anything.
//
// A pointer or reference to a value lasts until something is added to the object or array that holds it.

#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace platform {

class Json {
 public:
  enum class Kind : std::uint8_t { Null, Bool, Number, String, Array, Object };
  using Pair = std::pair<std::string, Json>;

  Json() = default;
  Json(bool value);
  Json(double value);
  Json(int value) : Json(static_cast<double>(value)) {}
  Json(float value) : Json(static_cast<double>(value)) {}
  Json(std::string value);
  Json(const char* value) : Json(std::string(value)) {}
  static Json Array();
  static Json Object();

  Kind GetKind() const { return m_Kind; }
  bool IsNull() const { return m_Kind == Kind::Null; }
  bool IsArray() const { return m_Kind == Kind::Array; }
  bool IsObject() const { return m_Kind == Kind::Object; }
  bool IsNumber() const { return m_Kind == Kind::Number; }
  bool IsString() const { return m_Kind == Kind::String; }
  bool operator==(const Json&) const;

  // This value converted to a kind; what cannot be converted gives that kind's default. ToInt clamps.
  bool ToBool() const;
  double ToDouble() const;
  float ToFloat() const { return static_cast<float>(ToDouble()); }
  int ToInt() const;
  std::string ToString() const;

  // Objects. Set replaces in place or appends; on any other kind it first becomes an object.
  const Json* Find(std::string_view key) const;
  Json* Find(std::string_view key);
  Json& Set(std::string_view key, Json value);
  bool Remove(std::string_view key);
  const std::vector<Pair>& Pairs() const { return m_Pairs; }

  // Typed reads that add the default when the key is missing. AsObject and AsArray give none when another kind stands
  // there.
  bool AsBool(std::string_view key);
  int AsInt(std::string_view key);
  float AsFloat(std::string_view key);
  std::string AsString(std::string_view key);
  Json* AsObject(std::string_view key);
  Json* AsArray(std::string_view key);

  // Arrays.
  std::size_t Size() const { return IsObject() ? m_Pairs.size() : m_Items.size(); }
  const Json& operator[](std::size_t i) const { return m_Items[i]; }
  Json& operator[](std::size_t i) { return m_Items[i]; }
  const std::vector<Json>& Items() const { return m_Items; }
  Json& Add(Json value);

  // Text. Throws DataError with line and column. A key given twice is an error. Comments (//) are allowed.
  static Json Parse(std::string_view text);
  std::string Dump(int indent = -1) const;

  // The binary form of the save files. Read refuses (throws DataError) whatever is not one whole well-formed node at
  // the start of the bytes; bytes after it are not looked at.
  static Json ReadBinary(std::span<const std::uint8_t> bytes);
  std::vector<std::uint8_t> WriteBinary() const;

 private:
  friend class JsonBuilder;        // the readers append pairs without looking for each key
  friend class JsonBinaryReader;
  Kind m_Kind = Kind::Null;
  bool m_Bool = false;
  double m_Number = 0;
  std::string m_String;
  std::vector<Json> m_Items;
  std::vector<Pair> m_Pairs;
};

}  // namespace platform
