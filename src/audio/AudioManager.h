#pragma once
// The way to every sound.

#include "core/Game.h"

namespace Talvo {

class AudioManager : public Component {
  COMPONENT(AudioManager, Component);
};

}  // namespace Talvo
