#include "../character/GirlTest.h"
#include "VisitorTest.h"
#include "world/machines/MillComponent.h"

using namespace Talvo;

namespace {

class MillTest : public GirlTest {
 protected:
  // Anticlockwise, with one blade at each side; turned by a right angle its blades lie level.
  static std::string Mill(const std::string& more) {
    auto blade = [](const char* id, float x) {
      return "{\"name\": \"" + std::string(id) + "\", \"id\": \"" + id + R"(", "layer": "Ground", "position": [)" + std::to_string(x) +
             R"(, 0], "components": [{"type": "EdgeCollider"}, {"type": "CustomEdgeCollider", "m_Points": [
                {"Position": [-1.5, 0]}, {"Position": [1.5, 0]}]}]})";
    };
    return R"({"name": "Mill", "layer": "PlayerTrigger", "components": [
        {"type": "BoxCollider", "m_IsTrigger": true, "m_Size": [20, 20]},
        {"type": "MillComponent", "m_AntiClockWise": true, "m_Blades": ["#right", "#left"], )" + more + R"(}],
        "children": [)" + blade("right", 3) + "," + blade("left", -3) + "]}";
  }
  float SpeedOfMill() {
    const SceneObject& mill = *World::FindByName("Mill");
    const float before = mill.Rotation().AngleZ();
    Frame();
    return DeltaAngle(before, mill.Rotation().AngleZ()) * static_cast<float>(framesPerSecond);
  }
};

}  // namespace

TEST_F(MillTest, TurnsSlowerWhileSheStandsOnARisingBlade) {
  for (float x : {3.0f, -3.0f}) {
    Start(Mill(R"("m_RotatingSpeed": 6, "m_SlowDownOnStand": true, "m_SlowRotatingSpeed": 1)"), {x, 0.02f});
    Wait(1);
    EXPECT_TRUE(body->IsGrounded());
    EXPECT_NEAR(SpeedOfMill(), x > 0 ? 1 : 6, 0.05f);
  }
}

// Standing upright, a blade carries nobody.
TEST_F(MillTest, OnlyBladesThatLieLevelCarryHer) {
  Start(Mill(R"("m_RotatingSpeed": 90, "m_Acceleration": 1000)"), {50, 0});
  std::string solid;
  const Collider& blade = *World::FindByName("right")->GetComponent<Collider>();
  World::FindByName("Mill")->SetRotation({});
  for (int i = 0; i < 8; ++i) {
    solid += blade.Enabled() ? '1' : '0';
    Wait(0.5f);   // 45 degrees on
  }
  EXPECT_EQ(solid, "10001000");
}

using GearTest = VisitorTest;

TEST_F(GearTest, TurnsStepByStepOrToAndFro) {
  const struct { const char* gear; std::vector<int> rests; } cases[] = {
      {R"({"type": "GearComponent")", {0, -45, -90, -135, 180}},
      {R"({"type": "BoomerangGearComponent")", {0, 45, 0, -45, 0}},
      {R"({"type": "BoomerangGearComponent", "m_StartsCounterClockWise": false)", {0, -45, 0, 45, 0}}};
  for (const auto& c : cases) {
    SCOPED_TRACE(c.gear);
    Start(R"({"name": "Gear", "components": [)" + std::string(c.gear) + R"(, "m_WaitTime": 1, "m_TimeToRotate": 0.5,
        "m_Platforms": ["#step"]}], "children": [{"id": "step", "name": "Step", "components": [
        {"type": "EdgeCollider", "m_Points": [[0, 0], [1, 0]]}]}]})");
    std::vector<int> rests;
    for (std::size_t i = 0; i < c.rests.size(); ++i) {
      const int angle = RoundToInt(DeltaAngle(0, Named("Gear")->Rotation().AngleZ()));
      rests.push_back(angle);
      EXPECT_EQ(Named("Step")->GetComponent<Collider>()->Enabled(), angle % 180 == 0);
      Wait(1.54f);   // a frame for each change
    }
    EXPECT_EQ(rests, c.rests);
  }
}

using LiftTest = GirlTest;

TEST_F(LiftTest, GivesALittleUnderHer) {
  auto floor = [](const char* id, const char* x) {
    return R"({"name": "Floor", "id": ")" + std::string(id) + R"(", "layer": "Ground", "position": [)" + x + R"(, 0], "components": [
        {"type": "CustomEdgeCollider", "m_Points": [{"Position": [-2, 0]}, {"Position": [2, 0]}]}]})";
  };
  const std::string lifts = floor("left", "-2") + "," + floor("right", "2") + R"(, {"name": "Lifts", "id": "lifts",
      "layer": "PlayerTrigger", "components": [{"type": "BoxCollider", "m_IsTrigger": true, "m_Size": [20, 20]}, {"type": "Animator"},
        {"type": "ElevatorsComponent", "Animator": "#lifts", "LeftColliders": ["#left"], "RightColliders": ["#right"]}]})";
  for (const auto& [x, expected] : {std::pair(-2.0f, "10"), {2.0f, "01"}, {0.0f, "00"}}) {
    Start(lifts, {x, 0.02f});
    Wait(0.2f);
    const Animator& animator = *World::FindByName("Lifts")->GetComponent<Animator>();
    EXPECT_EQ(std::string(animator.GetBool("Hint Left") ? "1" : "0") + (animator.GetBool("Hint Right") ? "1" : "0"), expected) << x;
  }
}
