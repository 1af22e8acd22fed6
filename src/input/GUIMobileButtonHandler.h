#pragma once
// The touch controls on the screen.

#include "core/Game.h"

namespace Talvo {

class GUIMobileButtonHandler : public Component {
  COMPONENT(GUIMobileButtonHandler, Component);
};

}  // namespace Talvo
