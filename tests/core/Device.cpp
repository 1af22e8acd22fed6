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

TEST_F(DeviceTest, TheDisplayIsLookedAtOnce) {
  struct Case {
    int width, height;
    bool isPad, isWide;
  };
  for (const Case& c : {Case{2400, 1080, false, true}, {2048, 1536, true, false}, {1536, 2048, true, false},
                        {1920, 1080, false, false}}) {
    MorvDeviceUtils::ForgetDisplay();
    Screen::g_DisplayWidth = c.width;
    Screen::g_DisplayHeight = c.height;
    EXPECT_EQ(MorvDeviceUtils::IsPad(), c.isPad) << c.width;
    Screen::g_DisplayWidth = 10 * c.height;
    EXPECT_EQ(MorvDeviceUtils::IsWide(), c.isWide) << c.width;
  }
}

TEST_F(DeviceTest, GameTimeStandsStillInTheBackgroundAndComesBackAsItWas) {
  World::Create("App").AddComponent<AppPaused>();
  for (float scale : {1.0f, 0.0f, 0.5f}) {
    Clock::SetTimeScale(scale);
    World::SetFocus(false);
    World::SetFocus(false);
    EXPECT_EQ(Clock::TimeScale(), 0);
    World::SetFocus(true);
    EXPECT_EQ(Clock::TimeScale(), scale);
  }
  World::SetFocus(true);
  EXPECT_EQ(Clock::TimeScale(), 1);

  bool isHeard = false;
  Component& app = *World::Find<AppPaused>();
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
  EXPECT_TRUE(World::FindByName("Egg"));
  Frames(3);
  EXPECT_TRUE(World::FindByName("Console"));
  EXPECT_FALSE(World::FindByName("Second"));
  EXPECT_FALSE(World::FindByName("Apple"));
  EXPECT_TRUE(World::FindByName("Spark"));
  Frames(5);
  EXPECT_FALSE(World::FindByName("Spark"));
  EXPECT_TRUE(World::FindByName("Stone"));
}
