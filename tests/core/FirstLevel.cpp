// The level of the game itself: it boots, its scenes come and go around the girl, and what it has works.

#include <gmock/gmock.h>
#include <unistd.h>

#include <filesystem>

#include "character/CharacterComponent.h"
#include "character/controller/CharacterController2D.h"
#include "core/GameLayers.h"
#include "core/MainManager.h"
#include "core/scenes/ChapterManager.h"
#include "platform/data/Files.h"
#include "platform/drawing/Renderer.h"
#include "platform/input/Input.h"
#include "platform/input/TouchScript.h"
#include "platform/physics/Physics.h"
#include "platform/system/Log.h"
#include "presentation/camera/CameraController.h"

using namespace Talvo;
using SceneID = WorldManager::SceneID;
using SceneState = WorldManager::SceneState;

namespace {

// A new game, with the girl at the spawn point of its first chapter.
struct FirstLevel : testing::Test {
  void SetUp() override {
    World::Reset();
    NameGameLayers();
    Files::SetPersistentFolder(folder);
    Scenes::Load("Boot");
    for (int i = 0; i < 100 && (i < 20 || MainManager::ChapterManager()->IsLoadingChapter()); ++i) World::Frame(0.02f);
    girl = MainManager::MainCharacter();
    ASSERT_TRUE(girl);
  }
  void TearDown() override {
    EXPECT_THAT(errors, testing::IsEmpty());
    Log::RemoveListener(listener);
    World::Reset();
    Input::Reset();
    Files::SetPersistentFolder(saves);
    std::filesystem::remove_all(folder);
  }

  static bool IsGroundBelow(Vector2 position) {
    std::array<RaycastHit, 1> ground;
    return Physics::Raycast(position, {0, -1}, 20, Layers::MaskOf(0), ground) == 1;
  }
  // There, as soon as the ground has been loaded, and she has landed.
  void Put(Vector2 position) {
    for (int i = 0; i < 200 && (i < 5 || !IsGroundBelow(position)); ++i) {
      girl->Teleport(Vector3(position));
      World::Frame(0.02f);
    }
    Play("", 0.6f);
    ASSERT_TRUE(girl->Controller()->IsGrounded());
  }
  void Play(const std::string& touches, float seconds) {   // fifty frames a second
    TouchScript script = TouchScript::Parse(touches, "touches");
    for (int i = 0; i < RoundToInt(seconds * 50); ++i) {
      script.Play(static_cast<std::uint64_t>(i));
      World::Frame(0.02f);
    }
  }

  const std::string saves = Files::PersistentFolder();
  const std::string folder = testing::TempDir() + "first-level-" + std::to_string(getpid());
  std::vector<std::string> errors;
  const int listener = Log::AddListener([this](Log::Level level, std::string_view text) {
    if (level == Log::Level::Error) errors.emplace_back(text);
  });
  CharacterComponent* girl = nullptr;
};

}  // namespace

TEST_F(FirstLevel, ScenesAreLoadedAheadOfTheGirlAndGoBehindHer) {
  WorldManager* world = MainManager::WorldManager();
  ASSERT_NEAR(girl->Position().x, 0, 0.5f);   // at the spawn point of the first chapter
  EXPECT_NEAR(MainManager::MainCamera()->Position().x, girl->Position().x, 3);
  EXPECT_EQ(world->GetSceneState(SceneID::Desert), SceneState::Invalid);

  // Faster than she can run.
  constexpr float Step = 0.25f, End = 136, Above = 8;
  auto walk = [&](float from, float to) {
    for (float x = from; std::abs(x - to) > Step; x += to > from ? Step : -Step) {
      girl->Teleport({x, Above});
      World::Frame(0.02f);
      ASSERT_TRUE(IsGroundBelow({x, Above - 2})) << "no ground at " << x;
    }
  };
  walk(0, End);
  EXPECT_EQ(world->GetSceneState(SceneID::Lighthouse), SceneState::Invalid);
  EXPECT_EQ(world->GetSceneState(SceneID::Desert), SceneState::Activated);
  walk(End, 0);
  EXPECT_EQ(world->GetSceneState(SceneID::Lighthouse), SceneState::Activated);
  EXPECT_EQ(world->GetSceneState(SceneID::Desert), SceneState::Invalid);
}

TEST_F(FirstLevel, CarriesHerAcrossTheCanyon) {
  Put({123, 3.2f});
  float least = 1000, most = 0;
  for (int i = 0; i < 11; ++i) {   // there and back
    Play("", 1);
    least = Min(least, girl->Position().x);
    most = Max(most, girl->Position().x);
    EXPECT_GT(girl->Position().y, 2.9f);
  }
  EXPECT_LT(least, 123.5f);
  EXPECT_GT(most, 126.5f);
}

TEST_F(FirstLevel, LetsHerDropFromTheBridgeAndClimbOutOfThePond) {
  Put({65, 2.2f});
  Play("0 0 down 200 200\n2 0 move 200 140\n20 1 down 950 300\n24 1 up 950 300\n60 0 up 200 140\n", 2);
  EXPECT_LT(girl->Position().y, -1.2f);
  std::erase(errors, "There is no context AgilitySwim");   // she wades until she learns to swim
  Play("0 0 down 200 200\n2 0 move 260 200\n225 0 up 260 200\n", 5);
  EXPECT_GT(girl->Position().x, 74);
  EXPECT_GT(girl->Position().y, 2);
}

TEST_F(FirstLevel, TurnsHerOverUnderTheArchAndBack) {
  const std::string jump = "0 1 down 950 300\n12 1 up 950 300\n";
  Put({134.2f, 3});
  for (bool inversed : {true, false}) {
    Play(jump, 2);
    EXPECT_EQ(girl->Controller()->State().Inversed(), inversed);
    EXPECT_TRUE(girl->Controller()->IsGrounded());
    EXPECT_NEAR(girl->Position().y, inversed ? 7.3f : 2.7f, 0.2f);
  }
}

// The ground lies in the volumes of the lights too.
TEST_F(FirstLevel, LightFallsOnHerOnlyWhereSheIs) {
  auto light = [this] {
    MaterialPropertyBlock block;
    girl->Sprite()->GetBlock(block);
    return block.GetColor(PropertyId("_ColorBlend")).a;
  };
  EXPECT_EQ(light(), 0);
  Put({3.6f, 0.5f});
  EXPECT_GT(light(), 0.3f);
  Put({0, 0.5f});
  EXPECT_EQ(light(), 0);
}
