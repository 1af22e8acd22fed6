// The level of the game itself: it boots, and its scenes come and go around the girl.

#include <gmock/gmock.h>
#include <unistd.h>

#include <filesystem>

#include "character/CharacterComponent.h"
#include "core/ChapterManager.h"
#include "core/GameLayers.h"
#include "core/MainManager.h"
#include "platform/Files.h"
#include "platform/Log.h"
#include "platform/Physics.h"
#include "presentation/camera/CameraController.h"

using namespace Talvo;
using SceneID = WorldManager::SceneID;
using SceneState = WorldManager::SceneState;

TEST(FirstLevel, ScenesAreLoadedAheadOfTheGirlAndGoBehindHer) {
  World::Reset();
  NameGameLayers();
  const std::string saves = Files::PersistentFolder();
  // The process number keeps test programs that run side by side out of each other's folder.
  const std::string folder = testing::TempDir() + "first-level-" + std::to_string(getpid());   // a new game
  Files::SetPersistentFolder(folder);
  std::vector<std::string> errors;
  // Errors of the whole run are gathered and looked at once, at the end. The list is captured by
  // reference, so the listener has to go before the list does.
  int listener = Log::AddListener([&](Log::Level level, std::string_view text) {
    if (level == Log::Level::Error) errors.emplace_back(text);
  });

  Scenes::Load("Boot");
  // At least 20 frames run, because loading may not have begun in the first ones and would look
  // finished; after 100 the wait is given up.
  for (int i = 0; i < 100 && (i < 20 || MainManager::ChapterManager()->IsLoadingChapter()); ++i) World::Frame(0.02f);
  CharacterComponent* girl = MainManager::MainCharacter();
  WorldManager* world = MainManager::WorldManager();
  ASSERT_TRUE(girl);
  ASSERT_NEAR(girl->Position().x, 0, 0.5f);   // at the spawn point of the first chapter
  EXPECT_NEAR(MainManager::MainCamera()->Position().x, girl->Position().x, 3);
  EXPECT_EQ(world->GetSceneState(SceneID::Desert), SceneState::Invalid);

  // Faster than she can run.
  constexpr float Step = 0.25f, End = 136, Above = 8;
  auto walk = [&](float from, float to) {
    for (float x = from; std::abs(x - to) > Step; x += to > from ? Step : -Step) {
      girl->Teleport({x, Above});
      World::Frame(0.02f);
      // Room for one hit is enough, as it only matters whether there is ground: the ray goes from
      // y 6 down to -14.
      std::array<RaycastHit, 1> ground;
      ASSERT_EQ(Physics::Raycast({x, Above - 2}, {0, -1}, 20, Layers::MaskOf(0), ground), 1) << "no ground at " << x;
    }
  };
  walk(0, End);
  EXPECT_EQ(world->GetSceneState(SceneID::Lighthouse), SceneState::Invalid);
  EXPECT_EQ(world->GetSceneState(SceneID::Desert), SceneState::Activated);
  walk(End, 0);
  EXPECT_EQ(world->GetSceneState(SceneID::Lighthouse), SceneState::Activated);
  EXPECT_EQ(world->GetSceneState(SceneID::Desert), SceneState::Invalid);
  EXPECT_THAT(errors, testing::IsEmpty());

  Log::RemoveListener(listener);
  // The world ends while the temporary folder is still set, so whatever it saves on its way out
  // does not land among the real saves. Only then is the old folder put back and this one deleted.
  World::Reset();
  Files::SetPersistentFolder(saves);
  std::filesystem::remove_all(folder);
}
