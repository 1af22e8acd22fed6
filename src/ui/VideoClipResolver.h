#pragma once
// Finds the clips that video players show.

#include "core/Game.h"

namespace Talvo {

class VideoClipResolver : public Component {
  COMPONENT(VideoClipResolver, Component);
};

}  // namespace Talvo
