#pragma once
// Leads the singing.

#include "core/Game.h"
#include "platform/math/Curve.h"

namespace Talvo {

// A wave of her voice.
struct SingActionSettings {
  Curve RadiusCurve;                // part of the radius by the progress of its growth
  float TimeToReachRadius = 2.5f;   // seconds
  float Radius = 9;                 // units
  float TimeToDisappear = 0.65f;    // seconds
  Curve DisappearRadiusCurve;       // part of the last radius by what is left of its end
  std::uint32_t SingLayer = 0;
  RECORD(SingActionSettings);
};

class SingManager : public Component {
  COMPONENT(SingManager, Component);
};

}  // namespace Talvo
