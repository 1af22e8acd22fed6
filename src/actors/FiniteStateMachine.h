#pragma once
// The context machine of an actor. A context is the way in which the actor behaves in one situation (on the ground, in
// the air, gliding...): it is stepped while it is current, and tests right after its step whether another takes over.

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "core/Game.h"
#include "platform/scene/Listeners.h"

namespace Talvo {

template <class T, class U>
class FiniteStateMachine;

// A context of the actor T. Entry values, where it takes any, are a struct held in its static `Parameters`: whoever
// passes some resets it, fills it, and goes there without default parameters.
template <class T, class U>
class FSMState {
 public:
  using Machine = FiniteStateMachine<T, U>;

  FSMState(Machine& machine, T& owner) : StateMachine(machine), Owner(owner) {}
  virtual ~FSMState() = default;

  virtual U GetStateId() const = 0;
  virtual void ResetParameters() {}                        // entered with the defaults: before Begin
  virtual void Begin() {}                                  // the one left is the previous one
  virtual void Update() {}
  virtual void TestTransitions() {}                        // asks for one transition at most
  virtual void End(U nextStateID) { (void)nextStateID; }   // this context is still current
  virtual void Reset() {}                                  // the game begins anew

  // The sub-state, for contexts that have one; it keeps its value after the context was left.
  virtual const EnumTable* CustomStates() const { return nullptr; }
  virtual int GetCurrentCustomState() const { return 0; }
  std::string GetCurrentCustomStateName() const;           // "none" without sub-states
  std::string GetDebugText() const;

 protected:
  Machine& StateMachine;
  T& Owner;
};

// U is the actor's enum of context ids.
template <class T, class U>
class FiniteStateMachine {
 public:
  using State = FSMState<T, U>;

  explicit FiniteStateMachine(T& owner) : m_Owner(owner) {}

  // Contexts are created once; the first one added is the initial one.
  template <class Context>
  Context& Add();

  void Start();                                    // enters the initial context with its default parameters
  void Update(bool testsTransitions = true);       // the step, then the transition test of who is current after it
  // Takes effect at once, also to the context that is current. False for an id without a context: nothing changes.
  bool GoTo(U stateId, bool useDefaultParameters);
  void Reset();                                    // every context's Reset; none is entered or left

  State* CurrentState() const { return m_Current; }
  State* PreviousState() const { return m_Previous; }
  State* Find(U stateId) const;
  bool IsIn(U stateId) const { return m_Current && m_Current->GetStateId() == stateId; }
  bool CameFrom(U stateId) const { return m_Previous && m_Previous->GetStateId() == stateId; }

  Listeners<U, U> StateChanged;                    // hear the previous id and the current one

 private:
  struct Row {
    U id;
    std::unique_ptr<State> state;
  };
  T& m_Owner;
  std::vector<Row> m_States;                       // in order of registration
  State* m_Current = nullptr;
  State* m_Previous = nullptr;
  std::optional<U> m_Missing;                      // last asked for in vain
};

// ---------------------------------------------------------------------------------------------------------------

template <class T, class U>
std::string FSMState<T, U>::GetCurrentCustomStateName() const {
  const EnumTable* states = CustomStates();
  if (!states) return "none";
  const std::string& name = states->NameOf(GetCurrentCustomState());
  return name.empty() ? std::to_string(GetCurrentCustomState()) : name;
}

template <class T, class U>
std::string FSMState<T, U>::GetDebugText() const {
  const EnumTable* states = CustomStates();
  return NameOf(GetStateId()) + (states ? "\n\t" + states->NameOf(GetCurrentCustomState()) : "");
}

template <class T, class U>
template <class Context>
Context& FiniteStateMachine<T, U>::Add() {
  auto made = std::make_unique<Context>(*this, m_Owner);
  Context& context = *made;
  U id = context.GetStateId();
  for (Row& row : m_States) {
    if (row.id != id) continue;
    if (m_Current == row.state.get()) m_Current = &context;
    row.state = std::move(made);
    return context;
  }
  m_States.push_back({id, std::move(made)});
  if (!m_Current) m_Current = &context;
  return context;
}

template <class T, class U>
typename FiniteStateMachine<T, U>::State* FiniteStateMachine<T, U>::Find(U stateId) const {
  for (const Row& row : m_States)
    if (row.id == stateId) return row.state.get();
  return nullptr;
}

template <class T, class U>
void FiniteStateMachine<T, U>::Start() {
  m_Current->ResetParameters();
  m_Current->Begin();
}

template <class T, class U>
void FiniteStateMachine<T, U>::Update(bool testsTransitions) {
  m_Current->Update();
  if (testsTransitions) m_Current->TestTransitions();
}

template <class T, class U>
bool FiniteStateMachine<T, U>::GoTo(U stateId, bool useDefaultParameters) {
  State* next = Find(stateId);
  if (!next) {
    if (std::exchange(m_Missing, stateId) == stateId) return false;   // a transition asks again in each frame
    const std::string& name = NameOf(stateId);
    Log::Error("There is no context " + (name.empty() ? std::to_string(static_cast<int>(stateId)) : name));
    return false;
  }
  if (m_Current) m_Current->End(stateId);
  m_Previous = m_Current;
  m_Current = next;
  if (useDefaultParameters) m_Current->ResetParameters();
  m_Current->Begin();
  StateChanged.Raise(m_Previous->GetStateId(), m_Current->GetStateId());
  return true;
}

template <class T, class U>
void FiniteStateMachine<T, U>::Reset() {
  for (Row& row : m_States) row.state->Reset();
}

}  // namespace Talvo
