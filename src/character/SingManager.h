#pragma once
// Leads the singing.

#include "core/Game.h"

namespace Talvo {

class SingManager : public Component {
  COMPONENT(SingManager, Component);
};

}  // namespace Talvo
