/*
 * Writes each line to the standard error stream and then hands it to the listeners, on the thread
 * that logs. The list of listeners is never changed in place: adding or removing puts a new list
 * in the shared state, while a writer goes on with the one it took under the lock. Removal
 * therefore has to wait for calls that are still under way.
 */
#include "platform/system/Log.h"

#include <algorithm>
#include <atomic>
#include <cstdio>
#include <memory>
#include <mutex>
#include <thread>
#include <vector>

namespace platform::Log {

namespace {
struct Entry {
  Entry(int i, Listener l) : id(i), listener(std::move(l)) {}
  int id;
  Listener listener;
  std::atomic<bool> isRemoved = false;
  std::atomic<int> calls = 0;   // under way, on all threads
};
using List = std::vector<std::shared_ptr<Entry>>;

struct State {
  std::mutex mutex;   // never held while listeners run: one may wait for a thread that logs
  std::shared_ptr<const List> listeners = std::make_shared<List>();
  int lastId = 0;
  bool showsInfo = false, quiet = false;
};
State& GetState() {
  static State& state = *new State;  // never destroyed: objects that end with the program still log
  return state;
}

// The calls of listeners in which this thread is.
struct Call {
  static inline thread_local const Call* s_Innermost = nullptr;
  explicit Call(Entry& e) : entry(e) { ++entry.calls, s_Innermost = this; }
  ~Call() { --entry.calls, s_Innermost = outer; }
  static int Count(const Entry& entry) {
    int count = 0;
    for (const Call* call = s_Innermost; call; call = call->outer) count += &call->entry == &entry;
    return count;
  }
  Entry& entry;
  // Initialized before the constructor's body makes this call the innermost, so it holds the call
  // around this one, or null.
  const Call* outer = s_Innermost;
};

void Write(Level level, std::string_view text) {
  State& state = GetState();
  std::unique_lock lock(state.mutex);
  if (!state.quiet && (level != Level::Info || state.showsInfo)) {
    std::fwrite(text.data(), 1, text.size(), stderr);
    std::fputc('\n', stderr);
  }
  const std::shared_ptr<const List> listeners = state.listeners;
  lock.unlock();
  for (const std::shared_ptr<Entry>& entry : *listeners) {
    // The call is counted before the flag is read, while RemoveListener sets the flag before it
    // reads the count. So either this thread sees the removal, or the remover sees the call and
    // waits.
    Call call(*entry);
    if (!entry->isRemoved) entry->listener(level, text);
  }
}
}  // namespace

void Info(std::string_view text) { Write(Level::Info, text); }
void Warning(std::string_view text) { Write(Level::Warning, text); }
void Error(std::string_view text) { Write(Level::Error, text); }

int AddListener(Listener listener) {
  State& state = GetState();
  std::lock_guard lock(state.mutex);
  List changed = *state.listeners;
  changed.push_back(std::make_shared<Entry>(++state.lastId, std::move(listener)));
  state.listeners = std::make_shared<List>(std::move(changed));
  return state.lastId;
}

void RemoveListener(int id) {
  State& state = GetState();
  std::unique_lock lock(state.mutex);
  List changed = *state.listeners;
  const auto found = std::ranges::find(changed, id, &Entry::id);
  // An unknown id, or one removed before, changes nothing.
  if (found == changed.end()) return;
  const std::shared_ptr<Entry> removed = *found;
  changed.erase(found);
  state.listeners = std::make_shared<List>(std::move(changed));
  lock.unlock();
  // Waits until other threads have left the listener. This thread's own calls don't count, so a
  // listener can remove itself: one call under way, one of them its own, no wait.
  removed->isRemoved = true;
  while (removed->calls > Call::Count(*removed)) std::this_thread::yield();   // what it writes into may end now
}

void ShowInfo(bool shows) {
  State& state = GetState();
  std::lock_guard lock(state.mutex);
  state.showsInfo = shows;
}

void SetQuiet(bool quiet) {
  State& state = GetState();
  std::lock_guard lock(state.mutex);
  state.quiet = quiet;
}

}  // namespace platform::Log
