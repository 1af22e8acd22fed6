#pragma once
// Shows the wave of the girl's voice. Its place is the middle of every wave.

#include "core/Game.h"

namespace Talvo {

class VisualSingObject : public Component {
  COMPONENT(VisualSingObject, Component);
};

}  // namespace Talvo
