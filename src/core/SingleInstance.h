#pragma once

#include "core/Game.h"

namespace Talvo {

// For managers that exist once: the first one stays for good, a later one ends itself and leaves its object.
template <class T>
class SingleInstance {
 public:
  static T* Instance() { return s_Instance; }

 protected:
  bool BecomeInstance() {   // call it in OnCreate; false for a later one
    T& self = static_cast<T&>(*this);
    if (s_Instance) {
      World::Destroy(static_cast<Component&>(self));
      return false;
    }
    s_Instance = &self;
    World::KeepAcrossLoads(self.Object());
    return true;
  }

 private:
  static inline Ref<T> s_Instance;
};

}  // namespace Talvo
