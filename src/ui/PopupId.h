#pragma once

#include "core/Game.h"

namespace Talvo {

// The tutorial popups.
ENUM_TABLE(PopupId, Heavy = 0, Glide = 1, Flap = 2, Dive = 3, Sing = 4, SingPlanets = 5, SingRebuildHand = 6,
           HeavyTotem = 7, SingColossus = 8, FlapAgain = 9, Movement = 10, Jump = 11, Count = 12);

}  // namespace Talvo
