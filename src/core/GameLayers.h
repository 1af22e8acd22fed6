#pragma once
// The layers of the game's objects, as level data names them.

namespace Talvo {

struct GameLayer {
  int number;
  const char* name;
};
inline constexpr GameLayer GameLayers[] = {
    {0, "Default"},
    {8, "Ground"},             // solid to whoever walks
    {9, "Character"},          // the girl and her companion
    {10, "CharacterTrigger"},  // camera zones
};

void NameGameLayers();         // once, before any level is read

}  // namespace Talvo
