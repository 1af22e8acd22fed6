// The shape of the device, the focus of the application, and the small components of the phone edition.

#include "DataFolder.h"
#include "core/device/AppPaused.h"
#include "core/device/MorvDebugConsole.h"
#include "core/device/MorvDeviceUtils.h"
#include "core/scenes/ObjectLife.h"
#include "platform/drawing/Screen.h"
#include "platform/sound/SoundEngine.h"
#include "platform/system/Clock.h"

using namespace Talvo;

using DeviceTest = DataFolderTest;

// The shape is kept from the first question after ForgetDisplay; without that call the second case
// would still be judged by the first.
TEST_F(DeviceTest, TheDisplayIsLookedAtOnce) {
  struct Case {
    int width, height;
    bool isPad, isWide;
  };
  // A shape of 4 to 3 is a pad either way round; 2400 by 1080, about 2.2, is wide, and 1920 by
  // 1080, about 1.8, is neither.
  for (const Case& c : {Case{2400, 1080, false, true}, {2048, 1536, true, false}, {1536, 2048, true, false},
                        {1920, 1080, false, false}}) {
    MorvDeviceUtils::ForgetDisplay();
    Screen::g_DisplayWidth = c.width;
    Screen::g_DisplayHeight = c.height;
    EXPECT_EQ(MorvDeviceUtils::IsPad(), c.isPad) << c.width;
    // Ten times as wide as high would count as wide, so the three cases that expect false would
    // notice a second look.
    Screen::g_DisplayWidth = 10 * c.height;
    EXPECT_EQ(MorvDeviceUtils::IsWide(), c.isWide) << c.width;
  }
}

TEST_F(DeviceTest, GameTimeStandsStillInTheBackgroundAndWhileAMenuHoldsIt) {
  World::Create("App").AddComponent<AppPaused>();
  std::optional<Clock::Hold> menu;
  struct Step {
    const char* what;
    std::function<void()> happens;
    float pace;
  };
  const auto focus = [](bool focused) { return [=] { World::SetFocus(focused); }; };
  const auto open = [&] { menu.emplace().Take(); };
  const auto close = [&] { menu.reset(); };
  // Time runs only when neither the background nor the menu stops it, whichever of them ends
  // first. Losing the focus twice is undone by a single return, so losses are not counted.
  for (const Step& step : {
           Step{"focused anew", focus(true), 1}, {"lost", focus(false), 0}, {"lost again", focus(false), 0}, {"back", focus(true), 1},
           {"a menu opens", open, 0}, {"lost behind it", focus(false), 0}, {"back behind it", focus(true), 0}, {"it closes", close, 1},
           {"it opens again", open, 0}, {"lost once more", focus(false), 0}, {"it closes meanwhile", close, 0}, {"all is over", focus(true), 1}}) {
    step.happens();
    EXPECT_EQ(Clock::TimeScale(), step.pace) << step.what;
  }

  bool isHeard = false;
  Component& app = *World::Find<AppPaused>();
  // The callback has to wait through the 3 frames without focus, and come in the first frame after
  // it returns.
  SoundEngine::Post(1, app.Object(), {SoundCallback::Duration, &app, [&](SoundCallback::Kind) { isHeard = true; }});
  World::SetFocus(false);
  Frames(3);
  EXPECT_FALSE(isHeard);
  World::SetFocus(true);
  Frames(1);
  EXPECT_TRUE(isHeard);
}

TEST_F(DeviceTest, LevelObjectsEndAndSwitchAsTheirComponentsSay) {
  WriteScene("Test", R"([
    {"name": "Console", "components": [{"type": "MorvDebugConsole"}]},
    {"name": "Second", "components": [{"type": "MorvDebugConsole"}]},
    {"name": "Spark", "components": [{"type": "Lifetime", "lifeTime": 0.1}]},
    {"name": "Stone", "components": [{"type": "Lifetime"}]},
    {"name": "Apple", "components": [{"type": "iOS_Exclusive"}]},
    {"name": "Nest", "components": [{"type": "EnableChildrenOnAwake"}], "children": [{"name": "Egg", "active": false}]}])");
  Scenes::Load("Test");
  // Asked before any frame has run, so the child must be switched on while the scene loads.
  EXPECT_TRUE(World::FindByName("Egg"));
  // Spark's 0.1 seconds outlast these 3 frames but not the 5 after them, and Stone, with no time
  // given, stays.
  Frames(3);
  EXPECT_TRUE(World::FindByName("Console"));
  EXPECT_FALSE(World::FindByName("Second"));
  EXPECT_FALSE(World::FindByName("Apple"));
  EXPECT_TRUE(World::FindByName("Spark"));
  Frames(5);
  EXPECT_FALSE(World::FindByName("Spark"));
  EXPECT_TRUE(World::FindByName("Stone"));
}
