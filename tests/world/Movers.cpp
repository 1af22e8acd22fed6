/*
 * Checks the components that move, turn or carry an object, and the one that leads the character
 * to a spot. Each test joins pieces of JSON into a level, lets it run for a set time and compares
 * place or angle with a value worked out from speed and time. The pieces refer to each other by
 * id, as "#mover" and "#curve", so those ids must match the text in the tests. Start itself uses
 * up the first 0.1 s, which is why many waits are that much short of a round number.
 */
#include "world/movers/FollowBezier.h"

#include "../character/GirlTest.h"
#include "VisitorTest.h"
#include "world/movers/MoveObjectToTarget.h"

using namespace Talvo;

namespace {

class MoversTest : public VisitorTest {
 protected:
  // The text may hold several components parted by commas, as in the clamped case below.
  static std::string Mover(const std::string& component) {
    return R"({"name": "Mover", "id": "mover", "components": [)" + component + "]}";
  }
  // The word in closed goes into the JSON as it stands, so it must be true or false. Closing adds
  // the way back from x = 10 to 0.
  static std::string Curve(const char* closed) {   // 10 long, or 20 closed
    return R"({"name": "Curve", "id": "curve", "components": [{"type": "BezierCurve", "_close": )" + std::string(closed) + R"(}],
        "children": [{"components": [{"type": "BezierPoint"}]},
                     {"position": [10, 0], "components": [{"type": "BezierPoint"}]}]})";
  }
  static Vector3 Place() { return Named("Mover")->Position(); }
};

}  // namespace

// Where each is after a second: the level has run for 0.1 s then.
TEST_F(MoversTest, SimpleLawsOfMotion) {
  // The direction [0, 3] with speed 2 gives 2 after a second, not 6: only its heading counts.
  // MoveDown covers its distance of 1 in about 0.25 s and then stays, and -1.04 allows for the
  // step that passes the mark. With a delay of 2 s it has not begun. The clamp holds at 0 a mover
  // that would have sunk to -2.
  const struct { const char* mover; Vector3 expected; } cases[] = {
      {R"({"type": "MoveComponent", "m_Direction": [0, 3], "m_Speed": 2})", {0, 2}},
      {R"({"type": "MoveDown", "m_YSpeed": -4, "m_TargetDisplacement": 1})", {0, -1.04f}},
      {R"({"type": "MoveDown", "m_YSpeed": -4, "m_TargetDisplacement": 1, "m_Delay": 2})", {}},
      {R"({"type": "OffsetObjectAtStart", "offset": [1, 2, 3]})", {1, 2, 3}},
      {R"({"type": "SinusMovement", "m_X_Amplitude": 2, "m_X_Frequency": 3.2056, "m_Y_Amplitude": 0})", {0, 0}},
      {R"({"type": "FollowCharacter", "followMode": "Instant", "offset": [9, 9]})", {}},
      {R"({"type": "ClampPosition", "verticalClamp": "bottomToTop"}, {"type": "MoveComponent", "m_Direction": [0, -1], "m_Speed": 2})",
       {}}};
  for (const auto& c : cases) {
    SCOPED_TRACE(c.mover);
    Start(Mover(c.mover));
    Wait(0.9f);
    EXPECT_NEAR(Place().x, c.expected.x, 0.05f);
    EXPECT_NEAR(Place().y, c.expected.y, 0.05f);
    EXPECT_NEAR(Place().z, c.expected.z, 0.05f);
  }
}

TEST_F(MoversTest, ARotatorGathersSpeedAndStopsUpright) {
  Start(Mover(R"({"type": "ObjectRotator", "m_RotatingSpeed": 100, "m_EasingTime": 1, "m_KeepRotations": [{"m_Transform": "#kept"}]})") +
        R"(, {"name": "Kept", "id": "kept", "rotation": 7})");
  Wait(0.9f);
  // Speed rising evenly from 0 to 100 within the second averages 50, and a positive speed turns
  // clockwise, hence -50.
  EXPECT_NEAR(DeltaAngle(0, Named("Mover")->Rotation().AngleZ()), -50, 3);
  // Kept is no child of the mover, so this shows that being listed does not turn it.
  EXPECT_NEAR(Named("Kept")->Rotation().AngleZ(), 7, 1e-3f);

  Start(R"({"name": "Mover", "rotation": 10, "components": [
            {"type": "ObjectRotator", "m_RotatingSpeed": 50, "StopAtZeroRotation": true}]})");
  // From 10 degrees at 50 a second, zero is reached after 0.2 s. The rotation must then be exactly
  // the identity, without the remainder of a step, and the component switches itself off.
  Wait(1);
  EXPECT_EQ(Named("Mover")->Rotation(), Quaternion());
  EXPECT_FALSE(Named("Mover")->GetComponent("ObjectRotator")->Enabled());
}

TEST_F(MoversTest, ACurveIsFollowedToItsEndOrRoundAndRound) {
  const std::string follower = R"({"type": "FollowBezier", "m_Bezier": "#curve", "m_SpeedIsCurveRelative": false, "m_Speed": 5,
      "m_Offset": [0, 1], "m_DeactivateObjectWhenFinished": "#goal"})";
  Start(Curve("false") + R"(, {"name": "Goal", "id": "goal"}, )" + Mover(follower));
  Wait(0.9f);
  // One second at 5 units a second leads to x = 5; the offset lifts the mover to y = 1.
  EXPECT_NEAR(Place().x, 5, 0.15f);
  EXPECT_NEAR(Place().y, 1, 1e-3f);
  EXPECT_TRUE(Named("Goal"));
  // After 2.1 s it would have gone 10.5, beyond the curve's 10, so it rests at the end and the
  // goal is switched off.
  Wait(1.2f);
  EXPECT_NEAR(Place().x, 10, 1e-3f);
  EXPECT_FALSE(Named("Goal"));

  Start(Curve("true") + R"(, {"name": "Goal", "id": "goal"}, )" + Mover(follower));
  // Five seconds make 25 units: one round of 20 and 5 more. A closed curve has no end, so the goal
  // stays.
  Wait(4.9f);   // once round, and on
  EXPECT_NEAR(Place().x, 5, 0.3f);
  EXPECT_TRUE(Named("Goal"));
}

TEST_F(MoversTest, TriggersChangeTheSpeedUnlessTheMasterHoldsIt) {
  Start(Curve("true") + R"(, {"name": "Slow", "id": "slow", "components": [{"type": "ListenableTrigger"}]},
                             {"name": "Fast", "id": "fast", "components": [{"type": "ListenableTrigger"}]}, )" +
        Mover(R"({"type": "FollowBezier", "m_Bezier": "#curve", "MasterTriggerIdx": 0, "ChangeSpeedTriggers": [
            {"trigger": "#slow", "speed": 0.01}, {"trigger": "#fast", "speed": 0.5}]})"));
  Collider& visitor = *Named("Visitor")->GetComponent<Collider>();
  const FollowBezier& follower = *World::Find<FollowBezier>();
  // Calls the trigger directly, with no frame between, and returns the speed that results.
  auto pass = [&](const char* name, bool enters) {
    ListenableTrigger& trigger = *Named(name)->GetComponent<ListenableTrigger>();
    if (enters) trigger.OnTriggerEnter(visitor);
    else trigger.OnTriggerExit(visitor);
    return follower.m_Speed;
  };
  EXPECT_EQ(pass("Fast", true), 0.5f);
  EXPECT_EQ(pass("Slow", true), 0.01f);
  // Index 0 makes Slow the master: while she is inside it, entering Fast changes nothing. Once
  // Slow is left, Fast counts again.
  EXPECT_EQ(pass("Fast", true), 0.01f);
  pass("Slow", false);
  EXPECT_EQ(pass("Fast", true), 0.5f);
}

TEST_F(MoversTest, AnObjectIsCarriedToATargetThatMoves) {
  Start(R"({"name": "Target", "id": "target", "position": [4, 0]}, )" +
        Mover(R"({"type": "MoveObjectToTarget", "Self": "#mover", "Target": "#target"})"));
  const MoveObjectToTarget& move = *World::Find<MoveObjectToTarget>();
  Wait(0.4f);
  // Halfway to x = 4 after half a second.
  EXPECT_NEAR(Place().x, 2, 0.2f);
  // The target moves during the ride, and the mover must end exactly at its new place, not at the
  // one it set out for.
  Named("Target")->SetPosition({0, 6});
  EXPECT_FALSE(move.IsCompleted());
  Wait(0.6f);
  EXPECT_EQ(Place(), Vector3(0, 6));
  EXPECT_TRUE(move.IsCompleted());
  // Without a target there is nothing to wait for, so the move counts as completed at once.
  Start(Mover(R"({"type": "MoveObjectToTarget", "Self": "#mover"})"));
  EXPECT_TRUE(World::Find<MoveObjectToTarget>()->IsCompleted());
}

using CharacterMoversTest = GirlTest;

TEST_F(CharacterMoversTest, SheIsLedToASpotAndHerPlayerGetsHisHandsBack) {
  for (bool interrupted : {false, true}) {
    Start(Line({{-20, 0}, {20, 0}}) + R"(, {"name": "Spot", "id": "spot", "position": [3, 5]}, {"name": "Area", "position": [0, 1],
        "layer": "PlayerTrigger", "components": [{"type": "BoxCollider", "m_IsTrigger": true, "m_Size": [1, 1]},
        {"type": "MoveCharacterToPosition", "m_Target": "#spot", "m_InterpolateY": false}]})", {-10, 0});
    // A reference to the live flag, so each check below sees its present value.
    const bool& hands = MainManager::InputManager()->IsGameplayInputEnabled;
    EXPECT_TRUE(hands);
    body->Object().SetPosition({0, 0});
    Wait(0.5f);
    EXPECT_FALSE(hands);
    if (interrupted) {
      // Destroying the area in the middle of the walk must give the controls back too, or the
      // player would be left without them.
      World::Destroy(*World::FindByName("Area"));
      Wait(0.1f);
    } else {
      Wait(0.7f);
      EXPECT_NEAR(body->Position().x, 3, 0.01f);
      // The spot lies at y = 5, but with m_InterpolateY off she is led along x alone.
      EXPECT_NEAR(body->Position().y, 0, 0.01f);
    }
    EXPECT_TRUE(hands);
  }
}
