/*
 * Sets up an empty world around a scene folder and gathers the log, with the destructor undoing
 * what the constructor switched.
 */
#pragma once
// An empty world whose levels lie in the test's own folder, for tests that load several scenes.

#include <gtest/gtest.h>

#include <chrono>
#include <filesystem>
#include <fstream>
#include <string>

#include "platform/World.h"
#include "platform/data/Files.h"
#include "platform/scene/Scene.h"
#include "platform/system/Log.h"

class DataFolderTest : public testing::Test {
 protected:
  DataFolderTest() {
    platform::World::Reset();
    std::filesystem::create_directories(m_Folder / "scenes");
    platform::Scenes::SetDataFolder(m_Folder.string());
    m_Listener = platform::Log::AddListener([this](platform::Log::Level, std::string_view text) {
      log.emplace_back(text);
    });
  }
  ~DataFolderTest() override {
    // The listener holds this, so it must go before log is destroyed.
    platform::Log::RemoveListener(m_Listener);
    platform::World::Reset();
    platform::Scenes::SetDataFolder(m_Before);
  }

  void WriteScene(const std::string& name, const std::string& objects) {
    std::ofstream(m_Folder / "scenes" / (name + ".json")) << "{\"objects\":" << objects << "}";
  }
  static void Frames(int count) {
    for (int i = 0; i < count; ++i) platform::World::Frame(0.02f);
  }
  template <class F>
  static bool FramesUntil(F&& done) {   // false when it never comes; files are written beside the frames
    using Clock = std::chrono::steady_clock;
    // done is asked before each frame, so a condition that already holds costs none; the limit is
    // 20 seconds of real time, not of game time.
    for (auto end = Clock::now() + std::chrono::seconds(20); !done(); Frames(1))
      if (Clock::now() > end) return false;
    return true;
  }

  std::vector<std::string> log;

 private:
  std::filesystem::path m_Folder = platform::Files::PersistentFolder();
  // Read before the constructor body switches the folder, so the destructor can put the old one
  // back.
  std::string m_Before = platform::Scenes::DataFolder();
  int m_Listener;
};
