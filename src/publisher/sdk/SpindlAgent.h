#pragma once
// Watches the log and whatever ends the program, and reports errors to the publisher's crash service, an application class of
// the device. Where there is none, nothing happens.

#include <functional>

#include "core/Game.h"
#include "publisher/Event.h"
#include "publisher/sdk/JsonSerializable.h"

namespace Talvo {

ENUM_TABLE(LogSeverity, Log, LogDebug, LogInfo, LogWarning, LogAssert, LogError, LogException);

namespace SpindlAgent {

inline constexpr NativeLibrary GameAgent{"com.ostrel.spindl.agent.GameAgent"};
inline constexpr const char* PluginVersion = "1.5.1";

void InitWithAppId(const std::string& appId);
void EnableExceptionHandler();   // for a service that was started elsewhere

void ConfigCrashReporter(int type, int logLevel);
void ConfigDebugMode(bool enable);                       // the agent's own lines on the standard output
void ConfigAutoReportLogLevel(LogSeverity level);        // the least severe line of the log that is reported
void ConfigAutoQuitApplication(bool autoQuit);           // the service ends the game after the first such report
void ConfigDefault(const Text& channel, const Text& version, const Text& user, std::int64_t delay);

using LogCallback = void(const std::string& condition, const std::string& stackTrace, LogSeverity severity);
inline Event<LogCallback> LogCallbackEvent;              // every line of the log, on the thread that wrote it
void SetLogCallbackExtrasHandler(std::function<TextMap()> handler);

void ReportException(const std::exception& e, const std::string& message);
void ReportException(const std::string& name, const std::string& message, const std::string& stackTrace);
void HandleLog(const std::string& condition, const std::string& stackTrace, LogSeverity severity);   // a line of the log

void SetUserId(const std::string& userId);
void SetScene(int sceneId);
void AddSceneData(const std::string& key, const std::string& value);
void LogRecord(LogSeverity severity, const std::string& message);

}  // namespace SpindlAgent

class SpindlInit : public Component {   // starts the service from a scene, and ends itself
  COMPONENT(SpindlInit, Component);

 public:
  void OnCreate() override;

 private:
  std::string SpindlAppID = "YOUR APP ID GOES HERE";
};

}  // namespace Talvo
