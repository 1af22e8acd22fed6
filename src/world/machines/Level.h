#pragma once

#include "core/Game.h"

namespace Talvo {

// Whether a platform on a wheel lies level enough to carry somebody, whichever of its sides is up.
inline bool IsNearHorizontal(const SceneObject& platform, float limitDegrees) {
  const float angle = platform.Rotation().AngleZ();
  return angle < limitDegrees || angle > 360 - limitDegrees || std::fabs(angle - 180) < limitDegrees;
}

}  // namespace Talvo
