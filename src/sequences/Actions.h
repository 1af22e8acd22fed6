#pragma once
// The shapes that most graph actions have.
//
//   class OpenDoorAction : public InstantAction {              acts once, when its state is entered
//     VARIANT(OpenDoorAction, InstantAction);
//     void Act() override { Door->Open(); }
//     Ref<Door> Door;
//   };
//   FIELDS(OpenDoorAction, Door);
//
//   CONDITION(IsSheAloneAction, !KodamaManager::GetKodamaObject());   sends trueEvent or falseEvent, each frame

#include "character/CharacterComponent.h"
#include "core/Needed.h"
#include "core/boot/MainManager.h"
#include "core/time/Easing.h"
#include "core/time/Timer.h"
#include "platform/animation/Graph.h"

namespace Talvo {

class InstantAction : public GraphAction {
  VARIANT(InstantAction, GraphAction);

 public:
  void OnEnter() final {
    Finish();
    Act();
  }

 protected:
  virtual void Act() = 0;
};

// Tests when its state is entered and each frame from then on; what follows is up to the graph. An event that has no
// transition changes nothing.
class ConditionAction : public GraphAction {
  VARIANT(ConditionAction, GraphAction);

 public:
  void OnEnter() override { OnUpdate(); }
  void OnUpdate() override { Answer(Holds()); }

 protected:
  virtual bool Holds() = 0;
  void Answer(bool holds) { Send(EventFor(holds)); }
  const std::string& EventFor(bool holds) const { return holds ? trueEvent : falseEvent; }

 private:
  std::string trueEvent, falseEvent;
};

inline CharacterComponent& Girl() { return Needed(MainManager::MainCharacter()); }

// The time of an eased move, and where it is between two places.
struct EasedMove {
  Timer Time;
  Vector3 From;
  void Start(float seconds, const Vector3& from) {
    Time.Start(seconds);
    From = from;
  }
  Vector3 To(const Vector3& target, Utils::Easing::Type easing) const {
    return Lerp(From, target, Utils::Easing::DoEase(easing, Time.GetProgressRatio()));
  }
};

}  // namespace Talvo

#define CONDITION(Name, ...)                        \
  class Name : public ConditionAction {             \
    VARIANT(Name, ConditionAction);                 \
    bool Holds() override { return __VA_ARGS__; }   \
  };                                                \
  FIELDS(Name)
