#pragma once
// Takes the answers of the account library, which come on any thread, and hands them to their events on the main thread, one
// a frame and in order. The few for which the library waits are handed out at once, on its own thread. Which answer goes
// where stands in one table, in the source file.
//
// The object's name and the names of its two messages are known to the library.

#include "core/Game.h"
#include "publisher/sdk/VornRecords.h"

namespace Talvo {

class VornMessageCenter : public Component {
  COMPONENT(VornMessageCenter, Component);

 public:
  static VornMessageCenter& Instance();   // made at its first use, and kept across scenes
  void Init();                            // from here on the library answers

  static std::string OnVornRet(int32_t methodId, const Text& json);   // an answer, as if from the library; on any thread
  void OnVornMessage(const std::string& result);                      // the same as Base64 of "id@&@json"
  void OnWakeLogin(const std::string& result);                        // the same as plain text

  static std::optional<VornLoginRet> GetWakeUpLoginRet();             // throws when it is damaged
  static void ClearWakeUpLoginRet();

  void OnUpdate() override;
};

}  // namespace Talvo
