/*
 * Lists the tuning fields by name, from the records of single powers up to the component that
 * gathers them. Its private m_Own stays out of the list: OnCreate fills that copy, and OnGameEnded
 * writes it back.
 */
#include "character/contexts/CharacterContextSettings.h"

namespace Talvo {

FIELDS(SadContextSetting, Ground);
FIELDS(AgilityContextSetting, Ground, InAir, Slide, Swim, SwimInAir, GroundWind);
FIELDS(HeavyContextSetting, Ground, InAir, Swim);
FIELDS(LightnessFollowSettings, SpriteRotation);
FIELDS(LightnessContextSetting, Glide, Landing, Flap, Follow);
FIELDS(DiveContextSetting, Swim, InAir, Chase);
FIELDS(SingContextSetting, Ground, InAir);
FIELDS(ChangeGravitySettings, AnimationTimeToAllowJump, DiveTimeToAllowJump);
FIELDS(GhostContextSetting, SpriteRotation);
FIELDS(SpriteCenterSettings, TextureSize, TextureScale, ApproachSpeed, AngularSpeed);
FIELDS(CharacterContextSettings, Sad, Agility, Heavy, Lightness, Dive, Sing, ChangeGravity, Acting, Ghost, SpriteCenter);

}  // namespace Talvo
