#pragma once
// The clocks of the frame. Scaled time stands still while the time scale is 0.

#include <cstdint>

namespace platform::Clock {

inline constexpr float FixedStep = 0.02f;    // seconds of game time of one physics step
inline constexpr float LongestFrame = 0.1f;  // a stall counts as this much

inline bool g_IsRealTime = true;   // false in a headless run: nothing may depend on how long the disk takes

float Time();                 // scaled seconds since the start
float UnscaledTime();
float Delta();                // of this frame; in a physics step still the frame's
float UnscaledDelta();
std::uint64_t FrameCount();
float TimeScale();
void SetTimeScale(float scale);

// The runtime's side.
int BeginFrame(float seconds);   // advances the clocks; the number of physics steps that are due
void Reset();

}  // namespace platform::Clock
