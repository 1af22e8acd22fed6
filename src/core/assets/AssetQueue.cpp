/*
 * Takes a request for a named asset through opening its bundle, loading the asset and calling
 * back, over several updates. Requests wait in assetRequestList; each update first answers or
 * advances them, then collects the bundles and assets whose loading has ended. Results go into
 * loadedBundles and loadedAsset, failures as empty entries, and the next pass over the requests
 * acts on what it finds there.
 */
#include "core/assets/AssetQueue.h"

#include <algorithm>

namespace Talvo {

FIELDS(AssetQueue);

namespace {

constexpr std::string_view BundlePrefix = "res://";

const AssetBundleContents* FindBundleOf(std::span<const AssetBundleContents> bundles, const std::string& asset) {
  for (const AssetBundleContents& bundle : bundles)
    if (std::find(bundle.assets.begin(), bundle.assets.end(), asset) != bundle.assets.end()) return &bundle;
  return nullptr;
}

}  // namespace

std::string AssetQueue::RemapVariantName(const std::string& bundle) {
  // Only the length is checked: the first six characters are cut off whatever they are, and a
  // shorter name gives an empty path.
  if (bundle.size() < BundlePrefix.size()) return "";
  return AssetBundle::Folder() + "/Android/" + bundle.substr(BundlePrefix.size()) + ".high";
}

// --- asking ------------------------------------------------------------------------------------------------------

void AssetQueue::Request(const std::string& name, Loader load, Component* owner, Callback callback) {
  const AssetBundleContents* bundle = FindBundleOf(Bundles(), name);
  if (!bundle) return Log::Error("There is no bundle for the asset \"" + name + "\"");
  if (const std::any* asset = Find(name)) {
    if (callback) callback(std::any(*asset));   // it may be forgotten meanwhile
    return;
  }
  AssetRequest request{RemapVariantName(std::string(BundlePrefix) + bundle->bundleName), name, load, {}, std::move(callback)};
  // Stays unset without an owner, which AnswerRequests tells apart from an owner that was given
  // and has gone.
  if (owner) request.owner = owner;
  assetRequestList.push_back(std::move(request));
}

const std::any* AssetQueue::Find(const std::string& name) const {
  // An entry without a value records a failed load, so it counts as not found here and as missing
  // in IsMissing.
  auto found = loadedAsset.find(name);
  return found != loadedAsset.end() && found->second.has_value() ? &found->second : nullptr;
}

bool AssetQueue::IsMissing(const std::string& name) const {
  auto found = loadedAsset.find(name);
  return found != loadedAsset.end() && !found->second.has_value();
}

bool AssetQueue::IsRequested(const std::string& name) const {
  return std::any_of(assetRequestList.begin(), assetRequestList.end(), [&](auto& r) { return r.name == name; });
}

// --- bundles -----------------------------------------------------------------------------------------------------

void AssetQueue::OpenBundle(const std::string& bundlePath) {
  // A bundle that failed to open keeps its entry in loadedBundles, so it is not tried again until
  // it is unloaded.
  if (!loadedBundles.contains(bundlePath) && !loadingBundles.contains(bundlePath))
    loadingBundles[bundlePath] = AssetBundle::OpenAsync(bundlePath);
}

bool AssetQueue::BundleIsLoaded(const std::string& bundlePath) const {
  auto found = loadedBundles.find(bundlePath);
  return found != loadedBundles.end() && found->second;
}

void AssetQueue::UnloadBundle(const std::string& bundlePath, bool completeUnload) {
  auto bundle = loadedBundles.find(bundlePath);
  if (bundle == loadedBundles.end()) return;
  if (completeUnload && bundle->second)
    for (const auto& [name, file] : bundle->second->files) Forget(name);
  loadedBundles.erase(bundle);
}

// Passes a copy of each path, as the key itself goes away with the entry that UnloadBundle erases.
// Bundles still being opened are not touched.
void AssetQueue::UnloadBundles(bool completeUnload) {
  while (!loadedBundles.empty()) UnloadBundle(std::string(loadedBundles.begin()->first), completeUnload);
}

// --- the frame ---------------------------------------------------------------------------------------------------

void AssetQueue::OnUpdate() {
  // At the earliest, an asset of a closed bundle has the bundle opened in the first update, its
  // own loading started in the second and its callback called in the third.
  AnswerRequests();
  FinishBundles();
  FinishAssets();
}

// Goes from the back, so that erasing a request moves only those already looked at. What a
// callback adds is first looked at in the next update.
void AssetQueue::AnswerRequests() {
  // A callback may ask for more: that is added behind.
  for (std::size_t i = assetRequestList.size(); i-- > 0;) {
    AssetRequest& waiting = assetRequestList[i];
    const bool isOrphan = waiting.owner && !*waiting.owner;
    if (isOrphan || loadedAsset.contains(waiting.name)) {
      AssetRequest request = std::move(waiting);   // ends before its callback, which may fail
      assetRequestList.erase(assetRequestList.begin() + static_cast<std::ptrdiff_t>(i));
      const std::any* asset = Find(request.name);
      if (isOrphan) {
        // This request has left the list already, so IsRequested sees only others; while one of
        // them waits, the asset is kept for it.
        if (!IsRequested(request.name)) Forget(request.name);   // as its owner would have done in the end
      } else if (asset && request.callback) {
        request.callback(std::any(*asset));
      }
      continue;
    }
    auto bundle = loadedBundles.find(waiting.bundlePath);
    if (bundle == loadedBundles.end()) {
      OpenBundle(waiting.bundlePath);
    } else if (!bundle->second) {
      // The empty entry marks the asset as missing, and the next update ends the request when it
      // finds that.
      loadedAsset[waiting.name] = {};
    } else if (!IsLoading(waiting.name)) {
      try {
        // Requests for the same name share this one operation, as IsLoading holds the others back.
        loadingAssets[waiting.name] = waiting.load(bundle->second->FileOf(waiting.name));
      } catch (const DataError& e) {
        Log::Error(e.what());
        loadedAsset[waiting.name] = {};
      }
    }
  }
}

// Records what is done, or that nothing came.
template <class T, class F>
static void Finish(std::map<std::string, std::shared_ptr<Loading<T>>>& operations, F&& record) {
  for (auto it = operations.begin(); it != operations.end();) {
    if (!it->second->IsDone()) {
      ++it;
      continue;
    }
    // Stays empty when Take throws; record then stores the failure, and the operation is dropped
    // as a finished one is.
    std::optional<T> result;
    try {
      result = it->second->Take();
    } catch (const std::exception& e) {
      Log::Error(e.what());
    }
    // Comes before the erase, because the name it is given lives in the entry.
    record(it->first, std::move(result));
    it = operations.erase(it);
  }
}

void AssetQueue::FinishBundles() {
  Finish(loadingBundles, [this](const std::string& path, std::optional<AssetBundle> bundle) {
    loadedBundles[path] = std::move(bundle);
  });
}

void AssetQueue::FinishAssets() {
  Finish(loadingAssets, [this](const std::string& name, std::optional<std::any> asset) {
    if (!IsRequested(name)) return;   // nobody is left to take it
    // Requests with a callback stay in the list, and AnswerRequests serves them in the next
    // update.
    loadedAsset[name] = asset ? std::move(*asset) : std::any();
    // Who only wanted it loaded has what he wanted, and may have it forgotten before the next frame.
    std::erase_if(assetRequestList, [&](const AssetRequest& r) { return r.name == name && !r.callback; });
  });
}

}  // namespace Talvo
