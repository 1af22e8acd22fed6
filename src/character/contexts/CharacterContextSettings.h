#pragma once
// Every tuning value of the girl, by power and context. Contexts read them when they need them, so a value that the
// level changes takes effect at once. The records stand with their contexts.

#include "character/contexts/acting/ActingCharacterContext.h"
#include "character/contexts/agility/AgilityGroundCharacterContext.h"
#include "character/contexts/agility/AgilityGroundWindCharacterContext.h"
#include "character/contexts/agility/AgilityInAirCharacterContext.h"
#include "character/contexts/agility/AgilitySlideCharacterContext.h"
#include "character/contexts/agility/AgilitySwimCharacterContext.h"
#include "character/contexts/agility/AgilitySwimInAirCharacterContext.h"
#include "character/contexts/dive/DiveSwimCharacterContext.h"
#include "character/contexts/dive/DiveSwimChaseCharacterContext.h"
#include "character/contexts/dive/DiveSwimInAirCharacterContext.h"
#include "character/contexts/heavy/HeavyGroundCharacterContext.h"
#include "character/contexts/heavy/HeavyInAirCharacterContext.h"
#include "character/contexts/heavy/HeavySwimCharacterContext.h"
#include "character/contexts/lightness/LightnessFlapContext.h"
#include "character/contexts/lightness/LightnessGlideContext.h"
#include "character/contexts/lightness/LightnessLandingContext.h"
#include "character/contexts/sad/SadGroundCharacterContext.h"
#include "character/contexts/sing/SingGroundCharacterContext.h"
#include "core/boot/IGameListener.h"

namespace Talvo {

struct SadContextSetting {
  SadGroundSettings Ground;
  RECORD(SadContextSetting);
};

struct AgilityContextSetting {
  AgilityGroundSettings Ground;
  AgilityInAirSettings InAir;
  AgilitySlideSettings Slide;
  AgilitySwimmingSettings Swim;
  AgilitySwimmingInAirSettings SwimInAir;
  AgilityGroundWindSettings GroundWind;
  RECORD(AgilityContextSetting);
};

struct HeavyContextSetting {
  HeavyGroundSettings Ground;
  HeavyInAirSettings InAir;
  HeavySwimSettings Swim;
  RECORD(HeavyContextSetting);
};

struct LightnessFollowSettings {
  SpriteRotationSettings SpriteRotation;
  RECORD(LightnessFollowSettings);
};

struct LightnessContextSetting {
  LightnessGlideSettings Glide;
  LightnessLandingSettings Landing;
  LightnessFlapSettings Flap;
  // Nothing reads these.
  LightnessFollowSettings Follow;
  RECORD(LightnessContextSetting);
};

struct DiveContextSetting {
  DiveSwimSettings Swim;
  DiveInAirSettings InAir;
  DiveChaseSettings Chase;
  RECORD(DiveContextSetting);
};

struct SingContextSetting {
  SingGroundSettings Ground;
  // Nothing reads these.
  SingInAirContextSettings InAir;
  RECORD(SingContextSetting);
};

struct ChangeGravitySettings {
  float AnimationTimeToAllowJump = 0.35f;   // part of the animation after which a power may be used again
  float DiveTimeToAllowJump = 0.2f;         // seconds, out of a dive
  RECORD(ChangeGravitySettings);
};

struct GhostContextSetting {
  SpriteRotationSettings SpriteRotation;
  RECORD(GhostContextSetting);
};

// The square around her sprite, whose middle the camera follows.
struct SpriteCenterSettings {
  float TextureSize = 1500;                 // pixels, as drawn
  float TextureScale = 0.5f;                // as imported
  float ApproachSpeed = 10;                 // of the pivot, per second
  float AngularSpeed = 360;                 // degrees per second
  RECORD(SpriteCenterSettings);
};

struct CharacterTuning {
  SadContextSetting Sad;
  AgilityContextSetting Agility;
  HeavyContextSetting Heavy;
  LightnessContextSetting Lightness;
  DiveContextSetting Dive;
  SingContextSetting Sing;
  ChangeGravitySettings ChangeGravity;
  ActingContextSetting Acting;
  SpriteCenterSettings SpriteCenter;
  // Nothing reads these.
  GhostContextSetting Ghost;
};

// Levels may change them for a while, but not beyond the end of a game.
class CharacterContextSettings : public Component, public CharacterTuning, public IGameListener {
  COMPONENT(CharacterContextSettings, Component);

 public:
  void OnCreate() override { m_Own = *this; }
  void OnGameEnded() override { static_cast<CharacterTuning&>(*this) = m_Own; }

 private:
  CharacterTuning m_Own;   // as her template gives them
};

}  // namespace Talvo
