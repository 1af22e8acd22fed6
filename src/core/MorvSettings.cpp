/*
 * Picks the target frame rate at creation: 60 on high-performance devices, otherwise 30.
 */
#include "core/MorvSettings.h"

#include "core/MorvDeviceUtils.h"
#include "platform/Screen.h"

namespace Talvo {

FIELDS(MorvSettings);

void MorvSettings::OnCreate() { Screen::g_TargetFrameRate = MorvDeviceUtils::IsHighPerf() ? 60 : 30; }

}  // namespace Talvo
