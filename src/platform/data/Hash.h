#pragma once
// Names as numbers. One function serves animator states, parameters and texts, in constants and while the game runs.

#include <cstdint>
#include <string_view>
#include <type_traits>

namespace platform {

constexpr std::int32_t NameHash(std::string_view name) {   // never 0
  std::uint32_t hash = 2166136261u;
  for (char c : name) hash = (hash ^ static_cast<unsigned char>(c)) * 16777619u;
  return hash == 0 ? 1 : static_cast<std::int32_t>(hash);
}

// Of the sound project: FNV-1, whatever the case of the letters.
constexpr std::uint32_t SoundHash(std::string_view name) {
  std::uint32_t hash = 2166136261u;
  for (char c : name) hash = hash * 16777619u ^ static_cast<std::uint8_t>(c >= 'A' && c <= 'Z' ? c - 'A' + 'a' : c);
  return hash;
}

// A parameter that takes a name or its hash.
struct NameId {
  std::int32_t hash;
  constexpr NameId(std::int32_t hash) : hash(hash) {}
  template <class T>
    requires std::is_convertible_v<const T&, std::string_view>
  constexpr NameId(const T& name) : hash(NameHash(name)) {}
};

}  // namespace platform
