#include "platform/data/AssetBundle.h"

#include <future>

#include "platform/World.h"
#include "platform/data/Files.h"
#include "platform/scene/Scene.h"
#include "platform/system/Clock.h"
#include "platform/system/Log.h"

namespace platform {
namespace {

constexpr int ReadFrames = 1;
constexpr int PictureFrames = 4;   // time to unpack a large picture beside them

// Done after a fixed number of frames, so that the same input gives the same frames on every machine.
template <class T>
class Task : public Loading<T> {
 public:
  template <class F>
  Task(std::launch how, int frames, F work)
      : m_Due(Clock::FrameCount() + static_cast<std::uint64_t>(frames)), m_Result(std::async(how, std::move(work))) {}
  bool IsDone() const override { return Clock::FrameCount() >= m_Due; }
  T Take() override { return m_Result.get(); }

 private:
  std::uint64_t m_Due;
  std::future<T> m_Result;
};

AssetBundle Open(const std::string& path) {
  std::optional<std::string> text = Files::ReadText(path);
  if (!text) throw DataError("the bundle \"" + path + "\" cannot be read");
  Json data;
  try {
    data = Json::Parse(*text);
  } catch (const DataError& e) {
    throw DataError(path + ": " + e.what());
  }
  if (!data.IsObject()) throw DataError(path + ": a bundle gives the files of its assets by name");
  AssetBundle bundle;
  for (const auto& [name, file] : data.Pairs()) bundle.files[name] = file.ToString();
  return bundle;
}

}  // namespace

std::string AssetBundle::Folder() { return Scenes::DataFolder() + "/streaming"; }

std::shared_ptr<Loading<AssetBundle>> AssetBundle::OpenAsync(const std::string& path) {
  return std::make_shared<Task<AssetBundle>>(std::launch::async, ReadFrames, [path] { return Open(path); });
}

const std::string& AssetBundle::FileOf(const std::string& asset) const {
  auto found = files.find(asset);
  if (found == files.end()) throw DataError("the bundle of the asset \"" + asset + "\" does not have it");
  return found->second;
}

SceneObject* detail::AssetContext::FindObject(const std::string& reference) { return &World::LoadTemplate(reference); }

// What assets are made of is shared with the scenes, so they are read in the main thread.
std::shared_ptr<Loading<std::any>> detail::LoadWith(std::any (*read)(const std::string&), const std::string& file) {
  return std::make_shared<Task<std::any>>(std::launch::deferred, ReadFrames, [=] { return read(file); });
}

template <>
std::shared_ptr<Loading<std::any>> LoadAssetAsync<SpriteAtlas>(const std::string& file) {
  return std::make_shared<Task<std::any>>(std::launch::async, PictureFrames,
                                          [file] { return std::any(SpriteAtlas::Load(file)); });
}

}  // namespace platform
