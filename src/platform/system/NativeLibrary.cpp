/*
 * Finds library functions by name for NativeLibrary::Call. All libraries share one table under one
 * mutex, with an entry for each name that holds the opened library and the functions provided in
 * its place. Provided functions are consulted only when the library could not be opened.
 */
#include "platform/system/NativeLibrary.h"

#include <dlfcn.h>

#include <filesystem>
#include <map>
#include <mutex>
#include <stdexcept>

namespace platform {
namespace {

struct Stand {
  void (*function)();
  // Points to what typeid gave, which lives as long as the program.
  const std::type_info* signature;
};
struct Known {
  bool isSought = false;
  void* handle = nullptr;
  std::map<std::string, Stand> stands;
};
struct State {
  std::mutex mutex;
  std::map<std::string, Known> libraries;
};
State& GetState() {
  static State& state = *new State;   // libraries may call until the very end
  return state;
}

// Beside the program, or where the system keeps its libraries.
void* Open(const std::string& name) {
  std::error_code ignored;
  const std::string file = "lib" + name + ".so";
  const auto folder = std::filesystem::read_symlink("/proc/self/exe", ignored).parent_path();
  if (void* handle = dlopen((folder / file).c_str(), RTLD_NOW)) return handle;
  return dlopen(file.c_str(), RTLD_NOW);
}

}  // namespace

NativeLibrary::Function NativeLibrary::Find(const char* function, const std::type_info& signature) const {
  State& state = GetState();
  std::lock_guard lock(state.mutex);
  Known& known = state.libraries[m_Name];
  // The library is sought once, at the first Find. A failure is remembered too, so later calls
  // don't search the disk again.
  if (!std::exchange(known.isSought, true)) known.handle = Open(m_Name);
  if (known.handle) {
    if (void* found = dlsym(known.handle, function)) return reinterpret_cast<Function>(found);
  } else if (auto stand = known.stands.find(function); stand != known.stands.end()) {
    // Compares the types after conversion: for Call<bool> with a text, the function provided must
    // return int32_t and take a const char*. Calling it through another type would be undefined.
    if (*stand->second.signature != signature) throw std::logic_error(std::string(function) + " is called with other arguments than it has");
    return stand->second.function;
  } else if (known.stands.empty()) {
    // With neither library nor substitutes the library itself is reported as missing; otherwise
    // only the function is.
    throw std::runtime_error(std::string("Unable to load the library '") + m_Name + "' for '" + function + "'");
  }
  throw std::runtime_error(std::string("Unable to find method for p/invoke: '") + function + "'");
}

void NativeLibrary::Provide(const char* function, Function stand, const std::type_info& signature) const {
  State& state = GetState();
  std::lock_guard lock(state.mutex);
  state.libraries[m_Name].stands[function] = {stand, &signature};
}

void NativeLibrary::Withdraw() const {
  State& state = GetState();
  std::lock_guard lock(state.mutex);
  // Only the substitutes go; an opened library stays open and the search is not repeated.
  state.libraries[m_Name].stands.clear();
}

}  // namespace platform
