#pragma once
// A game with its managers and a save folder of its own, that can be ended and started again.

#include <gtest/gtest.h>
#include <unistd.h>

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
    m_OldFolder = Files::PersistentFolder();
    std::filesystem::remove_all(Folder);
    Files::SetPersistentFolder(Folder);
    Start();
  }
  void TearDown() override {
    World::Reset();
    Files::SetPersistentFolder(m_OldFolder);
    std::filesystem::remove_all(Folder);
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

  // In memory where there is such a folder: many small files are written.
  const std::string Folder = (std::filesystem::exists("/dev/shm") ? "/dev/shm/" : testing::TempDir()) + "save-test-" + std::to_string(getpid());

 private:
  std::string m_OldFolder;
};

}  // namespace Talvo
