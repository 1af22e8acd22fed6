/*
 * Checks the MainManager as the place where the game finds its shared parts, and the pools that
 * lend out objects. The fixture writes and loads a small Boot scene with the manager, a camera and
 * a pause menu. The tests then call the static methods of MainManager and run frames in between,
 * as opening the menu, blending a colour and ending an object are done there. Other tests share
 * one object among scenes, and lend fireflies, property blocks and effects.
 */
#include "core/boot/MainManager.h"

#include <gmock/gmock.h>

#include "DataFolder.h"
#include "character/CharacterComponent.h"
#include "core/ComponentsPool.h"
#include "core/GameplayManager.h"
#include "core/Utils.h"
#include "core/scenes/CommonObject.h"
#include "input/CustomInputManager.h"
#include "platform/system/Clock.h"
#include "presentation/PostFX.h"
#include "presentation/camera/CameraController.h"

#include "save/SaveGameManager.h"
#include "save/progress/AchievementManager.h"
#include "ui/menus/PauseMenu.h"
#include "world/fireflies/FireflyBoid.h"

using namespace Talvo;
using testing::Contains;
using testing::ElementsAre;

namespace {

class WindOfTest : public GameplayManager {
  COMPONENT(WindOfTest, GameplayManager);
};
FIELDS(WindOfTest);

// Counts what it has been lent and has not yet given back, by the calls that an owner gets.
class FireflyKeeper : public Component, public IBoidOwner {
  COMPONENT(FireflyKeeper, Component);

 public:
  int count = 0;
  void AcquireBoid(Boid&) override { ++count; }
  void ReleaseBoid(Boid&) override { --count; }
};
FIELDS(FireflyKeeper);

class ColorWatcher : public Component, public MainManager::ChangedColorHandler {
  COMPONENT(ColorWatcher, Component);

 public:
  std::vector<float> reds;
  void OnBackgroundColorChanged(const Color& color) override { reds.push_back(color.r); }
};
FIELDS(ColorWatcher);

// Desert is written with the same content, and so brings a second MainManager that has to give way
// to the first.
constexpr const char* Boot = R"([
  {"name": "Main", "components": [{"type": "MainManager", "m_PreallocatedFireflies": 2}]},
  {"name": "Camera", "tag": "MainCamera", "components": [{"type": "Camera", "backgroundColor": [0, 0, 0]},
    {"type": "CameraController"}, {"type": "PostFX"}]},
  {"name": "Menu", "components": [{"type": "PauseMenu"}]}])";

class MainManagerTest : public DataFolderTest {
 protected:
  MainManagerTest() {
    WriteScene("Boot", Boot);
    WriteScene("Desert", Boot);
    Scenes::Load("Boot");
    menu = &World::Find<PauseMenu>()->Object();
    menu->SetActive(false);
  }
  SceneObject* menu;
};

}  // namespace

TEST_F(MainManagerTest, FindsOrAddsWhatExistsOnceAndStaysTheOnlyOne) {
  MainManager* first = MainManager::Instance();
  ASSERT_TRUE(first);
  EXPECT_EQ(MainManager::MainCamera(), World::Find<CameraController>());
  EXPECT_TRUE(MainManager::PostFX());
  // The scene names no SaveGameManager: it is added on demand, to the manager's own object, and so
  // outlives the scene.
  SaveGameManager* save = MainManager::SaveGameManager();
  ASSERT_TRUE(save);
  EXPECT_EQ(&save->Object(), &first->Object());

  Scenes::Load("Desert", Scenes::Mode::Single);
  Frames(3);   // the camera and the menu went with their scene
  EXPECT_EQ(MainManager::Instance(), first);
  EXPECT_EQ(World::Count<MainManager>(), 1);
  EXPECT_EQ(MainManager::SaveGameManager(), save);
  EXPECT_FALSE(MainManager::MainCamera());

  // One that was destroyed is replaced at the next request.
  World::Destroy(*MainManager::AchievementManager());
  Frames(1);
  EXPECT_TRUE(MainManager::AchievementManager());
}

TEST_F(MainManagerTest, CachesTheFrameBeforeAnybodyReadsIt) {
  Frames(3);
  EXPECT_EQ(Utils::Time, Clock::Time());
  EXPECT_EQ(Utils::DeltaTime, Clock::Delta());
  EXPECT_GT(Utils::DeltaTime, 0);
}

TEST_F(MainManagerTest, ThePauseMenuOpensAndIsHiddenOnRequest) {
  CustomInputManager* input = MainManager::InputManager();
  // The request is kept while the menu is closed. The press opens the menu and uses the request
  // up, so it is hidden again within the 2 frames; the log shows that it was really hidden and not
  // just never opened.
  MainManager::ForceHidePauseMenu();   // waits until it is open
  input->SetPausePress(true);
  Frames(2);
  EXPECT_FALSE(menu->ActiveSelf());
  EXPECT_THAT(log, Contains("Hide Pause Menu"));

  input->SetPausePress(true);
  Frames(2);
  EXPECT_TRUE(menu->ActiveSelf());
  // While the menu is disabled the request waits and the menu stays open; enabling it lets the
  // request through in the next frame.
  MainManager::SetPauseMenuEnabled(false);
  MainManager::ForceHidePauseMenu();
  Frames(2);
  EXPECT_TRUE(menu->ActiveSelf());
  MainManager::SetPauseMenuEnabled(true);
  Frames(1);
  EXPECT_FALSE(menu->ActiveSelf());
}

TEST_F(MainManagerTest, TheBackgroundBlendsToItsNewColour) {
  ColorWatcher& watcher = World::Create("Watcher").AddComponent<ColorWatcher>();
  MainManager::AddBackgroundColorChanged(watcher);
  MainManager::SetBackgroundColor({1, 0, 0}, 0);
  Frames(2);
  EXPECT_THAT(watcher.reds, ElementsAre(1, 1));   // at once, and once more in the frame
  watcher.reds.clear();
  // From 1 to 0.5 in 0.05 seconds: the first value told lies between the two, and the last is
  // exactly 0.5, not merely near it.
  MainManager::SetBackgroundColor({0.5f, 0, 0}, 0.05f);
  Frames(6);
  ASSERT_GE(watcher.reds.size(), 3u);
  EXPECT_LT(watcher.reds.front(), 1);
  EXPECT_GT(watcher.reds.front(), 0.5f);
  EXPECT_EQ(watcher.reds.back(), 0.5f);
  EXPECT_EQ(MainManager::GetBackgroundColor().r, 0.5f);
  MainManager::RemoveBackgroundColorChanged(watcher);
  // With no time to blend, a listener would be told of this at once, so the 0.5 that stays last
  // shows that the removal worked.
  MainManager::SetBackgroundColor({0, 0, 0}, 0);
  EXPECT_EQ(watcher.reds.back(), 0.5f);
}

TEST_F(MainManagerTest, ALevelManagerIsTheOnlyOneOfItsClass) {
  WindOfTest& first = World::Create("First").AddComponent<WindOfTest>();
  WindOfTest& second = World::Create("Second").AddComponent<WindOfTest>();
  // The later one is only switched off, and destroying it must not take the entry of the first
  // along.
  EXPECT_FALSE(second.Enabled());
  World::Destroy(second.Object());
  Frames(1);
  EXPECT_EQ(MainManager::GetGameplayManager<WindOfTest>(), &first);
  // A manager is registered under its own class, not under its base.
  EXPECT_FALSE(MainManager::IsManagerRegistered<GameplayManager>());
  MainManager::DestroyGameplayManager<WindOfTest>();
  Frames(1);
  EXPECT_FALSE(MainManager::IsManagerRegistered<WindOfTest>());
}

TEST_F(MainManagerTest, ACommonObjectStaysAsLongAsAnySceneThatHasIt) {
  // Each scene carries a Sky under the same ObjectID, and one object has to serve both.
  const char* scene = R"([{"name": "Sky", "id": "sky", "active": false},
                          {"name": "Share", "components": [{"type": "CommonObject", "ObjectID": "Sky", "Object": "#sky"}]}])";
  for (const char* name : {"Forest", "Tower"}) WriteScene(name, scene);
  Scene& forest = Scenes::Load("Forest");
  Ref<SceneObject> sky = World::FindByName("Sky");
  ASSERT_TRUE(sky);
  Scene& tower = Scenes::Load("Tower");
  Scenes::UnloadAsync(forest);
  Frames(3);
  EXPECT_EQ(World::FindByName("Sky"), sky.Get());
  Scenes::UnloadAsync(tower);
  Frames(3);
  EXPECT_FALSE(sky);

  // One that was destroyed on purpose stays away until its last scene has gone.
  Scene& first = Scenes::Load("Forest");
  World::Destroy(*World::FindByName("Sky"));
  Frames(1);
  Scene& second = Scenes::Load("Tower");
  EXPECT_FALSE(World::FindByName("Sky"));
  Scenes::UnloadAsync(first);
  Scenes::UnloadAsync(second);
  Frames(3);
  Scenes::Load("Forest");
  EXPECT_TRUE(World::FindByName("Sky"));
}

TEST_F(MainManagerTest, FirefliesAreLentAndTakenBack) {
  FireflyKeeper& keeper = World::Create("Keeper").AddComponent<FireflyKeeper>();
  FireflyBoid& first = MainManager::NewFirefly(keeper);
  MainManager::NewFirefly(keeper);
  Ref<FireflyBoid> third = &MainManager::NewFirefly(keeper);   // one more than were made at the start
  EXPECT_TRUE(third->Object().ActiveSelf());
  MainManager::FreeFirefly(first);
  EXPECT_FALSE(first.Object().ActiveSelf());
  EXPECT_EQ(keeper.count, 2);
  EXPECT_EQ(&MainManager::NewFirefly(keeper), &first);

  World::Destroy(third->Object());   // went with its scene: its place is used again, the pool does not grow for ever
  Frames(1);
  // The first is lent again and the second was not given back, so this has to be a new one, in the
  // place of the third.
  FireflyBoid& fourth = MainManager::NewFirefly(keeper);
  MainManager::FreeFirefly(fourth);
  EXPECT_EQ(&MainManager::NewFirefly(keeper), &fourth);
}

TEST(Pools, BlocksAreLentFromWhereTheLastSearchEnded) {
  MaterialPropertyBlockPool pool;
  pool.Grow(4);
  std::array<MaterialPropertyBlockPool::Block, 2> pair;
  pool.Acquire(pair);                        // entries 0 and 1, and the search goes on at 3
  // The search takes entry 3, wraps round past the lent 0 and 1 to 2, and finds nothing for the
  // last call, so the pool grows and 5 different blocks are out.
  auto third = pool.Acquire(), second = pool.Acquire(), grown = pool.Acquire();
  std::set<void*> all{pair[0].get(), pair[1].get(), third.get(), second.get(), grown.get()};
  EXPECT_EQ(all.size(), 5u);
  pool.Release(pair);
  // A block that the pool did not lend is not taken in: the next one lent has to be one of the
  // returned pair.
  pool.Release(std::make_shared<MaterialPropertyBlock>());   // a stranger
  EXPECT_THAT(pair, Contains(pool.Acquire()));
}

TEST_F(MainManagerTest, EffectsAreUsedInTurn) {
  SceneObject& original = World::Create("Splash");
  ComponentsPool<FireflyKeeper> pool;
  EXPECT_FALSE(pool.GetElement());
  pool.InitializePool(original.AddComponent<FireflyKeeper>(), 3, nullptr, false);
  FireflyKeeper* first = pool.GetElement();
  // Elements are handed out as they are, still switched off.
  EXPECT_FALSE(first->Object().ActiveSelf());
  EXPECT_NE(pool.GetElement(), first);
  pool.GetElement();
  // The 3 elements go round, so the fourth request brings the first again, although nobody gave it
  // back.
  EXPECT_EQ(pool.GetElement(), first);
}
