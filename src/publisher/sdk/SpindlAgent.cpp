#include "publisher/sdk/SpindlAgent.h"

#include <sys/utsname.h>
#include <unistd.h>

#include <atomic>
#include <cstdio>

#include "platform/data/Words.h"
#include "platform/drawing/Screen.h"
#include "publisher/sdk/VornLog.h"

namespace Talvo {

FIELDS(SpindlInit, SpindlAppID);

namespace SpindlAgent {
namespace {

constexpr int ReportType = 4, GameType = 2;
constexpr const char* EngineVersion = "1.0";
constexpr const char* OwnRecord = "[SpindlAgent] <Log>";

std::atomic<bool> s_IsInitialized = false, s_DebugMode = false, s_AutoQuit = false;
std::atomic<bool> s_IsQuitting = false;   // an automatic report has asked for the end of the game
std::atomic<bool> s_IsPosting = false;    // the service may ask back, and what goes wrong then must not be reported in turn
std::atomic<LogSeverity> s_AutoReportLogLevel = LogSeverity::LogError;
std::atomic<const char*> s_ReporterPackage = "com.ostrel.spindl";
std::atomic<bool> s_KnowsGameType = false, s_KnowsPackage = false;

// What the service is started with. Set at the start, before other threads report.
Text s_Channel, s_Version, s_User;
std::int64_t s_Delay = 0;
std::function<TextMap()> s_Extras;

void Debug(const std::string& text) {
  if (s_DebugMode && !text.empty()) std::printf("[SpindlAgent] <Debug> -  : %s\n", VornLog::WithoutSecrets(text).c_str());
}

// No failure of the service may disturb the game.
template <class... Args>
void Tell(const char* operation, const Args&... args) {
  try {
    if (!s_KnowsGameType.exchange(true)) GameAgent.Call("setGameType", GameType);
  } catch (const std::exception&) {
  }
  try {
    if (!s_KnowsPackage.exchange(true)) GameAgent.Call("setSdkPackageName", s_ReporterPackage.load());
  } catch (const std::exception&) {
  }
  try {
    GameAgent.Call(operation, args...);
  } catch (const std::exception&) {
  }
}

// --- texts ---------------------------------------------------------------------------------------------------------

void Replace(std::string& text, std::string_view what, std::string_view with) {
  std::string out;
  std::size_t begin = 0;
  for (std::size_t at; (at = text.find(what, begin)) != std::string::npos; begin = at + what.size())
    out.append(text, begin, at - begin).append(with);
  text = out.append(text, begin);
}

// "Type: message", where the type has no blank in it. By hand, because lines may be longer than a pattern's stack.
bool Split(std::string_view text, std::string& type, std::string& message) {
  const std::string_view word = text.substr(0, text.find_first_of(" \t\r\n\f\v"));
  const std::size_t colon = word.rfind(':');
  if (colon == std::string_view::npos || colon == 0) return false;
  type = word.substr(0, colon);
  message = Trim(text.substr(colon + 1));
  return true;
}

struct Report {
  std::string name, reason, stackTrace;
};

// "Unhandled Exception: Some.Kind: what happened at one place at another place"
void ReadUnhandled(const std::string& message, Report& report) {
  constexpr std::string_view Begin = "Unhandled Exception:", Traceback = "stack traceback:";
  std::string kind, detail;
  if (!message.starts_with(Begin) || !Split(Trim(message.substr(Begin.size())), kind, detail)) return;
  const std::size_t dot = kind.rfind('.');
  report.name = dot == std::string::npos || dot == 0 ? kind : kind.substr(dot + 1);
  report.reason = detail;
  std::string calls;
  if (const std::size_t at = detail.find(" at "); at != std::string::npos) {
    report.reason = detail.substr(0, at);
    calls = detail.substr(at + 3);
    Replace(calls, " at ", "\n");
    Replace(calls, "in <filename unknown>:0", "");
    Replace(calls, "[0x00000]", "");
  }
  if (const std::size_t at = detail.find(Traceback);
      report.name == "LuaScriptException" && detail.find(".lua") != std::string::npos && at != std::string::npos) {
    report.reason = detail.substr(0, at);
    calls = detail.substr(at + Traceback.size());
    Replace(calls, " [", " \n[");
  }
  if (!calls.empty()) report.stackTrace += "\n" + std::string(Trim(calls));
}

std::string Cleaned(const std::string& stackTrace) {
  std::string out;
  for (std::size_t begin = 0; begin < stackTrace.size();) {
    const std::size_t end = std::min(stackTrace.find('\n', begin), stackTrace.size());
    std::string line = stackTrace.substr(begin, end - begin);
    begin = end + 1;
    const std::string_view trimmed = Trim(line);
    if (trimmed.empty() || trimmed.starts_with("System.Collections.Generic.") || trimmed.starts_with("ShimEnumerator") ||
        trimmed.starts_with("Spindl") || trimmed.find("..ctor") != std::string::npos)
      continue;
    std::string lower = line, place;
    std::transform(lower.begin(), lower.end(), lower.begin(), [](unsigned char c) { return static_cast<char>(std::tolower(c)); });
    const std::size_t at = lower.find("(at"), assets = lower.find("/assets/");
    if (at != std::string::npos && at > 0 && assets != std::string::npos && assets > 0) {
      place = "(at " + line.substr(assets);
      line.resize(at);
    }
    std::replace(line.begin(), line.end(), ':', '.');
    out += line + place + '\n';
  }
  return out;
}

// --- reports -------------------------------------------------------------------------------------------------------

void Send(const Report& report, bool uncaught) {
  if (report.name.empty()) return;
  const std::string stackTrace = report.stackTrace.empty() ? "Empty" : Cleaned(report.stackTrace);
  LogRecord(LogSeverity::LogError, "ReportException: " + report.name + " " + report.reason + "\n*********\n" + stackTrace + "\n*********");
  const bool quits = uncaught && s_AutoQuit;
  s_IsQuitting = quits;
  s_IsPosting = true;
  Tell("postException", ReportType, report.name, VornLog::WithoutSecrets(report.reason), VornLog::WithoutSecrets(stackTrace), quits);
  s_IsPosting = false;
}

void Handle(LogSeverity severity, const std::string& name, const std::string& message, const std::string& stackTrace, bool uncaught) {
  if (!s_IsInitialized) return Debug("It has not been initialized.");
  if (severity == LogSeverity::Log) return;
  if (uncaught && severity < s_AutoReportLogLevel) return Debug("Not report exception for level " + NameOf(severity));
  Report report{"", "", stackTrace};
  if (severity == LogSeverity::LogException && message.find("Exception") != std::string::npos) Split(message, report.name, report.reason);
  else if (severity == LogSeverity::LogError) ReadUnhandled(message, report);
  if (report.reason.empty()) report.reason = message;
  if (!name.empty()) report.name = name;
  if (report.name.empty()) report.name = "Oskel" + NameOf(severity);
  Send(report, uncaught);
}

std::terminate_handler s_NextTerminate = nullptr;

void OnTerminate() {
  try {
    if (auto e = std::current_exception()) std::rethrow_exception(e);
  } catch (const std::exception& e) {
    Send({KindOf(e), e.what(), ""}, true);
  } catch (...) {
  }
  s_NextTerminate();
}

void RegisterHandlers() {
  static const bool s_Listens = [] {
    Log::AddListener([](Log::Level level, std::string_view text) {
      HandleLog(std::string(text), "", level == Log::Level::Error ? LogSeverity::LogError
                                       : level == Log::Level::Warning ? LogSeverity::LogWarning : LogSeverity::LogDebug);
    });
    s_NextTerminate = std::set_terminate(OnTerminate);
    return true;
  }();
  s_IsInitialized = s_Listens;
  Debug("Register the log callback in Oskel " + std::string(EngineVersion));
  Tell("setSdkConfig", "OskelVersion", EngineVersion);
}

}  // namespace

void InitWithAppId(const std::string& appId) {
  if (s_IsInitialized) return Debug("SpindlAgent has already been initialized.");
  Tell("initCrashReport", appId, s_Channel, s_Version, s_User, s_Delay);
  Debug("Initialized with app id: " + appId);
  RegisterHandlers();
}

void EnableExceptionHandler() {
  if (s_IsInitialized) return Debug("SpindlAgent has already been initialized.");
  Debug("Only enable the exception handler, please make sure you has initialized the sdk in the native code in associated "
        "Android or iOS project.");
  RegisterHandlers();
}

void ConfigCrashReporter(int type, int) {
  if (type == 2) s_ReporterPackage = "com.ostrel.spindl.vorn";
}
void ConfigDebugMode(bool enable) {
  s_DebugMode = enable;
  Tell("setLogEnable", enable);
  Debug(std::string(enable ? "Enable" : "Disable") + " the log message print to console");
}
void ConfigAutoReportLogLevel(LogSeverity level) { s_AutoReportLogLevel = level; }
void ConfigAutoQuitApplication(bool autoQuit) { s_AutoQuit = autoQuit; }
void ConfigDefault(const Text& channel, const Text& version, const Text& user, std::int64_t delay) {
  Debug("Config default channel:" + channel.value_or("") + ", version:" + version.value_or("") + ", user:" + user.value_or("") +
        ", delay:" + std::to_string(delay));
  s_Channel = channel, s_Version = version, s_User = user, s_Delay = delay;
}
void SetLogCallbackExtrasHandler(std::function<TextMap()> handler) {
  Debug("Add log callback extra data handler : ");
  s_Extras = std::move(handler);
}

void ReportException(const std::exception& e, const std::string& message) {
  Debug("Report exception: " + message + "\n------------\n" + StackText(e) + "\n------------");
  if (s_IsInitialized) Send({KindOf(e), message.empty() ? e.what() : std::string(e.what()) + "\n***" + message, ""}, false);
}
void ReportException(const std::string& name, const std::string& message, const std::string& stackTrace) {
  Debug("Report exception: " + name + " " + message + " \n" + stackTrace);
  Handle(LogSeverity::LogException, name, message, stackTrace, false);
}

void HandleLog(const std::string& condition, const std::string& stackTrace, LogSeverity severity) {
  LogCallbackEvent.Raise(condition, stackTrace, severity);
  if (!s_IsInitialized || condition.find(OwnRecord) != std::string::npos || s_IsQuitting || s_IsPosting) return;
  Handle(severity, "", condition, stackTrace, true);
}

void SetUserId(const std::string& userId) {
  Debug("Set user id: " + userId);
  Tell("setUserId", userId);
}
void SetScene(int sceneId) {
  Debug("Set scene: " + std::to_string(sceneId));
  Tell("setUserSceneTag", sceneId);
}
void AddSceneData(const std::string& key, const std::string& value) {
  Debug("Add scene data: [" + key + ", " + value + "]");
  Tell("putUserData", key, value);
}
void LogRecord(LogSeverity severity, const std::string& message) {
  if (severity < LogSeverity::LogWarning) Debug(message);
  Tell("printLog", "<" + NameOf(severity) + "> - " + VornLog::WithoutSecrets(message));
}

}  // namespace SpindlAgent

static TextMap DescribeDevice() {
  SpindlAgent::LogRecord(LogSeverity::LogDebug, "extra handler");
  utsname system{};
  uname(&system);
  const long megabytes = sysconf(_SC_PHYS_PAGES) / 1024 * sysconf(_SC_PAGESIZE) / 1024;
  TextMap extras{{"ScreenSolution", std::to_string(Screen::Width()) + "x" + std::to_string(Screen::Height())},
                 {"deviceModel", system.machine},
                 {"deviceName", system.nodename},
                 {"deviceType", system.sysname},
                 {"systemMemorySize", std::to_string(megabytes)},
                 {"OskelVersion", SpindlAgent::EngineVersion}};
  for (const char* unknown : {"deviceUId", "gDId", "gDName", "gDVdr", "gDVer", "gDVdrID", "graphicsMemorySize"}) extras[unknown];
  SpindlAgent::LogRecord(LogSeverity::LogInfo, "Package extra data");
  return extras;
}

void SpindlInit::OnCreate() {
  SpindlAgent::ConfigDebugMode(false);
  SpindlAgent::ConfigDefault({}, {}, {}, 0);
  SpindlAgent::ConfigAutoReportLogLevel(LogSeverity::LogError);
  SpindlAgent::ConfigAutoQuitApplication(false);
  SpindlAgent::InitWithAppId(SpindlAppID);
  SpindlAgent::EnableExceptionHandler();
  SpindlAgent::SetLogCallbackExtrasHandler(DescribeDevice);
  World::Destroy(static_cast<Component&>(*this));
}

}  // namespace Talvo
