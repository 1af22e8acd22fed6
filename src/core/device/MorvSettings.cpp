/*
 * Sets the target frame rate at creation; IsHighPerf is constantly false, so it is 30.
 */
#include "core/device/MorvSettings.h"

#include "core/device/MorvDeviceUtils.h"
#include "platform/drawing/Screen.h"

namespace Talvo {

FIELDS(MorvSettings);

void MorvSettings::OnCreate() { Screen::g_TargetFrameRate = MorvDeviceUtils::IsHighPerf() ? 60 : 30; }

}  // namespace Talvo
