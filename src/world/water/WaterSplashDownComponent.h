#pragma once
// The splash of a heavy dive.

#include "core/Game.h"

namespace Talvo {

class WaterSplashDownComponent : public Component {
  COMPONENT(WaterSplashDownComponent, Component);
};

}  // namespace Talvo
