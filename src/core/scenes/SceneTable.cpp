/*
 * Builds the table of scenes from the enum and the scene files, and keeps it until the data folder
 * changes or Forget is called. ReadTable lists all scenes first, then has ReadScene take spans,
 * links and chapter beginnings from each file. Backgrounds come last, because their range follows
 * from lands that are complete only when every level has been read. ScenesAround then answers from
 * the finished table.
 */
#include "core/scenes/SceneTable.h"

#include <algorithm>

#include "platform/data/FileContext.h"

namespace Talvo {

// How far from a scene it is loaded: well before she sees it. Far away the camera sees more to each side, and mountains
// begin before their land.
constexpr float LevelMargin = 42, BackgroundMargin = 110;

namespace {

using SceneID = WorldManager::SceneID;
using SceneInfo = WorldManager::SceneInfo;

struct SceneHead {
  std::vector<std::string> lands;
  std::optional<Range> span;
  RECORD(SceneHead);
};
FIELDS(SceneHead, lands, span);

// The first part is taken as it is, so that 0 is not drawn in. Gaps are covered: 0 to 10 and 25 to
// 30 make 0 to 30.
void Include(std::optional<Range>& all, Range part) {
  all = all ? Range{Min(all->min, part.min), Max(all->max, part.max)} : part;
}
Range Widen(Range range, float margin) { return {range.min - margin, range.max + margin}; }

float PositionX(const Json& object) {
  const Json* position = object.Find("position");
  return position && position->IsArray() && position->Size() > 0 ? (*position)[0].ToFloat() : 0;
}

SceneInfo InfoOf(SceneID id) {
  switch (id) {
    case SceneID::Boot: return {id, "Assets/Scenes/Boot.oskel", "BNK_PlayGo"};
    case SceneID::Logos: return {id, "Assets/Scenes/Flow/Logos/Logos.oskel"};
    case SceneID::Intro: return {id, "Assets/Scenes/Flow/Intro Scene/IntroScene.oskel", "BNK_Level_Lighthouse"};
    case SceneID::MainMenu: return {id, "Assets/Scenes/Flow/Menus/Main Menu/MainMenu.oskel", "BNK_Music_Menus"};
    case SceneID::Credits: return {id, "Assets/Scenes/Flow/Credits Scene/CreditsScene.oskel", "BNK_Level_EndGame"};
    default: break;
  }
  // The file has the name of the id but for two prefixes: HUB_2 would give MainHub_2.oskel. The
  // bank is filled in by ReadScene, from the first land.
  std::string file = NameOf(id);
  if (file.starts_with("HUB")) file.replace(0, 3, "MainHub");
  if (file.starts_with("Bridge")) file.replace(0, 6, "BridgeHub");
  return {id, "Assets/Scenes/World/" + file + ".oskel"};
}

// Where each level leads, by the names of their roots.
using Ways = std::map<std::string, std::vector<std::string>>;

std::string SceneOf(const Json& object, const char* component) {
  const Json* fields = object.Find(component);
  const Json* scene = fields ? fields->Find("Scene") : nullptr;
  return scene ? scene->ToString() : "";
}

// Adds what the file of a scene says. Backgrounds wait for all levels of their lands.
using Backgrounds = std::vector<std::pair<SceneInfo*, std::vector<std::string>>>;
void ReadScene(const std::string& name, SceneInfo& scene, SceneTable& table, Backgrounds& backgrounds, Ways& ways) {
  const std::string file = "scenes/" + name + ".json";
  const Json data = Scenes::ReadData(file);
  SceneHead head;
  FileContext context(file);
  SceneHead::StaticType().Read(&head, data, context, {"objects"});
  if (!head.lands.empty()) scene.BankName = "BNK_Level_" + head.lands[0];

  std::optional<Range> span;
  std::string root;
  const auto read = [&](auto& self, const Json* objects, float from) -> void {
    if (!objects) return;
    for (const Json& object : objects->Items()) {
      // Places add up from parent to child: a child at 20 under a root at 100 lies at 120. A
      // missing position counts as 0.
      const float x = from + PositionX(object);
      const bool isRoot = object.Find("SceneRoot");
      // A root without links is entered too, or links to it would be reported as leading nowhere.
      // Links go to the root read last, so a root has to come before its own, as a parent does.
      if (isRoot) ways.try_emplace(root = SceneOf(object, "SceneRoot"));
      if (object.Find("SceneLink")) ways[root].push_back(SceneOf(object, "SceneLink"));
      if (isRoot || object.Find("SceneLink")) Include(span, {x, x});
      // With a span of -15 to 40, a root at 100 reaches from 85 to 140, and is loaded within 43 to
      // 182.
      if (isRoot && head.span) Include(span, {x + head.span->min, x + head.span->max});
      if (const Json* begins = object.Find("ChapterSpawnPoint"))
        if (const Json* id = begins->Find("ComponentID")) table.beginnings[id->ToString()] = {scene.ID, x};
      self(self, object.Find("children"), x);
    }
  };
  read(read, data.Find("objects"), 0);
  if (!span) {
    backgrounds.emplace_back(&scene, head.lands);
    return;
  }
  scene.LoadedWithin = Widen(*span, LevelMargin);
  // The lands get the span without the margin, since backgrounds add their own.
  for (const std::string& land : head.lands) Include(table.lands[land], *span);
}

SceneTable ReadTable() {
  SceneTable table;
  int nextID = 0;
  for (const EnumTable::Row& row : EnumRows<SceneID>()) {
    // Counts the rows from Demo_Boot on as well, so that a scene known only by its file gets an id
    // that no row has.
    nextID = Max(nextID, row.value + 1);
    if (row.value >= 0 && row.value < static_cast<int>(SceneID::Demo_Boot))
      table.scenes.push_back(InfoOf(static_cast<SceneID>(row.value)));
  }
  const std::vector<std::string> names = Scenes::Names();
  auto find = [&](const std::string& name) {
    // The slash keeps "Cave" from matching "DarkCave.oskel".
    return std::ranges::find_if(table.scenes, [&](auto& s) { return s.ScenePath.ends_with("/" + name + ".oskel"); });
  };
  for (const std::string& name : names)
    if (find(name) == table.scenes.end())
      table.scenes.push_back({static_cast<SceneID>(nextID++), "Assets/Scenes/World/" + name + ".oskel"});

  // These hold pointers into table.scenes, which must not grow from here on.
  Backgrounds backgrounds;
  Ways ways;
  for (const std::string& name : names) try {
    ReadScene(name, *find(name), table, backgrounds, ways);
  } catch (const DataError& e) {
    Log::Error(e.what());   // the other scenes are there
  }
  for (const auto& [from, neighbours] : ways)   // the world manager tells of those without a link back
    for (const std::string& to : neighbours)
      if (!ways.contains(to))
        Log::Error("The level \"" + from + "\" has a link to \"" + to + "\", and there is no such level");
  for (const auto& [scene, lands] : backgrounds) {
    std::optional<Range> span;
    // A land without any level gets an entry without a range here. If none of the lands has one,
    // the background stays without a place.
    for (const std::string& land : lands)
      if (const std::optional<Range>& known = table.lands[land]) Include(span, *known);
    if (span) scene->LoadedWithin = Widen(*span, BackgroundMargin);
  }
  return table;
}

std::optional<SceneTable> s_Table;
std::string s_Folder;   // that it was read from

}  // namespace

const SceneTable& SceneTable::Get() {
  if (!s_Table || s_Folder != Scenes::DataFolder()) {
    s_Folder = Scenes::DataFolder();
    // This replaces the entries, so pointers to scenes must not be kept across a change of folder
    // or a Forget.
    s_Table = ReadTable();
  }
  return *s_Table;
}

void SceneTable::Forget() { s_Table.reset(); }

std::vector<SceneID> SceneTable::ScenesAround(const std::string& spawnPoint) const {
  auto beginning = beginnings.find(spawnPoint);
  if (beginning == beginnings.end()) return {};
  const auto [own, x] = beginning->second;
  std::vector<SceneID> around{SceneID::Common_Gameplay};
  for (const SceneInfo& scene : scenes)
    if (scene.ID != own && scene.LoadedWithin && x >= scene.LoadedWithin->min && x <= scene.LoadedWithin->max)
      around.push_back(scene.ID);
  around.push_back(own);
  return around;
}

}  // namespace Talvo
