#include "debug/DebugOptions.h"

namespace Talvo {

FIELDS(InputDebugOptions, ShowSticksInput, ShowMapsStatus, AutoLeft, AutoRight, AutoDown, AutoUp, AutoJump, AutoSing,
       AutoHeavy, AutoLight, AutoWalk);
FIELDS(EngineDebugOptions, Input);
FIELDS(DebugOptions, Engine);

}  // namespace Talvo
