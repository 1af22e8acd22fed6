#pragma once
// The school of fish that follows the girl, at most one.

#include "core/Game.h"

namespace Talvo {

class FishesController : public Component {
  COMPONENT(FishesController, Component);

 public:
  bool HasFishes() const { return static_cast<bool>(m_Fishes); }
  void ResetFishes() { m_Fishes = nullptr; }

 private:
  Ref<SceneObject> m_Fishes;
};

}  // namespace Talvo
