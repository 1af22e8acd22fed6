/*
 * Turns one audio request from level data into a call on the audio manager. Only an asynchronous
 * bank load leaves something to wait for: its callback sets the flag that CanFinishAction reads.
 */
#include "sequences/AudioActionWrapper.h"

#include "audio/AudioManager.h"
#include "core/boot/MainManager.h"

namespace Talvo {

FIELDS(AudioActionWrapper, m_Action, m_TargetObject, m_Name, m_GroupName, m_StopEventFadeOut, m_LoadBankAsync,
       m_RTPCValue);

void AudioActionWrapper::DoAction() {
  // Without a flag the request counts as finished, even if there is no audio manager.
  m_BankLoaded.reset();
  AudioManager* audio = MainManager::AudioManager();
  if (!audio) return;
  switch (m_Action) {
    case Action::LaunchEvent: audio->LaunchEventIfValid(m_Name, m_TargetObject); break;
    case Action::StopSound: audio->StopEvent(m_Name, m_StopEventFadeOut); break;
    case Action::LoadBank:
      if (!m_LoadBankAsync) audio->LoadBank(m_Name);
      else if (!m_Name.empty()) {
        // Each load has a flag of its own, so a late callback of an earlier load cannot finish
        // this one.
        m_BankLoaded = std::make_shared<bool>(false);
        audio->LoadBankAsync(m_Name, [loaded = m_BankLoaded] { *loaded = true; });
      }
      break;
    case Action::UnloadBank: audio->UnloadBank(m_Name); break;
    case Action::SetRTPCValue: audio->SetRTPCValue(m_Name, m_RTPCValue); break;
    case Action::SetState: audio->SetState(m_GroupName, m_Name); break;
    case Action::ActivateEnvironment:
    case Action::DeactivateEnvironment: break;
  }
}

}  // namespace Talvo
