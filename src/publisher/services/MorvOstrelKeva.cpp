// The session's part for healthy play: it carries out what the service asks for, and reports that.

#include "core/device/MorvDebugConsole.h"
#include "publisher/services/MorvKEVAPopup.h"
#include "publisher/services/MorvOstrelManager.h"

namespace Talvo {

// The pause keeps type 1 notices from popping up right after a connection has come back;
// StopReConnect starts it, and a new one replaces one that still runs.
constexpr float Keva1Pause = 5;   // seconds of real time after a lost connection

static void Log(const std::string& text) { MorvDebugConsole::Log(text); }

void MorvOstrelManager::OnKevaInstruction(const KevaResponse& response) {
  if (!response.Result.IsSuccess()) return Log("OnKevaInstruction - Get rsp Error - Ecode: " + ToString(response.Result.ErrorCode));
  // An instruction without a rule name is skipped, since the report identifies it by that name.
  // The trace id belongs to the response, so several instructions in it are reported under the
  // same one.
  for (const KevaInstruction& instruction : response.KevaInstructions)
    if (!instruction.ruleName.empty()) ExecuteKevaInstruction(instruction, response.TraceId);
}

void MorvOstrelManager::ExecuteKevaInstruction(const KevaInstruction& instruction, const std::string& traceId) {
  // The handler is attached when the count leaves 0. Three instructions in one response raise the
  // count to 3 but add the handler once, and the third answer removes it.
  if (pendingReportExecute++ == 0) ExtendService::ReportExcuteEvent.Add<&MorvOstrelManager::OnReportExcute>(*this);
  try {
    ExtendService::ReportExcute(traceId, instruction.ruleName);
  } catch (const std::exception& e) {
    Log::Error(e.what());   // the player is told all the same
  }
  Log("ExecuteKevaInstruction - Type: " + std::to_string(instruction.type));
  switch (instruction.type) {
    case 1:
      // A type 1 notice that arrives during the pause is dropped, not postponed; types 2 and 3 do
      // not look at the flag.
      if (!isUnShowKeva1) KEVA_ShowPopup(instruction.title, instruction.msg);
      break;
    case 2:
      KEVA_ShowPopupAndForceLogout(instruction.title, instruction.msg);
      break;
    case 3:
      KEVA_ShowUrl(instruction.url);
      break;
    default:
      Log("KEVA Instruction type: " + std::to_string(instruction.type) + " - Do nothing");
  }
}

void MorvOstrelManager::OnReportExcute(const ReportResponse& response) {
  if (response.Result.IsSuccess()) Log("OnReportExcute - Success - KevaMsg: " + response.KevaMsg);
  else Log("OnReportExcute - Get Report Error - Ecode: " + ToString(response.Result.ErrorCode));
  if (--pendingReportExecute > 0) return;
  // An answer too many would take the count to -1. Without this reset the next instruction would
  // then find -1 instead of 0 and attach no handler.
  pendingReportExecute = 0;
  ExtendService::ReportExcuteEvent.Remove<&MorvOstrelManager::OnReportExcute>(*this);
}

Routine MorvOstrelManager::WaitCanShowKeva1() {
  isUnShowKeva1 = true;
  co_await RealSeconds(Keva1Pause);
  isUnShowKeva1 = false;
}

void MorvOstrelManager::Tell(const std::string& msg) {
  if (MorvOstrelManager* session = Instance()) session->KEVA_ShowPopup(NoticeTitle, msg);
}
void MorvOstrelManager::KEVA_ShowPopup(const std::string& title, const std::string& msg) {
  Log("KEVA_ShowPopup - Title: " + title + " Msg: " + msg);
  if (KEVAPopup) KEVAPopup->ShowPopup(title, msg, false);
}
void MorvOstrelManager::KEVA_ShowPopupAndForceLogout(const std::string& title, const std::string& msg) {
  Log("KEVA_ShowPopupAndForceLogout - Title: " + title + " Msg: " + msg);
  if (KEVAPopup) KEVAPopup->ShowPopup(title, msg, true);
}
void MorvOstrelManager::KEVA_ShowUrl(const std::string& url) {
  Log("KEVA_ShowUrl - Url: " + url);
  OpenPage(url);
}

}  // namespace Talvo
