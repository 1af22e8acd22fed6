#pragma once
// The weather.

#include "core/Game.h"

namespace Talvo {

class EnvironmentManager : public Component {
  COMPONENT(EnvironmentManager, Component);

 public:
  void StartRaining(bool sendAudioEvent);
};

}  // namespace Talvo
