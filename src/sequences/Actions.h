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
//   QUESTION(HasSheFriendsAction, KodamaManager::GetKodamaObject());  the same, once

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

class QuestionAction : public ConditionAction {
  VARIANT(QuestionAction, ConditionAction);

 public:
  void OnEnter() final { Finish(EventFor(Holds())); }
};

// Takes its time, and says in its own way that it is over.
class LastingAction : public GraphAction {
  VARIANT(LastingAction, GraphAction);

 protected:
  void End() { Finish(m_FinishedEvent); }

 private:
  std::string m_FinishedEvent;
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

// Waits, and then moves something to its goal.
class DelayedMoveAction : public GraphAction {
  VARIANT(DelayedMoveAction, GraphAction);

 public:
  void OnEnter() override;
  void OnUpdate() override;

 protected:
  virtual bool CanMove() const = 0;      // or else it is over
  virtual Vector3 Place() const = 0;
  virtual Vector3 Goal() const = 0;
  virtual void MoveTo(const Vector3& place) = 0;
  GraphValue<float> m_InterPolationTime{0};   // seconds

 private:
  std::string m_FinishEvent;
  float m_DelayTime = 0;
  Utils::Easing::Type m_EasyType = Utils::Easing::Type::EaseInOutQuad;
  EasedMove m_Move;
  bool m_Waitting = false;
};

}  // namespace Talvo

#define CONDITION(Name, ...) ACTION_THAT_ASKS_(ConditionAction, Name, __VA_ARGS__)
#define QUESTION(Name, ...) ACTION_THAT_ASKS_(QuestionAction, Name, __VA_ARGS__)
#define ACTION_THAT_ASKS_(Base, Name, ...)          \
  class Name : public Base {                        \
    VARIANT(Name, Base);                            \
    bool Holds() override { return __VA_ARGS__; }   \
  };                                                \
  FIELDS(Name)
