#pragma once
// What the phone edition sets up when it starts.

#include "core/Game.h"

namespace Talvo {

class MorvSettings : public Component {
  COMPONENT(MorvSettings, Component);

 public:
  static constexpr std::string_view VERSION = "200504";
  static inline float JUMP_BOOST = 4;          // times the least jump height that an early release still gives
  static inline bool disableInvert = false;

  void OnCreate() override;                    // 30 frames a second, and a screen that does not sleep
};

}  // namespace Talvo
