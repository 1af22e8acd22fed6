#pragma once
// Level logic as a graph of named states. The actions of the current state run until they are finished; an event takes
// the transition that waits for it.
//
//   { "type": "Graph", "startState": "Wait",
//     "variables": [ { "name": "Delay", "float": 2 } ],
//     "states": [
//       { "name": "Wait", "actions": [ { "type": "WaitAction", "seconds": { "variable": "Delay" } } ],
//         "transitions": [ { "event": "FINISHED", "to": "Open" } ] },
//       { "name": "Open" } ],
//     "transitions": [ { "event": "RESET", "to": "Wait" } ] }          from whichever state
//
// An action is a class of a few lines; the general ones in GraphActions.cpp show how.

#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

#include "platform/Component.h"

namespace platform {

class Graph;

struct GraphVariable {
  using Value = std::variant<bool, int, float, std::string, Vector3, Color, Ref<SceneObject>, std::vector<Ref<SceneObject>>>;
  std::string name;
  Value value;   // in data "bool", "int", "float", "string", "vector", "color", "object" or "objects"
};

// A field of an action: a constant, {"variable": "name"}, or nothing.
template <class T>
struct GraphValue {
  std::optional<T> constant;
  std::string variable;

  GraphValue() = default;
  GraphValue(T value) : constant(std::move(value)) {}
  bool IsSet() const { return constant || !variable.empty(); }
};

class GraphAction : public VariantRecord {
  VARIANT(GraphAction, VariantRecord);

 public:
  virtual void OnEnter() {}
  virtual void OnUpdate() {}   // once a frame after that of the entry, until the action is finished
  virtual void OnExit() {}     // whenever the state is left, finished or not

 protected:
  // The action lives as long as its graph: callbacks that come later keep a Ref to that.
  ::platform::Graph& Graph() const { return *m_Graph; }
  SceneObject& Object() const;   // the graph's

  void Finish(std::string_view event = {}) {   // and sends the event
    m_Finished = true;
    Send(event);
  }
  void Send(std::string_view event);   // to the own graph; "" sends nothing. The state is left when the running hook returns.

  template <class T>
  T Get(const GraphValue<T>& value) const;        // T{} when unset, or when there is no such variable of that type
  template <class T>
  bool Store(const GraphValue<T>& value, T content) const;
  SceneObject* ObjectOrOwn(const GraphValue<Ref<SceneObject>>& value) const;   // unset means the graph's own object
  GraphVariable* FindVariable(std::string_view name) const;

 private:
  friend class ::platform::Graph;
  ::platform::Graph* m_Graph = nullptr;
  bool m_Finished = false;
  bool m_Entered = false;
};

struct GraphTransition {
  std::string event, to;
  RECORD(GraphTransition);
};

struct GraphState {
  std::string name;
  std::vector<std::shared_ptr<GraphAction>> actions;
  std::vector<GraphTransition> transitions;
  RECORD(GraphState);
};

// Enabled, it begins in its start state; disabled or deactivated, it leaves its state and begins anew the next time.
class Graph : public Component {
  COMPONENT(Graph, Component);

 public:
  static constexpr std::string_view Finished = "FINISHED";   // sent when every action of the state is finished

  void SendEvent(std::string_view event);   // no transition for it: nothing happens
  void GoTo(std::string_view state);        // also to the state that is current; while it is not running, begins there
  const std::string& ActiveStateName() const;   // "" when there is none
  void SetStartState(std::string_view state);

  // None when there is no variable of that name and type.
  template <class T>
  T* Variable(std::string_view name) {
    GraphVariable* variable = FindVariable(name);
    return variable ? std::get_if<T>(&variable->value) : nullptr;
  }

  void Check(ReadContext& context) const;   // every state and variable that is named is there
  void OnCreate() override;
  void OnEnable() override;
  void OnStart() override;
  void OnUpdate() override;
  void OnDisable() override;

 private:
  friend class GraphAction;
  GraphVariable* FindVariable(std::string_view name);
  GraphState* FindState(std::string_view name);   // an unknown one is logged
  void Begin();
  void Settle();                                  // changes states until one stays
  void Enter(GraphState& state);
  void Run(void (GraphAction::*hook)());
  void Leave();

  struct Busy {                                   // while actions run, the next state waits
    explicit Busy(Graph& g) : graph(g), outer(std::exchange(g.m_Busy, true)) {}
    ~Busy() { graph.m_Busy = outer; }
    Graph& graph;
    bool outer;
  };

  std::string startState;                         // "": the first one
  std::vector<GraphState> states;
  std::vector<GraphTransition> transitions;
  std::vector<GraphVariable> variables;

  GraphState* m_State = nullptr;
  GraphState* m_Next = nullptr;                   // to be entered when the running hook returns
  std::vector<std::string> m_EarlyEvents;         // came before the start
  std::uint64_t m_EntryFrame = 0;
  bool m_Running = false;                         // between OnStart or OnEnable and OnDisable
  bool m_Ready = false;                           // OnStart was here
  bool m_Busy = false;
  bool m_Done = false;                            // every action of the state is finished
};

template <class T>
T GraphAction::Get(const GraphValue<T>& value) const {
  if (value.constant) return *value.constant;
  const T* variable = m_Graph->Variable<T>(value.variable);
  return variable ? *variable : T{};
}
template <class T>
bool GraphAction::Store(const GraphValue<T>& value, T content) const {
  T* variable = m_Graph->Variable<T>(value.variable);
  if (variable) *variable = std::move(content);
  return variable != nullptr;
}

namespace detail {
template <>
struct Value<GraphVariable> {
  static void Read(GraphVariable& v, const Json& d, ReadContext& c);
  static void Write(const GraphVariable& v, Json& d);
  static void Copy(GraphVariable& to, const GraphVariable& from, const CopyMap& m);
};

template <class T>
struct Value<GraphValue<T>> {
  static void Read(GraphValue<T>& v, const Json& d, ReadContext& c) {
    v = {};
    if (d.IsNull()) return;
    if (const Json* variable = d.IsObject() ? d.Find("variable") : nullptr) {
      Value<std::string>::Read(v.variable, *variable, c);
    } else {
      Value<T>::Read(v.constant.emplace(), d, c);
    }
  }
  static void Write(const GraphValue<T>& v, Json& d) {
    if (v.variable.empty()) Value<std::optional<T>>::Write(v.constant, d);
    else d.Set("variable", Json(v.variable));
  }
  static void Copy(GraphValue<T>& to, const GraphValue<T>& from, const CopyMap& m) {
    to.variable = from.variable;
    Value<std::optional<T>>::Copy(to.constant, from.constant, m);
  }
};
}  // namespace detail

}  // namespace platform
