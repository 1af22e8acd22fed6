#pragma once
// A level written in the test itself: LoadLevel(R"([{"name": "Lamp", "components": [...]}])") in an empty world.

#include <gtest/gtest.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>
#include <string>

#include "platform/World.h"
#include "platform/scene/Scene.h"

inline void LoadLevel(const std::string& objects) {
  platform::World::Reset();
  auto folder = std::filesystem::temp_directory_path() / ("talvo-test-" + std::to_string(getpid()));
  std::filesystem::create_directories(folder / "scenes");
  std::ofstream(folder / "scenes/Test.json") << "{\"objects\":" << objects << "}";
  std::string before = platform::Scenes::DataFolder();
  platform::Scenes::SetDataFolder(folder.string());
  platform::Scenes::Load("Test");
  platform::Scenes::SetDataFolder(before);
  std::filesystem::remove_all(folder);
}
