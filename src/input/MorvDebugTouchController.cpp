#include "input/MorvDebugTouchController.h"

#include "platform/Input.h"
#include "platform/Screen.h"

namespace Talvo {

constexpr float CORNER_HORIZONTAL_THRESHOLD = 0.2f, CORNER_VERTICAL_THRESHOLD = 0.2f;   // parts of the screen

FIELDS(MorvDebugTouchController);

void MorvDebugTouchController::OnUpdate() {
  isTopLeftTouched = isTopRightTouched = isBottomLeftTouched = isBottomRightTouched = false;
  float width = static_cast<float>(Screen::Width()), height = static_cast<float>(Screen::Height());
  float marginX = width * CORNER_HORIZONTAL_THRESHOLD, marginY = height * CORNER_VERTICAL_THRESHOLD;
  for (const Touch& touch : Input::Touches()) {
    if (touch.phase == TouchPhase::Ended || touch.phase == TouchPhase::Canceled) continue;
    bool left = touch.position.x < marginX, right = touch.position.x > width - marginX;
    bool bottom = touch.position.y < marginY, top = touch.position.y > height - marginY;
    isTopLeftTouched |= top && left;
    isTopRightTouched |= top && right;
    isBottomLeftTouched |= bottom && left;
    isBottomRightTouched |= bottom && right;
  }
}

}  // namespace Talvo
