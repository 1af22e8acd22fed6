/*
 * Moves a graph from state to state and runs the actions of the current one. SendEvent matches an
 * event to a transition, GoTo notes the target in m_Next, and Settle leaves the old state and
 * enters the new one until no target is noted. While action hooks run, m_Busy is set, so a change
 * asked for inside a hook waits until that hook has returned. The first begin comes from OnStart,
 * later ones from OnEnable.
 */
#include "platform/animation/Graph.h"

#include "platform/scene/Runtime.h"
#include "platform/system/Clock.h"
#include "platform/system/Log.h"

namespace platform {

FIELDS(GraphAction);
FIELDS(GraphTransition, event, to);
FIELDS(GraphState, name, actions, transitions);
FIELDS(Graph, startState, variables, states, transitions);
OPERATION(Graph, SendEvent, std::string);

// So many states may pass in one go; more is a circle of states that end at once.
constexpr int MostStatesAtOnce = 1000;

// --- actions ---------------------------------------------------------------------------------------------------------

SceneObject& GraphAction::Object() const { return m_Graph->Object(); }

void GraphAction::Send(std::string_view event) {
  if (!event.empty()) m_Graph->SendEvent(event);
}

SceneObject* GraphAction::ObjectOrOwn(const GraphValue<Ref<SceneObject>>& value) const {
  return value.IsSet() ? Get(value).Get() : &Object();
}

GraphVariable* GraphAction::FindVariable(std::string_view name) const { return m_Graph->FindVariable(name); }

// --- variables -------------------------------------------------------------------------------------------------------

namespace detail {

// The order must be that of the alternatives in GraphVariable::Value: "float" is at index 2, and
// so is float. The assertion below compares the counts, not the order.
constexpr std::string_view VariableKinds[] = {"bool", "int", "float", "string", "vector", "color", "object", "objects"};
static_assert(std::size(VariableKinds) == std::variant_size_v<GraphVariable::Value>);

template <std::size_t... I>
static bool ReadKind(GraphVariable& v, std::string_view kind, const Json& d, ReadContext& c, std::index_sequence<I...>) {
  // The fold stops at the first kind that matches: "float" makes emplace<2> switch the variant,
  // Read fills it, and the comma operator yields true. An unknown kind gives false and changes
  // nothing.
  return ((kind == VariableKinds[I] &&
           (Value<std::variant_alternative_t<I, GraphVariable::Value>>::Read(v.value.emplace<I>(), d, c), true)) || ...);
}

void Value<GraphVariable>::Read(GraphVariable& v, const Json& d, ReadContext& c) {
  for (const auto& [key, value] : d.Pairs()) {
    ReadContext::Step step(c, key);
    if (key == "name") v.name = value.ToString();
    else if (!ReadKind(v, key, value, c, std::make_index_sequence<std::size(VariableKinds)>()))
      c.Fail("a graph variable has a name and one value called bool, int, float, string, vector, color, object or objects");
  }
}

void Value<GraphVariable>::Write(const GraphVariable& v, Json& d) {
  d.Set("name", v.name);
  Json& value = d.Set(VariableKinds[v.value.index()], {});
  std::visit([&](const auto& content) { Value<std::decay_t<decltype(content)>>::Write(content, value); }, v.value);
}

void Value<GraphVariable>::Copy(GraphVariable& to, const GraphVariable& from, const CopyMap& m) {
  // The assignment gives both variants the same alternative, which std::get below relies on; the
  // visit then copies the content again with the map.
  to = from;
  std::visit(
      [&](const auto& content) {
        using T = std::decay_t<decltype(content)>;
        Value<T>::Copy(std::get<T>(to.value), content, m);
      },
      from.value);
}

}  // namespace detail

// --- events and states -----------------------------------------------------------------------------------------------

void Graph::SendEvent(std::string_view event) {
  if (!m_Running) {
    if (IsActiveAndEnabled()) m_EarlyEvents.emplace_back(event);
    return;
  }
  if (m_Next || !m_State) return;   // the state is being left already
  for (const auto* list : {&m_State->transitions, &transitions})
    for (const GraphTransition& transition : *list)
      if (transition.event == event) return GoTo(transition.to);
}

void Graph::GoTo(std::string_view state) {
  GraphState* found = FindState(state);
  if (!found) return;
  m_Next = found;
  if (m_Running && !m_Busy) Settle();
}

const std::string& Graph::ActiveStateName() const {
  static const std::string none;
  const GraphState* state = m_Running ? m_State : m_Next;
  return state ? state->name : none;
}

void Graph::SetStartState(std::string_view state) {
  if (GraphState* found = FindState(state)) startState = found->name;
}

// m_State and m_Next keep the pointer returned here, so states must not grow or be reordered while
// they are set.
GraphState* Graph::FindState(std::string_view name) {
  for (GraphState& state : states)
    if (state.name == name) return &state;
  Log::Error("The graph of \"" + Object().name + "\" has no state \"" + std::string(name) + "\"");
  return nullptr;
}

GraphVariable* Graph::FindVariable(std::string_view name) {
  for (GraphVariable& variable : variables)
    if (variable.name == name) return &variable;
  return nullptr;
}

// --- level data ------------------------------------------------------------------------------------------------------

void Graph::Check(ReadContext& context) const {
  auto need = [&](std::string_view name, const auto& list, const char* kind) {
    for (const auto& item : list)
      if (item.name == name) return;
    context.Fail("there is no " + std::string(kind) + " \"" + std::string(name) + "\"");
  };
  auto checkTransitions = [&](const std::vector<GraphTransition>& list) {
    for (const GraphTransition& transition : list) {
      ReadContext::Step step(context, "transition for " + transition.event);
      need(transition.to, states, "state");
    }
  };
  if (!startState.empty()) need(startState, states, "state");
  checkTransitions(transitions);
  for (const GraphState& state : states) {
    ReadContext::Step step(context, "state " + state.name);
    checkTransitions(state.transitions);
    for (const auto& action : state.actions) {
      if (!action) continue;
      // Writing the action out as data shows its references to variables without knowing its
      // class: {"variable": "Delay"} is an object with that single member. Only direct fields are
      // looked at.
      Json fields;
      action->Type().Write(action.get(), fields);
      for (const auto& [name, value] : fields.Pairs()) {
        const Json* variable = value.IsObject() && value.Size() == 1 ? value.Find("variable") : nullptr;
        if (!variable) continue;
        ReadContext::Step field(context, name);
        need(variable->ToString(), variables, "variable");
      }
    }
  }
}

// --- life ------------------------------------------------------------------------------------------------------------

void Graph::OnCreate() {
  // Enter, Run and Leave dereference each action without a test.
  for (GraphState& state : states) std::erase(state.actions, nullptr);
}

void Graph::OnEnable() {
  if (m_Ready) Begin();
}

void Graph::OnStart() {
  m_Ready = true;
  Begin();
}

void Graph::OnDisable() {
  // Keeps a GoTo in an OnExit from settling into a new state here; the target it notes is cleared
  // below.
  Busy busy(*this);
  Leave();
  m_Running = false;
  m_Next = nullptr;
  m_EarlyEvents.clear();
}

void Graph::Begin() {
  m_Running = true;
  if (!m_Next && !states.empty()) m_Next = startState.empty() ? &states.front() : FindState(startState);
  if (!m_Busy) Settle();
  // SendEvent gets a copy and the size is read anew each round, because an action may disable the
  // graph and so clear the list.
  for (std::size_t i = 0; i < m_EarlyEvents.size(); ++i) SendEvent(std::string(m_EarlyEvents[i]));
  m_EarlyEvents.clear();
}

void Graph::OnUpdate() {
  // A state entered in this frame gets its first OnUpdate in a later one: entered in frame 10, a
  // WaitAction counts down from frame 11.
  if (m_State && !m_Done && m_EntryFrame != Clock::FrameCount()) {
    Busy busy(*this);
    Run(&GraphAction::OnUpdate);
  }
  if (m_Next) Settle();
}

void Graph::Settle() {
  Busy busy(*this);
  for (int i = 0; m_Next; ++i) {
    if (i == MostStatesAtOnce) {
      Log::Error("The graph of \"" + Object().name + "\" runs in a circle at \"" + m_Next->name + "\"");
      return;   // it goes on in the next frame
    }
    Leave();
    // m_Next is read only after Leave, since an OnExit may have changed it or, by disabling the
    // graph, cleared it. It is emptied before Enter because SendEvent ignores events while a
    // target is noted.
    if (GraphState* next = std::exchange(m_Next, nullptr)) Enter(*next);
  }
}

void Graph::Enter(GraphState& state) {
  m_State = &state;
  m_EntryFrame = Clock::FrameCount();
  m_Done = false;
  for (auto& action : state.actions) {
    action->m_Graph = this;
    action->m_Finished = action->m_Entered = false;
  }
  Run(&GraphAction::OnEnter);
}

// Runs a hook of the unfinished actions, until one of them has the state left.
void Graph::Run(void (GraphAction::*hook)()) {
  GraphState* state = m_State;
  // Actions that finished in earlier frames count too. Without any actions this stays true, so
  // such a state sends FINISHED as soon as it is entered.
  bool finished = true;
  for (auto& action : state->actions) {
    if (!action->m_Finished) {
      // Set before the hook, so that Leave calls OnExit for an action that was begun, but not for
      // those behind the one that ended the state.
      action->m_Entered = true;
      Guarded(action->Type().name, *this, [&] { ((*action).*hook)(); });
      if (m_Next || m_State != state) return;
    }
    finished = finished && action->m_Finished;
  }
  if (!finished) return;
  m_Done = true;
  SendEvent(Finished);
}

void Graph::Leave() {
  if (!m_State) return;
  // Clearing the mark first gives one OnExit per entry, even when an OnExit disables the graph and
  // so calls Leave again.
  for (auto& action : m_State->actions)
    if (std::exchange(action->m_Entered, false))
      Guarded(action->Type().name, *this, [&] { action->OnExit(); });
  m_State = nullptr;
}

}  // namespace platform
