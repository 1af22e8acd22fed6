/*
 * Names the tuning fields of the girl's contexts, small records first, then the groups, down to
 * the component that holds them all.
 */
#include "character/CharacterContextSettings.h"

namespace Talvo {

FIELDS(AgilitySlideSettings, WalkingTimeBeforeSlide);
FIELDS(AgilityGroundWindSettings, MoveForwardDuration);
FIELDS(LightnessGlideSettings, Gravity, AllowedDoubleJumps);
FIELDS(LightnessLandingSettings, NeededAirTime);

FIELDS(AgilityContextSetting, Ground, InAir, Slide, GroundWind);
FIELDS(LightnessFollowSettings, SpriteRotation);
FIELDS(LightnessContextSetting, Glide, Landing, Follow);
FIELDS(ChangeGravitySettings, AnimationTimeToAllowJump, DiveTimeToAllowJump);
FIELDS(GhostContextSetting, SpriteRotation);
// SpecificStart multiplies TextureSize by TextureScale and divides by the sprite's pixels per
// unit.
FIELDS(SpriteCenterSettings, TextureSize, TextureScale, ApproachSpeed, AngularSpeed);
FIELDS(CharacterContextSettings, Agility, Lightness, ChangeGravity, Acting, Ghost, SpriteCenter);

}  // namespace Talvo
