/*
 * Keeps an object inside limits on x and y, where a chosen direction makes a limit follow the
 * object and never give way again. ResetTargets fills in the limits, and OnUpdate first tightens
 * the ones that follow and then clamps against them. A side with neither marker nor direction is
 * not enforced, whatever its limit holds.
 */
#include "world/movers/ClampPosition.h"

#include "core/TransformExtensions.h"

namespace Talvo {

FIELDS(ClampPosition, topTarget, bottomTarget, leftTarget, rightTarget, verticalClamp, horizontalClamp, topLimit,
       bottomLimit, leftLimit, rightLimit);
OPERATIONS(ClampPosition, ResetTargets);

void ClampPosition::ResetTargets() {
  const Vector3& own = Position();
  if (topTarget) topLimit = topTarget->Position().y;
  if (bottomTarget) bottomLimit = bottomTarget->Position().y;
  if (leftTarget) leftLimit = leftTarget->Position().x;
  if (rightTarget) rightLimit = rightTarget->Position().x;
  // Comes after the markers, so on the side of a chosen direction the object's own place wins.
  if (verticalClamp == VerticalClamp::topToBottom) topLimit = own.y;
  if (verticalClamp == VerticalClamp::bottomToTop) bottomLimit = own.y;
  if (horizontalClamp == HorizontalClamp::leftToRight) leftLimit = own.x;
  if (horizontalClamp == HorizontalClamp::rightToLeft) rightLimit = own.x;
}

// The right side is applied last and wins where limits cross: with left 5 and right 3, an x of 4
// becomes 5, then 3.
float ClampPosition::ClosestX(float x) const {
  if (leftTarget || horizontalClamp == HorizontalClamp::leftToRight) x = Max(x, leftLimit);
  if (rightTarget || horizontalClamp == HorizontalClamp::rightToLeft) x = Min(x, rightLimit);
  return x;
}

void ClampPosition::OnUpdate() {
  const bool down = verticalClamp == VerticalClamp::topToBottom, up = verticalClamp == VerticalClamp::bottomToTop;
  const bool right = horizontalClamp == HorizontalClamp::leftToRight;
  const bool left = horizontalClamp == HorizontalClamp::rightToLeft;
  Vector3 position = Position();
  // The way that has been made is not given back.
  if (down) topLimit = Min(topLimit, position.y);
  // After a climb from 4 to 6 the limit is 6; a fall to 5 leaves it there, and the clamp below
  // lifts the object back to 6.
  if (up) bottomLimit = Max(bottomLimit, position.y);
  if (right) leftLimit = Max(leftLimit, position.x);
  if (left) rightLimit = Min(rightLimit, position.x);

  if (down || topTarget) position.y = Min(position.y, topLimit);
  if (up || bottomTarget) position.y = Max(position.y, bottomLimit);
  position.x = ClosestX(position.x);
  if (position != Position()) Object().SetPosition(position);
}

}  // namespace Talvo
