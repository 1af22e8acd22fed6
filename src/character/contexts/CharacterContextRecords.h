#pragma once
// Settings that most of the girl's contexts have.

#include "core/Game.h"
#include "platform/math/Curve.h"

namespace Talvo {

ENUM_TABLE(SpriteRotationMode, None = 0, FullSlope = 1, SmoothSlope = 2, MovementBased = 3, KeepRotation = 4);

// How her sprite turns while a context is current.
struct SpriteRotationSettings {
  SpriteRotationMode Mode = SpriteRotationMode::None;
  bool InstantResetOnDisable = false;      // upright at once when the mode is dropped
  float DefaultAngularSpeed = 85;          // degrees per second
  float m_SlopeLimit = 60;                 // the slope at the end of the curve, and the largest tilt
  Curve SmoothSlopeCurve;                  // slope / limit, as she faces it, to a part of the limit
  float SlopeDecreasingAngularSpeed = 13;
  float SlopeIncreasingAngularSpeed = 45;
  float SlopeMinAngleChange = 3;           // smaller changes of the tilt are left out
  RECORD(SpriteRotationSettings);
};

// How wind and drag act on her while a context is current.
struct ExternalVelocitySettings {
  float WindSpeedFavorable = 1;            // part of the wind's speed that she takes on moving with it
  float WindSpeedAgainst = 1;              // and against it
  float Resistance = 3;                    // units per second squared
  RECORD(ExternalVelocitySettings);
};

}  // namespace Talvo
