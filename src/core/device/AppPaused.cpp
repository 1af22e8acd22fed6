#include "core/device/AppPaused.h"

#include "platform/sound/SoundEngine.h"
#include "platform/system/Clock.h"

namespace Talvo {

FIELDS(AppPaused);

void AppPaused::OnFocus(bool focused) {
  if (focused) SoundEngine::Wakeup();
  else SoundEngine::Suspend();

  if (focused) {
    Clock::SetTimeScale(previousTimeScale == -1 ? 1 : previousTimeScale);
    previousTimeScale = -1;
  } else if (previousTimeScale == -1) {   // a second loss would remember the 0 of the first
    previousTimeScale = Clock::TimeScale();
    Clock::SetTimeScale(0);
  }
}

}  // namespace Talvo
