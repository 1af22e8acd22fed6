#include "platform/data/Callback.h"

#include "platform/scene/SceneObject.h"
#include "platform/system/Log.h"

namespace platform {

FIELDS(Callback, target, operation, argument);
FIELDS(CallbackList, calls);

void CallbackList::Invoke() const {
  for (const Callback& call : std::vector(calls)) {   // a call may end whoever holds this list
    if (!call.target) continue;
    if (call.operation == "SetActive") {
      const bool* active = std::get_if<bool>(&call.argument);
      call.target->SetActive(active && *active);
    } else if (call.target->Call(call.operation, call.argument) == 0) {
      Log::Error("\"" + call.target->name + "\" has no operation \"" + call.operation + "\"");
    }
  }
}

}  // namespace platform
