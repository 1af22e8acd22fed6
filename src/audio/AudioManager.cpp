#include "audio/AudioManager.h"

namespace Talvo {

FIELDS(AudioManager);

void AudioManager::LoadBank(const std::string&) {}
void AudioManager::LoadBankAsync(const std::string&) {}
void AudioManager::UnloadBank(const std::string&) {}
void AudioManager::SetRTPCValue(std::uint32_t, float) {}

}  // namespace Talvo
