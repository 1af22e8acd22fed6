/*
 * Small helpers for comparing and trimming words without copying them; a trimmed view points into
 * the text it came from.
 */
#pragma once

#include <algorithm>
#include <cctype>
#include <string_view>

namespace platform {

inline std::string_view Trim(std::string_view text) {   // without the space around it
  constexpr std::string_view Spaces = " \t\r\n\f\v";
  const std::size_t begin = text.find_first_not_of(Spaces);
  return begin == text.npos ? "" : text.substr(begin, text.find_last_not_of(Spaces) - begin + 1);
}

inline bool EqualIgnoringCase(std::string_view a, std::string_view b) {   // of English letters
  // The characters are unsigned because std::tolower is undefined for negative values.
  return std::ranges::equal(a, b, [](unsigned char x, unsigned char y) { return std::tolower(x) == std::tolower(y); });
}

}  // namespace platform
