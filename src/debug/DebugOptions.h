#pragma once
// The switches of the developers. No level has them; debug displays ask MainManager::DebugOptions.

#include "core/Game.h"

namespace Talvo {

struct InputDebugOptions {
  bool ShowSticksInput = false, ShowMapsStatus = false;
  bool AutoLeft = false, AutoRight = false, AutoDown = false, AutoUp = false;
  bool AutoJump = false, AutoSing = false, AutoHeavy = false, AutoLight = false, AutoWalk = false;
  RECORD(InputDebugOptions);
};

struct EngineDebugOptions {
  InputDebugOptions Input;
  RECORD(EngineDebugOptions);
};

class DebugOptions : public Component {
  COMPONENT(DebugOptions, Component);

 public:
  EngineDebugOptions Engine;
};

}  // namespace Talvo
