/*
 * Tests how a chosen chapter is loaded and becomes the state of the game. The fixture's Boot scene
 * holds the managers, three chapters and the girl, and its Desert scene holds what a chapter
 * changes on arrival. A chapter is first selected by name and then started; after that, frames
 * pass until it no longer reports loading. Further tests feed in saved games that cannot be
 * continued, the cards of the chapter menu, and the rule for when a game still stands at a
 * chapter's beginning.
 */
#include "core/scenes/ChapterManager.h"

#include <gmock/gmock.h>

#include "DataFolder.h"
#include "character/CharacterComponent.h"
#include "core/boot/MainManager.h"
#include "save/SaveGameManager.h"
#include "save/progress/PlayerProgressionManager.h"
#include "ui/menus/ChapterSelectionMenu.h"

using namespace Talvo;
using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;

namespace {

class ChapterManagerTest : public DataFolderTest {
 protected:
  ChapterManagerTest() {
    // Two chapters are called Dunes. The second names a spawn point that no scene has, so arriving
    // at DunesStart shows that the first of the name is taken. Trial is a debug chapter whose
    // spawn point does not exist either.
    WriteScene("Boot", R"([{"name": "Main", "components": [{"type": "MainManager"},
        {"type": "ChapterManager", "m_Fireflies": ["Near", "Far"], "m_Checkpoints": [
          {"m_Name": "Trial", "m_Debug": true, "m_SpawnPointID": "Nobody", "m_LoadedScenes": ["Desert"]},
          {"m_Name": "Dunes", "m_SpawnPointID": "DunesStart", "m_LookingRight": false, "m_Red": true, "m_Heavy": true,
           "m_NextNeededFireflies": 7, "m_NumFireflies": 1, "m_LoadedScenes": ["Desert", "Desert_Art"]},
          {"m_Name": "Dunes", "m_SpawnPointID": "Other"}]}]},
      {"name": "Girl", "tag": "Player", "components": [{"type": "CharacterComponent"}],
       "children": [{"name": "Sprite", "scale": [2, 2], "components": [{"type": "SpriteRenderer"}]}]}])");
    WriteScene("Desert_Art", "[]");
    // The spawn point of another chapter comes first, so the right one has to be found by its
    // ComponentID and not by its place in the scene.
    WriteScene("Desert", R"([
      {"name": "Wrong", "components": [{"type": "ChapterSpawnPoint", "ComponentID": "ForestStart"}]},
      {"name": "Start", "position": [30, 4], "components": [{"type": "ChapterSpawnPoint", "ComponentID": "DunesStart",
        "ObjectsToActivate": ["#gate"], "ObjectsToDeactivate": ["#wall"]}]},
      {"name": "Gate", "id": "gate", "active": false}, {"name": "Wall", "id": "wall"},
      {"name": "Found", "components": [{"type": "FireflyPickUpTrigger", "ComponentID": "Near"}]},
      {"name": "Waiting", "components": [{"type": "FireflyPickUpTrigger", "ComponentID": "Far"}]}])");
    Scenes::Load("Boot");
    chapters = MainManager::ChapterManager();
  }
  Ref<ChapterManager> chapters;
};

}  // namespace

TEST_F(ChapterManagerTest, TheChosenChapterPutsTheGirlAndTheWorldInItsState) {
  // Trial is left out because it is a debug chapter, while the doubled name is listed twice.
  EXPECT_THAT(chapters->GetGameChapters(), ElementsAre("Dunes", "Dunes"));
  chapters->SelectChapter("Dunes");
  chapters->StartLoadingSelectedChapter();
  EXPECT_TRUE(chapters->IsLoadingChapter());
  ASSERT_TRUE(FramesUntil([&] { return !chapters->IsLoadingChapter(); }));
  EXPECT_EQ(MainManager::MainCharacter()->Position(), Vector3(30, 4));
  // The sprite begins with scale 2. Looking left changes the sign only and keeps the size.
  EXPECT_EQ(World::FindByName("Sprite")->LocalScale().x, -2);
  EXPECT_TRUE(World::FindByName("Gate"));
  EXPECT_FALSE(World::FindByName("Wall"));
  // With m_NumFireflies at 1, the first name in m_Fireflies counts as found already, so Near is
  // gone and Far still waits.
  EXPECT_FALSE(World::FindByName("Found"));
  EXPECT_TRUE(World::FindByName("Waiting"));
  const PlayerProgressionManager& progression = *MainManager::PlayerProgression();
  EXPECT_TRUE(progression.IsPowerUnlocked(PlayerProgressionManager::CharacterPower::Heavy));
  EXPECT_FALSE(progression.IsPowerUnlocked(PlayerProgressionManager::CharacterPower::Sing));
  EXPECT_TRUE(progression.IsColorUnlocked(ColorManager::ColorType::Red));
  EXPECT_EQ(progression.NextNeededFireflies, 7);
  EXPECT_EQ(chapters->GetLastSelectedChapter(), "Dunes");
}

// Without scenes the girl would fall for ever, at every start.
TEST_F(ChapterManagerTest, ASavedGameWithoutItsScenesIsKeptAsideAndItsChapterBeginsAnew) {
  const std::string file = Files::PersistentFolder() + "/0/Save01/Progress.tvlo";
  Files::CreateFolders(Files::PersistentFolder() + "/0/Save01");
  // The four cases are no scene at all, a name that is not a scene, a scene whose file is absent,
  // and an existing scene with the girl far below the ground.
  for (const char* saved : {R"({"LoadedScenes": []})", R"({"LoadedScenes": ["Assets/Scenes/World/Eesert.oskel"]})",
                            R"({"LoadedScenes": ["Assets/Scenes/World/Sky.oskel"]})",   // has no file
                            R"({"LoadedScenes": ["Assets/Scenes/World/Desert.oskel"], "PlayerPositionY": -3000})"}) {
    SCOPED_TRACE(saved);
    Scenes::Load("Boot");
    Frames(3);
    ASSERT_TRUE(Files::Write(file, Json::Parse(saved).WriteBinary()));
    SaveGameManager& saves = *MainManager::SaveGameManager();
    // The file was written behind the manager's back, so its knowledge of the files has to be
    // renewed before it loads.
    saves.RefreshFileInfos();
    // This is the chapter that begins when the saved game is of no use.
    MainManager::ChapterManager()->SetLastSelectedChapter("Dunes");
    saves.LoadGameProgress();
    ASSERT_TRUE(FramesUntil([&] { return !saves.IsProcessingRequest(); }));
    EXPECT_FALSE(saves.HasValidProgress());
    EXPECT_TRUE(Files::Exists(file + ".damaged"));
    // Activation is asked for even though the progress is not valid. It starts the chapter
    // instead, as her position at DunesStart shows.
    saves.ActivateLoadedGameProgress();
    ASSERT_TRUE(FramesUntil([&] { return saves.IsLoadedGameProgressActive(); }));
    Frames(1);
    EXPECT_EQ(MainManager::MainCharacter()->Position(), Vector3(30, 4));
    // Each case boots again, so the world of the last one, managers included, has to go first.
    World::Reset();
  }
}

TEST_F(ChapterManagerTest, AnUnknownChapterAndAMissingSpawnPointAreNamedInTheLog) {
  chapters->SelectChapter("Dunes");
  log.clear();
  // An unknown name is logged and changes nothing: the earlier choice stays.
  chapters->SelectChapter("Moon");
  EXPECT_THAT(log, ElementsAre(HasSubstr("\"Moon\"")));
  EXPECT_EQ(chapters->GetLoadingChapterName(), "Dunes");
  // A debug chapter can be selected by name, though it is not listed. Its spawn point is never
  // found, so the log names it and the loading does not end.
  chapters->SelectChapter("Trial");
  chapters->StartLoadingSelectedChapter();
  EXPECT_TRUE(FramesUntil([&] { return !log.empty() && log.back().find("\"Nobody\"") != std::string::npos; }));
  EXPECT_TRUE(chapters->IsLoadingChapter());
}

TEST_F(ChapterManagerTest, ACardBeginsTheChapterThatItNames) {
  // The chapter's name serves as the object's name, its id and the card's chapter. The test can
  // find the card by it, and the button calls Choose on its own object.
  const auto card = [](const std::string& chapter) {
    return R"({"name": ")" + chapter + R"(", "id": ")" + chapter + R"(", "RectTransform": {}, "ChapterCard": {"m_Chapter": ")" + chapter +
           R"("}, "Button": {"onClick": {"calls": [{"target": "#)" + chapter + R"(", "operation": "Choose"}]}}})";
  };
  WriteScene("Page", R"([{"ChapterSelectionMenu": {}, "children": [)" + card("Reef") + "," + card("Trial") + "," + card("Dunes") + "]}]");
  Scenes::Load("Page");
  log.clear();
  World::Find<ChapterSelectionMenu>()->PrepareVisibleEntries();
  EXPECT_FALSE(World::FindByName("Reef")) << "there is no such chapter";
  EXPECT_FALSE(World::FindByName("Trial")) << "it is not for players";
  // The unknown chapter is reported, while the debug chapter is hidden without a word.
  EXPECT_THAT(log, ElementsAre(HasSubstr("there is no chapter \"Reef\"")));
  ASSERT_TRUE(World::FindByName("Dunes"));
  EventSystem::Select(World::FindByName("Dunes"));
  World::FindByName("Dunes")->GetComponent<Button>()->Click();
  EXPECT_EQ(chapters->GetLoadingChapterName(), "Dunes");
}

TEST_F(ChapterManagerTest, OnlyAGameThatStandsAtAChaptersBeginningIsReplacedWithoutLoss) {
  // Dunes itself gives Red and Heavy. A game at its beginning with nothing more than these loses
  // nothing, but Dive or Blue would be lost. A game that stands at no beginning, or at one that no
  // card leads to, cannot be had again and is not replaced.
  const struct { const char* beginning; std::vector<const char*> won; bool losesNothing; } games[] = {
      {"Dunes", {}, true},         {"Dunes", {"Red", "Heavy"}, true}, {"Dunes", {"Red", "Dive"}, false},
      {"Dunes", {"Blue"}, false},  {"", {}, false},                   {"Trial", {}, false}};   // no card leads to the trial
  for (const auto& game : games) {
    Json saved = Json::Object();
    saved.Set("AtBeginningOf", game.beginning);
    // All four keys are written as false first, so that the cases differ in their values and not
    // in which keys exist.
    for (const char* power : {"Red", "Blue", "Heavy", "Dive"}) saved.Set(std::string("Unlock") + power, false);
    for (const char* won : game.won) saved.Set(std::string("Unlock") + won, true);
    EXPECT_EQ(chapters->ReplacesWithoutLoss("Dunes", saved), game.losesNothing) << saved.Dump();
  }
  EXPECT_FALSE(chapters->ReplacesWithoutLoss("Dunes", Json::Object())) << "of an earlier edition";
}

TEST_F(ChapterManagerTest, WhoHasLeftABeginningIsNotThereWhenSheComesBack) {
  const Vector3 start(30, 4);
  // Two units away still counts as the beginning and four do not. Having been four away, she does
  // not regain it by returning to the very spot.
  for (const auto& [distance, beginning] : {std::pair{2.0f, "Dunes"}, std::pair{4.0f, ""}}) {
    chapters->SetBeginning("Dunes", start);
    for (const float way : {0.0f, distance, 0.0f}) {
      MainManager::MainCharacter()->Teleport(start + Vector3(way, 0));
      // A frame at each stop lets the distance be noticed; without it she would seem never to have
      // left.
      Frames(1);
    }
    EXPECT_EQ(chapters->GetBeginning(), beginning) << distance;
  }
}
