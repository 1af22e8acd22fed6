#pragma once

// Somebody who may be missing, and what that means.

#include "core/Game.h"

namespace Talvo {

// There is nothing to do without them: the running call ends here, and that is logged.
template <class T>
T& Needed(T* somebody) { return *Ref<T>(somebody); }

// Level data may leave them out: then there is nothing to switch.
inline void SetActive(SceneObject* object, bool active) {
  if (object) object->SetActive(active);
}
inline void SetActive(const Component* part, bool active) {
  if (part) part->Object().SetActive(active);
}

}  // namespace Talvo
