#pragma once
// The clocks of the frame. Game time stands still while anybody holds it.

#include <cstdint>

namespace platform::Clock {

inline constexpr float FixedStep = 0.02f;    // seconds of game time of one physics step
inline constexpr float LongestFrame = 0.1f;  // a stall counts as this much

inline bool g_IsRealTime = true;   // false in a headless run: nothing may depend on how long the disk takes

float Time();                 // seconds of game time since the start
float UnscaledTime();
float Delta();                // of this frame; in a physics step still the frame's
float UnscaledDelta();
std::uint64_t FrameCount();
float TimeScale();            // 0 while it is held, or else 1

// Holds game time from Take to Release, or to its own end.
class Hold {
 public:
  Hold() = default;
  Hold(const Hold&) = delete;
  Hold& operator=(const Hold&) = delete;
  ~Hold() { Release(); }
  void Take() { Set(true); }
  void Release() { Set(false); }

 private:
  void Set(bool holds);
  bool m_Holds = false;
};

// The runtime's side.
int BeginFrame(float seconds);   // advances the clocks; the number of physics steps that are due
void Reset();

}  // namespace platform::Clock
