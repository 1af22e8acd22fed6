#pragma once
// A level written in the test itself: LoadLevel(R"([{"name": "Lamp", "components": [...]}])") in an empty world.

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <string>

#include "platform/World.h"
#include "platform/data/Files.h"
#include "platform/scene/Scene.h"

inline void LoadLevel(const std::string& objects) {
  platform::World::Reset();
  const std::filesystem::path folder = platform::Files::PersistentFolder();
  std::filesystem::create_directories(folder / "scenes");
  std::ofstream(folder / "scenes/Test.json") << "{\"objects\":" << objects << "}";
  std::string before = platform::Scenes::DataFolder();
  platform::Scenes::SetDataFolder(folder.string());
  platform::Scenes::Load("Test");
  platform::Scenes::SetDataFolder(before);
}
