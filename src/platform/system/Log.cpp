#include "platform/system/Log.h"

#include <cstdio>
#include <mutex>

#include "platform/scene/LiveList.h"

namespace platform::Log {

namespace {
struct Entry {
  int id = 0;
  Listener listener;
  bool operator==(int other) const { return id == other; }
};
struct State {
  std::recursive_mutex mutex;  // other threads may log; a listener may log too
  LiveList<Entry> listeners;
  int lastId = 0;
  bool showsInfo = false, quiet = false;
};
State& GetState() {
  static State& state = *new State;  // never destroyed: objects that end with the program still log
  return state;
}

void Write(Level level, std::string_view text) {
  State& state = GetState();
  std::lock_guard lock(state.mutex);
  if (!state.quiet && (level != Level::Info || state.showsInfo)) {
    std::fwrite(text.data(), 1, text.size(), stderr);
    std::fputc('\n', stderr);
  }
  state.listeners.ForEach([&](const Entry& entry) { entry.listener(level, text); });
}
}  // namespace

void Info(std::string_view text) { Write(Level::Info, text); }
void Warning(std::string_view text) { Write(Level::Warning, text); }
void Error(std::string_view text) { Write(Level::Error, text); }

int AddListener(Listener listener) {
  State& state = GetState();
  std::lock_guard lock(state.mutex);
  state.listeners.Add({++state.lastId, std::move(listener)});
  return state.lastId;
}

void RemoveListener(int id) {
  State& state = GetState();
  std::lock_guard lock(state.mutex);
  state.listeners.Remove(id);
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
