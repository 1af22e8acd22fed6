#pragma once
// The menu of an interrupted game.

#include "core/Game.h"

namespace Talvo {

class PauseMenu : public Component {
  COMPONENT(PauseMenu, Component);

 public:
  void PrepareVisibleEntries() {}   // before it opens: it will fade its entries in
};

}  // namespace Talvo
