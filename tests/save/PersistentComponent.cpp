/*
 * Checks that objects get their state back when their level is loaded again, after a restart or
 * within one game. The tests write small levels as JSON, change the objects in them and compare
 * what a second load shows. State is kept under the ComponentID, so an object without one starts
 * afresh, and two components of one kind that share an ID are reported as an error.
 */
#include "save/persistent/PersistentComponent.h"

#include <fstream>

#include "platform/animation/Graph.h"
#include "platform/drawing/Renderer.h"
#include "platform/physics/Collider.h"
#include "platform/scene/Scene.h"
#include "save/SaveGameFixture.h"
#include "save/persistent/PersistentGraphFSM.h"

namespace Talvo {
namespace {

// Loads the section from the file, as a game that is continued does, before any level is there.
class PersistentObjects : public SaveGameFixture {
 protected:
  // Each request runs to its end before the next step. Start throws away the world with its
  // managers, so what a test finds after this has come through the file.
  void Continue() {
    Saves().SaveGameProgression();
    FinishRequests();
    Start();
    Saves().LoadSection(SectionType::Progress, true);
    FinishRequests();
  }
};

constexpr const char* Level = R"([
  {"name": "Stone", "position": [1, 2, 5], "components": [{"type": "PersistentPosition", "ComponentID": "stone"}]},
  {"name": "Nameless", "components": [{"type": "PersistentPosition"}]},
  {"name": "Wall", "components": [{"type": "PersistentObjectActivation", "ComponentID": "wall"}]},
  {"name": "Door", "components": [
     {"type": "PersistentObjectActivation", "ComponentID": "door", "StartsActivated": false}]}])";

TEST_F(PersistentObjects, AreAsTheyWereLeft) {
  Load(Level);
  SceneObject* wall = World::FindByName("Wall");
  ASSERT_TRUE(wall);
  // StartsActivated is false and nothing has been saved yet, so the door is switched off on
  // loading, and FindByName passes over inactive objects.
  EXPECT_FALSE(World::FindByName("Door"));
  World::FindByName("Stone")->SetPosition({3, 4, 5});
  World::FindByName("Nameless")->SetPosition({3, 4, 5});
  wall->SetActive(false);

  Continue();
  Load(Level);
  // The stored position brings back x and y; z ends at 0, although the level and the move both
  // gave 5.
  EXPECT_EQ(World::FindByName("Stone")->Position(), Vector3(3, 4, 0));
  EXPECT_EQ(World::FindByName("Nameless")->Position(), Vector3(0, 0, 0));
  EXPECT_FALSE(World::FindByName("Wall"));
}

TEST_F(PersistentObjects, AreRememberedWhenTheirSceneGoesWithoutASave) {
  Saves().SaveGameProgression();   // the section exists from now on
  Load(Level);
  SceneObject* stone = World::FindByName("Stone");
  stone->SetPosition({3, 4, 5});
  World::Destroy(*stone);
  Frame();
  Load(Level);
  // The one save was made before the move, so this position must have been noted when the stone
  // was destroyed.
  EXPECT_EQ(World::FindByName("Stone")->Position(), Vector3(3, 4, 0));
}

// What was copied and pasted in a level.
TEST_F(PersistentObjects, TwoThatWouldShareTheirStateAreReported) {
  std::vector<std::string> errors;
  // The listener writes into a local vector, so it is removed before the first ASSERT, which could
  // leave the test early.
  const int listener = Log::AddListener([&](Log::Level, std::string_view text) { errors.emplace_back(text); });
  Load(R"([{"name": "Cliff", "SceneRoot": {"Scene": "Cliff"}, "children": [
    {"name": "Start", "ChapterSpawnPoint": {"ComponentID": "start"}},
    {"name": "Wall", "PersistentObjectActivation": {"ComponentID": "start"}},
    {"name": "Stone", "PersistentPosition": {"ComponentID": "stone"}},
    {"name": "Other stone", "active": false, "PersistentPosition": {"ComponentID": "stone"}}]}])");
  Log::RemoveListener(listener);
  // Start and Wall share an ID as well, but their components are of different types. The two
  // stones make the single error, even though one of them is inactive.
  ASSERT_EQ(errors.size(), 1u);
  for (const char* named : {"scenes/Level.json", "\"stone\"", "\"Stone\"", "\"Other stone\""})
    EXPECT_NE(errors[0].find(named), std::string::npos) << errors[0];
}

// A graph waits for its saved checkpoint and begins there.
TEST_F(PersistentObjects, AGraphGoesOnAtItsCheckpoint) {
  for (bool delayed : {false, true}) {
    SCOPED_TRACE(delayed);
    const std::string name = delayed ? R"(, "m_CheckpointStateName": "Later")" : "";   // or that of its state
    std::string level = R"([{"name": "Logic", "id": "logic", "components": [
        {"type": "Graph", "states": [
          {"name": "Start", "transitions": [{"event": "GO", "to": "Later"}]},
          {"name": "Later", "actions": [{"type": "SetFSMCheckpointAction")" + name + R"(}],
           "transitions": [{"event": "GO", "to": "Last"}]},
          {"name": "Last", "actions": [{"type": "SetFSMCheckpointAction", "m_CheckpointStateName": "Last"}]}]},
        {"type": "PersistentGraphFSM", "ComponentID": "logic", "m_FSM": "#logic", "m_DelayActivation": )" + std::string(delayed ? "true" : "false") + "}]}]";
    Start();
    Load(level.c_str());
    Frame();
    EXPECT_EQ(World::Find<Graph>()->ActiveStateName(), "Start");
    World::Find<Graph>()->SendEvent("GO");
    Frame();
    ASSERT_TRUE(Saves().IsSaving());
    FinishRequests();

    Start();
    Saves().LoadGameProgress();
    FinishRequests();
    Load(level.c_str());
    // A delayed graph is still inactive here, so Find does not see it until the loaded progress is
    // activated. The other one is there at once.
    EXPECT_EQ(World::Find<Graph>() == nullptr, delayed);
    Saves().ActivateLoadedGameProgress();
    Frame();
    Frame();
    ASSERT_TRUE(World::Find<Graph>());
    EXPECT_EQ(World::Find<Graph>()->ActiveStateName(), "Later");
    EXPECT_TRUE(World::Find<PersistentGraphFSM>()->HasBeenLoaded());
    EXPECT_FALSE(Saves().IsSaving()) << "where it came from needs no new save";
    // The graph goes on from Later to Last, whose checkpoint is a new one and so asks for a save
    // again.
    World::Find<Graph>()->SendEvent("GO");
    Frame();
    EXPECT_TRUE(Saves().IsSaving());
  }
}

// A sprite that has begun to show, an object at the camera, and a balance that has tipped.
TEST_F(PersistentObjects, AreasAndPuzzlesGoOnWhereTheyWere) {
  constexpr const char* Areas = R"([
    {"name": "Mural", "id": "mural", "active": false, "components": [{"type": "SpriteRenderer"}]},
    {"name": "Fade", "components": [{"type": "PersistentSpriteFadeTrigger", "ComponentID": "fade", "m_Sprites": ["#mural"]}]},
    {"name": "Left", "id": "left"}, {"name": "Right", "id": "right", "active": false,
     "components": [{"type": "BaseHeavyTriggeredObject", "m_Save": false}]},
    {"components": [{"type": "MillBalancePuzzle", "ComponentID": "mill", "LeftSituation": "#left", "RightSituation": "#right"}]}])";
  const std::vector<SceneObject*> objects = Load(Areas).Roots();
  // The roots come in the order of the JSON: 0 is Mural, 1 Fade, 2 Left and 3 Right. The trigger
  // is called directly, so no physics step has to report a contact.
  objects[1]->GetComponent("PersistentSpriteFadeTrigger")->OnTriggerEnter(objects[0]->AddComponent<CircleCollider>());
  // 20 frames of 0.02 s are 0.4 s of fading, which leaves alpha near 0.4. After the reload it must
  // be found there, not at the start or the end of the fade.
  for (int i = 0; i < 20; ++i) Frame();
  objects[2]->SetActive(false);
  objects[3]->SetActive(true);

  Continue();
  Load(Areas);
  EXPECT_NEAR(World::FindByName("Mural")->GetComponent<SpriteRenderer>()->color.a, 0.4f, 0.1f);
  // The level itself has Left active and Right inactive, so the opposite can only come from the
  // saved state.
  EXPECT_FALSE(World::FindByName("Left"));
  EXPECT_TRUE(World::FindByName("Right"));
}

}  // namespace
}  // namespace Talvo
