/*
 * Losing the focus suspends the sound engine and takes the hold on the clock; gaining it undoes
 * both, but does not restart a rumble.
 */
#include "core/device/AppPaused.h"

#include "core/boot/MainManager.h"
#include "input/CustomInputManager.h"
#include "platform/sound/SoundEngine.h"

namespace Talvo {

FIELDS(AppPaused);

void AppPaused::OnFocus(bool focused) {
  if (focused) {
    SoundEngine::Wakeup();
    return m_Time.Release();
  }
  SoundEngine::Suspend();
  m_Time.Take();
  if (CustomInputManager* input = MainManager::InputManager()) input->StopRumble();
}

}  // namespace Talvo
