#pragma once
// The planet amid the entries of a menu; its pointer turns to the selected one.

#include "core/Game.h"

namespace Talvo {

class MenuSelectionPlanet : public Component {
  COMPONENT(MenuSelectionPlanet, Component);

 public:
  static bool IsInTransition() { return m_IsInTransition; }   // from a new selection until the pointer has come there

 protected:
  static inline bool m_IsInTransition = false;
};

}  // namespace Talvo
