#include "platform/system/Memory.h"

#include "platform/scene/LiveList.h"

#ifdef __linux__
#include <malloc.h>
#endif

namespace platform::Memory {

static LiveList<std::function<void()>> s_OnLow;

void ReleaseUnused() {
#ifdef __GLIBC__
  // What is large goes back by itself when it is freed. The rest is worth a pause of some milliseconds only when it is
  // much.
  constexpr std::size_t Much = 64u << 20;
  if (mallinfo2().fordblks > Much) malloc_trim(0);
#endif
}

void OnLow(std::function<void()> listener) { s_OnLow.Add(std::move(listener)); }
void RaiseLow() {
  s_OnLow.ForEach([](const auto& listener) { listener(); });
}
void Reset() { s_OnLow.Clear(); }

}  // namespace platform::Memory
