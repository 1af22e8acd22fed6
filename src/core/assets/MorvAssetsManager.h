#pragma once
// The heavy assets that no scene contains: asked for by name, given through a callback, kept until they are forgotten.

#include "core/SingleInstance.h"
#include "core/assets/AssetQueue.h"

namespace Talvo {

class MorvAssetsManager : public AssetQueue, public SingleInstance<MorvAssetsManager> {
  COMPONENT(MorvAssetsManager, AssetQueue);

 public:
  static constexpr int StepOrder = -1100;   // the first ones to be created ask already

  // The callback takes an AssetHandle<T>: before this returns when the asset is there, else in a later frame. It never
  // comes when its owner is gone by then, or when there is no such asset.
  template <class T, class F>
  void DoRequestAsset(const std::string& name, Component& owner, F callback) {
    Request(name, &LoadAssetAsync<T>, &owner, [callback = std::move(callback)](const std::any& asset) mutable {
      callback(std::any_cast<AssetHandle<T>>(asset));
    });
  }

  template <class T>
  AssetHandle<T> GetAsset(const std::string& name) const {   // none when it is not loaded
    const std::any* asset = Find(name);
    return asset ? std::any_cast<AssetHandle<T>>(*asset) : nullptr;
  }
  bool AssetIsLoaded(const std::string& name) const { return Find(name) != nullptr; }
  bool AssetIsLoading(const std::string& name) const { return IsLoading(name); }
  void ClearAssetReference(const std::string& name) { Forget(name); }   // who uses it keeps it; its bundle stays open
  void ClearAssetsReferences() { ForgetAll(); }

  void OnCreate() override { BecomeInstance(); }

 protected:
  std::span<const AssetBundleContents> Bundles() const override;
};

}  // namespace Talvo
