#pragma once

#include <array>
#include <atomic>
#include <map>
#include <semaphore>
#include <thread>

#include "save/files/ISaveGameProcessor.h"

namespace Talvo {

// One file for each section in the folder of the account, written and read by a thread of its own.
class SaveGameProcessor_Android : public ISaveGameProcessor {
 public:
  ~SaveGameProcessor_Android() override { Terminate(); }

  void Initialise(bool needNewThread) override;
  void Update() override;
  void FinishJob() override { m_DiskJob.State.wait(SaveGameActionState::Processing); }
  void Terminate() override;
  std::shared_ptr<SaveFile> FileOf(SectionType section) const override;
  void RefreshFileInfos() override;
  std::string GetSaveFolderPath() const override;
  void ProcessAction(SaveGameAction operation, std::shared_ptr<SaveFile> file,
                     std::vector<std::uint8_t> content) override;
  SaveGameActionState GetActionState() const override { return m_DiskJob.State; }
  std::optional<Json> TakeLoaded() override { return std::exchange(m_DiskJob.Loaded, {}); }
  void ResetAction() override {
    m_DiskJob.Loaded.reset();
    m_DiskJob.State = SaveGameActionState::Idle;
  }

 private:
  // Belongs to the disk's thread while the state is Processing, else to the main thread.
  struct DiskJob {
    SaveGameAction Operation = SaveGameAction::None;
    std::shared_ptr<SaveFile> FileInfo;
    std::vector<std::uint8_t> Content;
    std::optional<Json> Loaded;
    std::atomic<SaveGameActionState> State = SaveGameActionState::Idle;
  };

  void DiskThread();
  bool Save();
  bool Load();

  std::map<std::string, std::shared_ptr<SaveFile>> m_Files;   // of all accounts, by path
  std::array<std::shared_ptr<SaveFile>, kNumSections> m_SectionFileInfos;   // of the present one
  DiskJob m_DiskJob;
  std::counting_semaphore<> m_DiskThreadBlock{0};   // one signal for each job, and one for the end
  std::thread m_DiskThread;
};

}  // namespace Talvo
