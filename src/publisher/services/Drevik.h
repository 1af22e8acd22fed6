#pragma once
// The publisher's cloud core: its log on the disk, traces of requests, and settings that can be changed from afar. Each
// operation is a function of its library; a missing library is an exception at the call.

#include "platform/data/Enum.h"
#include "publisher/Event.h"
#include "publisher/sdk/JsonSerializable.h"

namespace Talvo {

inline constexpr NativeLibrary DrevikLibrary{"drevikcore"};

ENUM_TABLE(CoreLogPriority, Debug = 0, Info = 1, Warning = 2, Event = 3, Error = 4, None = 5);
ENUM_TABLE(CoreLogMode, SyncNoCompressNoEncryt = 0, AsyncCompressNoEncryt = 1, AsyncCompressEncryt = 2);
ENUM_TABLE(CoreLogExceedOp, FileDelete = 0, NoAppend = 1);

namespace DrevikCore {
inline bool hasInit = false;
std::int32_t Initialize();   // does nothing once it has been called
inline void SetLogLevel(std::int32_t level) { DrevikLibrary.Call("DrevikCore_SetOvrikLogLevel", level); }
inline void SetLogMode(std::int32_t mode) { DrevikLibrary.Call("DrevikCore_SetOvrikLogMode", mode); }
inline bool SetRemoteConfigUrl(const Text& url) { return DrevikLibrary.Call<bool>("drevikcore_configure_seturl", url); }
inline bool ClearRemoteConfigCache() { return DrevikLibrary.Call<bool>("drevikcore_configure_clear"); }
inline void SetUserInfo(const Text& channelid, const Text& openid) { DrevikLibrary.Call("drevikcore_setUserInfo", channelid, openid); }
void OnApplicationQuit();
}  // namespace DrevikCore

namespace DrevikGameLog {
inline void Init() { DrevikLibrary.Call("drevik_log_init"); }
inline void SetLogLevel(CoreLogPriority level) { DrevikLibrary.Call("drevik_log_set_loglevel", level); }
inline CoreLogPriority GetLogLevel() { return DrevikLibrary.Call<CoreLogPriority>("drevik_log_get_loglevel"); }
inline void SetOption(const Text& key, std::int32_t value) { DrevikLibrary.Call("drevik_log_set_option_int", key, value); }
inline void SetOption(const Text& key, const Text& value) { DrevikLibrary.Call("drevik_log_set_option_str", key, value); }
inline void Log(CoreLogPriority pri, const Text& log, const Text& file, std::int32_t line, const Text& function, const Text& tag) {
  DrevikLibrary.Call("drevik_log_logx", pri, log, file, line, function, tag);
}
inline void RemoveLogFile(std::int32_t hoursAgo, std::int32_t logFileNumLimit) {
  DrevikLibrary.Call("drevik_log_remove_logfile", hoursAgo, logFileNumLimit);
}
}  // namespace DrevikGameLog

namespace DrevikSDKLog {   // of one of the publisher's modules, by its name, or of all
inline void SetLogLevel(const Text& sdkName, CoreLogPriority level) { DrevikLibrary.Call("DrevikSDKLog_setLogLevel", sdkName, level); }
inline void SetAllLogLevel(CoreLogPriority level) { DrevikLibrary.Call("DrevikSDKLog_setAllLogLevel", level); }
}  // namespace DrevikSDKLog

namespace OneTraceService {
Text GetTraceId();
Text CreateContext(const Text& parentContext, const Text& privateType);
inline void SpanStart(const Text& context, const Text& name, const Text& caller, const Text& callee) {
  DrevikLibrary.Call("drevikcore_onetrace_SpanStart", context, name, caller, callee);
}
inline void SpanFlush(const Text& context, const Text& key, const Text& value) {
  DrevikLibrary.Call("drevikcore_onetrace_SpanFlush", context, key, value);
}
inline void SpanFinish(const Text& context, const Text& errCode, const Text& errMsg) {
  DrevikLibrary.Call("drevikcore_onetrace_SpanFinish", context, errCode, errMsg);
}
}  // namespace OneTraceService

namespace RemoteConfig {

void Listen();               // from here on the library tells of refreshes. All that follows sees to it
struct RefreshedEvent : Event<void(const std::string& keys)> {
  template <auto... Handler, class... Target>
  void Add(Target&... target) {
    Listen();
    Event::Add<Handler...>(target...);
  }
};
inline RefreshedEvent RemoteConfigRefreshedEvent;   // on a thread of the library's own

template <class T>
T Get(const char* function, const Text& key, T value);
inline std::int32_t GetInt(const Text& key, std::int32_t value) { return Get("ovrik_remoteconfig_GetInt", key, value); }
inline std::int64_t GetLong(const Text& key, std::int64_t value) { return Get("ovrik_remoteconfig_GetLong", key, value); }
inline bool GetBool(const Text& key, bool value) { return Get("ovrik_remoteconfig_GetBool", key, value); }
inline double GetDouble(const Text& key, double value) { return Get("ovrik_remoteconfig_GetDouble", key, value); }
std::string GetString(const Text& key, const Text& value);   // "" when there is none, whatever `value` is

void TryToListen();          // a library that cannot tell may still answer
template <class T>
T Get(const char* function, const Text& key, T value) {
  TryToListen();
  return DrevikLibrary.Call<T>(function, key, value);
}
}  // namespace RemoteConfig

}  // namespace Talvo
