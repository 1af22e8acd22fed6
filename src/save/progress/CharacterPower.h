#pragma once
// What the girl regains one by one. The values are saved.

#include "core/Game.h"

namespace Talvo {

ENUM_TABLE(CharacterPower, Agility = 0, Heavy = 10, Lightness = 20, Dive = 30, Sing = 40, None = 41);

}  // namespace Talvo
