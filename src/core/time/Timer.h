#pragma once
// Countdowns, stopwatches and timed blends between two colours, on the frame's cached clock. They stand still exactly
// when their clock does.

#include "core/Utils.h"

namespace Talvo {

template <const float& Clock>
class TimerOn {
 public:
  void Start(float duration, float initialElapsedTime = 0);
  void Start();                                       // a stopwatch: runs and never elapses
  void StartWithDelay(float duration, float delay);   // the delay does not count as elapsed
  void Stop();
  void StopIfElapsed();

  bool IsStarted() const { return m_IsStarted; }
  bool IsElapsed() const;                 // stays true until the timer is stopped or started again
  float GetElapsedTime() const;
  float GetRemainingTime() const;
  float GetProgressRatio() const;         // 0..1, and 1 as soon as it has elapsed; 0 for a stopwatch
  float GetInverseProgressRatio() const { return 1 - GetProgressRatio(); }
  float GetDuration() const { return m_DurationInSeconds; }   // -1 for a stopwatch

 private:
  float m_StarTime = 0;
  float m_DurationInSeconds = 0;
  float m_InitialDelay = 0;
  bool m_IsStarted = false;
  bool m_CanElapse = false;
};

using Timer = TimerOn<Utils::Time>;
using UnscaledTimer = TimerOn<Utils::UnscaledTime>;

template <class TimerType>
class BlendColorTemplate {
 public:
  void Start(const Color& from, const Color& target, float duration);   // duration 0 is at the target at once
  void Stop();                            // the current colour stays
  bool Update();                          // once a frame; whether there is a new current colour

  bool IsBlending() const { return m_timer.IsStarted(); }
  const Color& TargetColor() const { return m_target; }
  const Color& CurrentColor() const { return m_current; }
  float ProgressRatio() const { return m_progressRatio; }

 private:
  Color m_from, m_target, m_current;
  TimerType m_timer;
  float m_progressRatio = 0;
  bool m_ForceUpdate = false;             // a jump to the target is still to be reported
};

using BlendColor = BlendColorTemplate<Timer>;
using UnscaledBlendColor = BlendColorTemplate<UnscaledTimer>;

extern template class TimerOn<Utils::Time>;
extern template class TimerOn<Utils::UnscaledTime>;
extern template class BlendColorTemplate<Timer>;
extern template class BlendColorTemplate<UnscaledTimer>;

}  // namespace Talvo
