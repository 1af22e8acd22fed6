#pragma once
// Areas that somebody is inside, in order of entry, each of them once.

#include <algorithm>
#include <vector>

#include "core/Game.h"

namespace Talvo {

template <class T>
class AreaList {
 public:
  void Enter(T& area) {
    std::erase(m_Areas, nullptr);   // those that ended without an exit
    if (std::find(m_Areas.begin(), m_Areas.end(), &area) == m_Areas.end()) m_Areas.push_back(&area);
  }
  void Leave(T& area) { std::erase(m_Areas, &area); }
  void Clear() { m_Areas.clear(); }

  int Count() const {
    return static_cast<int>(std::count_if(m_Areas.begin(), m_Areas.end(), [](const Ref<T>& area) { return area; }));
  }
  T* First() const {
    return First([](const T&) { return true; });
  }
  template <class F>
  T* First(F&& fits) const {
    for (T* area : m_Areas)
      if (area && fits(*area)) return area;
    return nullptr;
  }
  T* FirstActive() const {
    return First([](const T& area) { return area.IsActive(); });
  }
  T* Last() const {
    for (auto area = m_Areas.rbegin(); area != m_Areas.rend(); ++area)
      if (*area) return *area;
    return nullptr;
  }

  // Makes each area see `visitor` go, the newest first.
  void LeaveAll(SceneObject& visitor) {
    std::vector<Ref<T>> areas = std::move(m_Areas);
    m_Areas.clear();
    for (auto area = areas.rbegin(); area != areas.rend(); ++area)
      if (*area) (*area)->DoExitTrigger(visitor);
  }

 private:
  std::vector<Ref<T>> m_Areas;
};

}  // namespace Talvo
