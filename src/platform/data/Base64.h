#pragma once
// Bytes as text: the standard alphabet, padded with "=".

#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace platform::Base64 {

std::string Encode(std::span<const std::uint8_t> bytes);
std::optional<std::vector<std::uint8_t>> Decode(std::string_view text);   // none unless Encode could have made it

}  // namespace platform::Base64
