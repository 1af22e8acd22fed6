#pragma once
// The game itself, begun at one of its chapters.

#include <gmock/gmock.h>

#include <chrono>
#include <filesystem>

#include "character/CharacterComponent.h"
#include "character/controller/CharacterController2D.h"
#include "core/GameLayers.h"
#include "core/boot/MainManager.h"
#include "core/scenes/ChapterManager.h"
#include "core/scenes/SceneRoot.h"
#include "input/CustomInputManager.h"
#include "platform/data/Files.h"
#include "platform/input/Input.h"
#include "platform/input/TouchScript.h"
#include "platform/physics/Physics.h"
#include "platform/system/Log.h"
#include "platform/ui/Canvas.h"

namespace Talvo {

struct GameTest : testing::Test {
  // A new game, with the girl at the spawn point of its first chapter or of another one.
  void Begin(const std::string& chapter = "") {
    World::Reset();   // saves no more
    std::filesystem::remove_all(Files::PersistentFolder());
    ChapterManager::g_FirstChapter = chapter;
    Continue();
  }
  // The program begins anew, and goes on from what was saved.
  void Continue() {
    World::Reset();
    Input::Reset();
    NameGameLayers();
    Scenes::Load("Boot");
    using Clock = std::chrono::steady_clock;
    const Clock::time_point limit = Clock::now() + std::chrono::minutes(1);
    while (!IsPlaying()) {
      ASSERT_LT(Clock::now(), limit) << "the game does not begin";
      Frames(1);
    }
    girl = MainManager::MainCharacter();
  }
  void TearDown() override {
    EXPECT_THAT(errors, testing::IsEmpty());
    Log::RemoveListener(listener);
    ChapterManager::g_FirstChapter.clear();
    World::Reset();
    Input::Reset();
  }

  void Frames(int count) {
    for (int i = 0; i < count; ++i) World::Frame(1 / static_cast<float>(fps));
  }
  static bool IsPlaying() {   // she stands in the world, and the player has her
    return MainManager::MainCharacter() && !MainManager::ChapterManager()->IsLoadingChapter() &&
           MainManager::InputManager()->IsMobileGameplay;
  }
  static bool IsGroundBelow(Vector2 position, float distance = 20) {
    std::array<RaycastHit, 1> ground;
    return Physics::Raycast(position, {0, -1}, distance, Only(GroundLayer), ground) == 1;
  }
  static SceneObject* Level(std::string_view scene) {
    for (SceneRoot* root : World::FindAll<SceneRoot>())
      if (root->Scene == scene) return &root->Object();
    ADD_FAILURE() << scene << " is not there";
    return nullptr;
  }
  // A place in the world, from one in a scene.
  static Vector2 In(const char* scene, Vector2 position) {
    const SceneObject* level = Level(scene);
    return level ? Vector2(level->TransformPoint(position)) : position;
  }
  // There, as soon as the ground has been loaded, and she has landed.
  void Put(Vector2 position) {
    for (int i = 0; i < 200 && (i < 5 || !IsGroundBelow(position)); ++i) {
      girl->Teleport(Vector3(position));
      Frames(1);
    }
    Play("", 0.6f);
    ASSERT_TRUE(girl->Controller()->IsGrounded());
  }
  void Play(const std::string& touches, float seconds) {
    TouchScript script = TouchScript::Parse(touches, "touches");
    for (int i = 0; i < RoundToInt(seconds * static_cast<float>(fps)); ++i) {
      script.Play(static_cast<std::uint64_t>(i));
      Frames(1);
    }
  }

  // On the middle of a button, by somebody who has seen it.
  void Tap(const char* button, float lookSeconds = 0.35f) {
    Frames(RoundToInt(lookSeconds * static_cast<float>(fps)));
    ASSERT_TRUE(World::FindByName(button)) << button;
    const auto corners = World::FindByName(button)->GetComponent<RectTransform>()->WorldCorners();
    TapAt(Vector2(corners[0] + corners[2]) / 2);
  }
  void TapAt(Vector2 spot) {
    lastTap = spot;
    Input::TouchDown(1, spot);
    Frames(2);
    Input::TouchUp(1, spot);
    Frames(3);
  }

  int fps = 50;
  Vector2 lastTap;
  std::vector<std::string> errors;
  const int listener = Log::AddListener([this](Log::Level level, std::string_view text) {
    if (level == Log::Level::Error) errors.emplace_back(text);
  });
  CharacterComponent* girl = nullptr;
};

}  // namespace Talvo
