/*
 * Runs timers by comparing a remembered start with a clock that is passed as a template argument,
 * so nothing has to tick them. Elapsed time, remaining time and progress are worked out anew at
 * each call. BlendColorTemplate builds on such a timer, but its colour moves only when Update is
 * called.
 */
#include "core/time/Timer.h"

namespace Talvo {

static constexpr float ElapseTolerance = 1.0f / 120;   // half a frame at 60 frames a second

template <const float& Clock>
void TimerOn<Clock>::Start(float duration, float initialElapsedTime) {
  StartWithDelay(duration, 0);
  // Has to follow StartWithDelay, which sets the start to now. Start(2, 0.5) at clock 10 puts it
  // at 9.5, so the progress begins at 0.25.
  m_StarTime -= initialElapsedTime;
}

template <const float& Clock>
void TimerOn<Clock>::Start() {
  StartWithDelay(-1, 0);
  // StartWithDelay has just set this to true; left so, the duration of -1 would count as elapsed
  // at once.
  m_CanElapse = false;
}

template <const float& Clock>
void TimerOn<Clock>::StartWithDelay(float duration, float delay) {
  m_StarTime = Clock;
  m_DurationInSeconds = duration;
  m_InitialDelay = delay;
  m_IsStarted = m_CanElapse = true;
}

template <const float& Clock>
void TimerOn<Clock>::Stop() {
  m_IsStarted = false;
  m_DurationInSeconds = m_InitialDelay = 0;
}

template <const float& Clock>
void TimerOn<Clock>::StopIfElapsed() {
  if (IsElapsed()) Stop();
}

template <const float& Clock>
bool TimerOn<Clock>::IsElapsed() const {
  return m_IsStarted && m_CanElapse && m_DurationInSeconds <= GetElapsedTime() + ElapseTolerance;
}

template <const float& Clock>
float TimerOn<Clock>::GetElapsedTime() const {
  // Stays 0 during the delay: after StartWithDelay(2, 1) at clock 10 it is 0 until 11, and 1 at
  // 12.
  return m_IsStarted ? Max(Clock - m_StarTime - m_InitialDelay, 0.0f) : 0;
}

template <const float& Clock>
float TimerOn<Clock>::GetRemainingTime() const {
  return IsElapsed() ? 0 : Max(m_DurationInSeconds - GetElapsedTime(), 0.0f);
}

template <const float& Clock>
float TimerOn<Clock>::GetProgressRatio() const {
  if (!m_IsStarted || !m_CanElapse) return 0;
  // Asking IsElapsed first keeps a duration of 0 from being a divisor.
  return IsElapsed() ? 1 : GetElapsedTime() / m_DurationInSeconds;
}

template <class TimerType>
void BlendColorTemplate<TimerType>::Start(const Color& from, const Color& target, float duration) {
  m_from = from;
  m_target = target;
  if (duration != 0) {
    m_timer.Start(duration);
    m_progressRatio = 0;
  } else {
    m_timer.Stop();
    m_progressRatio = 1;
    m_current = target;
    // The timer is stopped here, so this flag is what makes the next Update return true.
    m_ForceUpdate = true;
  }
}

template <class TimerType>
void BlendColorTemplate<TimerType>::Stop() {
  m_timer.Stop();
  m_progressRatio = 0;
}

template <class TimerType>
bool BlendColorTemplate<TimerType>::Update() {
  bool jumped = std::exchange(m_ForceUpdate, false);
  if (!m_timer.IsStarted()) return jumped;
  m_progressRatio = m_timer.GetProgressRatio();
  // The progress is read before this, since a stopped timer reports 0 and the blend would end on
  // its first colour.
  m_timer.StopIfElapsed();
  m_current = Lerp(m_from, m_target, m_progressRatio);
  return true;
}

// The header declares these extern, so a timer on another clock needs its own line in both places.
template class TimerOn<Utils::Time>;
template class TimerOn<Utils::UnscaledTime>;
template class BlendColorTemplate<Timer>;
template class BlendColorTemplate<UnscaledTimer>;

}  // namespace Talvo
