#include "character/CharacterContextSettings.h"

namespace Talvo {

FIELDS(AgilitySlideSettings, WalkingTimeBeforeSlide);
FIELDS(AgilityGroundWindSettings, MoveForwardDuration);
FIELDS(LightnessGlideSettings, Gravity, AllowedDoubleJumps);
FIELDS(LightnessLandingSettings, NeededAirTime);

FIELDS(AgilityContextSetting, Ground, InAir, Slide, GroundWind);
FIELDS(LightnessContextSetting, Glide, Landing);
FIELDS(ChangeGravitySettings, AnimationTimeToAllowJump, DiveTimeToAllowJump);
FIELDS(SpriteCenterSettings, TextureSize, TextureScale, ApproachSpeed, AngularSpeed);
FIELDS(CharacterContextSettings, Agility, Lightness, ChangeGravity, Acting, SpriteCenter);

}  // namespace Talvo
