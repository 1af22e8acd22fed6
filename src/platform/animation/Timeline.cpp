#include "platform/animation/Timeline.h"

#include <algorithm>
#include <cmath>

#include "platform/scene/Runtime.h"
#include "platform/system/Clock.h"

namespace platform {

FIELDS(TimelineClip, start, duration);
FIELDS(Timeline, playOnStart, initialTime, atEnd, clips);

template <class F>
void Timeline::Tell(F&& tell) {
  for (auto& clip : clips)
    if (clip) Guarded(clip->Type().name, *this, [&] { tell(*clip); });
}

void Timeline::Play() {
  if (m_State == State::Stopped) {
    m_Time = initialTime;
    m_IsNew = true;
    Tell([](TimelineClip& clip) { clip.OnPlay(); });
  }
  m_State = State::Playing;
}

void Timeline::Pause() {
  if (m_State == State::Playing) m_State = State::Paused;
}

void Timeline::Stop() {
  if (std::exchange(m_State, State::Stopped) == State::Stopped) return;
  Tell([](TimelineClip& clip) { clip.OnStop(); });
}

double Timeline::Duration() const {
  double end = 0;
  for (const auto& clip : clips)
    if (clip) end = std::max(end, clip->End());
  return end;
}

void Timeline::OnStart() {
  if (playOnStart) Play();
}

void Timeline::OnAnimate() {
  if (m_State != State::Playing) return;
  if (!std::exchange(m_IsNew, false)) m_Time += Clock::Delta();
  double duration = Duration();
  bool atTheEnd = m_Time >= duration;
  double beyond = m_Time - duration;
  if (atTheEnd) m_Time = duration;
  Tell([this](TimelineClip& clip) {
    if (m_State != State::Stopped) clip.OnTime(m_Time);   // a clip may have stopped it
  });
  if (!atTheEnd || atEnd == AtEnd::Hold) return;
  if (atEnd == AtEnd::Stop) return Stop();
  m_Time = duration > 0 ? std::fmod(beyond, duration) : 0;
  m_IsNew = true;
}

}  // namespace platform
