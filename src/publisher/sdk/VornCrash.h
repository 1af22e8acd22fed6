#pragma once
// Crash reports: the services that the library's settings name are started with it, and told what may help.

#include "publisher/Event.h"
#include "publisher/sdk/VornOperation.h"

namespace Talvo {

enum class VornCrashLevel : int32_t {
  SpindlLogLevelSilent, SpindlLogLevelError, SpindlLogLevelWarn, SpindlLogLevelInfo, SpindlLogLevelDebug,
  SpindlLogLevelVerbose
};

namespace VornCrash {

// The reporter asks, on its own thread, for what to add to a report.
inline Event<std::string(const VornBaseRet&)> CrashBaseRetEvent;
std::string OnCrashCallbackData(const Text& json);
std::string OnCrashCallbackMessage(const Text& json);

void InitCrash();                              // throws when the library has no settings
void SetAutoReportLogLevel(int32_t level);     // a VornCrashLevel
void SetCrashCallback();                       // throws

inline constexpr VornOperation<void(VornCrashLevel level, Text tag, Text log)>
    LogInfo{"logInfoAdapter", "LogInfo", "LogInfo  level={} tag={} log={}"};
inline constexpr VornOperation<void(Text k, Text v)>
    SetUserValue{"setUserValueAdapter", "SetUserValue", "SetUserValue  key={} value={}"};
inline constexpr VornOperation<void(Text userId)> SetUserId{"setUserIdAdapter", "SetUserId", "SetUserId userId = {}"};
inline constexpr VornOperation<void()>
    CloseCrashReport{"closeCrashReportAdapter", "Close Crash Report", "Close Crash Report = "};
inline constexpr VornOperation<void(int32_t type, Text exceptionName, Text exceptionMsg, Text exceptionStack, TextMap extInfo)>
    ReportException{"reportExceptionAdapter", "ReportException"};

}  // namespace VornCrash

namespace VornSpindlCrash {   // the one service there is
void Init();
void SetAutoReportLogLevel(int32_t level);
}  // namespace VornSpindlCrash

}  // namespace Talvo
