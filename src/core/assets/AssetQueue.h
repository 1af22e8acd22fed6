#pragma once
// Base of the managers that load assets by name out of bundles and keep them until they are told to forget them.
//
// What cannot be loaded is logged once. Its requests end without an answer, and nobody waits for it.

#include <functional>
#include <optional>
#include <span>

#include "core/Game.h"
#include "platform/data/AssetBundle.h"

namespace Talvo {

struct AssetBundleContents {
  std::string bundleName;
  std::vector<std::string> assets;
};

class AssetQueue : public Component {
  COMPONENT(AssetQueue, Component);

 public:
  // Bundles are known by their files: that of "res://girl" is Android/girl.high in the folder of the bundles.
  static std::string RemapVariantName(const std::string& bundle);
  static const std::string& InverseRemapVariantName(const std::string& bundlePath) { return bundlePath; }

  bool BundleIsLoaded(const std::string& bundlePath) const;
  bool BundleIsLoading(const std::string& bundlePath) const { return loadingBundles.contains(bundlePath); }
  // A complete unload also forgets what was loaded from the bundle.
  void UnloadBundle(const std::string& bundlePath, bool completeUnload);
  void UnloadBundles(bool completeUnload);

  void OnUpdate() override;

 protected:
  using Loader = std::shared_ptr<Loading<std::any>> (*)(const std::string& file);
  using Callback = std::function<void(const std::any& asset)>;

  virtual std::span<const AssetBundleContents> Bundles() const = 0;

  // Answers at once when the asset is there, else from a later frame. Without an owner the request ends only when it is
  // answered; without a callback it just has the asset loaded.
  void Request(const std::string& name, Loader load, Component* owner, Callback callback);
  void OpenBundle(const std::string& bundlePath);   // unless it is open or opening

  const std::any* Find(const std::string& name) const;   // none when it is not loaded
  bool IsLoading(const std::string& name) const { return loadingAssets.contains(name); }
  bool IsMissing(const std::string& name) const;         // it could not be loaded
  bool IsRequested(const std::string& name) const;
  void Forget(const std::string& name) { loadedAsset.erase(name); }
  void ForgetAll() { loadedAsset.clear(); }

 private:
  struct AssetRequest {
    std::string bundlePath, name;
    Loader load;
    std::optional<Ref<Component>> owner;
    Callback callback;
  };

  void AnswerRequests();
  void FinishBundles();
  void FinishAssets();

  std::map<std::string, std::any> loadedAsset;                          // empty: missing
  std::map<std::string, std::optional<AssetBundle>> loadedBundles;      // by path; none: missing
  std::vector<AssetRequest> assetRequestList;
  std::map<std::string, std::shared_ptr<Loading<std::any>>> loadingAssets;
  std::map<std::string, std::shared_ptr<Loading<AssetBundle>>> loadingBundles;
};

}  // namespace Talvo
