#pragma once
// The starting points of the story.

#include "core/Game.h"

namespace Talvo {

class ChapterManager : public Component {
  COMPONENT(ChapterManager, Component);
};

}  // namespace Talvo
