/*
 * Tests creatures that fly in groups: flocks that a controller spawns over time and that fly along
 * a path, prepared butterflies that are shown and then sent to another path, and a single
 * butterfly that slows down at its stop. Each test loads a small level written as JSON, steps it
 * with Wait and then reads positions and counts. Wait drives both the shared clock and the world,
 * so results depend on simulated seconds and not on real time.
 */
#include "LoadLevel.h"
#include "core/Utils.h"
#include "creatures/butterflies/ButterflyBoid.h"
#include "creatures/flocks/FlockController.h"
#include "creatures/flocks/GenericBoidController.h"

namespace Talvo {
namespace {

class Flocks : public testing::Test {
 protected:
  void Wait(float seconds, float step = 0.05f) {
    // Rounded, not cut off: 1.05 / 0.05 may come out just below 21 as a float, and cutting it
    // would lose a step.
    for (int i = RoundToInt(seconds / step); i > 0; --i) {
      // The clock is set before the frame, so that components reading it see the step they are in.
      Utils::DeltaTime = step;
      Utils::Time += step;
      World::Frame(step);
    }
  }
  // Takes bare JSON fields, without braces, and puts them at the end of the controller's own. The
  // template bird stands 90 units up, out of the flock's way, and the path destroys birds that
  // finish it.
  static void LoadFlock(const std::string& controller) {
    LoadLevel(R"([{"name": "Target", "id": "target", "position": [100, 0], "components": [{"type": "BoidTarget", "m_ReachDistance": 3}]},
      {"name": "Path", "id": "path", "components": [{"type": "BoidPath", "m_DestroyBoidOnFinish": true, "m_Targets": ["#target"]}]},
      {"name": "Bird", "id": "bird", "position": [0, 90], "components": [{"type": "FlockBoid"}]},
      {"name": "Flock", "components": [{"type": "FlockController", "FlocksPrefab": "#bird", "m_Path": "#path", )" + controller + "}]}]");
  }
};

TEST_F(Flocks, BeginOnALine) {
  LoadFlock(R"("NumBoids": 4, "Velocity": 0)");
  Wait(0.05f);
  const std::vector<SceneObject*>& birds = World::FindByName("Flock")->Children();
  // Four birds share a line one unit long, so they stand 1 / 4 apart from -0.5 on: the last is at
  // 0.25, not at 0.5. Their height alternates between -0.5 and 0.5, and a velocity of 0 keeps them
  // there.
  const Vector3 expected[] = {{-0.5f, -0.5f}, {-0.25f, 0.5f}, {0, -0.5f}, {0.25f, 0.5f}};
  ASSERT_EQ(birds.size(), 4u);
  for (std::size_t i = 0; i < 4; ++i) EXPECT_EQ(birds[i]->Position(), expected[i]);
}

TEST_F(Flocks, ComeOneAfterTheOtherAndFlyTogether) {
  LoadFlock(R"("NumBoids": 100, "SpawnDuration": 2, "SpreadDistance": 3, "Velocity": 10, "NeighborDist": 1)");
  FlockController& flock = *World::Find<FlockController>();
  Wait(1.05f);
  // A little over half of the 2 seconds has passed: 100 * 1.05 / 2 is 52.5, which the tolerance of
  // 3 allows.
  EXPECT_NEAR(flock.NumSpawned(), 50, 3);
  Wait(5);
  EXPECT_EQ(flock.NumSpawned(), 100);
  const auto birds = flock.Object().GetAllInChildren<FlockBoid>();
  Vector3 middle;
  int neighbors = 0;
  for (const FlockBoid* bird : birds) {
    middle += bird->Position() / 100;
    // One is taken off each count, so a sum above 100 means more than one further neighbour per
    // bird on average.
    neighbors += bird->CurrentNeighbors() - 1;
    EXPECT_GT(bird->Object().Right().x, 0.5f);   // all fly the same way
    ASSERT_TRUE(IsFinite(bird->Position()));
  }
  EXPECT_GT(middle.x, 30);
  EXPECT_GT(neighbors, 100);
  // At speed 10, 16 seconds are enough for 160 units, and the target is at 100. The number falls
  // back to 0 because it counts living birds, not all that were ever made.
  Wait(10);
  EXPECT_EQ(flock.NumSpawned(), 0);              // gone with the end of their path
}

TEST_F(Flocks, KeepTheirDistance) {
  FlockBoid& bird = World::Create("Bird").AddComponent<FlockBoid>();
  bird.neighborDist = 1;
  // The push fades with distance: 0.5 at half of neighborDist, and nothing from neighborDist on.
  EXPECT_EQ(bird.GetSeparationVector({0.5f, 0}, {}), Vector2(0.5f, 0));
  EXPECT_EQ(bird.GetSeparationVector({1, 0}, {}), Vector2());
  EXPECT_EQ(bird.GetSeparationVector({}, {}), Vector2());   // at the very same place
}

TEST_F(Flocks, PreparedBoidsAreShownAndSent) {
  std::string boids, names;
  for (int i = 0; i < 50; ++i) {
    const std::string id = "b" + std::to_string(i);
    boids += R"({"name": "Butterfly", "id": ")" + id + R"(", "active": false, "components": [{"type": "ButterflyBoid",
      "InitialPath": "#home", "enabled": false}], "children": [{"components": [{"type": "SpriteRenderer"}]}]},)";
    // Builds the quoted references for m_Boids, as in "#b0", "#b1", with a comma before each but
    // the first.
    names += (names.empty() ? "\"#" : ", \"#") + id + "\"";
  }
  LoadLevel("[" + boids + R"({"name": "Home", "id": "home", "position": [5, 5], "components": [
        {"type": "BoidTarget", "m_WaitForever": true}, {"type": "BoidPath", "m_Targets": ["#home"]}]},
      {"name": "Away", "id": "away", "components": [{"type": "BoidTarget"}, {"type": "BoidPath", "m_Targets": ["#away"]},
        {"type": "BoidPathCollection", "Paths": ["#away"]}]},
      {"name": "Controller", "components": [{"type": "GenericBoidController", "m_ShowOnAwake": false, "NumBoids": 50,
        "SpreadDistance": 0, "m_UpdateBoids": true, "m_Boids": [)" + names + "]}]}]");
  GenericBoidController& controller = *World::Find<GenericBoidController>();
  auto shown = [] { return World::Count<ButterflyBoid>(); };
  controller.StartBoids(30);
  EXPECT_EQ(shown(), 30);
  EXPECT_EQ(World::Find<ButterflyBoid>()->Position(), Vector3(5, 5));
  // Only 20 of the 50 are still hidden, so these two calls can add no more than 20 between them,
  // and asking for too many has to be harmless.
  controller.StartBoids(30);
  controller.StartBoids(30);
  EXPECT_EQ(shown(), 50);

  auto& away = *World::FindByName("Away")->GetComponent<BoidPathCollection>();
  auto sent = [&] {
    int count = 0;
    for (const ButterflyBoid* b : World::FindAll<ButterflyBoid>()) count += b->TargetPath() == away.Paths[0].Get();
    return count;
  };
  // Sending is spread over 0.4 seconds, so about half of the 50 have the new path after 0.2, and
  // all of them after 0.45.
  controller.SendBoidsToPath(away, 0.4f);
  Wait(0.2f);
  EXPECT_NEAR(sent(), 25, 4);
  Wait(0.25f);
  EXPECT_EQ(sent(), 50);
}

TEST_F(Flocks, ButterfliesBrakeWhereTheyStop) {
  LoadLevel(R"([{"name": "Target", "id": "target", "position": [10, 0], "components": [
       {"type": "BoidTarget", "m_WaitForever": true}, {"type": "BoidPath", "m_Targets": ["#target"]}]},
    {"name": "Butterfly", "components": [{"type": "ButterflyBoid", "InitialPath": "#target", "m_Speed": 4,
       "BreakingDistance": 2, "MinVelocityPercent": 0.1, "m_DirectionChangeSmoothTime": 0}]}])");
  ButterflyBoid& butterfly = *World::Find<ButterflyBoid>();
  // Puts the butterfly at x, heads it straight for the target and returns how far it gets in one
  // frame.
  auto step = [&](float x) {
    butterfly.SetPosition({x, 0});
    butterfly.SetFlightDirection({1, 0});
    Wait(0.05f);
    return butterfly.Position().x - x;
  };
  // Five units away it is still at full speed, 4 * 0.05 = 0.2. One unit away is within
  // BreakingDistance, and 0.12 a frame is a speed of only 2.4.
  EXPECT_NEAR(step(5), 0.2f, 0.01f);
  EXPECT_NEAR(step(9), 0.12f, 0.01f);
  Wait(3);
  EXPECT_LT(Distance(butterfly.Position(), {10, 0}), 0.01f);
}

}  // namespace
}  // namespace Talvo
