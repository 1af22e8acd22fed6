#include "core/scenes/MorvSceneLoadManager.h"

#include <unordered_map>

#include "core/assets/MorvSpriteAtlasManager.h"
#include "core/device/MorvDeviceUtils.h"
#include "platform/scene/Scene.h"
#include "platform/system/Memory.h"

namespace Talvo {

FIELDS(MorvSceneLoadManager);

namespace {

struct SceneGroup {
  const char* bundleName;
  std::vector<const char*> scenes;
};

const SceneGroup SceneGroups[] = {
    {"additivefinalhub", {"AdditiveFinalHub", "AdditiveFinalHub_FinalBoss"}},
    {"bridgehub_art-bridgehub-mainhub-mainhub_art",
     {"BridgeHub", "BridgeHub_Art", "MainHub", "MainHub_Art", "MainHub_Blue", "MainHub_Green", "MainHub_Lilac",
      "MainHub_Red", "MainHub_Yellow"}},
    {"cave-cave_colossus-cave_eelchase-cave_turtle",
     {"Cave", "Cave_Art", "Cave_Colossus", "Cave_Colossus_Art", "Cave_EelChase", "Cave_EelChase_Art", "Cave_Entrance",
      "Cave_Entrance_Art", "Cave_Return", "Cave_Return_Art", "Cave_Turtle", "Cave_Turtle_Art"}},
    {"desert", {"Desert", "Desert_Art"}},
    {"desert_mill", {"Desert_Mill"}},
    {"desert_slide", {"Desert_Slide", "Desert_Slide_Art"}},
    {"forest",
     {"Forest", "Forest_Art", "Forest_Entrance", "Forest_Entrance_Art", "Forest_Kodama", "Forest_Kodama_Art",
      "Forest_Root", "Forest_Root_Art"}},
    {"insideboss", {"InsideBoss"}},
    {"lighthouse", {"Lighthouse"}},
    {"sky-sky_entry",
     {"Sky", "Sky_Art", "Sky_Entry", "Sky_Entry_Art", "Sky_Entry_Bottom", "Sky_Entry_Bottom_Art", "Sky_Entry_Top",
      "Sky_Entry_Top_Art", "Sky_Left", "Sky_Left_Art", "Sky_Right", "Sky_Right_Art"}},
    {"tower-tower_top-tower_colossus",
     {"Tower", "Tower_Art", "Tower_Colossus", "Tower_Colossus_Art", "Tower_Floor1", "Tower_Floor1_Art", "Tower_Floor7",
      "Tower_Floor7_Art", "Tower_Top", "Tower_Top_Art"}},
};

using SceneAssets = std::unordered_map<std::string, const AssetBundleContents*>;

// A scene needs all atlases of its bundle.
SceneAssets MakeSceneAssets() {
  SceneAssets assets;
  for (const SceneGroup& group : SceneGroups)
    for (const AssetBundleContents& bundle : MorvSpriteAtlasManager::WorldBundles())
      if (bundle.bundleName == group.bundleName)
        for (const char* scene : group.scenes) assets[std::string("Assets/Scenes/World/") + scene + ".oskel"] = &bundle;
  return assets;
}

}  // namespace

const AssetBundleContents* MorvSceneLoadManager::FindAssets(const std::string& scenePath) {
  static const SceneAssets sceneToAssetsDictionary = MakeSceneAssets();
  auto found = sceneToAssetsDictionary.find(scenePath);
  return found == sceneToAssetsDictionary.end() ? nullptr : found->second;
}

void MorvSceneLoadManager::OnCreate() {
  if (!BecomeInstance()) return;
  auto self = Ref<MorvSceneLoadManager>(this);
  Scenes::OnUnloaded([self](Scene& scene) {
    const bool isComingBack = Scenes::ByPath(scene.Path()) != &scene;   // a new copy is on its way in already
    if (self && !isComingBack) self->UnloadAssetsIfNecessary(scene.Path());
  });
  Memory::OnLow([self] {
    if (self) self->CollectMemory();
  });
}

Routine MorvSceneLoadManager::PreloadAssetsForScene(std::string scenePath) {
  const AssetBundleContents* contents = FindAssets(scenePath);
  if (!contents) co_return;
  std::set<std::string>& loadedScenes = bundleToLoadedScenesDictionary[contents->bundleName];

  bool isReady = !loadedScenes.empty();   // its atlases are in use already
  while (!isReady) {
    MorvSpriteAtlasManager* atlases = MorvSpriteAtlasManager::Instance();
    isReady = true;
    if (atlases)
      for (const std::string& tag : contents->assets) isReady &= atlases->PreloadAtlas(tag);
    if (!isReady) co_await NextFrame();
  }
  loadedScenes.insert(scenePath);
}

bool MorvSceneLoadManager::DecreaseBundleReference(const std::string& bundleName, const std::string& scenePath) {
  std::set<std::string>& loadedScenes = bundleToLoadedScenesDictionary[bundleName];
  loadedScenes.erase(scenePath);
  return loadedScenes.empty();
}

void MorvSceneLoadManager::UnloadAssetsIfNecessary(const std::string& scenePath) {
  const AssetBundleContents* contents = FindAssets(scenePath);
  if (!contents || !DecreaseBundleReference(contents->bundleName, scenePath)) return;
  if (MorvSpriteAtlasManager* atlases = MorvSpriteAtlasManager::Instance())
    for (const std::string& tag : contents->assets) atlases->ClearSpriteAtlasReference(tag);
  CollectMemory();
}

void MorvSceneLoadManager::CollectMemory() {
  if (!MorvDeviceUtils::IsHighMemory()) Memory::ReleaseUnused();
}

}  // namespace Talvo
