#include "platform/system/Clock.h"

#include "platform/math/Math.h"

namespace platform::Clock {

namespace {
struct State {
  double time = 0, unscaledTime = 0;  // a float would grow too coarse within hours
  double owed = 0;                    // game time that no physics step has covered yet
  float delta = 0, unscaledDelta = 0;
  std::uint64_t frames = 0;
};
State s_State;
int s_Holds = 0;                      // outlives a reset, as whoever has them may
}  // namespace

float Time() { return static_cast<float>(s_State.time); }
float UnscaledTime() { return static_cast<float>(s_State.unscaledTime); }
float Delta() { return s_State.delta; }
float UnscaledDelta() { return s_State.unscaledDelta; }
std::uint64_t FrameCount() { return s_State.frames; }
float TimeScale() { return s_Holds > 0 ? 0 : 1; }

void Hold::Set(bool holds) {
  if (holds != m_Holds) s_Holds += holds ? 1 : -1;
  m_Holds = holds;
}

int BeginFrame(float seconds) {
  State& s = s_State;
  s.unscaledDelta = seconds > 0 ? Min(seconds, LongestFrame) : 0;
  s.delta = s.unscaledDelta * TimeScale();
  s.unscaledTime += s.unscaledDelta;
  s.time += s.delta;
  s.owed += s.delta;
  ++s.frames;
  int steps = ToIntSaturated(s.owed / FixedStep);
  s.owed -= steps * static_cast<double>(FixedStep);
  return steps;
}

void Reset() { s_State = {}; }

}  // namespace platform::Clock
