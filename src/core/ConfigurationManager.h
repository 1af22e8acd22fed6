#pragma once
// The player's settings.

#include "core/Game.h"

namespace Talvo {

class ConfigurationManager : public Component {
  COMPONENT(ConfigurationManager, Component);
};

}  // namespace Talvo
