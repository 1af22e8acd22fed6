// The areas that load and unload scenes around the girl, and the points where she begins.

#include <gmock/gmock.h>

#include "DataFolder.h"
#include "character/CharacterComponent.h"
#include "core/Utils.h"
#include "core/boot/MainManager.h"
#include "core/scenes/LoadArea.h"
#include "core/scenes/SceneTable.h"

using namespace Talvo;
using SceneID = WorldManager::SceneID;
using SceneState = WorldManager::SceneState;

namespace {

// A small world in files: the girl stands at x = 0, and the areas and the bird share x = 10, so
// moving her along x alone decides what is loaded.
class StreamingAreaTest : public DataFolderTest {
 protected:
  // Near and Far both cover x from 8 to 12. Near has no unload area, while Far names the box
  // Large, from 0 to 20, as its own. The bird has a collider but no player tag, so it tests that
  // other bodies load nothing.
  StreamingAreaTest() {
    WriteScene("Boot", R"([
      {"name": "Main", "components": [{"type": "MainManager"}]},
      {"name": "Girl", "tag": "Player", "components": [{"type": "CharacterComponent"},
          {"type": "RigidBody", "m_BodyType": "Kinematic"}], "children": [
        {"name": "Sensor", "tag": "PlayerCollider", "components": [{"type": "CircleCollider", "m_IsTrigger": true}]}]},
      {"name": "Bird", "position": [10, 0], "components": [{"type": "CircleCollider"}]},
      {"name": "Near", "position": [10, 0], "components": [{"type": "BoxCollider", "m_IsTrigger": true, "m_Size": [4, 4]},
        {"type": "LoadArea", "SceneID": "Desert"}]},
      {"name": "Far", "position": [10, 0], "components": [{"type": "BoxCollider", "m_IsTrigger": true, "m_Size": [4, 4]},
        {"type": "LoadArea", "SceneID": "Forest", "UnloadArea": "#large"}]},
      {"name": "Large", "id": "large", "position": [10, 0], "components": [
        {"type": "BoxCollider", "m_IsTrigger": true, "m_Size": [20, 4]}, {"type": "MainCharacterListenableTrigger"}]}])");
    // Empty scenes are enough, since only their state is read.
    for (const char* name : {"Desert", "Forest"}) WriteScene(name, "[]");
    Scenes::Load("Boot");
    Frames(3);
  }
  // The frames after the jump give triggers and scene loading time to settle before a state is
  // read.
  void MoveTo(float x) {
    MainManager::MainCharacter()->Object().SetPosition({x, 0});
    Frames(10);
  }
  static SceneState StateOf(SceneID scene) { return MainManager::WorldManager()->GetSceneState(scene); }
};

}  // namespace

// At 16 she has left Near's box, and Desert goes; Forest stays because Large reaches to 20. At 40
// she is outside that too.
TEST_F(StreamingAreaTest, TheGirlAloneLoadsAndALargerAreaKeeps) {
  EXPECT_EQ(StateOf(SceneID::Desert), SceneState::Invalid);   // the bird is in it
  MoveTo(10);
  EXPECT_EQ(StateOf(SceneID::Desert), SceneState::Activated);
  EXPECT_EQ(StateOf(SceneID::Forest), SceneState::Activated);
  MoveTo(16);
  EXPECT_EQ(StateOf(SceneID::Desert), SceneState::Invalid);
  EXPECT_EQ(StateOf(SceneID::Forest), SceneState::Activated);
  MoveTo(40);
  EXPECT_EQ(StateOf(SceneID::Forest), SceneState::Invalid);
}

// A file that nothing names comes and goes like the others.
TEST_F(StreamingAreaTest, ALevelIsLoadedWhereItLies) {
  // Tower begins at x = 100 and Shore at 110, each 10 wide by its span.
  for (auto [name, x] : {std::pair("Tower", "100"), std::pair("Shore", "110")})
    WriteScene(name, R"([{"position": [)" + std::string(x) + R"(, 0], "SceneRoot": {"Scene": ")" + name +
                         R"("}}], "span": [0, 10])");
  WriteScene("Area", R"([{"name": "Area", "BoxCollider": {"m_IsTrigger": true}, "LoadArea": {"UnloadArea": "#around"},
    "children": [{"id": "around", "BoxCollider": {"m_IsTrigger": true}, "MainCharacterListenableTrigger": {}}]}])");
  WriteScene("Common_Gameplay", R"([{"name": "Areas", "LoadAreas": {"m_LoadArea": "scenes/Area.json"}}])");
  // The table must be built anew, now that the folder holds other scenes.
  SceneTable::Forget();
  Scenes::Load("Common_Gameplay");
  // An unknown scene gives null, which counts as not there.
  auto isThere = [](const char* name) {
    const Scene* scene = Scenes::ByPath(std::string("Assets/Scenes/World/") + name + ".oskel");
    return scene && scene->IsLoaded();
  };
  // Tower is 40 away and loads, while Shore at 50 does not. At 70 Shore is 40 away as well.
  MoveTo(60);
  EXPECT_TRUE(isThere("Tower"));
  EXPECT_FALSE(isThere("Shore"));
  MoveTo(70);
  EXPECT_TRUE(isThere("Shore"));
  MoveTo(60);   // a step back over its border changes nothing
  EXPECT_TRUE(isThere("Shore"));
  // Shore is now 62 away and goes; Tower, at 52, is still kept. The gap between loading and
  // unloading distance stops scenes from flickering at a border.
  MoveTo(48);
  EXPECT_FALSE(isThere("Shore"));
  EXPECT_TRUE(isThere("Tower"));
}

// The root comes second in the file and the beginning lies two levels below it. Its x adds up over
// the parents: 100 + 20 + 3 = 123.
TEST_F(StreamingAreaTest, ABeginningIsFoundWhereverItStandsInTheFile) {
  WriteScene("Tower", R"([{"name": "Leaf"}, {"position": [100, 0], "SceneRoot": {"Scene": "Tower"}, "children": [
    {"name": "Group", "position": [20, 0], "children": [
      {"position": [3, 0], "ChapterSpawnPoint": {"ComponentID": "Tower_Start"}}]}]}])");
  SceneTable::Forget();
  EXPECT_THAT(SceneTable::Get().ScenesAround("Tower_Start"), testing::ElementsAre(SceneID::Common_Gameplay, SceneID::Tower));
  EXPECT_EQ(SceneTable::Get().beginnings.at("Tower_Start").x, 123);
}

// Still has both flags off and must leave her alone, so she lands on Start. The frames within
// MoveTo(0) would show a spawn point that pulled her back.
TEST_F(StreamingAreaTest, ASpawnPointPlacesTheGirlOnce) {
  WriteScene("Tower", R"([
    {"name": "Still", "position": [70, 0], "components": [{"type": "SpawnPoint", "m_MovePlayer": false, "m_MoveCamera": false}]},
    {"name": "Start", "position": [50, 6], "components": [{"type": "SpawnPoint"}]}])");
  Scenes::Load("Tower");
  Frames(1);
  EXPECT_EQ(MainManager::MainCharacter()->Position(), Vector3(50, 6));
  MoveTo(0);
  EXPECT_EQ(MainManager::MainCharacter()->Position().x, 0);
}
