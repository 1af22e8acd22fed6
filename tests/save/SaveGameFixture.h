#pragma once
// A game with its managers and its saves, that can be ended and started again.

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <thread>

#include "core/boot/MainManager.h"
#include "platform/data/Files.h"
#include "platform/scene/Scene.h"
#include "platform/system/Log.h"
#include "save/SaveGameManager.h"

namespace Talvo {

class SaveGameFixture : public testing::Test {
 protected:
  void SetUp() override {
    Log::SetQuiet(true);
    Start();
  }
  void TearDown() override {
    World::Reset();
    Log::SetQuiet(false);
  }

  void Start() {
    World::Reset();
    World::Create("Main").AddComponent<MainManager>();
  }
  SaveGameManager& Saves() { return *MainManager::SaveGameManager(); }
  void Frame() {
    World::Frame(0.02f);
    std::this_thread::sleep_for(std::chrono::microseconds(100));   // the disk works beside the frames
  }
  // A level written in the test itself, beside those that are there.
  Scene& Load(const std::string& objects) {
    std::filesystem::create_directories(Folder + "/scenes");
    std::ofstream(Folder + "/scenes/Level.json") << "{\"objects\":" << objects << "}";
    const std::string before = Scenes::DataFolder();
    Scenes::SetDataFolder(Folder);
    Scene& scene = Scenes::Load("Level", Scenes::Mode::Additive);
    Scenes::SetDataFolder(before);
    return scene;
  }
  void FinishRequests() {
    for (int i = 0; i < 20000 && Saves().IsProcessingRequest(); ++i) Frame();
    ASSERT_FALSE(Saves().IsProcessingRequest());
  }
  std::string FileOf(SectionType section) { return Folder + "/0/Save01/" + NameOf(section) + ".tvlo"; }

  const std::string Folder = Files::PersistentFolder();
};

}  // namespace Talvo
