#pragma once
// Cutscenes: clips that take their turns on a common time.
//
//   { "type": "Timeline", "playOnStart": false, "clips": [
//       { "type": "SendGraphEventClip", "start": 2, "duration": 0.5, "GraphFSM": "#logic", "EventName": "OPEN" } ] }

#include <memory>
#include <vector>

#include "platform/Component.h"

namespace platform {

class TimelineClip : public VariantRecord {
  VARIANT(TimelineClip, VariantRecord);

 public:
  virtual void OnPlay() {}                 // the timeline begins, wherever on it
  virtual void OnTime(double time) = 0;    // of the timeline, once a frame, also before and after the clip
  virtual void OnStop() {}

  double start = 0, duration = 1;
  double End() const { return start + duration; }
};

class Timeline : public Component {
  COMPONENT(Timeline, Component);

 public:
  NESTED_ENUM_TABLE(AtEnd, Stop = 0, Hold = 1, Loop = 2);

  double initialTime = 0;                  // where it begins; past the end, all clips are over at once
  AtEnd atEnd = AtEnd::Stop;

  void Play();                             // from the initial time; goes on when it was paused
  void Pause();
  void Stop();
  bool IsPlaying() const { return m_State == State::Playing; }
  double Time() const { return m_Time; }
  void SetTime(double time) { m_Time = time; }
  double Duration() const;                 // the end of the last clip

  void OnStart() override;
  void OnAnimate() override;
  void OnDisable() override { Stop(); }

 private:
  template <class F>
  void Tell(F&& tell);

  enum class State { Stopped, Playing, Paused };
  bool playOnStart = true;
  std::vector<std::shared_ptr<TimelineClip>> clips;
  State m_State = State::Stopped;
  double m_Time = 0;
  bool m_IsNew = false;                    // the initial time is still to be shown
};

}  // namespace platform
