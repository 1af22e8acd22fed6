#pragma once
// The 32 layers that objects stand on: their names, and which of them meet in contacts. Queries take a mask of layers
// and do not ask the table of meetings.

#include <cstdint>
#include <string>
#include <string_view>

namespace platform::Layers {

inline constexpr int Count = 32;
inline constexpr std::uint32_t Everything = ~0u;   // masks
inline constexpr std::uint32_t MaskOf(int layer) { return 1u << layer; }

void SetName(int layer, std::string name);   // layer 0 is "Default" from the start
const std::string& NameOf(int layer);        // "" for one without a name
int NumberOf(std::string_view name);         // -1 when no layer has it

void IgnoreCollision(int a, int b, bool ignore = true);   // at first all layers meet
bool Collide(int a, int b);
int Changes();                               // grows whenever a meeting changes

void Reset();                                // the names and meetings of the start

}  // namespace platform::Layers
