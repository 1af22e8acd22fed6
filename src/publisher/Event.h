#pragma once
// News that any number of handlers listen to. Handlers may come and go on any thread, also while it is raised: who raises
// it calls those that were there when it began, in the order in which they came.
//
//   inline Event<void(const VornLoginRet&)> LoginRetEvent;
//   LoginRetEvent.Add<&Session::OnLogin>(*this);      Remove it again unless `this` is a component: one that has
//   LoginRetEvent.Add<&OnLogin>();                    ended is passed over

#include <algorithm>
#include <memory>
#include <mutex>
#include <type_traits>
#include <vector>

#include "platform/Ref.h"

namespace Talvo {

template <class Signature>
class Event;

template <class R, class... Args>
class Event<R(Args...)> {
 public:
  template <auto Method, class T>
  void Add(T& target) { Change(true, Handler(&target, &CallMethod<Method, T>)); }
  template <auto Method, class T>
  void Remove(T& target) { Change(false, Handler(&target, &CallMethod<Method, T>)); }
  template <auto Function>
  void Add() { Change(true, Handler(&CallFunction<Function>)); }
  template <auto Function>
  void Remove() { Change(false, Handler(&CallFunction<Function>)); }

  bool Empty() const { return !Handlers(); }

  // The last handler's answer. An exception of a handler ends it and reaches the caller.
  R Raise(Args... args) const {
    const auto handlers = Handlers();
    if constexpr (std::is_void_v<R>) {
      if (handlers) for (const Handler& h : *handlers) if (h.Lives()) h.call(h.target, args...);
    } else {
      R answer{};
      if (handlers) for (const Handler& h : *handlers) if (h.Lives()) answer = h.call(h.target, args...);
      return answer;
    }
  }

 private:
  struct Handler {
    explicit Handler(R (*c)(void*, Args...)) : call(c) {}
    template <class T>
    Handler(T* t, R (*c)(void*, Args...)) : target(t), call(c) {
      if constexpr (std::is_base_of_v<platform::Entity, T>) component = t, isComponent = true;
    }
    bool Lives() const { return !isComponent || component; }
    bool operator==(const Handler& o) const { return target == o.target && call == o.call; }

    void* target = nullptr;
    R (*call)(void* target, Args...);
    platform::Ref<platform::Entity> component;
    bool isComponent = false;
  };
  using List = std::vector<Handler>;

  template <auto Method, class T>
  static R CallMethod(void* target, Args... args) { return (static_cast<T*>(target)->*Method)(args...); }
  template <auto Function>
  static R CallFunction(void*, Args... args) { return Function(args...); }

  std::shared_ptr<const List> Handlers() const {
    std::lock_guard lock(m_Lock);
    return m_Handlers;
  }
  void Change(bool adds, const Handler& handler) {
    std::lock_guard lock(m_Lock);
    List changed;
    if (m_Handlers) changed = *m_Handlers;
    std::erase_if(changed, [](const Handler& h) { return !h.Lives(); });
    if (adds) changed.push_back(handler);
    else if (auto old = std::find(changed.begin(), changed.end(), handler); old != changed.end()) changed.erase(old);
    m_Handlers = changed.empty() ? nullptr : std::make_shared<const List>(std::move(changed));
  }

  mutable std::mutex m_Lock;   // held for the change of the list alone, never while handlers run
  std::shared_ptr<const List> m_Handlers;
};

}  // namespace Talvo
