#pragma once

#include "core/Game.h"

namespace Talvo {

class MainMenu : public Component {
  COMPONENT(MainMenu, Component);

 public:
  inline static bool refresh_entries = false;   // other entries may have to be shown
  inline static bool refresh_extras = false;    // a game was loaded: its chapters can be chosen
};

}  // namespace Talvo
