#pragma once
// The layers of the game's objects, as level data names them, and which of them meet in contacts. Volumes know whom
// they are for by their layer, so most of them need not ask who came.

#include <cstdint>

namespace Talvo {

inline constexpr int DefaultLayer = 0, GroundLayer = 8, CharacterLayer = 9, CharacterTriggerLayer = 10,
                     CompanionLayer = 11, PlayerTriggerLayer = 12, CreatureLayer = 13, VolumeLayer = 14, GravityLayer = 15,
                     CompanionTriggerLayer = 16;

template <class... Layers>
constexpr std::uint32_t Only(Layers... layers) { return (0u | ... | (1u << layers)); }

struct GameLayer {
  int number;
  const char* name;
  std::uint32_t meets = ~0u;   // two layers meet when both say so
};
inline constexpr GameLayer GameLayers[] = {
    {DefaultLayer, "Default"},
    {GroundLayer, "Ground"},                       // solid to whoever walks
    {CharacterLayer, "Character"},                 // the girl
    {CompanionLayer, "Companion"},
    {CreatureLayer, "Creature"},                   // animals, fish, whatever else lives
    {PlayerTriggerLayer, "PlayerTrigger", Only(CharacterLayer)},
    {CharacterTriggerLayer, "CharacterTrigger", Only(CharacterLayer, CompanionLayer)},
    {CompanionTriggerLayer, "CompanionTrigger", Only(CompanionLayer)},
    {VolumeLayer, "Volume",                        // water, wind: for all that moves
     Only(CharacterLayer, CompanionLayer, CreatureLayer, DefaultLayer)},
    {GravityLayer, "Gravity", Only(GravityLayer)},   // the middle of the girl and where gravity changes: one point decides
};

void NameGameLayers();   // once, before any level is read

}  // namespace Talvo
