#pragma once
// JSON that comes from other programs and goes to them: whole numbers keep all their digits, and text that is not JSON is
// no value rather than an error. (Json is the tree of level data and saves.)

#include <cstdint>
#include <string>
#include <string_view>
#include <utility>
#include <variant>
#include <vector>

namespace platform {

struct JsonValue;
using JsonList = std::vector<JsonValue>;
using JsonObject = std::vector<std::pair<std::string, JsonValue>>;

struct JsonValue : std::variant<std::monostate, bool, std::int64_t, double, std::string, JsonList, JsonObject> {
  using variant::variant;

  template <class T>
  const T* As() const { return std::get_if<T>(this); }
  bool IsNull() const { return index() == 0; }
  const JsonValue* Find(std::string_view key) const;   // of an object; the last one of that name

  static JsonValue Parse(std::string_view text);   // no value when any of it is not JSON
  std::string Dump() const;                        // no spaces; whatever is not plain ASCII is escaped
};

}  // namespace platform
