#pragma once
// Copies of an effect that are used in turn: the oldest one is always the next.

#include <vector>

#include "core/Game.h"

namespace Talvo {

template <class T>
class ComponentsPool {
 public:
  // Without a parent the copies outlive every scene.
  void InitializePool(const T& original, int count, SceneObject* parent, bool startActivated) {
    m_Elements.clear();
    for (int i = 0; i < count; ++i) {
      m_Elements.push_back(&World::Instantiate(original, parent));
      m_Elements.back()->Object().SetActive(startActivated);
      if (!parent) World::KeepAcrossLoads(m_Elements.back()->Object());
    }
  }

  T* GetElement() {
    if (m_Elements.empty()) return nullptr;
    m_LastElement = (m_LastElement + 1) % m_Elements.size();
    return m_Elements[m_LastElement];
  }

 private:
  std::vector<Ref<T>> m_Elements;
  std::size_t m_LastElement = 0;
};

}  // namespace Talvo
