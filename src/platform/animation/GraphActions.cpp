// What the graphs of every game need: waiting, switching, calling, telling other graphs, and variables.

#include "platform/World.h"
#include "platform/animation/Graph.h"
#include "platform/data/Callback.h"
#include "platform/system/Clock.h"

namespace platform {

class WaitAction : public GraphAction {
  VARIANT(WaitAction, GraphAction);

 public:
  void OnEnter() override { m_Left = Get(seconds); }
  void OnUpdate() override {
    if ((m_Left -= Clock::Delta()) > 0) return;
    Finish(event);
  }

 private:
  GraphValue<float> seconds{1};
  std::string event;             // ends the state even when its other actions go on
  float m_Left = 0;
};
FIELDS(WaitAction, seconds, event);

class SetActiveAction : public GraphAction {
  VARIANT(SetActiveAction, GraphAction);

 public:
  void OnEnter() override { Switch(active); }
  void OnExit() override {
    if (revertOnExit) Switch(!active);
  }

 private:
  void Switch(bool on) {
    Finish();
    if (SceneObject* target = ObjectOrOwn(object)) target->SetActive(on);
  }
  GraphValue<Ref<SceneObject>> object;
  bool active = true, revertOnExit = false;
};
FIELDS(SetActiveAction, object, active, revertOnExit);

// Operations of other components: { "type": "CallAction", "calls": [ { "target": "#door", "operation": "Open" } ] }
class CallAction : public GraphAction {
  VARIANT(CallAction, GraphAction);

 public:
  void OnEnter() override {
    Finish();
    calls.Invoke();
  }

 private:
  CallbackList calls;
};
FIELDS(CallAction, calls);

// To one graph, or to that of an object that another scene has.
class SendEventAction : public GraphAction {
  VARIANT(SendEventAction, GraphAction);

 public:
  void OnEnter() override {
    Finish();
    SceneObject* named = graph ? nullptr : World::FindByName(objectName);
    ::platform::Graph* target = named ? named->GetComponent<::platform::Graph>() : graph.Get();
    if (target) target->SendEvent(event);
  }

 private:
  Ref<::platform::Graph> graph;
  std::string objectName, event;
};
FIELDS(SendEventAction, graph, objectName, event);

// { "type": "SetVariableAction", "to": { "name": "Lamps", "int": 3 } }
class SetVariableAction : public GraphAction {
  VARIANT(SetVariableAction, GraphAction);

 public:
  void OnEnter() override {
    Finish();
    GraphVariable* variable = FindVariable(to.name);
    if (variable && variable->value.index() == to.value.index()) variable->value = to.value;
  }

 private:
  GraphVariable to;
};
FIELDS(SetVariableAction, to);

// Tests each frame, as conditions do. Numbers alone have an order.
class CompareVariableAction : public GraphAction {
  VARIANT(CompareVariableAction, GraphAction);

 public:
  NESTED_ENUM_TABLE(Comparison, Equal, Different, Less, Greater);

  void OnEnter() override { OnUpdate(); }
  void OnUpdate() override { Send(Holds() ? trueEvent : falseEvent); }

 private:
  bool Holds() const {
    const GraphVariable* variable = FindVariable(with.name);
    if (!variable) return false;
    switch (comparison) {
      case Comparison::Equal: return variable->value == with.value;
      case Comparison::Different: return !(variable->value == with.value);
      case Comparison::Less: return Number(variable->value) < Number(with.value);
      case Comparison::Greater: return Number(variable->value) > Number(with.value);
    }
    return false;
  }
  static double Number(const GraphVariable::Value& value) {
    return std::visit(
        [](const auto& content) {
          if constexpr (std::is_arithmetic_v<std::decay_t<decltype(content)>>) return static_cast<double>(content);
          else return 0.0;
        },
        value);
  }

  GraphVariable with;
  Comparison comparison = Comparison::Equal;
  std::string trueEvent, falseEvent;
};
FIELDS(CompareVariableAction, with, comparison, trueEvent, falseEvent);

}  // namespace platform
