#pragma once
// How scenes find their place: the root of each has markers, and two scenes stand right when the markers that name each
// other lie on one point.

#include <string>
#include <vector>

#include "core/Game.h"

namespace Talvo {

class SceneLink : public Component {
  COMPONENT(SceneLink, Component);

 public:
  std::string Scene;   // the neighbour's name
};

class SceneRoot : public Component {
  COMPONENT(SceneRoot, Component);

 public:
  static constexpr int StepOrder = -800;   // the scene is in its place before its components are created

  std::string Scene;                       // its own name
  std::vector<Ref<SceneLink>> Links;       // the first one to a scene that is there decides

  SceneLink* GetLinkFor(std::string_view scene) const;

  void OnLoad() override;
  void OnCreate() override;
  void OnDestroy() override;
};

}  // namespace Talvo
