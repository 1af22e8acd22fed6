/*
 * Answers how deep a point lies in plain water, from the collider's bounds and a top point kept in
 * local space.
 */
#include "world/water/PrototypeWaterArea.h"

namespace Talvo {

FIELDS(PrototypeWaterArea);

void PrototypeWaterArea::OnCreate() {
  // The base finds the collider that WaterBounds() reads, so it must run first.
  SimpleWaterArea::OnCreate();
  const Bounds bounds = WaterBounds();
  m_TopCenter = Vector2(Object().InverseTransformPoint({bounds.Center().x, bounds.max.y}));
}

float PrototypeWaterArea::GetDistanceToClosestSurface(const Vector3& worldPos) const {
  const Bounds bounds = WaterBounds();
  // Measures to the nearer of bottom and top, and is negative outside. With water from 0 to 10, a
  // height of 3 gives 3, 8 gives 2 and 12 gives -2.
  return worldPos.y < bounds.Center().y ? worldPos.y - bounds.min.y : bounds.max.y - worldPos.y;
}

float PrototypeWaterArea::GetDistanceToTopSurface(const Vector3& worldPos) const {
  return (m_TopCenter.y - Object().InverseTransformPoint(worldPos).y) / std::fabs(Object().WorldScale().y);
}

}  // namespace Talvo
