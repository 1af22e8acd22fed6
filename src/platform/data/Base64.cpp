/*
 * Packs three bytes into four digits and back through one shared alphabet, with Decode refusing
 * any text that Encode would not have written for the same bytes.
 */
#include "platform/data/Base64.h"

namespace platform::Base64 {

static constexpr std::string_view s_Alphabet = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";

std::string Encode(std::span<const std::uint8_t> bytes) {
  std::string text;
  text.reserve((bytes.size() + 2) / 3 * 4);
  for (std::size_t i = 0; i < bytes.size(); i += 3) {
    std::size_t count = bytes.size() - i < 3 ? bytes.size() - i : 3;
    std::uint32_t group = 0;
    for (std::size_t k = 0; k < 3; ++k) group = group << 8 | (k < count ? bytes[i + k] : 0);
    // `count` bytes need count + 1 digits and "=" fills the rest: the single byte FF gives the
    // group FF0000 and the text "/w==".
    for (std::size_t k = 0; k < 4; ++k) text += k <= count ? s_Alphabet[group >> (18 - 6 * k) & 63] : '=';
  }
  return text;
}

std::optional<std::vector<std::uint8_t>> Decode(std::string_view text) {
  // Empty text passes and gives an empty list, which is not the same as none.
  if (text.size() % 4 != 0) return {};
  static const auto digits = [] {
    std::vector<std::int8_t> table(256, -1);
    for (std::size_t i = 0; i < s_Alphabet.size(); ++i)
      table[static_cast<unsigned char>(s_Alphabet[i])] = static_cast<std::int8_t>(i);
    return table;
  }();
  std::size_t padding = text.ends_with("==") ? 2 : text.ends_with("=") ? 1 : 0;
  std::vector<std::uint8_t> bytes;
  bytes.reserve(text.size() / 4 * 3);
  std::uint32_t group = 0;
  for (std::size_t i = 0; i < text.size(); ++i) {
    // Padding counts as zero digits to fill the last group; "=" anywhere else is -1 in the table
    // and is refused.
    int digit = i < text.size() - padding ? digits[static_cast<unsigned char>(text[i])] : 0;
    if (digit < 0) return {};
    group = group << 6 | static_cast<std::uint32_t>(digit);
    if (i % 4 != 3) continue;
    for (int shift = 16; shift >= 0; shift -= 8) bytes.push_back(static_cast<std::uint8_t>(group >> shift));
    group = 0;
  }
  for (; padding > 0; --padding) {
    // "/x==" decodes to FF 10 00: the 00 is dropped, then the 10 refuses the text.
    if (bytes.back() != 0) return {};  // bits that no byte stands for
    bytes.pop_back();
  }
  return bytes;
}

}  // namespace platform::Base64
