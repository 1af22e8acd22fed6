/*
 * Checks how faults in the game become crash reports. The fixture puts plain functions in place of
 * the native ones, and its postException flattens what it is given into one text in s_Reports,
 * which the tests compare. Reports are set off in several ways: by lines handed straight to
 * HandleLog, by lines written through Log, by exceptions that escape a posted call or end the
 * program, and by ReportException. The list is static because functions without captures fill it,
 * so SetUp has to empty it for the next test.
 */
#include "publisher/sdk/SpindlAgent.h"

#include <gmock/gmock.h>

#include <thread>

#include "VornFixture.h"
#include "platform/system/Application.h"
#include "publisher/sdk/VornCrash.h"

namespace Talvo {
namespace {

using testing::ElementsAre;

class CrashReports : public VornFixture {
 protected:
  void SetUp() override {
    VornFixture::SetUp();
    const auto& agent = SpindlAgent::GameAgent;
    agent.Provide("setGameType", +[](int32_t) {});
    agent.Provide("setSdkPackageName", +[](const char*) {});
    agent.Provide("setLogEnable", +[](int32_t) {});
    agent.Provide("setSdkConfig", +[](const char*, const char*) {});
    agent.Provide("postException", +[](int32_t, const char* name, const char* reason, const char* stack, int32_t quits) {
      s_Reports.push_back(std::string(name) + "|" + reason + "|" + stack + (quits ? "|quits" : ""));
    });
    // This has to come after the base's SetUp, which withdraws the library and provides a
    // getConfigAdapter that answers null. Keys other than CRASH_REPORT_ENABLE get the channel
    // list, with an empty name, a second spelling and an unknown name in it.
    VornLibrary.Provide("getConfigAdapter", +[](const char* key) {
      return strdup(std::string_view(key) == "CRASH_REPORT_ENABLE" ? "1" : "Spindl,,spindl,Nobody");
    });
    VornCrash::InitCrash();
    SpindlAgent::ConfigDebugMode(false);
    // Last, so that a report made while starting does not count in a test.
    s_Reports.clear();
  }
  void TearDown() override {
    SpindlAgent::GameAgent.Withdraw();
    VornFixture::TearDown();
  }
  static inline std::vector<std::string> s_Reports;
};

TEST_F(CrashReports, StartForEachNamedChannel) {
  // InitCrash has already run in SetUp, so its lines are waiting in the log. The unknown channel
  // is logged as an error and does not throw out of SetUp.
  const std::string log = TakeLog();
  EXPECT_NE(log.find("Init Crash, channel= Drevik.Vorn.VornspindlCrash\nVorn : InitCrash of Spindl finished"), std::string::npos);
  EXPECT_NE(log.find("! Vorn : InitCrash failed std::invalid_argument"), std::string::npos);
}

TEST_F(CrashReports, TellKindAndReason) {
  using enum LogSeverity;
  // Third case: the name is what follows the last dot, "BadInput", the reason ends before the
  // first " at ", and the rest joins the given stack as lines. There a blank line and the agent's
  // own line drop out and "x:y" becomes "x.y". Without a type in the line the severity gives the
  // name, and without a stack it reads "Empty". The last case cuts the path before /Assets.
  const std::tuple<LogSeverity, std::string, const char*, const char*> cases[] = {
      {LogError, "Vorn : broken", "", "OskelLogError|Vorn : broken|Empty"},
      {LogException, "A:BException: it broke\nhere", "", "A:BException|it broke\nhere|Empty"},
      {LogError, "Unhandled Exception: Some.Thing.BadInput: bad at A.b:c at D", "x:y\n\nSpindlAgent z", "BadInput|bad|x.y\nA.b.c\nD\n"},
      {LogError, "Unhandled Exception: X.LuaScriptException: in a.lua stack traceback: [C] f", "", "LuaScriptException|in a.lua |[C] f\n"},
      {LogError, "Unhandled Exception:", "", "OskelLogError|Unhandled Exception:|Empty"},
      {LogError, "e", "F:g () (at /home/Assets/F.cs:3)", "OskelLogError|e|F.g () (at /Assets/F.cs:3)\n"},
  };
  for (const auto& [severity, line, stack, report] : cases) {
    s_Reports.clear();
    SpindlAgent::HandleLog(line, stack, severity);
    EXPECT_THAT(s_Reports, ElementsAre(report));
  }
  s_Reports.clear();
  SpindlAgent::HandleLog("w", "", LogWarning);
  SpindlAgent::HandleLog("[SpindlAgent] <Log> e", "", LogError);
  SpindlAgent::HandleLog("Exception" + std::string(400000, ':') + " x", "", LogException);
  EXPECT_EQ(s_Reports.size(), 1u) << "warnings and the agent's own lines are none, and no line is too long";
}

// A reporter may ask back from its own thread, which logs too, before it lets the game go on.
TEST_F(CrashReports, NameWhatEscapesTheGame) {
  struct Lamp {
    std::string Tell(const VornBaseRet&) { return "lit"; }
  } lamp;
  static std::string s_Answer;
  SpindlAgent::GameAgent.Provide("postException", +[](int32_t, const char* name, const char* reason, const char* stack, int32_t) {
    s_Reports.push_back(std::string(name) + "|" + reason + "|" + stack);
    // The join holds up the reporting thread until the answer is there. A lock kept during
    // postException that Answer or the log also needs would hang here.
    std::thread([] { s_Answer = Answer(1012, "{}"); }).join();
  });
  VornCrash::CrashBaseRetEvent.Add<&Lamp::Tell>(lamp);
  // The throw happens inside the next frame, which has to report it and carry on.
  World::Post([] { throw std::out_of_range("no lamp"); });
  Frames(1);
  VornCrash::CrashBaseRetEvent.Remove<&Lamp::Tell>(lamp);
  EXPECT_THAT(s_Reports, ElementsAre("std::out_of_range|no lamp|a posted call\n"));
  EXPECT_EQ(s_Answer, "lit");

  s_Reports.clear();
  SpindlAgent::GameAgent.Provide("postException", +[](int32_t, const char* name, const char* reason, const char*, int32_t) {
    s_Reports.push_back(std::string(name) + "|" + reason);
  });
  const std::string trace = testing::TempDir() + "trace.jsonl";
  const char* arguments[] = {"game", "--headless", "--frames", "2", "--trace", trace.c_str()};
  const Program game{.name = "game", .firstScene = "Logos", .trace = [](Json&) { throw std::domain_error("no light"); }};
  // Here the exception does end the run: it is reported and the exit code is 1.
  EXPECT_EQ(RunProgram(game, std::size(arguments), const_cast<char**>(arguments)), 1);
  EXPECT_THAT(s_Reports, testing::Contains("std::domain_error|no light")) << "it ended the program";
}

TEST_F(CrashReports, FollowTheLogAndEndWithTheGame) {
  // Level 2 reports warnings, 6 is ignored so that 2 still holds, and 1 leaves them out: two
  // reports from three warnings.
  VornCrash::SetAutoReportLogLevel(2);
  Log::Warning("w");
  VornCrash::SetAutoReportLogLevel(6);
  Log::Warning("w");
  VornCrash::SetAutoReportLogLevel(1);
  Log::Warning("w");
  EXPECT_EQ(std::count(s_Reports.begin(), s_Reports.end(), "OskelLogWarning|w|Empty"), 2) << "an unknown level changes nothing";
  SpindlAgent::ConfigAutoQuitApplication(true);
  Log::Error("a");
  Log::Error("b");
  // The first error is marked as quitting and "b" is no longer reported, so "a" stays last. Once
  // quitting is turned off, reports come through again.
  EXPECT_EQ(s_Reports.back(), "OskelLogError|a|Empty|quits");
  SpindlAgent::ConfigAutoQuitApplication(false);
  SpindlAgent::ReportException(std::runtime_error("r"), "more");
  EXPECT_EQ(s_Reports.back(), "std::runtime_error|r\n***more|Empty");
}

}  // namespace
}  // namespace Talvo
