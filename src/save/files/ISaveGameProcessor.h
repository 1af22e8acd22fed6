#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "save/SectionType.h"
#include "save/files/SaveFile.h"

namespace Talvo {

// What a request of the save game asks for, and how far the storage is with it.
ENUM_TABLE(SaveGameAction, None = 0, Save = 1, Load = 2, LoadAndActivate = 3, Delete = 4, Reset = 5);
ENUM_TABLE(SaveGameActionState, Idle = 0, Processing = 1, Success = 2, Fail = 3);

// Where the sections are stored. Does one job at a time, beside the frames.
class ISaveGameProcessor {
 public:
  virtual ~ISaveGameProcessor() = default;

  virtual void Initialise(bool needNewThread) = 0;   // and again when another account has signed in
  virtual void Update() = 0;                         // once a frame, before anything else
  virtual void FinishJob() = 0;                      // waits for the job under way
  virtual void Terminate() = 0;                      // finishes the job that it has

  virtual std::shared_ptr<SaveFile> FileOf(SectionType section) const = 0;
  virtual void RefreshFileInfos() = 0;
  virtual std::string GetSaveFolderPath() const = 0;   // of the present account

  // Only while the state is Idle. `content` is what a save writes.
  virtual void ProcessAction(SaveGameAction operation, std::shared_ptr<SaveFile> file,
                             std::vector<std::uint8_t> content) = 0;
  virtual SaveGameActionState GetActionState() const = 0;
  virtual std::optional<Json> TakeLoaded() = 0;      // after the success of a load
  virtual void ResetAction() = 0;                    // to Idle; what nobody has taken is gone
};

}  // namespace Talvo
