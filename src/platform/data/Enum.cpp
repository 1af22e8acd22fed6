/*
 * Splits the text of an enum definition into rows of name and value once, then answers lookups in
 * both directions by walking those rows.
 */
#include "platform/data/Enum.h"

#include <charconv>

#include "platform/data/Words.h"
#include "platform/system/Log.h"

namespace platform {

// "A = 2, B, C" gives 2, 3 and 4: a written number replaces `value`, and the loop counts on from
// it. `name` is kept as a pointer and must outlive the table.
EnumTable::EnumTable(const char* name, const char* definition) : m_Name(name) {
  std::int32_t value = 0;
  for (std::string_view rest = definition; !rest.empty(); ++value) {
    std::size_t comma = rest.find(',');
    std::string_view entry = Trim(rest.substr(0, comma));
    rest = comma == rest.npos ? "" : rest.substr(comma + 1);
    if (entry.empty()) continue;  // a comma behind the last name
    if (std::size_t equals = entry.find('='); equals != entry.npos) {
      std::string_view number = Trim(entry.substr(equals + 1));
      const char* end = number.data() + number.size();
      // The number must reach to the end of the entry, so "0x10" is refused and not read as 0.
      if (auto [stop, error] = std::from_chars(number.data(), end, value); error != std::errc() || stop != end)
        throw DataError(std::string("enum ") + name + ": not a decimal integer: " + std::string(entry));
      entry = Trim(entry.substr(0, equals));
    }
    m_Rows.push_back({std::string(entry), value});
  }
}

// Where two names share a value, the one written first is given.
const std::string& EnumTable::NameOf(std::int32_t value) const {
  static const std::string none;
  for (const Row& row : m_Rows)
    if (row.value == value) return row.name;
  return none;
}

std::optional<std::int32_t> EnumTable::ValueOf(std::string_view name) const {
  for (const Row& row : m_Rows)
    if (row.name == name) return row.value;
  return {};
}

}  // namespace platform
