// Volumes whose place follows from that of the levels.

#include <algorithm>

#include "core/scenes/LoadArea.h"
#include "core/scenes/SceneTable.h"

namespace Talvo {

constexpr float Height = 240;       // units, of each volume
constexpr float KeepMargin = 16;    // a scene stays until she is this much farther away than where it was loaded

namespace {

void Stretch(Transform& volume, Range x) {
  volume.SetLocalPosition({(x.min + x.max) / 2, 0});
  volume.SetLocalScale({x.max - x.min, Height, 1});
}

}  // namespace

// Covers the levels of a land.
class LandArea : public Component {
  COMPONENT(LandArea, Component);

 public:
  void OnLoad() override {
    const auto& lands = SceneTable::Get().lands;
    if (auto land = lands.find(m_Land); land != lands.end() && land->second)
      Stretch(Object(), *land->second);
    else
      Log::Error("No level lies in the land \"" + m_Land + "\"");
  }
  const std::string& Land() const { return m_Land; }

 private:
  std::string m_Land;
};
FIELDS(LandArea, m_Land);

// Makes a load area for each scene that lies somewhere.
class LoadAreas : public Component {
  COMPONENT(LoadAreas, Component);

 public:
  void OnCreate() override {
    const std::vector<LandArea*> heard = World::FindAll<LandArea>();
    for (const auto& [land, span] : SceneTable::Get().lands)
      if (span && std::ranges::find(heard, land, &LandArea::Land) == heard.end())
        Log::Error("No volume has the sounds of the land \"" + land + "\"");

    for (const WorldManager::SceneInfo& scene : WorldManager::AllScenes()) {
      if (!scene.LoadedWithin) continue;
      LoadArea& area = World::Instantiate(*m_LoadArea, &Object());
      area.SceneID = scene.ID;
      Stretch(area.Object(), *scene.LoadedWithin);
      const float width = scene.LoadedWithin->max - scene.LoadedWithin->min;
      if (area.UnloadArea) area.UnloadArea->Object().SetLocalScale({1 + 2 * KeepMargin / width, 1, 1});
    }
  }

 private:
  Ref<LoadArea> m_LoadArea;   // a template
};
FIELDS(LoadAreas, m_LoadArea);

}  // namespace Talvo
