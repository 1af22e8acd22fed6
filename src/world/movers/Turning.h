#pragma once

#include "core/Game.h"

namespace Talvo {

// Turns an object about its own z axis, counter-clockwise.
inline void TurnBy(Transform& object, float degrees) {
  const Quaternion q = object.Rotation() * Quaternion::AroundZ(degrees);
  // Of unit length again: wheels add up their turns for hours.
  const float s = 1 / std::sqrt(q.x * q.x + q.y * q.y + q.z * q.z + q.w * q.w);
  object.SetRotation({q.x * s, q.y * s, q.z * s, q.w * s});
}

}  // namespace Talvo
