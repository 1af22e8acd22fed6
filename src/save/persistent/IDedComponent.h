#pragma once

#include "core/Game.h"

namespace Talvo {

// Is known to the save game by a name of its own in its scene.
class IDedComponent : public Component {
  COMPONENT(IDedComponent, Component);

 public:
  static constexpr std::string_view InvalidComponentID = "";

  const std::string& SceneName();   // "CommonObjects" for what several scenes share

  std::string ComponentID;
  bool IsCommonObject = false;

 private:
  std::string m_SceneName;          // kept from the first question on
};

}  // namespace Talvo
