#pragma once
// Lists of objects, known by identity, and of texts, known by value.

#include <algorithm>
#include <typeinfo>

namespace Talvo::PerformanceUtils {

template <class List, class T>
int GetListIndex(const List& list, const T& element) {   // of the first one; -1: it is not there
  auto found = std::find(list.begin(), list.end(), element);
  return found == list.end() ? -1 : static_cast<int>(found - list.begin());
}

template <class List, class T>
bool Exists(const List& list, const T& element) { return GetListIndex(list, element) >= 0; }

// Whether the list of handles has one of exactly the same class.
template <class List, class T>
bool ExistsByType(const List& list, const T& element) {
  return std::ranges::any_of(list, [&](const auto& e) { return e && typeid(*e) == typeid(element); });
}

template <class List, class T>
bool RemoveElement(List& list, const T& element) {       // the first one; the others keep their order
  auto found = std::find(list.begin(), list.end(), element);
  if (found == list.end()) return false;
  list.erase(found);
  return true;
}

}  // namespace Talvo::PerformanceUtils
