/*
 * Tells long displays from squarish ones by a ratio that is worked out at the first question and
 * kept until ForgetDisplay.
 */
#include "core/device/MorvDeviceUtils.h"

#include <algorithm>
#include <optional>

#include "platform/drawing/Screen.h"

namespace Talvo::MorvDeviceUtils {

namespace {

std::optional<float> s_Ratio;

float Ratio() {   // of the long side to the short one
  if (!s_Ratio) {
    // Sorted first, so turning the device changes nothing: 2048 by 1536 gives 1.33 either way, a
    // pad, and 2340 by 1080 gives 2.17, wide.
    auto [shorter, longer] = std::minmax(platform::Screen::g_DisplayWidth, platform::Screen::g_DisplayHeight);
    s_Ratio = static_cast<float>(longer) / static_cast<float>(shorter);
  }
  return *s_Ratio;
}

}  // namespace

bool IsPad() { return Ratio() < 1.5f; }
bool IsWide() { return Ratio() > 1.8f; }
void ForgetDisplay() { s_Ratio.reset(); }

}  // namespace Talvo::MorvDeviceUtils
