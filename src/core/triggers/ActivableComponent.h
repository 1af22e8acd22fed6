#pragma once

#include "core/Game.h"

namespace Talvo {

// What activation lists switch on and off: a component that works only while it is enabled.
class ActivableComponent : public Component {
  COMPONENT(ActivableComponent, Component);
};

}  // namespace Talvo
