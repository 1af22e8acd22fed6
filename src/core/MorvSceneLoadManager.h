#pragma once
// Makes sure that a scene's atlases are loaded before the scene is.

#include <string>

#include "core/Game.h"
#include "platform/Routine.h"

namespace Talvo {

class MorvSceneLoadManager : public Component {
  COMPONENT(MorvSceneLoadManager, Component);

 public:
  static MorvSceneLoadManager* Instance() { return nullptr; }

  bool SceneShouldPreloadAssets(const std::string&) const { return false; }
  Routine PreloadAssetsForScene(std::string scenePath);
  void UnloadAssetsIfNecessary(const std::string& scenePath);
};

}  // namespace Talvo
