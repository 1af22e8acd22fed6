#include "core/device/MorvDeviceUtils.h"

#include <algorithm>
#include <optional>

#include "platform/drawing/Screen.h"

namespace Talvo::MorvDeviceUtils {

static std::optional<float> s_Ratio;

float DisplayRatio() {
  if (!s_Ratio) {
    auto [shorter, longer] = std::minmax(platform::Screen::g_DisplayWidth, platform::Screen::g_DisplayHeight);
    s_Ratio = static_cast<float>(longer) / static_cast<float>(shorter);
  }
  return *s_Ratio;
}

bool IsPad() { return DisplayRatio() < 1.5f; }
bool IsWide() { return DisplayRatio() > 1.8f; }
void ForgetDisplay() { s_Ratio.reset(); }

}  // namespace Talvo::MorvDeviceUtils
