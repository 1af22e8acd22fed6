// The menus as players have them: by keys, by touch, and what they change.

#include "core/GameTest.h"
#include "core/boot/ConfigurationManager.h"
#include "platform/animation/Graph.h"
#include "platform/drawing/Screen.h"
#include "platform/system/Clock.h"
#include "platform/ui/Button.h"
#include "presentation/PostFX.h"
#include "save/SaveGameManager.h"
#include "ui/menus/KeyboardMenu.h"
#include "ui/menus/MainMenu.h"
#include "ui/menus/MenuSelectionPlanet.h"
#include "ui/menus/PauseMenu.h"

using namespace Talvo;

namespace {

struct Menus : GameTest {
  void BeginWithMenu(bool anew) {
    World::Reset();
    if (anew) std::filesystem::remove_all(Files::PersistentFolder());
    Input::Reset();
    InputPlayer::Get() = {};
    Scenes::Load("Boot");
    World::FindByName("BootFSM")->GetComponent<Graph>()->SetStartState("Logos");
    Until([&] { return Selected() != "" && InputPlayer::Get().FindKeyboardMap(CustomInputManager::MenuCategory)->enabled; });
  }
  template <class F>
  void Until(F&& done, float seconds = 20) {
    for (int i = 0; i < seconds * static_cast<float>(fps) && !done(); ++i) Frames(1);
    ASSERT_TRUE(done()) << "chosen: " << Selected();
  }
  void Press(Key key, int frames = 1) {
    Input::SetKey(key, true);
    Frames(frames);
    Input::SetKey(key, false);
    Frames(3);
  }
  void OpenPause() {
    Press(Key::Escape);
    Until([] { return Selected() == "Resume" && World::Find<PauseMenu>()->GetComponent<CanvasGroup>()->alpha == 1; }, 1);
  }
  static std::string Selected() { return EventSystem::Selected() ? EventSystem::Selected()->name : ""; }
  static std::string State() { return World::FindByName("BootFSM")->GetComponent<Graph>()->ActiveStateName(); }
  void WaitForGame(const char* state = "Uncover") {
    const PostFX& picture = *MainManager::PostFX();
    Until([&] { return IsPlaying() && State() == state && !picture.IsCinematicModeEnabled() && !picture.IsCinematicModeInTransition(); }, 60);
  }
};

}  // namespace

TEST_F(Menus, LeadIntoTheGameAndBackByKeysAlone) {
  BeginWithMenu(true);
  EXPECT_EQ(Selected(), "NewGame");
  Press(Key::Return);
  WaitForGame();
  EXPECT_NEAR(MainManager::MainCharacter()->Position().x, 0, 0.5f);

  OpenPause();
  EXPECT_TRUE(Utils::IsPauseMenuActive);
  EXPECT_EQ(Clock::TimeScale(), 0);
  const float time = Clock::Time();
  Frames(20);                        // until the menu listens again
  EXPECT_EQ(Clock::Time(), time);
  Press(Key::Escape);
  EXPECT_FALSE(Utils::IsPauseMenuActive);
  EXPECT_EQ(Clock::TimeScale(), 1);
  EXPECT_FALSE(IsPlaying());
  Until([] { return IsPlaying(); }, 0.6f);

  OpenPause();
  Press(Key::RightArrow);
  EXPECT_EQ(Selected(), "Chapters");
  Press(Key::Return);
  Press(Key::RightArrow);
  EXPECT_EQ(Selected(), "Desert");
  Press(Key::Return);
  EXPECT_FALSE(Utils::IsPauseMenuActive);
  WaitForGame();
  EXPECT_GT(MainManager::MainCharacter()->Position().x, 170);

  OpenPause();
  Press(Key::UpArrow);
  Press(Key::Return);
  EXPECT_EQ(Selected(), "No");
  Press(Key::LeftArrow);
  Press(Key::Return);
  Until([] { return Selected() == "Continue" && State() == "Clear"; });
  Frames(100);
  EXPECT_EQ(Scenes::Count(), 2);

  // What outlasts the game may be damaged; the game itself goes on.
  ASSERT_TRUE(Files::Remove(Files::PersistentFolder() + "/0/Save01/Persistent.tvlo"));
  MainManager::SaveGameManager()->RefreshFileInfos();
  MainMenu::refresh_entries = true;
  Frames(2);
  EXPECT_EQ(Selected(), "Continue");
  EXPECT_TRUE(World::FindByName("Continue"));
  Press(Key::Return);
  WaitForGame();
  EXPECT_GT(MainManager::MainCharacter()->Position().x, 170);
}

TEST_F(Menus, SettingsAreUsedAtOnceAndKept) {
  BeginWithMenu(true);
  auto& settings = *MainManager::ConfigurationManager();
  Tap("Options");
  Until([] { return Selected() == "Graphics"; });
  Tap("Volume");
  EXPECT_EQ(Selected(), "Value");
  for (int i = 0; i < 3; ++i) Press(Key::LeftArrow);
  Tap("Less");
  EXPECT_NEAR(settings.Volume(), 0.6f, 1e-4f);
  Tap("Back");
  EXPECT_EQ(Selected(), "Volume");   // where the player was
  Tap("Pad");
  Tap("Off");
  EXPECT_FALSE(settings.PadVibration);
  Press(Key::Escape);
  Tap("Keyboard");
  Tap("Jump");
  const auto keyOf = [](const char* entry) { return World::FindByName(entry)->Child("Key")->GetComponent<Text>()->text; };
  EXPECT_EQ(keyOf("Jump"), "-");
  Press(Key{'k'}, 3);                // the key of another power: they change places
  Frames(2);
  EXPECT_EQ(settings.JumpKey, Key{'k'});
  EXPECT_EQ(settings.HeavyKey, Key::Space);
  EventSystem::Select(World::FindByName("Up"));
  Frames(1);
  Press(Key::Return);                // which does not become the new one
  EXPECT_EQ(keyOf("Up"), "-");
  Press(Key::Escape, 3);             // no: as it was
  Frames(2);
  EXPECT_EQ(settings.UpKey, Key{'w'});
  Tap("Back");
  Until([] { return !MainManager::SaveGameManager()->IsProcessingRequest(); });
  BeginWithMenu(false);
  const auto& kept = *MainManager::ConfigurationManager();
  EXPECT_NEAR(kept.Volume(), 0.6f, 1e-4f);
  EXPECT_FALSE(kept.PadVibration);
  EXPECT_EQ(kept.JumpKey, Key{'k'});
  EXPECT_EQ(MainManager::InputManager()->GetCurrentAssignedKey(17, AxisSign::Positive), Key{'k'});
}

TEST_F(Menus, TheResolutionChangesOnlyWhenThePlayerChangesIt) {
  BeginWithMenu(true);
  Screen::g_DisplayWidth = 1920;
  Screen::g_DisplayHeight = 1080;
  Screen::g_Modes = {{4096, 2160, 60}, {1920, 1080, 60}, {1920, 1080, 50}, {2560, 1440, 60}, {1280, 720, 60}};
  Screen::SetResolution(1873, 1012, false);   // pulled by hand
  Tap("Options");
  Until([] { return Selected() == "Graphics"; });
  Tap("Graphics");
  Tap("Resolution");
  struct { Key key; const char* text; } steps[] = {
      {Key::None, "1873 x 1012"},     {Key::RightArrow, "1280 x 720"}, {Key::RightArrow, "1280 x 720"},
      {Key::LeftArrow, "1873 x 1012"}, {Key::LeftArrow, "1920 x 1080"}, {Key::LeftArrow, "1920 x 1080"}};   // no more fits
  for (const auto& step : steps) {
    if (step.key != Key::None) Press(step.key);
    EXPECT_EQ(ResolutionsMenu::GetResolutionText(), step.text);
  }
  EXPECT_EQ(Screen::Size(), Vector2(1920, 1080));
  Screen::g_Width = 1000;
  EXPECT_EQ(ResolutionsMenu::GetResolutionText(), "1920 x 1080 (1000 x 1080)");
  Screen::SetResolution(1280, 720, false);
}

TEST_F(Menus, WhatWasWonIsNotOverwrittenUnasked) {
  Begin("Forest");
  WaitForGame("Play");
  OpenPause();
  Tap("Chapters");
  Until([] { return Selected() == "Forest"; }, 1);
  Tap("Desert", 0.1f);               // where the finger was: not meant for the card
  EXPECT_EQ(Selected(), "Forest");
  for (const char* card : {"Lighthouse", "Desert"}) {
    Tap(card);
    Frames(fps / 2);
    TapAt(lastTap);                  // nothing that the page asks lies there
    EXPECT_EQ(Selected(), "No") << card;
    Press(Key::Return);
    EXPECT_EQ(Selected(), card);
  }
  Tap("Desert");
  Press(Key::Return);
  EXPECT_EQ(Selected(), "Desert");
  Press(Key::Escape);
  EXPECT_EQ(Selected(), "Chapters");

  Until([] { return !MainManager::SaveGameManager()->IsProcessingRequest(); });
  BeginWithMenu(false);
  Press(Key::RightArrow);
  EXPECT_EQ(Selected(), "Chapters");
  Press(Key::Return);
  Press(Key::Return);
  EXPECT_EQ(Selected(), "No") << "also where it would begin anew";
  Press(Key::Escape);
  Tap("Sky");                        // ahead of all that was won
  WaitForGame();
  EXPECT_GT(MainManager::MainCharacter()->Position().x, 900);

  OpenPause();
  Press(Key::RightArrow);
  Press(Key::Return);
  Tap("Lighthouse");
  Tap("Yes");
  WaitForGame();
  EXPECT_LT(MainManager::MainCharacter()->Position().x, 40);
}

TEST_F(Menus, ThePlanetTurnsTheShortWay) {
  BeginWithMenu(true);
  auto& planet = *World::Find<MenuSelectionPlanet>();
  auto angle = [&] { return planet.Object().LocalRotation().AngleZ(); };
  auto seconds = [&] {
    int frames = 0;
    while (planet.IsPlanetMoving() && frames < 100) Frames(1), ++frames;
    return static_cast<float>(frames) / static_cast<float>(fps);
  };
  struct { float from, to, wayPoint; } cases[] = {{350, 10, 0}, {10, 350, 0}, {90, 180, 135}, {0, 270, 315}};
  for (auto& c : cases) {
    planet.SetSelectionPlanetRotationImmediate(c.from);
    planet.SetSelectionPlanetTargetRotation(c.to);
    Frames(12);
    EXPECT_LT(std::abs(std::remainder(angle() - c.wayPoint, 360)), 20) << c.from << " to " << c.to;
    EXPECT_NEAR(seconds() + 12.0f / 50, 0.5f, 0.05f);
    EXPECT_LT(std::abs(std::remainder(angle() - c.to, 360)), 0.1f);
  }
  planet.SetSelectionPlanetRotationImmediate(0);
  planet.SetSelectionPlanetTargetRotation(90);
  planet.SetSelectionPlanetTargetRotation(45);   // on its way already: no longer than the way is
  EXPECT_NEAR(seconds(), 0.25f, 0.05f);
}
