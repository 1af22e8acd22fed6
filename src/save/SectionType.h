#pragma once

#include "core/Game.h"

namespace Talvo {

// The three parts of a save game, each in a file of its name: the player's settings, the state of the present game, and
// what outlasts it.
ENUM_TABLE(SectionType, Config = 0, Progress = 1, Persistent = 2);
inline constexpr int kNumSections = 3;

}  // namespace Talvo
