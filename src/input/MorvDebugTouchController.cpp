/*
 * Keeps a flag for each corner of the picture, for this frame and the last. OnUpdate sets the old
 * flags aside and gathers new ones from the fingers still down; the header's Down queries compare
 * the two sets.
 */
#include "input/MorvDebugTouchController.h"

#include "platform/drawing/Screen.h"
#include "platform/input/Input.h"

namespace Talvo {

constexpr float CORNER_HORIZONTAL_THRESHOLD = 0.2f, CORNER_VERTICAL_THRESHOLD = 0.2f;   // parts of the picture

FIELDS(MorvDebugTouchController);

// What lies above or below the picture belongs to its corners.
static float HeightInPicture(Vector2 p) {
  // Gives 0 at the lower edge of the picture and 1 at the upper. With a height of 1000 and g_Bars
  // 0.1, y 260 gives 0.2, while y 50 in the lower bar gives -0.0625 and so counts as bottom.
  return (p.y / static_cast<float>(Screen::Height()) - Screen::g_Bars) / (1 - 2 * Screen::g_Bars);
}

static bool IsLeft(Vector2 p) { return p.x < CORNER_HORIZONTAL_THRESHOLD * static_cast<float>(Screen::Width()); }
static bool IsRight(Vector2 p) { return p.x > (1 - CORNER_HORIZONTAL_THRESHOLD) * static_cast<float>(Screen::Width()); }
static bool IsBottom(Vector2 p) { return HeightInPicture(p) < CORNER_VERTICAL_THRESHOLD; }
static bool IsTop(Vector2 p) { return HeightInPicture(p) > 1 - CORNER_VERTICAL_THRESHOLD; }

bool MorvDebugTouchController::CheckTopLeft(Vector2 p) { return IsTop(p) && IsLeft(p); }
bool MorvDebugTouchController::CheckTopRight(Vector2 p) { return IsTop(p) && IsRight(p); }
bool MorvDebugTouchController::CheckBottomLeft(Vector2 p) { return IsBottom(p) && IsLeft(p); }
bool MorvDebugTouchController::CheckBottomRight(Vector2 p) { return IsBottom(p) && IsRight(p); }

void MorvDebugTouchController::OnUpdate() {
  m_WasTouched = std::exchange(m_Touched, {});
  for (const Touch& touch : Input::Touches()) {
    // A lifted finger is still listed with its last phase and must not count as touching.
    if (touch.phase == TouchPhase::Ended || touch.phase == TouchPhase::Canceled) continue;
    // Or-ing lets several fingers add up; plain assignment would keep only the last one's answer.
    m_Touched[TopLeft] |= CheckTopLeft(touch.position);
    m_Touched[TopRight] |= CheckTopRight(touch.position);
    m_Touched[BottomLeft] |= CheckBottomLeft(touch.position);
    m_Touched[BottomRight] |= CheckBottomRight(touch.position);
  }
}

}  // namespace Talvo
