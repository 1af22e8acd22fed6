#pragma once
// Hosts an action wrapper in a state of a level graph. One line in a source file makes a wrapper known to graphs:
//
//   ACTION_GRAPH(UnlockPowerActionGraph, UnlockPowerActionWrapper);
//
//   { "type": "UnlockPowerActionGraph", "Action": { "m_PowerToUnlcok": "Dive" } }

#include "platform/animation/Graph.h"
#include "sequences/BaseActionWrapper.h"

namespace Talvo {

template <class T>
class BaseActionGraph : public GraphAction {
  VARIANT(BaseActionGraph, GraphAction);

 public:
  void OnEnter() override {
    OnEnterState();
    Action.DoAction();
    if (Action.CanFinishAction()) Finish();
  }
  void OnUpdate() override {
    Action.UpdateAction();
    if (Action.CanFinishAction()) Finish();
  }
  void OnExit() override {
    Action.OnFinishAction();
    OnFinishState();
  }

 protected:
  virtual void OnEnterState() {}    // tells the wrapper what the graph alone knows
  virtual void OnFinishState() {}

  T Action;                         // the same one each time the state is entered
};

template <class T>
const TypeInfo& BaseActionGraph<T>::StaticType() {
  static const TypeInfo type =
      platform::detail::MakeType<BaseActionGraph>("BaseActionGraph", {PLATFORM_FIELD(BaseActionGraph, Action)});
  return type;
}

}  // namespace Talvo

#define ACTION_GRAPH(Name, Wrapper)                  \
  class Name : public BaseActionGraph<Wrapper> {     \
    VARIANT(Name, BaseActionGraph<Wrapper>);         \
  };                                                 \
  FIELDS(Name)
