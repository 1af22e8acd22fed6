/*
 * Checks that powers, colours, tutorials and collectibles switch scene objects and outlast a
 * restart. Each group under test is loaded from a scene file written for it, and its object is
 * watched while the player's state changes. The saving test writes the persistent info and the
 * Progress section, starts new managers, loads both and compares, then begins a new game to see
 * them cleared.
 */
#include "save/PlayerProgressionManager.h"

#include <fstream>

#include "core/ChapterManager.h"
#include "platform/Scene.h"
#include "save/ColorGroup.h"
#include "save/PowerGroup.h"
#include "save/SaveGameFixture.h"

namespace Talvo {
namespace {

using CharacterPower = PlayerProgressionManager::CharacterPower;
using CollectibleID = PlayerProgressionManager::CollectibleID;
using ColorType = ColorManager::ColorType;

class Progression : public SaveGameFixture {
 protected:
  // Not kept in a member, because Start destroys the managers and the next call has to find the
  // new ones.
  PlayerProgressionManager& Player() { return *MainManager::PlayerProgression(); }
  ColorManager& Colors() { return *MainManager::ColorManager(); }

  // A group of the given type that switches a new object, which is returned.
  SceneObject& Switched(const std::string& group) {
    std::filesystem::create_directories(Folder + "/scenes");
    // The number gives each group a scene and a file of its own, Switched1, Switched2 and so on,
    // so several can be loaded side by side in one test.
    std::string name = "Switched" + std::to_string(++m_Count);
    // The stream is a temporary that ends with this statement, so the file is closed and complete
    // before the scene is loaded from it.
    std::ofstream(Folder + "/scenes/" + name + ".json")
        << R"({"objects": [{"name": ")" << name << R"(", "id": "o"}, {"components": [)" << group << "]}]}";
    // The data folder is shared by all scene loading, so it is changed just for this load and then
    // put back.
    std::string before = Scenes::DataFolder();
    Scenes::SetDataFolder(Folder);
    Scene& scene = Scenes::Load(name, Scenes::Mode::Additive);
    Scenes::SetDataFolder(before);
    return *scene.Roots().front();
  }
  // Starts at 0 in each test, since a new fixture object is made for every one.
  int m_Count = 0;
};

TEST_F(Progression, ObjectsFollowThePowers) {
  SceneObject& shown = Switched(R"({"type": "PowerGroup", "m_Power": "Dive", "m_ObjectToSwitch": "#o"})");
  SceneObject& hidden =
      Switched(R"({"type": "PowerGroup", "m_Power": "Dive", "m_Action": "HideWithPower", "m_ObjectToSwitch": "#o"})");
  SceneObject& early = Switched(R"({"type": "PowerGroup", "m_Power": "Agility", "m_ObjectToSwitch": "#o"})");
  auto look = [&] { return std::array{shown.ActiveSelf(), hidden.ActiveSelf(), early.ActiveSelf()}; };
  // Agility is unlocked from the beginning and Dive is not, so early is shown before the test has
  // unlocked anything.
  EXPECT_EQ(look(), (std::array{false, true, true}));
  Player().UnlockPower(CharacterPower::Dive, false);
  EXPECT_EQ(look(), (std::array{true, false, true}));
  Player().ResetSection(SectionType::Progress);
  // Resetting the section locks Agility as well as Dive, so early is hidden here although it was
  // shown at the start.
  EXPECT_EQ(look(), (std::array{false, true, false}));
}

TEST_F(Progression, OnlyTheNewestColourOfTheStoryLightsItsExclusiveObjects) {
  SceneObject& blue = Switched(R"({"type": "ColorGroup", "m_colorType": "Blue", "m_ObjectToSwitch": "#o"})");
  SceneObject& newestBlue = Switched(
      R"({"type": "ColorGroup", "m_colorType": "Blue", "IsExclusiveColor": true, "m_ObjectToSwitch": "#o"})");
  SceneObject& newestGreen = Switched(
      R"({"type": "ColorGroup", "m_colorType": "Green", "IsExclusiveColor": true, "m_ObjectToSwitch": "#o"})");
  // Each step starts from the state that the last one left. Unlocking Green after Blue changes
  // nothing, as Blue comes later in the story. Black then puts out newestBlue while the plain blue
  // object stays lit. Without Black, Blue is the newest again, and without Blue it is Green's
  // turn.
  struct {
    ColorType color;
    bool unlock;
    std::array<bool, 3> look;
  } steps[] = {
      {ColorType::Red, true, {false, false, false}},  {ColorType::Blue, true, {true, true, false}},
      {ColorType::Green, true, {true, true, false}},  {ColorType::Black, true, {true, false, false}},
      {ColorType::Black, false, {true, true, false}}, {ColorType::Blue, false, {false, false, true}},
  };
  for (const auto& step : steps) {
    SCOPED_TRACE(NameOf(step.color));
    Player().SetColor(step.color, step.unlock);
    EXPECT_EQ((std::array{blue.ActiveSelf(), newestBlue.ActiveSelf(), newestGreen.ActiveSelf()}), step.look);
  }
}

TEST_F(Progression, OutlastsTheProgram) {
  Player().UnlockPower(CharacterPower::Heavy, false);
  Player().SetColor(ColorType::Lilac, true);
  Player().LastSaveGameTriggeredID = "bridge";
  Player().NumConstellationFireflies = 4;
  // The two tutorials differ after the restart: Dive is still complete, SingPlanets is not.
  for (PopupId id : {PopupId::Dive, PopupId::SingPlanets}) Player().MarkTutorialAsComplete(id);
  Player().TakeCollectible(CollectibleID::Sky_7, false);
  EXPECT_FALSE(Player().HasCollectible(CollectibleID::Sky_7)) << "not before it is saved";
  Player().SetHasCompletedMainGame(true);
  MainManager::ChapterManager()->SetLastSelectedChapter("Desert");
  Saves().SavePersistentInfo();
  Saves().SaveGameProgression();
  FinishRequests();

  // Drops everything held in memory, so the values below must have been in the files before this
  // point.
  Start();
  Saves().LoadPersistentInfo();
  Saves().LoadSection(SectionType::Progress, true);
  FinishRequests();
  EXPECT_TRUE(Player().IsPowerUnlocked(CharacterPower::Heavy));
  // Dive was never unlocked here, which shows that loading Heavy does not unlock other powers
  // along with it.
  EXPECT_FALSE(Player().IsPowerUnlocked(CharacterPower::Dive));
  EXPECT_TRUE(Player().IsLastColorUnlocked(ColorType::Lilac));
  EXPECT_EQ(Player().LastSaveGameTriggeredID, "bridge");
  EXPECT_EQ(Player().NumConstellationFireflies, 4);
  EXPECT_TRUE(Player().IsTutorialCompleted(PopupId::Dive));
  EXPECT_FALSE(Player().IsTutorialCompleted(PopupId::SingPlanets));
  EXPECT_TRUE(Player().HasCollectible(CollectibleID::Sky_7));
  EXPECT_FALSE(Player().HasAllCollectibles());
  EXPECT_TRUE(Player().HasCompletedMainGame());
  EXPECT_EQ(MainManager::ChapterManager()->GetLastSelectedChapter(), "Desert");

  Saves().NewGame();
  FinishRequests();
  EXPECT_FALSE(Player().IsPowerUnlocked(CharacterPower::Agility));
  EXPECT_FALSE(Player().IsColorUnlocked(ColorType::Lilac));
  EXPECT_FALSE(Player().HasCollectible(CollectibleID::Sky_7));
  EXPECT_FALSE(Player().HasCompletedMainGame());
  // The start value of a new game is 3, not the 0 that a missing key gives.
  EXPECT_EQ(Player().NextNeededFireflies, 3);
}

// A section without keys locks everything, and has all keys afterwards.
TEST_F(Progression, MissingKeysReadAsTheirDefaults) {
  Json section = Json::Object();
  // Reading also writes the defaults into the section that is passed in, so both the player and
  // the section are checked.
  Player().DeserializeSection(SectionType::Progress, section);
  EXPECT_FALSE(Player().IsPowerUnlocked(CharacterPower::Agility));
  ASSERT_TRUE(section.Find("UnlockAgility"));
  EXPECT_EQ(*section.Find("LastSaveGameTriggered"), Json(""));
  EXPECT_EQ(*section.Find("NextNeededFireflies"), Json(0));
}

}  // namespace
}  // namespace Talvo
