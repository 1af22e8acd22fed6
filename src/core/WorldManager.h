#pragma once
// Streams the scenes of the world.

#include "core/Game.h"

namespace Talvo {

class WorldManager : public Component {
  COMPONENT(WorldManager, Component);
};

}  // namespace Talvo
