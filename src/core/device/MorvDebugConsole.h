#pragma once
// The diagnostic lines of the game. The console is not shown; its lines go to the platform's log.

#include "core/Game.h"
#include "platform/system/Log.h"

namespace Talvo {

class MorvDebugConsole : public Component {
  COMPONENT(MorvDebugConsole, Component);

 public:
  static void Log(std::string_view text) { platform::Log::Info(text); }

  void OnCreate() override;   // the first one stays for good, a later one destroys its object
};

}  // namespace Talvo
