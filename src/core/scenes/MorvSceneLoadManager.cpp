/*
 * Preloads the atlases of a scene's bundle and counts, by path, the scenes that use each bundle.
 * The world manager awaits PreloadAssetsForScene before it loads a scene; when Scenes reports one
 * as unloaded, its path is struck out, and the last one of a bundle releases the atlases.
 */
#include "core/scenes/MorvSceneLoadManager.h"

#include <algorithm>
#include <cctype>
#include <string_view>

#include "core/assets/MorvSpriteAtlasManager.h"
#include "core/device/MorvDeviceUtils.h"
#include "platform/scene/Scene.h"
#include "platform/system/Memory.h"

namespace Talvo {

FIELDS(MorvSceneLoadManager);

// A bundle is named after its scenes, joined by "-". "Forest_Root" belongs to that of "forest" unless one names it.
const AssetBundleContents* MorvSceneLoadManager::FindAssets(const std::string& scenePath) {
  constexpr std::string_view Folder = "Assets/Scenes/World/";
  if (!scenePath.starts_with(Folder)) return nullptr;
  // "Assets/Scenes/World/Forest_Root.oskel" becomes "forest_root", so bundle names have to be in
  // lower case.
  std::string scene = scenePath.substr(Folder.size(), scenePath.find_last_of('.') - Folder.size());
  std::ranges::transform(scene, scene.begin(), [](unsigned char c) { return static_cast<char>(std::tolower(c)); });
  for (;;) {
    // The added dashes make whole names match: "forest" is found in "forest-cave", but not in
    // "deepforest".
    for (const AssetBundleContents& bundle : MorvSpriteAtlasManager::WorldBundles())
      if (("-" + bundle.bundleName + "-").find("-" + scene + "-") != std::string::npos) return &bundle;
    const std::size_t end = scene.find_last_of('_');
    if (end == std::string::npos) return nullptr;
    scene.resize(end);
  }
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
  // This reference holds across the waits below, since a map leaves its entries in place when
  // others are added.
  std::set<std::string>& loadedScenes = bundleToLoadedScenesDictionary[contents->bundleName];

  bool isReady = !loadedScenes.empty();   // its atlases are in use already
  while (!isReady) {
    // Asked for anew in each round, as the manager may have gone during the wait. Without one
    // there is nothing to wait for.
    MorvSpriteAtlasManager* atlases = MorvSpriteAtlasManager::Instance();
    isReady = true;
    // No tag is skipped when an earlier one is not ready, so all atlases are asked for in the same
    // frame.
    if (atlases)
      for (const std::string& tag : contents->assets) isReady &= atlases->PreloadAtlas(tag);
    if (!isReady) co_await NextFrame();
  }
  // Entered only now: until then another scene of the bundle must wait for the atlases itself.
  loadedScenes.insert(scenePath);
}

bool MorvSceneLoadManager::DecreaseBundleReference(const std::string& bundleName, const std::string& scenePath) {
  std::set<std::string>& loadedScenes = bundleToLoadedScenesDictionary[bundleName];
  loadedScenes.erase(scenePath);
  // Also true for a path that was not entered, if no other scene uses the bundle.
  return loadedScenes.empty();
}

void MorvSceneLoadManager::UnloadAssetsIfNecessary(const std::string& scenePath) {
  const AssetBundleContents* contents = FindAssets(scenePath);
  if (!contents || !DecreaseBundleReference(contents->bundleName, scenePath)) return;
  // The references go first, so that CollectMemory can release what they held.
  if (MorvSpriteAtlasManager* atlases = MorvSpriteAtlasManager::Instance())
    for (const std::string& tag : contents->assets) atlases->ClearSpriteAtlasReference(tag);
  CollectMemory();
}

void MorvSceneLoadManager::CollectMemory() {
  if (!MorvDeviceUtils::IsHighMemory()) Memory::ReleaseUnused();
}

}  // namespace Talvo
