#pragma once
// A fade that can turn back at any moment and goes on from where it is.
//
//   m_Fade.Start(true, FadeTime);                          // she comes
//   m_Fade.Start(false, FadeTime);                         // she goes, even before it has ended
//   if (m_Fade.Update()) SetAlpha(m_Fade.Value());         // each frame

#include "core/time/Timer.h"

namespace Talvo {

template <class TimerType = Timer>
class ReversibleFadeOn {
 public:
  // Toward 1 or 0, a whole way taking `duration`.
  void Start(bool on, float duration) {
    const bool running = m_Timer.IsStarted() && !m_Timer.IsElapsed();
    const float done = running ? (on == m_On ? m_Timer.GetProgressRatio() : m_Timer.GetInverseProgressRatio()) : 0;
    m_On = on;
    m_Timer.Start(duration, done * duration);
  }
  // The other form: what has gone by of the old way is left of the new one. Where the two ways take different times,
  // the value leaps.
  void StartByTime(bool on, float duration) {
    const float gone = m_Timer.IsStarted() ? m_Timer.GetElapsedTime() : duration;
    m_On = on;
    m_Timer.Start(duration, duration - gone);
  }
  void Jump(bool on) {
    m_On = on;
    m_Timer.Stop();
  }
  // Whether the value may have changed; true a last time when the end is reached.
  bool Update() {
    const bool running = m_Timer.IsStarted();
    m_Timer.StopIfElapsed();
    return running;
  }

  float Value() const {
    const float progress = m_Timer.IsStarted() ? m_Timer.GetProgressRatio() : 1;
    return m_On ? progress : 1 - progress;
  }
  bool IsOn() const { return m_On; }                    // where it is, or goes to
  bool IsFading() const { return m_Timer.IsStarted(); }

 private:
  TimerType m_Timer;
  bool m_On = false;
};

using ReversibleFade = ReversibleFadeOn<Timer>;
using UnscaledReversibleFade = ReversibleFadeOn<UnscaledTimer>;

}  // namespace Talvo
