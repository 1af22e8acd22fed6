#pragma once
// One finger on the screen and the gesture that it has made so far.

#include "core/Game.h"

namespace Talvo {

class PollingButton;

struct TouchInfo {
  NESTED_ENUM_TABLE(ActivePart, NONE = 0, LEFT = 1, RIGHT = 2);
  NESTED_ENUM_TABLE(MoveType, NONE = 0, TAP = 1, SWIPE = 2, INVALID = 3);
  NESTED_ENUM_TABLE(SwipeDirection, UP = 0, DOWN = 1, LEFT = 2, RIGHT = 3);

  Vector2 beginPos, pos, delta, totalDelta;         // pixels; the total since the touch or its tap began
  float timeDelta = 0;                              // seconds that it has lasted
  float beginTime = 0;                              // when it began, in real time
  ActivePart activePart = ActivePart::NONE;         // the half of the screen where it began; NONE: ignored
  MoveType moveType = MoveType::NONE;
  bool moveTypeDetectedThisFrame = false;
  SwipeDirection swipeDir = SwipeDirection::UP;
  bool hasEndedThisFrame = false;                   // it was let go
  bool isTaken = false;                             // somebody has consumed it

  void Begin(Vector2 position);
  void Advance(Vector2 position, float seconds);
  void Detect(MoveType type);

  // Whether this gesture was recognised in this frame. The first reader who is told so consumes it.
  bool ReadAction(MoveType type);
  bool ReadActionWithinBounds(MoveType type, const PollingButton& button);
  // Whether the button was pressed, however slowly: by a tap, or by a finger that came down on it and was let go on it.
  bool ReadPressWithinBounds(const PollingButton& button);
};

}  // namespace Talvo
