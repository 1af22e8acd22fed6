/*
 * Plays clips along a common time. Play sets the initial time and prepares the clips, then
 * OnAnimate advances the time each frame and hands it to the clips of all tracks, which decide for
 * themselves whether they are inside. At the end of the last clip the timeline stops, holds or
 * starts another round.
 */
#include "platform/animation/Timeline.h"

#include <algorithm>
#include <cmath>

#include "platform/animation/Animator.h"
#include "platform/scene/Runtime.h"
#include "platform/system/Clock.h"

namespace platform {

FIELDS(TimelineClip, start, duration);
FIELDS(TimelineTrack, clips);
FIELDS(Timeline::Reference, name, object);
FIELDS(Timeline, playOnStart, initialTime, atEnd, references, tracks);

void TimelineTrack::Check(ReadContext& context) const {
  for (const auto& clip : clips)
    if (clip && !Accepts(*clip)) context.Fail("this track takes no " + std::string(clip->Type().name));
}

template <class F>
void Timeline::Tell(F&& tell) {
  for (auto& track : tracks)
    for (std::size_t i = 0; track && i < track->clips.size(); ++i)
      if (TimelineClip* clip = track->clips[i].get()) Guarded(clip->Type().name, *this, [&] { tell(*clip); });
}

SceneObject* Timeline::FindReference(std::string_view name) const {
  for (const Reference& reference : references)
    if (reference.name == name) return reference.object;
  return nullptr;
}

void Timeline::Play() {
  if (m_State == State::Stopped) {
    m_Time = initialTime;
    m_IsNew = true;
    Tell([this](TimelineClip& clip) {
      // Resolve looks up exposed names through m_Timeline, so it must be set before OnPlay.
      clip.m_Timeline = this;
      clip.OnPlay();
    });
  }
  m_State = State::Playing;
}

void Timeline::Pause() {
  if (m_State == State::Playing) m_State = State::Paused;
}

void Timeline::Stop() {
  // The state changes before the clips are told, so a Stop called from an OnStop returns here.
  if (std::exchange(m_State, State::Stopped) == State::Stopped) return;
  Tell([](TimelineClip& clip) { clip.OnStop(); });
}

double Timeline::Duration() const {
  double end = 0;
  for (const auto& track : tracks)
    for (std::size_t i = 0; track && i < track->clips.size(); ++i)
      if (track->clips[i]) end = std::max(end, track->clips[i]->End());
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
  // Keeps what the clamp below cuts off. With a duration of 3 and a time of 3.25, clips are told 3
  // and a loop goes on at 0.25; m_IsNew lets that time be shown before a delta is added.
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

// --- clips of every game ---------------------------------------------------------------------------------------------

// Its target is active while the time is inside.
class ActivationClip : public TimelineClip {
  VARIANT(ActivationClip, TimelineClip);

 public:
  // The end is outside, so a clip that lasts to the end of the timeline switches its target off
  // there, even with Hold.
  void OnTime(double time) override { Switch(start <= time && time < End()); }
  void OnStop() override { Switch(false); }

 private:
  void Switch(bool active) {
    if (SceneObject* object = Resolve(target)) object->SetActive(active);
  }
  ExposedReference<SceneObject> target;
};
FIELDS(ActivationClip, target);

// Plays a state of an animator when the time comes in.
class AnimatorClip : public TimelineClip {
  VARIANT(AnimatorClip, TimelineClip);

 public:
  // A Stop inside the clip leaves the mark set; without this reset the next Play could miss the
  // entry.
  void OnPlay() override { m_IsInside = false; }
  void OnTime(double time) override {
    bool isInside = start <= time && time < End();
    // Only the step from outside to inside plays the state, so it is not restarted each frame.
    Animator* animator = isInside && !m_IsInside ? Resolve(target) : nullptr;
    m_IsInside = isInside;
    if (animator) animator->Play(state);
  }

 private:
  ExposedReference<Animator> target;
  std::string state;
  bool m_IsInside = false;
};
FIELDS(AnimatorClip, target, state);

TIMELINE_TRACK(ActivationTrack, TimelineTrack, ActivationClip);
TIMELINE_TRACK(AnimatorTrack, TimelineTrack, AnimatorClip);

}  // namespace platform
