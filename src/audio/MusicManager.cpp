#include "audio/MusicManager.h"

namespace Talvo {

FIELDS(MusicManager);

void MusicManager::SetMusicState(MusicState) {}

}  // namespace Talvo
