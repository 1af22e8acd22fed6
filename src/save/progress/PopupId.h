#pragma once

#include "core/Game.h"

namespace Talvo {

// The tutorial popups.
ENUM_TABLE(PopupId, Heavy = 0, Glide = 1, Flap = 2, Dive = 3, Sing = 4, SingPlanets = 5, SingRebuildHand = 6,
           HeavyTotem = 7, SingColossus = 8, FlapAgain = 9, Movement = 10, Jump = 11, Count = 12);

// How a popup looks: callers ask for a colour, and the popup's way of input decides the rest.
ENUM_TABLE(PopupType, White = 0, Black = 1, MobileTap = 2, MobileSwipeDown = 3, MobileSwipeUp = 4, MobileMovement = 5);

}  // namespace Talvo
