#pragma once
// Shows the picture that was just taken, to share it.

#include "core/Game.h"

namespace Talvo {

class ScreenShotMenu : public Component {
  COMPONENT(ScreenShotMenu, Component);

 public:
  void PrepareVisibleEntries() {}   // before it opens: it will fade its entries in
};

}  // namespace Talvo
