#pragma once
// The layers of the game's objects, as level data names them.

namespace Talvo {

struct GameLayer {
  int number;
  const char* name;
};
inline constexpr int CharacterLayer = 9, CharacterTriggerLayer = 10;
inline constexpr GameLayer GameLayers[] = {
    {0, "Default"},
    {8, "Ground"},                                 // solid to whoever walks
    {CharacterLayer, "Character"},                 // the girl and her companion
    {CharacterTriggerLayer, "CharacterTrigger"},   // volumes that only they are to enter: camera zones, light
};

void NameGameLayers();   // and which of them meet; once, before any level is read

}  // namespace Talvo
