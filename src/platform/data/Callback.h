#pragma once
// What level data wires to buttons, pages and graphs: operations that are called on other objects. See Scene.h.

#include <string>
#include <vector>

#include "platform/data/Fields.h"

namespace platform {

struct Callback {
  Ref<Entity> target;          // an object, or one component of it
  std::string operation;       // of its components, or "SetActive" of the object itself
  std::vector<Argument> argument;
  RECORD(Callback);

  void Check(ReadContext& context) const;
};

struct CallbackList {
  std::vector<Callback> calls;
  RECORD(CallbackList);

  void Invoke() const;
};

}  // namespace platform
