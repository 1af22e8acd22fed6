#pragma once
// The shape and the strength of the device. Asked once and remembered.

namespace Talvo::MorvDeviceUtils {

bool IsPad();    // nearly square
bool IsWide();
constexpr bool IsHighPerf() { return false; }
constexpr bool IsHighMemory() { return false; }

void ForgetDisplay();   // the next question looks at it again

}  // namespace Talvo::MorvDeviceUtils
