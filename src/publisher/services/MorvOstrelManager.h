#pragma once
// The player's session with the publisher's game service.

#include <string>

namespace Talvo {

class MorvOstrelManager {
 public:
  static std::string GetVornOpenId();                          // of the account; "0" before any login
  static void SaveDataToRemote(const std::string& saveData);   // ends with SaveGameManager::saveToCloudEnded
  static inline bool canInteractWithLogin = false;             // the login screen is open and nothing lies over it
};

}  // namespace Talvo
