// Every test begins with the same process-wide state, whichever ran before it, and with a folder of its own for what it
// writes: Files::PersistentFolder().

#include <gtest/gtest.h>
#include <unistd.h>

#include <cstdlib>
#include <filesystem>
#include <stdexcept>
#include <string>

#include "core/GameLayers.h"
#include "core/Utils.h"
#include "core/device/MorvDeviceUtils.h"
#include "platform/World.h"
#include "platform/data/Files.h"
#include "platform/drawing/Screen.h"
#include "platform/input/KeyboardFingers.h"
#include "platform/math/Random.h"
#include "platform/physics/Layers.h"
#include "platform/system/Clock.h"
#include "publisher/sdk/Vorn.h"

namespace {

constexpr unsigned LongestTest = 600;   // seconds; with sanitizers, on a busy machine

class FreshState : public testing::EmptyTestEventListener {
  void OnTestStart(const testing::TestInfo&) override {
    if (std::getenv("GTEST_TOTAL_SHARDS")) alarm(LongestTest);   // not while somebody looks into it
    platform::World::Reset();
    platform::Clock::g_IsRealTime = false;
    platform::KeyboardFingers::g_Task = platform::KeyboardFingers::Task::Play;
    platform::Layers::Reset();
    Talvo::NameGameLayers();
    platform::Random::Shared().Seed(1);
    Talvo::Utils::Time = Talvo::Utils::UnscaledTime = Talvo::Utils::DeltaTime = Talvo::Utils::UnscaledDeltaTime = 0;
    Talvo::Utils::MainCharacterPosition = {};
    Talvo::Utils::IsPauseMenuActive = false;
    platform::Screen::g_Bars = 0;
    platform::KeyboardFingers::g_Keys = {};
    platform::Input::g_HasTouchScreen = true;
    platform::Input::g_PlaysWithPad = false;
    platform::Screen::g_Width = platform::Screen::g_DisplayWidth = 1280;
    platform::Screen::g_Height = platform::Screen::g_DisplayHeight = 720;
    platform::Screen::g_TargetFrameRate = 60;
    platform::Screen::g_SafeArea = {0, 0, 1, 1};
    platform::Screen::g_ShowsCursor = true;
    platform::Screen::g_IsFullScreen = false;
    platform::Screen::g_Modes.clear();
    Talvo::MorvDeviceUtils::ForgetDisplay();
    platform::Files::SetPersistentFolder(m_Folder = NewFolder());
    Talvo::Vorn::initialized = false;
  }
  void OnTestEnd(const testing::TestInfo&) override {
    platform::World::Reset();   // saves no more
    std::filesystem::remove_all(m_Folder);
  }

  static std::string NewFolder() {   // in memory where that can be: many small files are written
    for (const std::string& parent : {std::string("/dev/shm/"), testing::TempDir()})
      if (std::string folder = parent + "talvo-test-XXXXXX"; mkdtemp(folder.data())) return folder;
    throw std::runtime_error("No folder can be made in " + testing::TempDir());
  }

  std::string m_Folder;
};

[[maybe_unused]] const bool s_Listening = [] {
  testing::UnitTest::GetInstance()->listeners().Append(new FreshState);   // the list owns it
  return true;
}();

}  // namespace
