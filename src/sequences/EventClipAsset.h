#pragma once
// The base of the game's timeline clips: hears when the time enters the clip, leaves it, or begins behind it.

#include <limits>

#include "core/Game.h"
#include "platform/animation/Timeline.h"

namespace Talvo {

class EventClipAsset : public TimelineClip {
  VARIANT(EventClipAsset, TimelineClip);

 public:
  void OnPlay() final;
  void OnTime(double time) final;
  void OnStop() final;

 protected:
  static constexpr double Never = std::numeric_limits<double>::max();

  // A clip whose OnStart doesn't call this one is never active.
  virtual void OnStart() { IsActive = true; }
  virtual void OnEnd(double /*time*/) { IsActive = false; }   // Never: the timeline was stopped. Also when the clip was skipped
  virtual void OnInstantEnd() { IsActive = false; }           // the timeline began behind the clip
  virtual void OnUpdate(double /*currentTime*/) {}            // seconds since its start; each frame while it is active

  bool IsActive = false;

 private:
  double m_LastTime = Never;
};

// What the game's tracks are: EVENT_TRACK(WeatherEventTrack, WeatherEventClip) names the clips that one takes.
class EventTrackAsset : public TimelineTrack {
  VARIANT(EventTrackAsset, TimelineTrack);
};

}  // namespace Talvo

#define EVENT_TRACK(Name, ...) TIMELINE_TRACK(Name, EventTrackAsset, __VA_ARGS__)
