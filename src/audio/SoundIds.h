#pragma once
// The numbers under which the sound engine knows the names of the sound project.

#include <cstdint>
#include <string_view>

namespace Talvo::SoundIds {

constexpr std::uint32_t IdOf(std::string_view name) {   // FNV-1 of the name in lower case
  std::uint32_t hash = 2166136261u;
  for (char c : name) hash = (hash * 16777619u) ^ static_cast<std::uint8_t>(c >= 'A' && c <= 'Z' ? c + 32 : c);
  return hash;
}

namespace GAME_PARAMETERS {
inline constexpr std::uint32_t MASTER_VOLUME = IdOf("MASTER_VOLUME");
}

}  // namespace Talvo::SoundIds
