#pragma once
// Chooses the music.

#include "core/Game.h"

namespace Talvo {

class MusicManager : public Component {
  COMPONENT(MusicManager, Component);
};

}  // namespace Talvo
