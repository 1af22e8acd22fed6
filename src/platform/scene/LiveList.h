#pragma once
// A list of listeners that may change while it is walked: an entry added during a pass is reached in that same pass,
// and a removal never makes another entry be skipped. One that leaves and comes back in a pass keeps its place, so that
// it is not called again and again.

#include <concepts>
#include <cstddef>
#include <vector>

namespace platform {

template <class T>
class LiveList {
 public:
  void Add(T item) {
    if constexpr (std::equality_comparable<T>)
      for (Entry& e : m_Items)
        if (!e.live && e.value == item) return void(e.live = true);
    m_Items.push_back({std::move(item), true});
  }

  // Removes the first entry that equals `item`; false when there is none.
  template <class U>
  bool Remove(const U& item) {
    for (std::size_t i = 0; i < m_Items.size(); ++i) {
      if (!m_Items[i].live || !(m_Items[i].value == item)) continue;
      if (m_Walks > 0) {
        m_Items[i].live = false;
        m_HasGaps = true;
      } else {
        m_Items.erase(m_Items.begin() + static_cast<std::ptrdiff_t>(i));
      }
      return true;
    }
    return false;
  }

  template <class U>
  bool Contains(const U& item) const {
    for (const Entry& e : m_Items)
      if (e.live && e.value == item) return true;
    return false;
  }

  void Clear() {
    if (m_Walks == 0) return m_Items.clear();
    for (Entry& e : m_Items) e.live = false;
    m_HasGaps = true;
  }

  bool Empty() const { return Size() == 0; }
  std::size_t Size() const {
    std::size_t n = 0;
    for (const Entry& e : m_Items) n += e.live;
    return n;
  }

  // Calls f(entry) for each entry in order. `f` gets a copy, so the entry may remove itself.
  template <class F>
  void ForEach(F&& f) {
    Walk walk(*this);
    for (std::size_t i = 0; i < m_Items.size(); ++i) {
      if (!m_Items[i].live) continue;
      T value = m_Items[i].value;
      f(value);
    }
  }

 private:
  struct Entry {
    T value;
    bool live;
  };
  struct Walk {  // closes the gaps when the outermost pass ends, also by an exception
    LiveList& list;
    explicit Walk(LiveList& l) : list(l) { ++list.m_Walks; }
    ~Walk() {
      if (--list.m_Walks == 0 && list.m_HasGaps) {
        std::erase_if(list.m_Items, [](const Entry& e) { return !e.live; });
        list.m_HasGaps = false;
      }
    }
  };

  std::vector<Entry> m_Items;
  int m_Walks = 0;
  bool m_HasGaps = false;
};

}  // namespace platform
