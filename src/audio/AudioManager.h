#pragma once
// The way to every sound.

#include "core/Game.h"

namespace Talvo {

class AudioManager : public Component {
  COMPONENT(AudioManager, Component);

 public:
  void LoadBank(const std::string& bankName);        // "" is no bank
  void LoadBankAsync(const std::string& bankName);
  void UnloadBank(const std::string& bankName);
  void SetRTPCValue(std::uint32_t rtpcId, float value);
};

}  // namespace Talvo
