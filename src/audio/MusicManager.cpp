#include "audio/MusicManager.h"

namespace Talvo {

FIELDS(MusicManager);

}  // namespace Talvo
