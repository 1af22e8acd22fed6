#pragma once
// How a circle and a collider overlap. No shape, and edges, give 0 and false. Boxes and polygons are known by their
// corners alone.

#include "core/Game.h"
#include "platform/physics/Collider.h"

namespace Talvo {

float GetPercentageCoveredByCircle(const Collider* shape, const Vector3& centre, float radius);   // 0..1
bool IsFullyCoveredByCircle(const Collider* shape, const Vector3& centre, float radius);
bool IntersectsWithCircle(const Collider* shape, const Vector3& centre, float radius);

}  // namespace Talvo
