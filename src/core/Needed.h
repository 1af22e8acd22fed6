#pragma once

#include "core/Game.h"

namespace Talvo {

// Somebody without whom there is nothing to do: the running call ends here, and that is logged.
template <class T>
T& Needed(T* somebody) { return *Ref<T>(somebody); }

}  // namespace Talvo
