#include "core/WorldManager.h"

namespace Talvo {

FIELDS(WorldManager);

}  // namespace Talvo
