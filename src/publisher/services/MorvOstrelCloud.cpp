// The session's part for the cloud copy of the save game. It is one text: the save game's, "#", and that of the other
// platform's edition, which is kept as it is.

#include "core/boot/MainManager.h"
#include "core/device/MorvDebugConsole.h"
#include "publisher/services/MorvOstrelManager.h"
#include "save/SaveGameManager.h"

namespace Talvo {
namespace {

constexpr const char* Deleted = "TalvoDataIsNULL";         // in place of a save game
constexpr const char* EmptySections = "0$0$480$";
constexpr float DeletionPatience = 10;                     // seconds

void Log(const std::string& text) { MorvDebugConsole::Log(text); }

void EndCloudStep() {
  if (SaveGameManager* saves = MainManager::SaveGameManager()) saves->saveToCloudEnded = true;
}

}  // namespace

// --- down ----------------------------------------------------------------------------------------------------------

void MorvOstrelManager::LoadAndUpdateData() {
  if (m_IsSendLoadData) return;
  SaveGameManager* saves = MainManager::SaveGameManager();
  if (saves && saves->InitialiseSaveGame()) Flags.IsSwitchUsering = true;
  m_IOSDataBuffer.clear();
  m_KnowsOtherPart = m_TakesOtherPartOnly = false;
  LoadRemoteData();
}

void MorvOstrelManager::LoadRemoteData() {
  m_IsSendLoadData = true;
  WaitForAnswer(ServicePatience);
  try {
    m_LoadRemoteAsyncId = ProfileService::LoadRemoteData();
    Log("LoadAndUpdateData  m_LoadRemoteAsyncId:" + std::to_string(m_LoadRemoteAsyncId));
  } catch (const std::exception& e) {
    Log::Error(e.what());
    LoadDataResponseInfo failed;
    failed.Result.ErrorCode = TollaErrorCode::InnerError;
    OnLoadRemoteData(failed);
  }
}

void MorvOstrelManager::OnLoadRemoteData(const LoadDataResponseInfo& buffer) {
  if (!std::exchange(m_IsSendLoadData, false)) return;   // it came twice
  const TollaErrorCode error = buffer.Result.ErrorCode;
  Log("========OnLoadRemoteData buffer.Result.ErrorCode:" + NameOf(error));
  if (error == TollaErrorCode::LoadNoData) {
    Log("OnLoadRemoteData fail!! ErrorCode == TollaErrorCode.Empty");
    m_IOSDataBuffer.clear();
    m_KnowsOtherPart = true;
  } else if (error != TollaErrorCode::Success) {
    Log("OnLoadRemoteData Fail");
  } else if (buffer.AsyncId != m_LoadRemoteAsyncId) {
    Log("OnLoadRemoteData fail!! m_LoadRemoteAsyncId != buffer.AsyncId");
  } else {
    ApplyRemoteData(buffer.Data);
  }
  m_AnswerWait.Stop();
  if (std::exchange(Flags.manualLoginTriggered, false)) ManualLoginFinished(Flags.loginSuccedded);
}

void MorvOstrelManager::ApplyRemoteData(const std::string& data) {
  Log("============OnLoadRemoteData count: " + std::to_string(data.size()));
  const std::size_t end = std::min(data.find('#'), data.size());
  if (end < data.size()) {
    const std::size_t second = data.find('#', end + 1);
    if (second != std::string::npos) Log("===========OnLoadRemoteData data.Length > 2");
    m_IOSDataBuffer = data.substr(end + 1, second == std::string::npos ? second : second - end - 1);
  }
  m_KnowsOtherPart = true;
  SaveGameManager* saves = MainManager::SaveGameManager();
  if (!saves) return;
  if (m_TakesOtherPartOnly) return Upload(saves->CloudText());
  const std::string own = data.substr(0, end);
  if (own != Deleted && data.find(EmptySections) == std::string::npos) saves->UpdateWithCloudData(own);
}

// --- up ------------------------------------------------------------------------------------------------------------

void MorvOstrelManager::SaveDataToRemote(const std::string& saveData) {
  MorvOstrelManager* session = Instance();
  const bool isSignedIn = session && session->mSigningState == SigningState::SignedIn;
  if (saveData.empty()) Log("SaveDataToRemote save_data == null");
  if (saveData.empty() || !isSignedIn || session->m_IsDeleting) return EndCloudStep();
  if (session->m_KnowsOtherPart) return session->Upload(saveData);
  // The save game goes on meanwhile; the answer sends up what is the newest then.
  EndCloudStep();
  if (session->m_IsSendLoadData) return;
  session->m_TakesOtherPartOnly = true;
  session->LoadRemoteData();
}

void MorvOstrelManager::Upload(const std::string& saveData) {
  const std::string text = saveData + "#" + m_IOSDataBuffer;
  Log("==============SaveDataToRemote " + std::to_string(text.size()));
  try {
    m_FlushRemoteAsyncId = ProfileService::FlushRemoteData({reinterpret_cast<const std::uint8_t*>(text.data()), text.size()});
    Log("===========SaveDataToRemote m_FlushRemoteAsyncId:" + std::to_string(m_FlushRemoteAsyncId));
  } catch (const std::exception& e) {
    Log::Error(e.what());
    EndCloudStep();
    if (m_IsDeleting) FinishDeletion(false);
  }
}

void MorvOstrelManager::OnFlushRemoteData(const FlushDataResponseInfo& info) {
  Log("OnFlushRemoteData info.Result.ErrorCode：" + NameOf(info.Result.ErrorCode));
  if (!info.Result.IsSuccess()) Log("OnFlushRemoteData Fail");
  if (info.AsyncId != m_FlushRemoteAsyncId) return Log("OnFlushRemoteData fail!! m_FlushRemoteAsyncId != info.AsyncId");   // a later one is on its way
  EndCloudStep();
  if (m_IsDeleting) FinishDeletion(info.Result.IsSuccess());
}

// --- away ----------------------------------------------------------------------------------------------------------

void MorvOstrelManager::DeleteRemoteData() {
  MorvOstrelManager* session = Instance();
  if (!session || session->m_IsDeleting) return;
  session->m_IsDeleting = true;   // no save may follow the mark
  if (session->mSigningState != SigningState::SignedIn) return session->FinishDeletion(false);
  auto wait = [](MorvOstrelManager& s) -> Routine {
    co_await RealSeconds(DeletionPatience);
    s.FinishDeletion(false);
  };
  session->m_DeletionWait = StartRoutine(*session, wait(*session));
  session->Upload(Deleted);
}

void MorvOstrelManager::FinishDeletion(bool succeded) {
  if (!succeded) Log::Error("The player's data may still be in the cloud");
  m_DeletionWait.Stop();
  Logout(true);
  m_IsDeleting = false;
  mSigningState = SigningState::SignedOut;   // no upload until the next login
}

}  // namespace Talvo
