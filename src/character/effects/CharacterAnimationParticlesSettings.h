#pragma once
// How one animated effect is shown. Entries of several lists share a file of it.

#include "core/Game.h"

namespace Talvo {

struct CharacterAnimationParticlesSettings {
  NESTED_ENUM_TABLE(AnimationType, None = 0, Step_Default = 1, Slide_Default = 2, Slide_Jump_Default = 3,
                    Land_Default = 4, Land_Moving_Default = 5, Jump_Default = 6, Heavy_Stomp = 7, Water_Step = 8,
                    Water_Stomp = 9, Change_Gravity = 10);
  NESTED_ENUM_TABLE(OrientationType, Ground = 0, MainCharacterVelocity = 1, None = 2);

  AnimationType Animation = AnimationType::None;
  float AnimationDelay = 0;                // seconds of a slide before its animation begins
  Vector3 AnimationOffset;
  Vector3 LocalScale{1, 1, 1};
  float RandomScaleRange = 0;              // part of the scale, to both sides
  bool HasTwoFaces = false;                // the back sprite is shown too
  OrientationType Orientation = OrientationType::Ground;
  bool SpawnAtGround = true;               // on the last ground
  RECORD(CharacterAnimationParticlesSettings);

  static constexpr std::string_view IDLE_ANIM = "Idle", SLIDEIN_ANIM = "SlideIn", SLIDEOUT_ANIM = "SlideOut";
  std::string_view GetAnimationId() const;   // the animator's state
};

}  // namespace Talvo
