#pragma once
// The numbers of the companion's movement: units, seconds, and parts of a full speed per second.

#include "core/Game.h"

namespace Talvo {

struct KodamaGroundSettings {
  float Gravity = 18;
  float Speed = 3;
  float JumpHeight = 0.65f;
  float HorizontalAcceleration = 7.5f;
  float HorizontalOppositeAcceleration = 3.5f;     // to stop and to turn
  float HorizontalSlowDownFromSlide = 5;
  float DistanceToGoToFlatOut = 2;                 // it lies flat until she is this near
  float RandomToPlayStopAnimation = 0.15f;         // chance
  RECORD(KodamaGroundSettings);
};

struct KodamaPickupAppleSettings {
  float DistanceToPickupApple = 0.75f;
  RECORD(KodamaPickupAppleSettings);
};

struct KodamaInAirSettings {
  float Gravity = 18;
  float Speed = 3;
  float MinVelocityToPlayUpAnimation = 3;
  float HorizontalAcceleration = 7.5f;
  float HorizontalOppositeAcceleration = 3.5f;
  float MinDistanceToFollow = 0.5f;                // that she came along since she jumped
  float MaxJump = 1.5f;                            // likewise, for the widest jump
  RECORD(KodamaInAirSettings);
};

struct KodamaHeavySettings {
  float Gravity = 100;
  float Speed = 0.5f;
  float HorizontalAcceleration = 2;
  float HorizontalOppositeAcceleration = 2;
  float BlinkProbability = 0.15f;                  // in each frame once the cooldown is over
  float BlinkMinCooldown = 1, BlinkMaxCooldown = 6.5f;
  RECORD(KodamaHeavySettings);
};

struct KodamaSlideSettings {
  float Gravity = 18;
  float Speed = 6;
  RECORD(KodamaSlideSettings);
};

struct KodamaSlideInAirSettings {
  float SlowDownAcceleration = 0;
  float Gravity = 18;
  float Speed = 8;
  RECORD(KodamaSlideInAirSettings);
};

struct KodamaSettings {
  KodamaGroundSettings Ground;
  KodamaPickupAppleSettings PickupApple;
  KodamaInAirSettings InAir;
  KodamaHeavySettings Heavy;
  KodamaSlideSettings Slide;
  KodamaSlideInAirSettings SlideInAir;
  RECORD(KodamaSettings);
};

}  // namespace Talvo
