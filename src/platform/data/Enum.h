#pragma once
// Enumerations that know their names. One definition gives the enum and its table (name, value, order of writing),
// which level data, logs, saves and the trace read.
//
//   ENUM_TABLE(SectionType, Config = 0, Progress = 1, Persistent = 2);          at namespace scope
//   NESTED_ENUM_TABLE(SceneState, Invalid, Unloaded, Loaded, Activated);        inside a class
//
// Values are decimal integers or left out.

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace platform {

class EnumTable {
 public:
  struct Row {
    std::string name;
    std::int32_t value;
  };

  EnumTable(const char* name, const char* definition);

  const char* Name() const { return m_Name; }
  const std::vector<Row>& Rows() const { return m_Rows; }      // in the order written
  const std::string& NameOf(std::int32_t value) const;         // "" for a value that has no name
  std::optional<std::int32_t> ValueOf(std::string_view name) const;

 private:
  const char* m_Name;
  std::vector<Row> m_Rows;
};

template <class E>
concept TabledEnum = requires(E e) { { GetEnumTable(e) } -> std::same_as<const EnumTable&>; };

template <TabledEnum E>
const std::string& NameOf(E value) {
  return GetEnumTable(value).NameOf(static_cast<std::int32_t>(value));
}
template <TabledEnum E>
const std::vector<EnumTable::Row>& EnumRows() {
  return GetEnumTable(E{}).Rows();
}
template <TabledEnum E>
bool HasValue(std::int32_t value) {
  return !GetEnumTable(E{}).NameOf(value).empty();
}

}  // namespace platform

#define ENUM_TABLE_(prefix, Name, ...)                                     \
  enum class Name : std::int32_t { __VA_ARGS__ };                          \
  prefix const ::platform::EnumTable& GetEnumTable(Name) {                 \
    static const ::platform::EnumTable table(#Name, #__VA_ARGS__);         \
    return table;                                                          \
  }                                                                        \
  static_assert(true)

#define ENUM_TABLE(Name, ...) ENUM_TABLE_(inline, Name, __VA_ARGS__)
#define NESTED_ENUM_TABLE(Name, ...) ENUM_TABLE_(friend, Name, __VA_ARGS__)
