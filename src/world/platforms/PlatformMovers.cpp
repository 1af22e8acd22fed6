/*
 * Moves platforms each update by speed times the clock's delta, in five independent components.
 * The rotator and the translator run on their own, the toggler alternates swings with timed rests,
 * and the swinger and the weight move only while a flag set by their public calls is up. Those two
 * also wait until IncreaseBrokenCount() has been called breakablePieces times, and drop the flag
 * themselves on reaching a limit.
 */
#include "world/platforms/PlatformMovers.h"

#include "platform/system/Clock.h"
#include "world/movers/Turning.h"

namespace Talvo {

FIELDS(PlatformRotator, speed, slowdownSpeed, startOffset, antiClockwise, keepChildrenRotation, dontRotateParent,
       rotateAnotherObject);
OPERATIONS(PlatformRotator, ToggleRotation, MillSlowdown);
FIELDS(PlatformSwinger, speed, swingLeftAngle, swingRightAngle, breakablePieces, swingingLeft, swingingRight);
OPERATIONS(PlatformSwinger, SwingLeft, SwingRight, StopSwingLeft, StopSwingRight, IncreaseBrokenCount);
FIELDS(PlatformToggler, toggleTime, rotationClockwise, rotationAnticlockwise, speed, movingClockwise, lastToggleTime,
       angle);
FIELDS(PlatformTranslatorY, speed, moveDistance, initialOffset, movingUp);
FIELDS(PlatformWeight, upDistance, downDistance, upSpeed, downSpeed, breakablePieces, movingUp, movingDown);
OPERATIONS(PlatformWeight, MoveUp, MoveDown, StopMoveUp, StopMoveDown, IncreaseBrokenCount);

// --- turning -----------------------------------------------------------------------------------------------------

void PlatformRotator::OnStart() {
  TurnBy(Object(), startOffset);
  // Direction comes from antiClockwise alone; a sign in the level data is discarded. Clockwise is
  // negative, so 10 becomes -10.
  const float direction = antiClockwise ? 1 : -1;
  speed = direction * std::fabs(speed);
  slowdownSpeed = direction * std::fabs(slowdownSpeed);
  rotateSpeed = speed;
}

void PlatformRotator::ToggleRotation() {
  antiClockwise = !antiClockwise;
  // Only the speed in use turns round. After a start at -10 this gives 10, yet MillSlowdown(true)
  // then sets -5, the way of the start.
  rotateSpeed = -rotateSpeed;
}

void PlatformRotator::MillSlowdown(bool slow) { rotateSpeed = slow ? slowdownSpeed : speed; }

void PlatformRotator::OnUpdate() {
  SceneObject& target = rotateAnotherObject ? *rotateAnotherObject : Object();
  const float step = rotateSpeed * Clock::Delta();
  if (!dontRotateParent) TurnBy(target, step);
  if (!dontRotateParent && !keepChildrenRotation) return;
  // Children inherit the parent's turn, so the opposite step keeps them level. If the parent
  // stands still there is nothing to undo, and they take the step itself.
  for (SceneObject* child : target.Children()) TurnBy(*child, dontRotateParent ? step : -step);
}

void PlatformSwinger::OnUpdate() {
  if (breakablePiecesCounter < breakablePieces) return;
  const float step = speed * Clock::Delta();
  // With both flags up the two steps cancel, short of a limit. At a left limit of 30, an angle of
  // 29.8 plus 0.4 is set to exactly 30 and the flag falls. The right limit is a signed lower
  // bound, such as -30.
  if (swingingLeft) {
    angle += step;
    if (angle > swingLeftAngle) {
      angle = swingLeftAngle;
      swingingLeft = false;
    }
    Object().SetRotation(Quaternion::AroundZ(angle));
  }
  if (swingingRight) {
    angle -= step;
    if (angle < swingRightAngle) {
      angle = swingRightAngle;
      swingingRight = false;
    }
    Object().SetRotation(Quaternion::AroundZ(angle));
  }
}

void PlatformToggler::OnStart() {
  rotationClockwise = -rotationClockwise;   // level data counts it clockwise
  polygonCollider = Object().GetInChildren<PolygonCollider>();
}

void PlatformToggler::OnUpdate() {
  if (Clock::Time() - lastToggleTime < toggleTime) return;
  if (polygonCollider) polygonCollider->SetEnabled(false);
  Object().SetRotation(Quaternion::AroundZ(angle));

  const float step = speed * Clock::Delta();
  const float end = movingClockwise ? rotationClockwise : rotationAnticlockwise;
  angle += movingClockwise ? -step : step;   // what goes beyond the end is where the next swing begins
  // Clockwise to -45 from -43 with a step of 4: angle becomes -47, the platform is shown at -45,
  // and the way back starts from -47.
  if (movingClockwise ? angle >= end : angle <= end) return;
  Object().SetRotation(Quaternion::AroundZ(end));
  movingClockwise = !movingClockwise;
  lastToggleTime = Clock::Time();
  if (polygonCollider) polygonCollider->SetEnabled(true);
}

// --- rising and sinking ------------------------------------------------------------------------------------------

void PlatformTranslatorY::OnStart() {
  // Read before the offset is applied, so initialOffset shifts the starting point within the range
  // and not the range itself.
  initialYpos = Position().y;
  Object().Translate(Object().Up() * initialOffset);
}

void PlatformTranslatorY::OnUpdate() {
  const Vector3 step = Object().Up() * (speed * Clock::Delta());
  if (movingUp) {
    // The limits are world heights while the steps follow Up(): tilted by 60 degrees, the platform
    // travels two units for each unit of height. Past the top it starts down in the same update.
    if (Position().y <= initialYpos + moveDistance) return Object().Translate(step);
    movingUp = false;
  }
  if (Position().y >= initialYpos) Object().Translate(-step);
  else movingUp = true;
}

void PlatformWeight::OnStart() { startY = Position().y; }

void PlatformWeight::OnUpdate() {
  if (breakablePiecesCounter < breakablePieces) return;
  const Vector3 up = Object().Up() * Clock::Delta();
  if (movingUp) {
    Object().Translate(up * upSpeed);
    // Tested after the move, so it may stop up to one step beyond the limit. With both flags up
    // both moves are made, and equal speeds cancel.
    if (Position().y >= startY + upDistance) movingUp = false;
  }
  if (movingDown) {
    Object().Translate(up * -downSpeed);
    if (Position().y <= startY - downDistance) movingDown = false;
  }
}

}  // namespace Talvo
