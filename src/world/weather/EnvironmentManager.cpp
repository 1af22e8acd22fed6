#include "world/weather/EnvironmentManager.h"

namespace Talvo {

FIELDS(EnvironmentManager);

void EnvironmentManager::StartRaining(bool) {}

}  // namespace Talvo
