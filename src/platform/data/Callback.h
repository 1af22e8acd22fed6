#pragma once
// What level data wires to buttons, pages and areas: operations that are called on other objects.

#include <string>
#include <vector>

#include "platform/data/Fields.h"

namespace platform {

struct Callback {
  Ref<SceneObject> target;
  std::string operation;       // of its components, or "SetActive" of the object itself
  Argument argument;
  RECORD(Callback);
};

struct CallbackList {
  std::vector<Callback> calls;
  RECORD(CallbackList);

  void Invoke() const;
};

}  // namespace platform
