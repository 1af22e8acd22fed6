// The girl under water with the power to dive, and leaping out of it.

#include "character/GirlTest.h"

using namespace Talvo;

namespace {

// From x = -20 to 20, with its surface at height 0.
const std::string Water =
    R"(, {"name": "Water", "layer": "Volume", "position": [0, -6], "components": [
      {"type": "BoxCollider", "m_IsTrigger": true, "m_Size": [40, 12]},
      {"type": "PrototypeWaterArea", "DiveableArea": "#depths"}],
      "children": [{"id": "depths", "layer": "Volume", "position": [0, -0.3], "components": [
        {"type": "BoxCollider", "m_IsTrigger": true, "m_Size": [40, 11.4]}]}]})";

// A wall in it ends above the ground.
const std::string Lake =
    GirlTest::Line({{-50, 0.2f}, {-20, 0.2f}, {-20, -12}, {20, -12}, {20, 0.2f}, {50, 0.2f}}) + "," +
    GirlTest::Line({{8, 5}, {8, -8}, {9, -8}, {9, 5}}) + Water;

// The parameter is the frame rate. It goes to Start as GetParam(), and changes measured from frame
// to frame are multiplied by it, so that one limit per second holds at each rate.
struct Dives : GirlTest, testing::WithParamInterface<int> {
  // Builds a new level at each call, so a test can call it in a loop. The touch and the power come
  // after Start, which resets the input and creates the MainManager. The finger stays down for
  // Push.
  void FallIn(Vector2 from = {0, 3}) {
    Start(Lake, from, GetParam());
    Input::TouchDown(0, {200, 200});
    MainManager::PlayerProgression()->UnlockPower(CharacterPower::Dive, false);
    Wait(2);
  }
  // A stick of length 1 puts the finger 60 away from where it went down: (0.6, -0.8) means (236,
  // 152). A stick of {0, 0} brings it back without lifting it.
  void Push(Vector2 stick) {
    Input::TouchMove(0, Vector2(200, 200) + stick * 60);
  }
  void Boost() { MainManager::InputManager()->OverrideInputAction(CustomInputManager::InputAction::DiveBoost); }
  float Speed() const { return Length(body->Velocity()); }
  // Whether she is drawn along her way, and not on her back.
  void ExpectLooksAhead() const {
    EXPECT_LT(Angle(Vector2(fsm->Forward()), body->Velocity()), 25) << State();
  }
};
INSTANTIATE_TEST_SUITE_P(FramesPerSecond, Dives, testing::Values(30, 60, 120));
struct Shores : GirlTest {};

}  // namespace

TEST_P(Dives, SheSwimsWhereThePushPoints) {
  FallIn({-12, 3});
  ASSERT_TRUE(fsm->IsInContext(CharacterStates::DiveSwim));
  // The last way repeats the second, but she comes to it from straight up, a turn of about 143
  // degrees instead of 53.
  for (Vector2 way : {Vector2(1, 0), Vector2(0.6f, -0.8f), Vector2(-1, 0), Vector2(0, 1), Vector2(0.6f, -0.8f)}) {
    SCOPED_TRACE(testing::Message() << way.x << " " << way.y);
    Push(way);
    Wait(1.2f);
    // Each way has length 1, so this checks direction and speed at once: (0.6, -0.8) asks for a
    // velocity of (3, -4).
    EXPECT_LT(Distance(body->Velocity(), way * 5), 0.5f) << State();
    ExpectLooksAhead();
  }
  Push({0, 0});
  Wait(4);
  EXPECT_EQ(State(), "Idle");
  EXPECT_LT(Speed(), 0.01f);
  EXPECT_LT(Angle(Vector2(0, 1), Vector2(fsm->Up())), 1) << "at rest she lies level";
}

TEST_P(Dives, SteppingInSheSwingsIntoTheDive) {
  // FallIn would drop her into the water; here she starts on the bank, which ends at x = -20, and
  // is pushed over its edge.
  Start(Lake, {-22, 1.2f}, GetParam());
  Input::TouchDown(0, {200, 200});
  MainManager::PlayerProgression()->UnlockPower(CharacterPower::Dive, false);
  Push({1, 0});
  Vector2 forward(fsm->Forward());
  float fastest = 0;
  bool dives = false;
  Play("", 2, [&] {
    const float turn = Angle(std::exchange(forward, Vector2(fsm->Forward())), Vector2(fsm->Forward()));
    if (State() != "Transform") return;
    dives = true;
    // Turns degrees a frame into degrees a second: at 60 frames a second the limit of 500 allows
    // about 8.3 in a frame.
    fastest = Max(fastest, turn * static_cast<float>(GetParam()));
  });
  // If she never dived, `fastest` would still be 0 and the next check would pass for nothing.
  EXPECT_TRUE(dives);
  EXPECT_LT(fastest, 500) << "degrees a second";
}

TEST_P(Dives, PushedAgainstARockSheLiesStill) {
  const Vector2 Ways[] = {{0, -1}, {0.3f, -0.95f}, {1, 0}, {0.7f, -0.7f}, {0.95f, 0.3f}};
  for (float x : {-6.3f, 18.0f}) {
    FallIn({x, 3});
    Push({0, -1});
    Wait(3);
    for (Vector2 way : Ways) {
      SCOPED_TRACE(testing::Message() << x << ": " << way.x << " " << way.y);
      Push(way);
      Wait(1.5f);
      float last = 0, swing = 0;
      Vector2 forward(fsm->Forward());
      Play("", 1, [&] {
        const float turn = SignedAngle(std::exchange(forward, Vector2(fsm->Forward())), Vector2(fsm->Forward()));
        // Only a turn against that of the frame before counts: 3 and then -2 gives a swing of 2,
        // while 3 and then 2 is a steady turn and gives none.
        if (std::exchange(last, turn) * turn < 0) swing = Max(swing, std::fabs(turn));
      });
      EXPECT_LT(swing, 4) << "degrees to and fro";
    }
  }
}

TEST_P(Dives, TheWaterKeepsHerUnlessSheLeaps) {
  FallIn();
  Push({0, 1});
  Wait(0.7f);
  Push({0, 0});
  float highest = -5;
  Play("", 3, [&] { highest = Max(highest, girl->Position().y); });
  EXPECT_TRUE(fsm->IsInContext(CharacterStates::DiveSwim)) << "she only drifts up";
  EXPECT_GT(highest, -0.5f);

  Push({0, -1});
  Wait(1);
  Push({0, 1});
  Wait(0.7f);
  Boost();
  Push({0, 0});
  // Pass names only the contexts she changes to, so the DiveSwim she starts in is not at the
  // front, and the one at the end means she came back.
  const std::string leap = Pass("", 4);   // she has hardly turned for the fall when the water has her again
  EXPECT_TRUE(leap == "DiveSwimInAir DiveSwim" || leap == "DiveSwimInAir AgilityInAir DiveSwim") << leap;
  EXPECT_FALSE(fsm->IsFlippedVertically());
}

TEST_P(Dives, ABoostIsShortAndHasToWait) {
  FallIn({-18, 3});
  Push({1, 0});
  Wait(1.5f);
  Boost();
  Wait(0.2f);
  EXPECT_EQ(State(), "Boost");
  EXPECT_TRUE(fsm->IsInDiveBoost());
  EXPECT_NEAR(Speed(), 13, 0.5f);
  Wait(0.6f);
  // Asked for 0.8 seconds after the first boost, which is too soon to be granted.
  Boost();
  Wait(0.1f);
  EXPECT_NE(State(), "Boost");
  Wait(0.9f);
  EXPECT_NEAR(Speed(), 5, 0.1f);
}

TEST_P(Dives, ABoostWearsOffWithoutAJerk) {
  FallIn({-18, 3});
  Push({1, 0});
  Wait(1.5f);
  Boost();
  Wait(0.5f);
  float speed = Speed(), slowest = 0;
  EXPECT_NEAR(speed, 13, 0.5f);
  Play("", 1, [&] {
    // The old speed less the new one is what she lost in this frame; a gain is negative and leaves
    // the maximum alone. Going from 13 to 5 within the limit of 25 takes at least 0.32 seconds.
    slowest = Max(slowest, std::exchange(speed, Speed()) - Speed());
  });
  EXPECT_LT(slowest * static_cast<float>(GetParam()), 25) << "units a second squared";
  EXPECT_NEAR(speed, 5, 0.1f);
}

TEST_P(Dives, TheWayLiesUnderTheWall) {
  // The wall stands from x = 8 to 9 and ends at -8, with the ground at -12, so the way through is
  // 4 high.
  FallIn({5, 3});
  Push({1, 0});
  Wait(1);
  EXPECT_NEAR(girl->Position().x, 7.7f, 0.05f) << "beside the wall";
  EXPECT_LT(girl->Animator()->Object().Position().x, 7.55f) << "and so is her head";
  Push({0.2f, -0.98f});   // along it
  Wait(2.5f);
  Push({1, 0});
  Wait(1.5f);
  Push({0.3f, 0.95f});
  Wait(1.2f);
  Boost();
  std::string passed = Pass("", 1.0f);
  EXPECT_GT(girl->Position().x, 9.3f) << passed;
}

TEST_P(Dives, UnderALeaningRockSheIsSeenToMoveSmoothly) {
  Start(Lake + "," + Line({{-6, -4}, {-3, 0}, {3, 8}}), {0, 3}, GetParam());
  MainManager::PlayerProgression()->UnlockPower(CharacterPower::Dive, false);
  Wait(2);
  const SceneObject& picture = girl->Animator()->Object();
  Vector3 last = picture.Position();
  Input::TouchDown(0, {200, 200});
  bool leaps = false;
  // The rock rises 4 for every 3 to the right, so (0.6, 0.8) runs along its underside, and the
  // boost has to carry her out of the water beneath it.
  for (Vector2 way : {Vector2(-1, 0), Vector2(0.6f, 0.8f), Vector2(-1, 0), Vector2(0.6f, 0.8f)}) {
    Push(way);
    if (way.y > 0) Boost();
    for (int i = 0; i < 2 * GetParam(); ++i) {
      Frame();
      EXPECT_LT(Distance(picture.Position(), last), 0.1f + 15.0f / static_cast<float>(GetParam())) << State();
      last = picture.Position();
      leaps |= fsm->IsInContext(CharacterStates::DiveSwimInAir);
    }
  }
  EXPECT_TRUE(leaps);
}

TEST_F(Shores, PushedSidewaysSheComesAshore) {
  const std::string shore = Line({{-50, 0.3f}, {-20, 0.3f}, {-19.7f, -2.6f}, {-10, -12}, {20, -12}, {20, 0.3f}});
  // Shores has no parameter, so the rates are gone through here. At 10 a second, a speed of 5
  // means half a unit in one frame.
  for (int fps : {10, 15, 20, 25, 30, 60, 120}) {
    Start(shore + Water, {-16, 2}, fps);
    MainManager::PlayerProgression()->UnlockPower(CharacterPower::Dive, false);
    Wait(3);
    ASSERT_TRUE(fsm->IsInContext(CharacterStates::DiveSwim));
    Play("0 0 down 200 200\n1 0 move 140 200\n", 10);
    EXPECT_LT(girl->Position().x, -21) << fps;
  }
}

TEST_P(Dives, SheFallsUpIntoWaterThatHangsOverHer) {
  Start(R"({"name": "Water", "layer": "Volume", "position": [0, 11], "components": [
              {"type": "BoxCollider", "m_IsTrigger": true, "m_Size": [60, 12]}, {"type": "PrototypeWaterArea"}]},)" +
            Line({{-50, 0}, {50, 0}}), {0, 0}, GetParam());
  MainManager::PlayerProgression()->UnlockPower(CharacterPower::Dive, false);
  // The underside of the water is at height 5, above her, so with gravity turned round she falls
  // up into it.
  body->State().SetInversed(true);
  girl->Object().SetPosition({0, 2});
  Play("30 0 down 200 200\n100 0 move 260 200\n", 3);
  ASSERT_TRUE(fsm->IsInContext(CharacterStates::DiveSwim));
  ExpectLooksAhead();
  EXPECT_GT(girl->Object().LocalScale().y, 0);
  EXPECT_LT(fsm->Up().y, -0.9f) << "upright, as gravity goes";
}

TEST_P(Dives, WaterInTheAirTakesHerInFromBeneath) {
  for (float x : {-1.5f, 0.0f, 1.5f}) {
    Start(Line({{-50, 0}, {50, 0}}), {x, 0}, GetParam());
    MainManager::PlayerProgression()->UnlockPower(CharacterPower::Dive, false);
    World::Instantiate(World::LoadTemplate("templates/WaterBlob.json"), {0, 3.4f});
    EXPECT_EQ(Pass("0 1 down 950 300\n9 1 up 950 300\n", 1), "AgilityInAir DiveSwim") << x;
    EXPECT_GT(girl->Position().y, 1.5f);
  }
}
