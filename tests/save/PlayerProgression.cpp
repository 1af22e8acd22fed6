/*
 * Checks what the player has gained: powers, colours, collectibles, tutorials and the place where
 * the girl stands. Scene groups show that objects are switched as soon as a power or colour
 * changes. Other tests send the state through the save files or directly through a Json section
 * and compare it after a restart. A restart replaces the managers, so the state is loaded
 * explicitly before it is checked.
 */
#include "save/progress/PlayerProgressionManager.h"

#include <fstream>

#include "character/CharacterComponent.h"
#include "character/EnvironmentInteraction.h"
#include "character/MainCharacterContextFSM.h"
#include "character/contexts/CharacterContextSettings.h"
#include "character/controller/CharacterController2D.h"
#include "core/Utils.h"
#include "core/scenes/ChapterManager.h"
#include "platform/drawing/Renderer.h"
#include "platform/scene/Scene.h"
#include "save/SaveGameFixture.h"
#include "save/progress/ColorGroup.h"
#include "save/progress/PowerGroup.h"

namespace Talvo {
namespace {

using CharacterPower = PlayerProgressionManager::CharacterPower;
using CollectibleID = PlayerProgressionManager::CollectibleID;
using ColorType = ColorManager::ColorType;

class Progression : public SaveGameFixture {
 protected:
  // Looked up anew at each call, because Start replaces the managers and a kept reference would
  // point to a destroyed one.
  PlayerProgressionManager& Player() { return *MainManager::PlayerProgression(); }
  ColorManager& Colors() { return *MainManager::ColorManager(); }

  // A group of the given type that switches a new object, which is returned.
  SceneObject& Switched(const std::string& group) {
    // Each call loads one more level beside the earlier ones, in which "#o" means its own object.
    // That object is the first root and the group sits on the second, hence front().
    return *Load(R"([{"id": "o"}, {"components": [)" + group + "]}]").Roots().front();
  }
};

TEST_F(Progression, ObjectsFollowThePowers) {
  SceneObject& shown = Switched(R"({"type": "PowerGroup", "m_Power": "Dive", "m_ObjectToSwitch": "#o"})");
  SceneObject& hidden =
      Switched(R"({"type": "PowerGroup", "m_Power": "Dive", "m_Action": "HideWithPower", "m_ObjectToSwitch": "#o"})");
  SceneObject& early = Switched(R"({"type": "PowerGroup", "m_Power": "Agility", "m_ObjectToSwitch": "#o"})");
  auto look = [&] { return std::array{shown.ActiveSelf(), hidden.ActiveSelf(), early.ActiveSelf()}; };
  // Dive is still locked, while Agility is there from the start, so the object called early is
  // already shown.
  EXPECT_EQ(look(), (std::array{false, true, true}));
  Player().UnlockPower(CharacterPower::Dive, false);
  EXPECT_EQ(look(), (std::array{true, false, true}));
  Player().ResetSection(SectionType::Progress);
  // The reset takes Agility away too, so this is not the look of the beginning: early is now
  // hidden. The groups must follow without their levels being loaded again.
  EXPECT_EQ(look(), (std::array{false, true, false}));
}

TEST_F(Progression, OnlyTheNewestColourOfTheStoryLightsItsExclusiveObjects) {
  SceneObject& blue = Switched(R"({"type": "ColorGroup", "m_colorType": "Blue", "m_ObjectToSwitch": "#o"})");
  SceneObject& newestBlue = Switched(
      R"({"type": "ColorGroup", "m_colorType": "Blue", "IsExclusiveColor": true, "m_ObjectToSwitch": "#o"})");
  SceneObject& newestGreen = Switched(
      R"({"type": "ColorGroup", "m_colorType": "Green", "IsExclusiveColor": true, "m_ObjectToSwitch": "#o"})");
  // The steps build on each other, and look holds blue, newestBlue and newestGreen after each.
  // Green is unlocked after Blue but does not take over, so newest goes by the story and not by
  // the order of unlocking. Black puts out the exclusive blue object until it is taken back, and
  // once Blue is gone too, Green is the newest.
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
  // Both are marked as complete, but after the restart only Dive is expected to be so.
  for (PopupId id : {PopupId::Dive, PopupId::SingPlanets}) Player().MarkTutorialAsComplete(id);
  Player().TakeCollectible(CollectibleID::Sky_7, false);
  EXPECT_FALSE(Player().HasCollectible(CollectibleID::Sky_7)) << "not before it is saved";
  Player().SetHasCompletedMainGame(true);
  MainManager::ChapterManager()->SetLastSelectedChapter("Desert");
  Saves().SavePersistentInfo();
  Saves().SaveGameProgression();
  FinishRequests();

  // The managers are new from here on, so the checks below see what the two loads bring back. The
  // persistent info and the Progress section are asked for separately.
  Start();
  Saves().LoadPersistentInfo();
  Saves().LoadSection(SectionType::Progress, true);
  FinishRequests();
  EXPECT_TRUE(Player().IsPowerUnlocked(CharacterPower::Heavy));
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
  // A new game sets 3 here, whereas a section that lacks the key reads as 0.
  EXPECT_EQ(Player().NextNeededFireflies, 3);
}

class Girl : public Progression {
 protected:
  // What the save needs of her; she is the same object in every run.
  static CharacterComponent& Add() {
    SceneObject& girl = World::Create("Girl");
    girl.tag = Utils::PlayerTag;
    // She is inactive while her parts are added and is switched on at the end, so that they start
    // with the sprite and each other already in place.
    girl.SetActive(false);
    World::Create("Sprite", &girl).AddComponent<SpriteRenderer>();
    girl.AddComponent<CharacterController2D>();
    girl.AddComponent<CharacterContextSettings>();
    girl.AddComponent<EnvironmentInteraction>();
    girl.AddComponent<MainCharacterContextFSM>();
    CharacterComponent& character = girl.AddComponent<CharacterComponent>();
    girl.SetActive(true);
    return character;
  }
  // Unlike Start, this creates the girl before MainManager, which must know her right away,
  // without a frame in between.
  void StartWithGirl() {
    World::Reset();
    Add();
    World::Create("Main").AddComponent<MainManager>();
    ASSERT_TRUE(MainManager::MainCharacter());
  }
};

TEST_F(Girl, StandsWhereSheWasSaved) {
  StartWithGirl();
  CharacterComponent* girl = MainManager::MainCharacter();
  girl->Teleport({12, 3, 0});
  girl->Sprite()->color = {0.5f, 0.25f, 1, 0.5f};
  girl->Sprite()->Object().SetLocalScale({-1, 1, 1});
  Json section = Json::Object();
  Player().SerializeSection(SectionType::Progress, section);
  EXPECT_EQ(section.AsInt("CharacterContext"), 100);

  StartWithGirl();
  // The restart has destroyed the first girl, so the pointer has to be fetched again.
  girl = MainManager::MainCharacter();
  Player().DeserializeSection(SectionType::Progress, section);
  EXPECT_EQ(girl->Position(), Vector3(12, 3, 0));
  // The colour comes back as saved except for alpha, which was 0.5 and is now full.
  EXPECT_EQ(girl->Sprite()->color, Color(0.5f, 0.25f, 1, 1));
  EXPECT_EQ(girl->Sprite()->Object().LocalScale(), Vector3(-1, 1, 1));

  // What only a damaged save can hold moves her nowhere.
  section.Set("PlayerPositionX", std::numeric_limits<double>::quiet_NaN());
  section.Set("CharacterContext", 600);
  // The section still holds the good values of the first save beside the two bad ones. She must
  // stay at x = 12 despite the NaN, and 600 must not become her state.
  Player().DeserializeSection(SectionType::Progress, section);
  EXPECT_EQ(girl->Position(), Vector3(12, 3, 0));
  EXPECT_EQ(girl->ContextFSM()->GetCurrentState(), CharacterStates::AgilityGround);
}

// A section without keys locks everything, and has all keys afterwards.
TEST_F(Progression, MissingKeysReadAsTheirDefaults) {
  Json section = Json::Object();
  // The section is passed by reference and filled with the defaults while it is read, which is why
  // the missing keys can be looked up in it below.
  Player().DeserializeSection(SectionType::Progress, section);
  EXPECT_FALSE(Player().IsPowerUnlocked(CharacterPower::Agility));
  ASSERT_TRUE(section.Find("UnlockAgility"));
  EXPECT_EQ(*section.Find("LastSaveGameTriggered"), Json(""));
  EXPECT_EQ(*section.Find("NextNeededFireflies"), Json(0));
}

}  // namespace
}  // namespace Talvo
