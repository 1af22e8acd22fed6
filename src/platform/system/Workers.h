#pragma once
// Threads that share the work of a moment with the one that asks.

#include <functional>

namespace platform::Workers {

// Calls `part` for 0 .. count - 1, each once, on all cores and in any order; returns when all are done.
void Share(int count, const std::function<void(int)>& part);

}  // namespace platform::Workers
