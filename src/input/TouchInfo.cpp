/*
 * Follows one finger from Begin through repeated calls of Advance, and lets the first reader
 * consume the gesture that Detect has recorded.
 */
#include "input/TouchInfo.h"

#include "platform/system/Clock.h"
#include "ui/touch/PollingButton.h"

namespace Talvo {

void TouchInfo::Begin(Vector2 position) {
  delta = totalDelta = {};
  timeDelta = 0;
  beginTime = Clock::UnscaledTime();
  activePart = ActivePart::NONE;
  moveType = MoveType::NONE;
  moveTypeDetectedThisFrame = hasEndedThisFrame = isTaken = false;
  beginPos = pos = position;
}

void TouchInfo::Advance(Vector2 position, float seconds) {
  delta = position - pos;
  pos = position;
  totalDelta += delta;
  timeDelta += seconds;
}

void TouchInfo::Detect(MoveType type) {
  moveType = type;
  moveTypeDetectedThisFrame = true;
}

bool TouchInfo::ReadAction(MoveType type) {
  if (!moveTypeDetectedThisFrame || moveType != type) return false;
  // Clearing the flag turns away the next reader in this frame, and isTaken keeps the later
  // release of the same touch from counting as another press.
  moveTypeDetectedThisFrame = false;
  return isTaken = true;
}

bool TouchInfo::ReadActionWithinBounds(MoveType type, const PollingButton& button) {
  // The bounds are tested first, so a button that was missed does not consume the gesture.
  return button.WithinBounds(pos.x, pos.y) && ReadAction(type);
}

bool TouchInfo::ReadPressWithinBounds(const PollingButton& button) {
  if (ReadActionWithinBounds(MoveType::TAP, button)) return true;
  if (!hasEndedThisFrame || isTaken) return false;
  // A release that misses this button leaves isTaken false, so another button can still claim it.
  return isTaken = button.WithinBounds(beginPos.x, beginPos.y) && button.WithinBounds(pos.x, pos.y);
}

}  // namespace Talvo
