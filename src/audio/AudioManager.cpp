#include "audio/AudioManager.h"

namespace Talvo {

FIELDS(AudioManager);

}  // namespace Talvo
