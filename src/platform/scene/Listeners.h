#pragma once
// Functions that want to hear of something. They may come and go while they are called; one that has gone is not called.
//
//   const int id = OnLanded.Add([&] { ++landings; });
//   OnLanded.Remove(id);

#include <functional>

#include "platform/scene/LiveList.h"

namespace platform {

template <class... Args>
class Listeners {
 public:
  using Listener = std::function<void(Args...)>;

  int Add(Listener listener) {   // the id to remove it with
    m_List.Add({++m_LastId, std::move(listener)});
    return m_LastId;
  }
  void Remove(int id) { m_List.Remove(id); }
  void Raise(Args... args) {
    m_List.ForEach([&](const Entry& entry) { entry.call(args...); });
  }

 private:
  struct Entry {
    int id;
    Listener call;
    bool operator==(int other) const { return id == other; }
  };
  LiveList<Entry> m_List;
  int m_LastId = 0;
};

}  // namespace platform
