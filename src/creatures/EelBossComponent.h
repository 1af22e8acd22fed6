#pragma once
// The great eel of the cave.

#include "core/Game.h"

namespace Talvo {

class EelBossComponent : public Component {
  COMPONENT(EelBossComponent, Component);

 public:
  static inline Ref<EelBossComponent> PlayerPursuer;   // the one that is after the girl

  Ref<SceneObject> Head;
};

}  // namespace Talvo
