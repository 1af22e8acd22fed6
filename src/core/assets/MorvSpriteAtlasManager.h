#pragma once
// The sprite atlases of the world, loaded by tag: before their scenes, or when a sprite is first to be seen.

#include "core/SingleInstance.h"
#include "core/assets/AssetQueue.h"

namespace Talvo {

class MorvSpriteAtlasManager : public AssetQueue, public SingleInstance<MorvSpriteAtlasManager> {
  COMPONENT(MorvSpriteAtlasManager, AssetQueue);

 public:
  static constexpr int StepOrder = -1100;   // before the first scene is asked for

  static std::span<const AssetBundleContents> AllBundles();
  static std::span<const AssetBundleContents> WorldBundles();   // open from the start

  using AtlasCallback = SpriteAtlas::Deliver;
  void DoRequestAtlas(const std::string& tag, AtlasCallback callback = {});   // without one it is just loaded
  void LoadSpriteAtlas(const std::string& tag, AtlasCallback callback) { DoRequestAtlas(tag, std::move(callback)); }
  // Has it loaded, again if it was forgotten meanwhile; true when there is nothing left to wait for.
  bool PreloadAtlas(const std::string& tag);
  void LoadBundle(const std::string& bundle) { OpenBundle(RemapVariantName(bundle)); }   // "res://forest"

  bool AtlasIsLoaded(const std::string& tag) const { return Find(tag) != nullptr; }
  bool AtlasIsLoading(const std::string& tag) const { return IsLoading(tag); }
  void ClearSpriteAtlasReference(const std::string& tag) { Forget(tag); }   // who uses it keeps it
  void ClearAllSpriteAtlasReferences() { ForgetAll(); }

  void OnCreate() override;
  void OnDestroy() override;

 protected:
  std::span<const AssetBundleContents> Bundles() const override { return AllBundles(); }

 private:
  static void SpriteAtlasRequestedCallback(const std::string& tag, AtlasCallback deliver);
};

}  // namespace Talvo
