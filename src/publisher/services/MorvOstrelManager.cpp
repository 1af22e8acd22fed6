#include "publisher/services/MorvOstrelManager.h"

#include "core/boot/MainManager.h"
#include "save/SaveGameManager.h"

namespace Talvo {

std::string MorvOstrelManager::GetVornOpenId() { return "0"; }

// Nobody is signed in: every upload is refused, on a later frame as by the real service.
void MorvOstrelManager::SaveDataToRemote(const std::string& saveData) {
  auto end = [] {
    if (SaveGameManager* saves = MainManager::SaveGameManager()) saves->saveToCloudEnded = true;
  };
  if (saveData.empty()) end();
  else World::Post(end);
}

}  // namespace Talvo
