#pragma once
// The ways in which the girl moves, by power. The values are saved.

#include "core/Game.h"

namespace Talvo {

ENUM_TABLE(CharacterStates, SadGround = 0, AgilityGround = 100, AgilityInAir = 110, AgilitySlide = 120,
           AgilitySlideInAir = 130, AgilitySwim = 140, AgilitySwimInAir = 150, AgilityGroundWind = 160,
           AgilityInAirWind = 165, AgilityExitWind = 170, HeavyGround = 200, HeavyInAir = 210, HeavySwim = 220,
           LightnessGlide = 300, LightnessLanding = 310, LightnessFlap = 330, LightnessChase = 340, DiveSwim = 400,
           DiveSwimChase = 405, DiveSwimInAir = 410, SingGround = 500, Acting = 600);

}  // namespace Talvo
