/*
 * Checks machines that turn or sink under the character, and areas that change how she moves under
 * water. Each test writes its level as JSON text, loads it with Start, then steps frames or calls
 * trigger handlers and reads back angles, places, colliders or settings. Lookups come after Start,
 * because they refer to objects of the level just loaded. Where several cases share a test, the
 * level is loaded anew for each.
 */
#include "../character/GirlTest.h"
#include "VisitorTest.h"
#include "character/contexts/CharacterContextSettings.h"
#include "core/triggers/CharacterTrigger.h"
#include "world/machines/MillComponent.h"

using namespace Talvo;

namespace {

class MillTest : public GirlTest {
 protected:
  // Anticlockwise, with one blade at each side; turned by a right angle its blades lie level.
  static std::string Mill(const std::string& more) {
    // Each blade is a level edge 3 wide, centred on x: the right one spans 1.5 to 4.5, the left
    // one -4.5 to -1.5.
    auto blade = [](const char* id, float x) {
      return "{\"name\": \"" + std::string(id) + "\", \"id\": \"" + id + R"(", "layer": "Ground", "position": [)" + std::to_string(x) +
             R"(, 0], "components": [{"type": "EdgeCollider"}, {"type": "CustomEdgeCollider", "m_Points": [
                {"Position": [-1.5, 0]}, {"Position": [1.5, 0]}]}]})";
    };
    // The text in more follows a comma and closes the component, so it must hold at least one
    // field and no comma at its end.
    return R"({"name": "Mill", "layer": "PlayerTrigger", "components": [
        {"type": "BoxCollider", "m_IsTrigger": true, "m_Size": [20, 20]},
        {"type": "MillComponent", "m_AntiClockWise": true, "m_Blades": ["#right", "#left"], )" + more + R"(}],
        "children": [)" + blade("right", 3) + "," + blade("left", -3) + "]}";
  }
  // Steps the world by one frame and scales the turn to degrees per second, positive for
  // anticlockwise. DeltaAngle keeps the result right when the angle wraps round within that frame.
  float SpeedOfMill() {
    const SceneObject& mill = *World::FindByName("Mill");
    const float before = mill.Rotation().AngleZ();
    Frame();
    return DeltaAngle(before, mill.Rotation().AngleZ()) * static_cast<float>(framesPerSecond);
  }
};

}  // namespace

TEST_F(MillTest, TurnsSlowerWhileSheStandsOnARisingBladeAndStopsUnderHerWeight) {
  // An anticlockwise mill lifts its right blade and lowers its left. At x = 3 she slows it from 6
  // to 1 and then stops it with her weight; at x = -3 it keeps its 6 throughout.
  for (float x : {3.0f, -3.0f}) {
    Start(Mill(R"("m_RotatingSpeed": 6, "m_SlowDownOnStand": true, "m_SlowRotatingSpeed": 1)"), {x, 0.02f});
    Wait(1);
    EXPECT_TRUE(body->IsGrounded());
    EXPECT_NEAR(SpeedOfMill(), x > 0 ? 1 : 6, 0.05f);
    MainManager::PlayerProgression()->UnlockPower(CharacterPower::Heavy, false);
    // The input is given again before each frame, which holds it for three seconds.
    for (int i = 0; i < 3 * framesPerSecond; ++i) {
      MainManager::InputManager()->OverrideInputAction(CustomInputManager::InputAction::Heavy);
      Frame();
    }
    EXPECT_NEAR(SpeedOfMill(), x > 0 ? 0 : 6, 0.05f);
  }
}

// Standing upright, a blade carries nobody.
TEST_F(MillTest, OnlyBladesThatLieLevelCarryHer) {
  // At an acceleration of 1000 the speed of 90 is reached in about 0.09 s. She starts at x = 50,
  // outside the trigger, which is 20 wide.
  Start(Mill(R"("m_RotatingSpeed": 90, "m_Acceleration": 1000)"), {50, 0});
  std::string solid;
  const Collider& blade = *World::FindByName("right")->GetComponent<Collider>();
  // Sets the angle back to zero after loading, so that the samples fall on 0, 45, 90 and so on.
  World::FindByName("Mill")->SetRotation({});
  for (int i = 0; i < 8; ++i) {
    solid += blade.Enabled() ? '1' : '0';
    Wait(0.5f);   // 45 degrees on
  }
  // Solid at 0 and at 180 degrees, the first and fifth samples, where the edges lie level; at 90
  // and 270 they stand upright.
  EXPECT_EQ(solid, "10001000");
}

using GearTest = VisitorTest;

TEST_F(GearTest, TurnsStepByStepOrToAndFro) {
  // Each gear text lacks its closing brace, because the common fields are added to it below. Four
  // steps of -45 make -180, which DeltaAngle reports as 180.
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
      // The step is level, and so solid, at 0 and 180 only; at 45, 90 or 135 either way its
      // collider is off.
      EXPECT_EQ(Named("Step")->GetComponent<Collider>()->Enabled(), angle % 180 == 0);
      // One second of waiting, half a second of turning and 0.04 s to spare.
      Wait(1.54f);   // a frame for each change
    }
    EXPECT_EQ(rests, c.rests);
  }
}

using ModifierTest = GirlTest;

TEST_F(ModifierTest, AreasRetuneHowSheMovesUnderWater) {
  auto area = [](const char* name, const std::string& component) {
    return R"({"name": ")" + std::string(name) + R"(", "components": [)" + component + "]}";
  };
  Start(Line({{-9, 0}, {9, 0}}) + "," + area("Sink", R"({"type": "HeavyGravityChanger", "newHeavyGravity": -30})") + "," +
        area("Back", R"({"type": "HeavyGravityChanger"})") + "," + area("Fast", R"({"type": "DiveSpeedChanger", "resetOnExit": true})"));
  const CharacterContextSettings& settings = *girl->GetComponent<CharacterContextSettings>();
  // Copied as numbers, because settings refers to the live object that the areas change.
  const float sinks = settings.Heavy.Swim.DownMinGravity, dives = settings.Dive.Swim.MaxSpeed;
  auto at = [](const char* name) { return World::FindByName(name)->GetComponent<CharacterTrigger>(); };
  at("Sink")->OnTriggerEnter(*body->Collider());
  EXPECT_EQ(settings.Heavy.Swim.DownMinGravity, -30);
  // With no newHeavyGravity of its own, this area brings back the value the settings had at first.
  at("Back")->OnTriggerEnter(*body->Collider());
  EXPECT_EQ(settings.Heavy.Swim.DownMinGravity, sinks);
  // No speed is given here either, and 25 is what the component then sets. Its resetOnExit makes
  // the exit below restore the old one.
  at("Fast")->OnTriggerEnter(*body->Collider());
  EXPECT_EQ(settings.Dive.Swim.MaxSpeed, 25);
  at("Fast")->OnTriggerExit(*body->Collider());
  EXPECT_EQ(settings.Dive.Swim.MaxSpeed, dives);
}

using LiftTest = GirlTest;

TEST_F(LiftTest, GivesALittleUnderHerAndGoesDownUnderHerWeight) {
  // Both frame rates must give the same ride, so the long loop below counts 4 * fps frames: 120 or
  // 480, four seconds each.
  for (int fps : {30, 120})
    for (float side : {-1.0f, 1.0f}) {
      SCOPED_TRACE(testing::Message() << side << " at " << fps);
      Start(Line({{-9, -9}, {9, -9}}), {0, -9}, fps);
      SceneObject& lifts = World::Instantiate(World::LoadTemplate("templates/machines/Lifts.json"), Vector3());
      MainManager::PlayerProgression()->UnlockPower(CharacterPower::Heavy, false);
      Wait(0.1f);
      const Transform &under = *lifts.Child(side < 0 ? "Left" : "Right"), &other = *lifts.Child(side < 0 ? "Right" : "Left");
      // Sets her just above the platform on the chosen side, away from the floor at -9 where she
      // started.
      body->Object().SetPosition({1.9f * side, 0.05f});
      Wait(1);
      EXPECT_TRUE(body->IsGrounded());
      EXPECT_LT(under.Position().y, -0.05f);
      EXPECT_NEAR(body->Position().y, under.Position().y, 0.01f);
      for (int i = 0; i < 4 * fps; ++i) {
        MainManager::InputManager()->OverrideInputAction(CustomInputManager::InputAction::Heavy);
        Frame();
        // Checked on every frame, since a moment of hanging in the air or sinking in would not
        // show at the end. ASSERT stops at the first bad frame and prints its number.
        ASSERT_NEAR(body->Position().y, under.Position().y, 0.01f) << i;
      }
      EXPECT_LT(under.Position().y, -1.2f);
      EXPECT_GT(other.Position().y, 1.2f);
    }
}
