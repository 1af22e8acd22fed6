#pragma once
// Cutscenes: tracks of clips that take their turns on a common time.
//
//   { "type": "Timeline", "playOnStart": false,
//     "references": [ { "name": "door", "object": "#door" } ],
//     "tracks": [
//       { "type": "ActivationTrack", "clips": [ { "type": "ActivationClip", "duration": 2, "target": "#lamp" } ] },
//       { "type": "AnimatorTrack", "clips": [ { "type": "AnimatorClip", "start": 2, "state": "Open",
//                                               "target": { "exposed": "door" } } ] } ] }

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "platform/Component.h"

namespace platform {

class Timeline;

// What a clip works on: an object of its own file, or {"exposed": "name"}, which the timeline's references tell. So one
// template of a cutscene serves several places.
template <class T>
struct ExposedReference {
  Ref<T> object;
  std::string exposed;
};

class TimelineClip : public VariantRecord {
  VARIANT(TimelineClip, VariantRecord);

 public:
  virtual void OnPlay() {}                 // the timeline begins, wherever on it
  virtual void OnTime(double time) = 0;    // of the timeline, once a frame, also before and after the clip
  virtual void OnStop() {}
  virtual double OwnLength() const { return 1; }   // when data gives none

  double start = 0;
  std::optional<double> duration;
  double Length() const { return duration ? *duration : OwnLength(); }
  double End() const { return start + Length(); }

 protected:
  template <class T>
  T* Resolve(const ExposedReference<T>& reference) const;

 private:
  friend class Timeline;
  Timeline* m_Timeline = nullptr;
};

class TimelineTrack : public VariantRecord {
  VARIANT(TimelineTrack, VariantRecord);

 public:
  virtual bool Accepts(const TimelineClip& clip) const = 0;
  void Check(ReadContext& context) const;
  std::vector<std::shared_ptr<TimelineClip>> clips;
};

// A track that takes clips of these classes: TIMELINE_TRACK(DoorTrack, TimelineTrack, OpenClip, CloseClip);
#define TIMELINE_TRACK(Name, Base, ...)                                                                       \
  class Name : public Base {                                                                                  \
    VARIANT(Name, Base);                                                                                      \
                                                                                                              \
   public:                                                                                                    \
    bool Accepts(const TimelineClip& clip) const override { return ::platform::detail::IsOneOf<__VA_ARGS__>(clip); } \
  };                                                                                                          \
  FIELDS(Name)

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
  bool HasEnded() const { return m_State == State::Stopped; }   // not so while it is paused
  double Time() const { return m_Time; }
  void SetTime(double time) { m_Time = time; }
  double Duration() const;                 // the end of the last clip

  struct Reference {
    std::string name;
    Ref<SceneObject> object;
    RECORD(Reference);
  };
  SceneObject* FindReference(std::string_view name) const;

  void OnStart() override;
  void OnAnimate() override;
  void OnDisable() override { Stop(); }

 private:
  template <class F>
  void Tell(F&& tell);

  enum class State { Stopped, Playing, Paused };
  bool playOnStart = true;
  std::vector<Reference> references;
  std::vector<std::shared_ptr<TimelineTrack>> tracks;
  State m_State = State::Stopped;
  double m_Time = 0;
  bool m_IsNew = false;                    // the initial time is still to be shown
};

template <class T>
T* TimelineClip::Resolve(const ExposedReference<T>& reference) const {
  if (reference.exposed.empty()) return reference.object.Get();
  SceneObject* object = m_Timeline->FindReference(reference.exposed);
  if constexpr (std::is_same_v<T, SceneObject>) return object;
  else return object ? object->GetComponent<T>() : nullptr;
}

namespace detail {
template <class... Clips>
bool IsOneOf(const TimelineClip& clip) {
  return (clip.Type().IsA(Clips::StaticType()) || ...);
}

template <class T>
struct Value<ExposedReference<T>> {
  static void Read(ExposedReference<T>& v, const Json& d, ReadContext& c) {
    v = {};
    if (const Json* name = d.IsObject() ? d.Find("exposed") : nullptr) Value<std::string>::Read(v.exposed, *name, c);
    else Value<Ref<T>>::Read(v.object, d, c);
  }
  static void Write(const ExposedReference<T>& v, Json& d) {
    if (v.exposed.empty()) Value<Ref<T>>::Write(v.object, d);
    else d.Set("exposed", Json(v.exposed));
  }
  static void Copy(ExposedReference<T>& to, const ExposedReference<T>& from, const CopyMap& m) {
    to.exposed = from.exposed;
    Value<Ref<T>>::Copy(to.object, from.object, m);
  }
};
}  // namespace detail

}  // namespace platform
