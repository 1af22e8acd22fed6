/*
 * Maps each section to a file in the account's folder and runs loads and saves on a second thread,
 * one at a time. ProcessAction fills m_DiskJob, sets it to Processing and releases the semaphore;
 * DiskThread wakes, calls Save or Load and puts the result in State, which the main thread polls
 * or waits for in FinishJob. Resets, deletions and loads of a missing file end on the calling
 * thread.
 */
#include "save/files/SaveGameProcessor_Android.h"

#include "platform/data/Files.h"
#include "platform/system/Clock.h"
#include "platform/system/Log.h"
#include "publisher/services/MorvOstrelManager.h"

namespace Talvo {

namespace {

constexpr const char* SaveFolder = "Save01";
constexpr const char* FileExt = "tvlo";

}  // namespace

// --- main thread -------------------------------------------------------------------------------------------------

void SaveGameProcessor_Android::Initialise(bool needNewThread) {
  // True is only for when no thread runs: assigning to a std::thread that is still joinable ends
  // the program.
  if (needNewThread) m_DiskThread = std::thread([this] { DiskThread(); });
  for (const auto& row : EnumRows<SectionType>()) {
    const std::string path = GetSaveFolderPath() + "/" + row.name + "." + FileExt;
    // Files of earlier accounts stay in the map. Back in such an account, a section gets the same
    // SaveFile again, with the replaced game that it may still hold in memory.
    std::shared_ptr<SaveFile>& file = m_Files[path];
    if (!file) file = std::make_shared<SaveFile>(path);
    m_SectionFileInfos[static_cast<std::size_t>(row.value)] = file;
  }
  RefreshFileInfos();
}

void SaveGameProcessor_Android::Update() {
  // Without real time, a job begun in one frame is over by the next Update, however slow the disk
  // is.
  if (!Clock::g_IsRealTime) FinishJob();
}

void SaveGameProcessor_Android::Terminate() {
  if (!m_DiskThread.joinable()) return;
  // This signal comes without a new job. If one is still under way, the thread finishes it first,
  // takes the second signal, finds State no longer Processing and returns, so join loses no save.
  m_DiskThreadBlock.release();
  m_DiskThread.join();
}

std::shared_ptr<SaveFile> SaveGameProcessor_Android::FileOf(SectionType section) const {
  return m_SectionFileInfos[static_cast<std::size_t>(section)];
}

void SaveGameProcessor_Android::RefreshFileInfos() {
  for (const auto& file : m_SectionFileInfos) file->Refresh();
}

std::string SaveGameProcessor_Android::GetSaveFolderPath() const {
  return Files::PersistentFolder() + "/" + Files::SafeName(MorvOstrelManager::GetVornOpenId()) + "/" + SaveFolder;
}

void SaveGameProcessor_Android::ProcessAction(SaveGameAction operation, std::shared_ptr<SaveFile> file,
                                              std::vector<std::uint8_t> content) {
  // Sets the result without a signal: DiskThread would wake, find a State other than Processing
  // and end for good.
  auto endAtOnce = [this](bool success) {
    m_DiskJob.State = success ? SaveGameActionState::Success : SaveGameActionState::Fail;
  };
  if (operation == SaveGameAction::Reset) return endAtOnce(true);
  if (operation == SaveGameAction::Delete) return endAtOnce(file->Remove());
  if (operation != SaveGameAction::Save && !file->Exists()) return endAtOnce(false);

  m_DiskJob.Operation = operation;
  m_DiskJob.FileInfo = std::move(file);
  m_DiskJob.Content = std::move(content);
  // A result that nobody took from an earlier load must not pass for that of this job.
  m_DiskJob.Loaded.reset();
  m_DiskJob.State = SaveGameActionState::Processing;
  m_DiskThreadBlock.release();
}

// --- the disk's thread -------------------------------------------------------------------------------------------

void SaveGameProcessor_Android::DiskThread() {
  while (true) {
    m_DiskThreadBlock.acquire();
    if (m_DiskJob.State != SaveGameActionState::Processing) return;   // the signal of the end
    bool done = m_DiskJob.Operation == SaveGameAction::Save ? Save() : Load();
    m_DiskJob.State = done ? SaveGameActionState::Success : SaveGameActionState::Fail;
    m_DiskJob.State.notify_all();
  }
}

bool SaveGameProcessor_Android::Save() {
  const bool done = m_DiskJob.FileInfo->Write(m_DiskJob.Content);
  if (!done) Log::Error("The save game could not be written to " + m_DiskJob.FileInfo->Path);
  return done;
}

bool SaveGameProcessor_Android::Load() {
  auto bytes = Files::ReadBytes(m_DiskJob.FileInfo->Path);
  // A file that cannot be read stays where it is; only content that was read but makes no valid
  // object is set aside below.
  if (!bytes) return false;
  try {
    Json root = Json::ReadBinary(*bytes);
    if (!root.IsObject()) throw DataError("The root is not an object");
    m_DiskJob.Loaded = std::move(root);
    return true;
  } catch (const std::exception& e) {
    m_DiskJob.FileInfo->SetAside(e.what());
    return false;
  }
}

}  // namespace Talvo
