/*
 * Fetches trace ids and remote settings from the native library and passes on its notices of
 * refreshed settings. Texts come back through Filled, which makes a value, or none, of a buffer
 * the library has written. Reading a setting first tries to register the refresh callback and goes
 * on if that fails, whereas adding a handler to the event lets the failure through.
 */
#include "publisher/services/Drevik.h"

#include <array>
#include <atomic>
#include <cstring>

#include "platform/system/Log.h"

namespace Talvo {

// A text that the library writes into memory of the caller, perhaps without an end.
template <std::int32_t Size, class Ask>
static Text Filled(Ask&& ask) {
  // Zeroed first, so an untouched buffer counts as no text. If all 128 bytes are written with no
  // terminator, strnlen stops at 128 and does not read past the end.
  std::array<char, Size> buffer{};
  if (!ask(buffer.data(), Size) || buffer[0] == 0) return {};
  return std::string(buffer.data(), strnlen(buffer.data(), buffer.size()));
}

std::int32_t DrevikCore::Initialize() {
  if (hasInit) return 0;
  const auto result = DrevikLibrary.Call<std::int32_t>("drevikcore_init", static_cast<const char*>(nullptr), std::int32_t{0});
  // Set only after the call returns, so an exception leaves the next call free to try again. A
  // nonzero result is reported once; later calls return 0.
  hasInit = true;
  return result;
}
void DrevikCore::OnApplicationQuit() {
  Log::Info("DrevikCore OnApplicationQuit");
  DrevikLibrary.Call("drevikcore_releaseInstance");
}

Text OneTraceService::GetTraceId() {
  return Filled<128>([](char* to, std::int32_t size) { return DrevikLibrary.Call<bool>("drevikcore_onetrace_GetTraceId", to, size); });
}
Text OneTraceService::CreateContext(const Text& parentContext, const Text& privateType) {
  return Filled<128>([&](char* to, std::int32_t size) {
    return DrevikLibrary.Call<bool>("drevikcore_onetrace_CreateContext", parentContext, privateType, to, size);
  });
}
std::string RemoteConfig::GetString(const Text& key, const Text& value) {
  TryToListen();
  return Filled<1280>([&](char* to, std::int32_t size) {
    return DrevikLibrary.Call<bool>("ovrik_remoteconfig_GetString", key, to, size, value);
  }).value_or("");
}

void RemoteConfig::Listen() {
  static std::atomic<bool> s_Listens = false;
  if (s_Listens) return;
  DrevikLibrary.Call("ovrik_remoteconfig_SetCallback", +[](const char* keys) {
    const std::string list = keys ? keys : "";
    Log::Info("OnConfigureRefreshed KeyList : " + list);
    try {
      RemoteConfigRefreshedEvent.Raise(list);
    } catch (const std::exception& e) {
      Log::Error(e.what());   // nothing may reach the library
    }
  });
  // Reached only if registering did not throw; otherwise the next read or added handler tries
  // again.
  s_Listens = true;
}
void RemoteConfig::TryToListen() {
  try {
    Listen();
  } catch (const std::exception&) {
  }
}

}  // namespace Talvo
