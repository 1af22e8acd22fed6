// The session's part for the cloud copy of the save game. It is one text: the save game's, "#", and that of the other
// platform's edition, which is kept as it is.
//
// Other devices write there too. So nothing goes up unless the copy has just come down and the save game has taken what is
// newer in it:
//
//   login or save -> LoadRemoteData -> ApplyRemoteData -> SaveDataToRemote, when something here is newer

#include "core/boot/MainManager.h"
#include "core/device/MorvDebugConsole.h"
#include "platform/data/Files.h"
#include "publisher/services/MorvOstrelManager.h"
#include "save/SaveGameManager.h"

namespace Talvo {
namespace {

constexpr const char* Deleted = "TalvoDataIsNULL";         // in place of a save game
constexpr const char* EmptySections = "0$0$480$";
constexpr const char* NoSections = "0$0$0$";
constexpr float DeletionPatience = 10;                     // seconds

void Log(const std::string& text) { MorvDebugConsole::Log(text); }

// There while the player waits for the deletion of the account's copy, however long that takes.
std::string DeletionMark() {
  return Files::PersistentFolder() + "/" + Files::SafeName(MorvOstrelManager::GetVornOpenId()) + "/Delete cloud copy";
}

}  // namespace

// --- whose it is ---------------------------------------------------------------------------------------------------

// Whom the account library knows has their own game without the game service, too. Playing without an account is an
// account of its own.
bool MorvOstrelManager::ChooseAccount() {
  const std::string before = std::exchange(m_Account, m_LoginRet ? m_LoginRet->OpenId.value_or("") : "");
  if (MorvOstrelManager* session = Instance(); session && m_Account != before) session->m_IOSDataBuffer.clear();
  SaveGameManager* saves = MainManager::SaveGameManager();
  return saves && saves->InitialiseSaveGame();
}

std::string MorvOstrelManager::GetVornOpenId() { return m_Account.empty() ? "0" : m_Account; }

bool MorvOstrelManager::HasCloud() const { return mSigningState == SigningState::SignedIn && Flags.loginSuccedded; }

// Not while something newer may still have to go up.
void MorvOstrelManager::EndCloudStep() {
  const MorvOstrelManager* session = Instance();
  SaveGameManager* saves = MainManager::SaveGameManager();
  if (saves && !(session && session->m_IsSendLoadData)) saves->saveToCloudEnded = true;
}

// --- down ----------------------------------------------------------------------------------------------------------

void MorvOstrelManager::LoadAndUpdateData() {
  if (ChooseAccount()) Flags.IsSwitchUsering = true;
  LoadRemoteData();
}

void MorvOstrelManager::UpdateRemoteData() {
  MorvOstrelManager* session = Instance();
  if (session && session->HasCloud() && !session->m_IsDeleting) session->LoadRemoteData();
  else EndCloudStep();
}

void MorvOstrelManager::LoadRemoteData() {
  if (std::exchange(m_IsSendLoadData, true)) return;
  WaitForAnswer(ServicePatience);
  try {
    m_LoadRemoteAsyncId = ProfileService::LoadRemoteData();
    Log("LoadAndUpdateData  m_LoadRemoteAsyncId:" + std::to_string(m_LoadRemoteAsyncId));
  } catch (const std::exception& e) {
    Log::Error(e.what());
    LoadDataResponseInfo failed;
    failed.AsyncId = m_LoadRemoteAsyncId;
    failed.Result.ErrorCode = TollaErrorCode::InnerError;
    OnLoadRemoteData(failed);
  }
}

void MorvOstrelManager::OnLoadRemoteData(const LoadDataResponseInfo& buffer) {
  const TollaErrorCode error = buffer.Result.ErrorCode;
  Log("========OnLoadRemoteData buffer.Result.ErrorCode:" + ToString(error));
  if (buffer.AsyncId != m_LoadRemoteAsyncId) return Log("OnLoadRemoteData fail!! m_LoadRemoteAsyncId != buffer.AsyncId");
  if (!std::exchange(m_IsSendLoadData, false)) return;   // it came twice, or too late
  if (HasCloud() && error == TollaErrorCode::Success) {
    ApplyRemoteData(buffer.Data);
  } else if (HasCloud() && error == TollaErrorCode::LoadNoData) {
    Log("OnLoadRemoteData fail!! ErrorCode == TollaErrorCode.Empty");
    ApplyRemoteData(std::string(NoSections) + "#");
  } else {
    Log("OnLoadRemoteData Fail");
    EndCloudStep();
    if (m_IsDeleting) FinishDeletion(false);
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
  if (Files::Exists(DeletionMark())) return SaveDataToRemote(Deleted);
  const std::string own = data.substr(0, end);
  const bool isEmpty = own == Deleted || own.starts_with(EmptySections);
  if (SaveGameManager* saves = MainManager::SaveGameManager()) saves->UpdateWithCloudData(isEmpty ? NoSections : own);
}

// --- up ------------------------------------------------------------------------------------------------------------

void MorvOstrelManager::SaveDataToRemote(const std::string& saveData) {
  MorvOstrelManager* session = Instance();
  if (saveData.empty()) Log("SaveDataToRemote save_data == null");
  const bool isDeletion = saveData == Deleted;
  if (saveData.empty() || !session || !session->HasCloud() || (session->m_IsDeleting && !isDeletion)) return EndCloudStep();
  const std::string text = saveData + "#" + session->m_IOSDataBuffer;
  Log("==============SaveDataToRemote " + std::to_string(text.size()));
  session->m_SendsDeletion = isDeletion;
  try {
    session->m_FlushRemoteAsyncId = ProfileService::FlushRemoteData({reinterpret_cast<const std::uint8_t*>(text.data()), text.size()});
    Log("===========SaveDataToRemote m_FlushRemoteAsyncId:" + std::to_string(session->m_FlushRemoteAsyncId));
  } catch (const std::exception& e) {
    Log::Error(e.what());
    EndCloudStep();
    if (session->m_IsDeleting) session->FinishDeletion(false);
  }
}

void MorvOstrelManager::OnFlushRemoteData(const FlushDataResponseInfo& info) {
  Log("OnFlushRemoteData info.Result.ErrorCode：" + ToString(info.Result.ErrorCode));
  const bool isDone = info.Result.IsSuccess();
  if (!isDone) Log("OnFlushRemoteData Fail");
  if (info.AsyncId != m_FlushRemoteAsyncId) return Log("OnFlushRemoteData fail!! m_FlushRemoteAsyncId != info.AsyncId");   // a later one is on its way
  const bool isDeleted = isDone && std::exchange(m_SendsDeletion, false) && Files::Remove(DeletionMark());
  if (m_IsDeleting) {
    EndCloudStep();
    FinishDeletion(isDone);
  } else if (isDeleted) {
    LoadRemoteData();   // a game that was begun since goes up
  } else {
    EndCloudStep();
  }
}

// --- away ----------------------------------------------------------------------------------------------------------

void MorvOstrelManager::DeleteRemoteData() {
  MorvOstrelManager* session = Instance();
  if (!session || session->m_IsDeleting) return;
  session->m_IsDeleting = true;   // no save may follow the mark
  const std::string mark = DeletionMark();
  if (!Files::CreateFolders(mark.substr(0, mark.rfind('/'))) || !Files::Write(mark, "")) Log::Error("The deletion cannot be remembered");
  if (!session->HasCloud()) return session->FinishDeletion(false);
  auto wait = [](MorvOstrelManager& s) -> Routine {
    co_await RealSeconds(DeletionPatience);
    s.FinishDeletion(false);
  };
  session->m_DeletionWait = StartRoutine(*session, wait(*session));
  session->LoadRemoteData();
}

void MorvOstrelManager::FinishDeletion(bool succeded) {
  if (!succeded && !m_Account.empty()) Tell("云端数据尚未删除。\n下次登录此账号时将自动删除。");
  m_DeletionWait.Stop();
  Logout(true);
  m_IsDeleting = false;
  mSigningState = SigningState::SignedOut;   // no upload until the next login
}

}  // namespace Talvo
