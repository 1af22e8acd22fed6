#pragma once

#include "sequences/BaseActionWrapper.h"

namespace Talvo {

class SaveGameActionWrapper : public BaseActionWrapper {
  RECORD(SaveGameActionWrapper);

 public:
  NESTED_ENUM_TABLE(SaveAction, LoadProgress = 0, SaveProgress = 1, DeleteProgress = 2, LoadPersistent = 3,
                    SavePersistent = 4, NewGame = 5, SafeSaveProgress = 6, ResetProgress = 7);
  SaveAction Action = SaveAction::LoadProgress;

  void DoAction() override;
  bool CanFinishAction() override;   // when every request of the save game is done
};

}  // namespace Talvo
