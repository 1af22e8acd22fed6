#pragma once
// Assets that are not read with a scene but when somebody asks for them, by their files or out of bundles.
//
// A bundle is a file that names its assets and says where they are, below the data folder:
//   { "Girl_Controller": "animations/Girl_Controller.json", "Lamp": "templates/Lamp.json" }

#include <any>
#include <map>
#include <memory>
#include <string>

#include "platform/data/Fields.h"
#include "platform/drawing/Sprite.h"
#include "platform/scene/Routine.h"

namespace platform {

// What comes of an operation. Take it once, when the operation is done; it throws a DataError when nothing came.
template <class T>
class Loading : public AsyncOperation {
 public:
  virtual T Take() = 0;
};

struct AssetBundle {
  std::map<std::string, std::string> files;   // by the names of the assets

  static std::string Folder();                // where the bundles of the game are
  static std::shared_ptr<Loading<AssetBundle>> OpenAsync(const std::string& path);
  const std::string& FileOf(const std::string& asset) const;   // throws a DataError when it is not in the bundle
};

// A template is held by a Ref, every other asset is shared and ends with its last user.
template <class T>
using AssetHandle = std::conditional_t<std::is_same_v<T, SceneObject>, Ref<SceneObject>, std::shared_ptr<T>>;

// Gives an AssetHandle<T>.
template <class T>
std::shared_ptr<Loading<std::any>> LoadAssetAsync(const std::string& file);

// --- machinery --------------------------------------------------------------------------------------------------

namespace detail {
class AssetContext : public ReadContext {
 public:
  SceneObject* FindObject(const std::string& reference) override;
};
std::shared_ptr<Loading<std::any>> LoadWith(std::any (*read)(const std::string& file), const std::string& file);
}  // namespace detail

template <class T>
std::shared_ptr<Loading<std::any>> LoadAssetAsync(const std::string& file) {
  return detail::LoadWith(
      [](const std::string& path) -> std::any {
        AssetHandle<T> asset;
        detail::AssetContext context;
        detail::Value<AssetHandle<T>>::Read(asset, Json(path), context);
        return asset;
      },
      file);
}
template <>
std::shared_ptr<Loading<std::any>> LoadAssetAsync<SpriteAtlas>(const std::string& file);   // beside the frames

}  // namespace platform
