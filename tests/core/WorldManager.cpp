/*
 * Drives WorldManager through small scene files that the fixture writes itself and follows each
 * scene by its state: Loaded while it is held back, Activated once its objects are in the world,
 * Invalid when it is gone. Requests to load and unload return at once; the outcome shows after
 * frames have run, so a test asks, waits with Becomes and then looks at the counts, the save
 * section or the log. Loading, unloading, saving and resetting all act on the same manager, and
 * several tests put such requests one behind the other without a frame between them. The last
 * tests concern the markers by which neighbouring scenes are joined.
 */
#include "core/scenes/WorldManager.h"

#include <gmock/gmock.h>

#include <set>

#include "DataFolder.h"
#include "core/boot/MainManager.h"
#include "core/scenes/SceneTable.h"

using namespace Talvo;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {

using SceneID = WorldManager::SceneID;
using SceneState = WorldManager::SceneState;

// Searches the table from the front and gives an empty string for an id that has no entry, so a
// missing scene fails a comparison of paths instead of ending the run.
std::string PathOf(SceneID id) {
  for (const auto& info : WorldManager::AllScenes())
    if (info.ID == id) return info.ScenePath;
  return "";
}

class WorldManagerTest : public DataFolderTest {
 protected:
  // The scene files have to exist before a test asks for them, and Boot has to be loaded before
  // the manager is fetched, since its MainManager provides it. Boot stays open beside what is
  // loaded additively, so Scenes::Count() is 1 with nothing else open and 2 with one more scene.
  WorldManagerTest() {
    WriteScene("Boot", R"([{"name": "Main", "components": [{"type": "MainManager"}]}])");
    for (const char* name : {"Desert", "Forest", "Tower", "MainMenu"}) WriteScene(name, R"([{"name": "Ground"}])");
    Scenes::Load("Boot");
    world = MainManager::WorldManager();
  }
  // Runs frames until the state is exactly this one. A scene that is already Activated does not
  // count as Loaded, so the earlier state has to be asked for first.
  bool Becomes(SceneID scene, SceneState state) {
    return FramesUntil([=, this] { return world->GetSceneState(scene) == state; });
  }
  // Serializes into a fresh section at each call, so the answer is that of the moment. A key that
  // was not written gives the same empty list as an empty array.
  std::vector<std::string> Saved(const char* key) {
    Json section = Json::Object();
    world->SerializeSection(SectionType::Progress, section);
    std::vector<std::string> paths;
    if (const Json* list = section.Find(key))
      for (const Json& path : list->Items()) paths.push_back(path.ToString());
    return paths;
  }
  Ref<WorldManager> world;
};

}  // namespace

TEST(WorldManagerTable, HasEachSceneOfTheGameOnce) {
  const auto& scenes = WorldManager::AllScenes();
  // This has to be an ASSERT: entry 64 is read below, and a shorter table would be read beyond its
  // end.
  ASSERT_GE(scenes.size(), 66u);
  std::set<std::string> paths;
  for (const auto& info : scenes) paths.insert(info.ScenePath);
  // The set drops repeated paths, so the sizes agree only if no two entries share a file.
  EXPECT_EQ(paths.size(), scenes.size());
  EXPECT_EQ(PathOf(SceneID::HUB_Blue), "Assets/Scenes/World/MainHub_Blue.oskel");
  EXPECT_EQ(PathOf(SceneID::Bridge_Art), "Assets/Scenes/World/BridgeHub_Art.oskel");
  EXPECT_EQ(PathOf(SceneID::Intro), "Assets/Scenes/Flow/Intro Scene/IntroScene.oskel");
  EXPECT_EQ(scenes[64].ID, SceneID::AdditiveMainHub_FinalBoss);
  EXPECT_EQ(scenes[64].BankName, "BNK_Level_EndGame");
}

TEST_F(WorldManagerTest, AHeldBackSceneWaitsForItsActivation) {
  world->LoadAsyncScene(SceneID::Desert, false);
  ASSERT_TRUE(Becomes(SceneID::Desert, SceneState::Loaded));
  // Boot has no object of this name, so a Ground in the world could only come from Desert. Its
  // file has been read, but its objects are kept out until the activation, and a scene held back
  // like this does not count as loading.
  EXPECT_FALSE(World::FindByName("Ground"));
  EXPECT_FALSE(world->IsLoading());
  world->LoadAsyncScene(SceneID::Desert, true);
  // The second request does not load anew, it releases the waiting scene. That counts as one
  // pending scene until the activation is done.
  EXPECT_EQ(world->NumPendingScenes(), 1);
  world->LoadAsyncScene(SceneID::Desert, false);   // never held back again
  EXPECT_TRUE(world->IsLoading());
  ASSERT_TRUE(Becomes(SceneID::Desert, SceneState::Activated));
  Frames(1);
  world->LoadAsyncScene(SceneID::Desert, true);
  // A request for a scene that is already there queues nothing and opens no second copy: the two
  // scenes are Boot and Desert.
  EXPECT_EQ(world->NumPendingScenes(), 0);
  EXPECT_EQ(Scenes::Count(), 2);
}

TEST_F(WorldManagerTest, AnUnloadEndsASceneInWhicheverStateItIs) {
  world->LoadAsyncScene(SceneID::Desert, false);
  world->LoadAsyncScene(SceneID::Forest, true);
  ASSERT_TRUE(Becomes(SceneID::Desert, SceneState::Loaded));
  ASSERT_TRUE(Becomes(SceneID::Forest, SceneState::Activated));
  // Desert is still held back here while Forest is active; both have to end as Invalid.
  world->UnloadSceneAsync(SceneID::Desert);
  world->UnloadSceneAsync(SceneID::Forest);
  EXPECT_TRUE(world->IsUnloading());
  // No frame has run since the request, so the state changes with the call itself. Invalid follows
  // later, when the scene is really gone.
  EXPECT_EQ(world->GetSceneState(SceneID::Forest), SceneState::Unloaded);
  EXPECT_TRUE(Becomes(SceneID::Desert, SceneState::Invalid));
  EXPECT_TRUE(Becomes(SceneID::Forest, SceneState::Invalid));
  Frames(1);
  EXPECT_FALSE(world->IsUnloading());
  EXPECT_THAT(Saved("LoadedScenes"), IsEmpty());
}

TEST_F(WorldManagerTest, ASceneThatIsWantedAgainBeforeItWentStays) {
  world->LoadAsyncScene(SceneID::Desert, true);
  world->UnloadSceneAsync(SceneID::Desert);
  world->LoadAsyncScene(SceneID::Desert, true);
  ASSERT_TRUE(Becomes(SceneID::Desert, SceneState::Activated));
  // Gives an unload that was wrongly left in the queue the time to strike. Without these frames
  // the state would be checked too early to notice it.
  Frames(5);
  EXPECT_EQ(world->GetSceneState(SceneID::Desert), SceneState::Activated);
  EXPECT_EQ(Scenes::Count(), 2);

  // Also in the moment in which it is there and about to go.
  world->LoadAsyncScene(SceneID::Forest, true);
  world->UnloadSceneAsync(SceneID::Forest);
  // The callback asks for Forest again while its unload is still outstanding. The request has to
  // cancel that unload even at this late point.
  Scenes::OnLoaded([this](Scene&) { world->LoadAsyncScene(SceneID::Forest, true); });
  ASSERT_TRUE(Becomes(SceneID::Forest, SceneState::Activated));
  Frames(5);
  EXPECT_EQ(world->GetSceneState(SceneID::Forest), SceneState::Activated);
}

TEST_F(WorldManagerTest, TheSaveGameReopensTheScenesAndAResetEndsThem) {
  world->LoadAsyncScene(SceneID::Desert, true);
  ASSERT_TRUE(Becomes(SceneID::Desert, SceneState::Activated));
  world->LoadAsyncScene(SceneID::Forest, true);
  world->LoadAsyncScene(SceneID::Tower, false);
  // This section is kept apart from what Saved reads, because it is extended below and then loaded
  // again.
  Json section = Json::Object();
  world->SerializeSection(SectionType::Progress, section);
  // Forest has only just been asked for and no frame has run since. It is saved as loaded all the
  // same, because its activation was requested, while the held back Tower goes into the other
  // list.
  EXPECT_THAT(Saved("LoadedScenes"), ElementsAre(PathOf(SceneID::Desert), PathOf(SceneID::Forest)));
  EXPECT_THAT(Saved("LoadingScenes"), ElementsAre(PathOf(SceneID::Tower)));

  world->ResetSection(SectionType::Progress);
  ASSERT_TRUE(FramesUntil([&] { return world->IsSectionReset(SectionType::Progress); }));
  // Boot alone is left. The reset also ends Forest and Tower, which were still on their way.
  EXPECT_EQ(Scenes::Count(), 1);

  // Neither a scene that the game does not know nor one without a file keeps the game from starting. A menu that was
  // there stays away.
  section.AsArray("LoadedScenes")->Add(PathOf(SceneID::MainMenu));
  section.AsArray("LoadedScenes")->Add("Assets/Scenes/World/Nowhere.oskel");
  section.AsArray("LoadedScenes")->Add(PathOf(SceneID::Sky));
  world->DeserializeSection(SectionType::Progress, section);
  Frames(5);
  // Reading the section brings the scenes only as far as Loaded. They wait there until
  // PrepareSection lets them in, and until then the section is not ready.
  EXPECT_EQ(world->GetSceneState(SceneID::Desert), SceneState::Loaded);
  EXPECT_FALSE(world->IsSectionReady(SectionType::Progress));
  world->PrepareSection(SectionType::Progress);
  ASSERT_TRUE(FramesUntil([&] { return world->IsSectionReady(SectionType::Progress); }));
  // Tower was saved as held back but is activated with the others.
  for (SceneID scene : {SceneID::Desert, SceneID::Forest, SceneID::Tower})
    EXPECT_EQ(world->GetSceneState(scene), SceneState::Activated);
  EXPECT_EQ(world->GetSceneState(SceneID::MainMenu), SceneState::Invalid);
  EXPECT_THAT(log, testing::Contains(HasSubstr("Nowhere")));

  // Nor one that the girl leaves behind while the game opens.
  world->UnloadSceneAsync(SceneID::Tower);
  ASSERT_TRUE(Becomes(SceneID::Tower, SceneState::Invalid));
  EXPECT_TRUE(world->IsSectionReady(SectionType::Progress));
}

TEST_F(WorldManagerTest, ASingleLoadForgetsTheScenesThatItReplaces) {
  world->LoadAsyncScene(SceneID::Desert, true);
  ASSERT_TRUE(Becomes(SceneID::Desert, SceneState::Activated));
  Frames(1);
  world->LoadScene(SceneID::Forest, Scenes::Mode::Single);
  Frames(3);
  // Forest is not in the list either, although it has just been loaded: what comes through
  // LoadScene is not recorded for the save game.
  EXPECT_THAT(Saved("LoadedScenes"), IsEmpty());
  EXPECT_EQ(Scenes::Count(), 1);
}

TEST_F(WorldManagerTest, WhatDoesNotExistIsLoggedOnceAndChangesNothing) {
  log.clear();
  world->LoadAsyncScene(SceneID::Demo_Desert, true);
  // ElementsAre allows exactly one line, so a second report of the same failure would be noticed.
  // The log is emptied first because the fixture may already have written to it.
  EXPECT_THAT(log, ElementsAre(HasSubstr("520 Demo_Desert")));
  log.clear();
  world->LoadAsyncScene(SceneID::Sky, true);   // a scene without a file
  world->LoadScene("Nowhere", Scenes::Mode::Additive);
  EXPECT_THAT(log, ElementsAre(HasSubstr("Sky"), HasSubstr("Nowhere")));
  EXPECT_EQ(world->GetSceneState(SceneID::Demo_Desert), SceneState::Invalid);
  EXPECT_EQ(world->NumPendingScenes(), 0);
}

TEST_F(WorldManagerTest, ANewSceneStandsWhereItsMarkerMeetsThatOfANeighbour) {
  // Builds a scene whose root stands at x and has two markers: West at (-10, 1) leads to Desert,
  // East at (10, 2) leads to Forest. The neighbours are the root's own list of the markers that
  // count as links.
  auto scene = [](const char* name, float x, const char* neighbours) {
    return std::string(R"([{"name": ")") + name + R"(", "id": "root", "position": [)" + std::to_string(x) +
           R"(, 0], "components": [{"type": "SceneRoot", "Scene": ")" + name + R"(", "Links": )" + neighbours + "}]," +
           R"("children": [{"name": "West", "position": [-10, 1], "components": [{"type": "SceneLink", "Scene": "Desert"}]},
                          {"name": "East", "position": [10, 2], "components": [{"type": "SceneLink", "Scene": "Forest"}]}]}])";
  };
  WriteScene("Desert", scene("Desert", 5, R"(["#root/East"])"));
  WriteScene("Forest", scene("Forest", 500, R"(["#root/West"])"));
  WriteScene("Tower", scene("Tower", 70, R"(["#root/East"])"));   // Forest has no marker for it
  // One after the other, since a scene is placed against those that already stand when it arrives.
  for (SceneID id : {SceneID::Desert, SceneID::Forest, SceneID::Tower}) {
    world->LoadAsyncScene(id, true);
    ASSERT_TRUE(Becomes(id, SceneState::Activated));
  }
  EXPECT_EQ(World::FindByName("Desert")->Position(), Vector3(5, 0));
  // Desert's East marker is at (5 + 10, 2) = (15, 2) and Forest's West marker at (500 - 10, 1) =
  // (490, 1). Forest moves by (-475, 1) to bring them together and ends at (25, 1).
  EXPECT_EQ(World::FindByName("Forest")->Position(), Vector3(25, 1));
  EXPECT_EQ(World::FindByName("Tower")->Position(), Vector3(70, 0));
  EXPECT_THAT(log, testing::Contains(HasSubstr("\"Forest\" moves by -475.00, 1.00")));
  EXPECT_THAT(log, testing::Contains(HasSubstr("no link to \"Tower\"")));

  log.clear();
  // Now Forest is the newcomer and Tower already stands, so the missing marker has to be noticed
  // from the other side too.
  world->UnloadSceneAsync(SceneID::Forest);
  ASSERT_TRUE(Becomes(SceneID::Forest, SceneState::Invalid));
  world->LoadAsyncScene(SceneID::Forest, true);
  ASSERT_TRUE(Becomes(SceneID::Forest, SceneState::Activated));
  EXPECT_THAT(log, testing::Contains(HasSubstr("\"Forest\" has no link to \"Tower\"")));
}

TEST_F(WorldManagerTest, ALinkToALevelThatDoesNotExistIsReported) {
  WriteScene("Desert", R"([{"SceneRoot": {"Scene": "Desert"}, "children": [
    {"SceneLink": {"Scene": "Forest"}}, {"SceneLink": {"Scene": "Forrest"}}]}])");
  WriteScene("Forest", R"([{"SceneRoot": {"Scene": "Forest"}}])");
  log.clear();
  // The table has to be built anew from the files just written. Both links of Desert are checked,
  // and only the misspelt one may be reported, since Forest has a root of that name.
  SceneTable::Forget();
  SceneTable::Get();
  EXPECT_THAT(log, ElementsAre(HasSubstr("\"Forrest\"")));
}
