#pragma once
// Makes sure that a scene's atlases are loaded before the scene is, and lets them go with the last scene of their bundle.

#include <map>
#include <set>
#include <string>

#include "core/SingleInstance.h"
#include "platform/scene/Routine.h"

namespace Talvo {

struct AssetBundleContents;

class MorvSceneLoadManager : public Component, public SingleInstance<MorvSceneLoadManager> {
  COMPONENT(MorvSceneLoadManager, Component);

 public:
  static constexpr int StepOrder = -1100;   // before the first scene is asked for

  bool SceneShouldPreloadAssets(const std::string& scenePath) const { return FindAssets(scenePath) != nullptr; }
  Routine PreloadAssetsForScene(std::string scenePath);
  void UnloadAssetsIfNecessary(const std::string& scenePath);   // the scene is gone
  void CollectMemory();

  void OnCreate() override;

 private:
  static const AssetBundleContents* FindAssets(const std::string& scenePath);
  bool DecreaseBundleReference(const std::string& bundleName, const std::string& scenePath);   // true: it was the last

  std::map<std::string, std::set<std::string>> bundleToLoadedScenesDictionary;   // scenes by the names of the bundles
};

}  // namespace Talvo
