/*
 * Starts crash reporting on the channels that the settings name, and gets a listener's words for a
 * report. InitCrash and SetAutoReportLogLevel both walk the names through ForEachChannel, which
 * asks for the settings each time, finds the channel in a fixed table and calls it. The reporter's
 * questions come from VornMessageCenter into Ask, and the string from CrashBaseRetEvent goes
 * straight back to the caller.
 */
#include "publisher/sdk/VornCrash.h"

#include <algorithm>

#include "platform/data/Words.h"
#include "platform/system/Log.h"
#include "publisher/sdk/SpindlAgent.h"
#include "publisher/sdk/Vorn.h"
#include "publisher/sdk/VornTools.h"

namespace Talvo {
namespace {

struct CrashChannel {
  std::string_view name;
  void (*init)();
  void (*setAutoReportLogLevel)(int32_t level);
};
constexpr CrashChannel Channels[] = {
    {"Drevik.Vorn.VornSpindlCrash", VornSpindlCrash::Init, VornSpindlCrash::SetAutoReportLogLevel}};

// Whatever a channel does wrong, the next one has its turn.
template <class Call>
void ForEachChannel(const char* before, const char* failed, Call call) {
  if (!VornTools::GetConfig("CRASH_REPORT_ENABLE", false)) return;
  // The added comma closes the last name: "Spindl" becomes "Spindl," and is cut at 6. The erase
  // also runs after continue, so the empty name in "A,,B" is passed over and the walk goes on to
  // B.
  std::string names = VornTools::GetConfig("CRASH_REPORT_CHANNEL", std::string("Spindl")) + ",";
  for (std::size_t end; (end = names.find(',')) != std::string::npos; names.erase(0, end + 1)) {
    if (end == 0) continue;
    const std::string name = "Drevik.Vorn.Vorn" + names.substr(0, end) + "Crash";
    Log::Info(before + name);
    try {
      auto found = std::ranges::find_if(Channels, [&](const CrashChannel& channel) { return EqualIgnoringCase(name, channel.name); });
      if (found == std::end(Channels)) throw std::invalid_argument("there is no such crash channel");
      call(*found);
    } catch (const std::exception& e) {
      VornLog::LogError(failed + StackText(e));
    }
  }
}

std::string Ask(const std::string& name, const Text& json) {
  VornLog::Log(name + "  json= " + json.value_or(""));
  if (VornCrash::CrashBaseRetEvent.Empty()) {
    VornLog::LogError("No callback for " + name + " !");
    return "";
  }
  // Read outside the try: a failure here goes on to the caller, while one from a listener is
  // logged and answered with an empty text.
  const auto ret = ReadRecord<VornBaseRet>(json);
  try {
    return VornCrash::CrashBaseRetEvent.Raise(ret);
  } catch (const std::exception& e) {
    VornLog::LogError(StackText(e));
    return "";
  }
}

}  // namespace

std::string VornCrash::OnCrashCallbackData(const Text& json) { return Ask("OnCrashCallbackData", json); }
std::string VornCrash::OnCrashCallbackMessage(const Text& json) { return Ask("OnCrashCallbackMessage", json); }

void VornCrash::InitCrash() {
  ForEachChannel("Init Crash, channel= ", "InitCrash failed ", [](const CrashChannel& channel) { channel.init(); });
}

void VornCrash::SetAutoReportLogLevel(int32_t level) {
  VornLog::Log("SetAutoReportLogLevel, level= " + std::to_string(level));
  ForEachChannel("Set report level, channel= ", "SetAutoReportLogLevel failed ",
                 [&](const CrashChannel& channel) { channel.setAutoReportLogLevel(level); });
}

void VornCrash::SetCrashCallback() { VornLibrary.Call("oskelCrashCallback"); }

void VornSpindlCrash::Init() {
  SpindlAgent::ConfigCrashReporter(1, 1);
  SpindlAgent::ConfigDebugMode(Vorn::isDebug);
  SpindlAgent::EnableExceptionHandler();
  VornLog::Log("InitCrash of Spindl finished");
}

void VornSpindlCrash::SetAutoReportLogLevel(int32_t level) {
  // The place in the table is the level: 1 reports from LogError up, 5 reports every line. At 0
  // only exceptions are reported, and the agent's own lines go off too; a level outside 0 to 5
  // changes nothing.
  constexpr LogSeverity Severities[] = {LogSeverity::LogException, LogSeverity::LogError, LogSeverity::LogWarning,
                                        LogSeverity::LogInfo,      LogSeverity::LogDebug, LogSeverity::Log};
  if (level < 0 || level >= static_cast<int32_t>(std::size(Severities))) return;
  if (level == 0) SpindlAgent::ConfigDebugMode(false);
  SpindlAgent::ConfigAutoReportLogLevel(Severities[level]);
}

}  // namespace Talvo
