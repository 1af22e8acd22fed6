// The girl played by recorded touches: she must end in the same place whatever the frame rate.

#include "character/GirlTest.h"

using namespace Talvo;

namespace {

const std::string Floor = GirlTest::Line({{-50, 0}, {50, 0}});
// The pit is 1.6 wide and 8 deep, with upright walls.
const std::string Pit = GirlTest::Line({{-50, 0}, {3.7f, 0}, {3.7f, -8}, {5.3f, -8}, {5.3f, 0}, {50, 0}});
const std::string Slope = GirlTest::Line({{-20, -10}, {20, 10}});
// A shelf at height 3 over the floor. The text goes into its "Collision" field and decides whether
// she may drop through.
std::string Shelf(const std::string& collision) {
  return Floor + "," + GirlTest::Line({{-5, 3}, {5, 3}}, R"("Collision": ")" + collision + "\"");
}

// Each TEST_P runs once for every frame rate in the list below, and this Start hands the rate on,
// so the tests need not name it.
struct Runs : GirlTest, testing::WithParamInterface<int> {
  void Start(const std::string& world, Vector2 position = {}) { GirlTest::Start(world, position, GetParam()); }
};
INSTANTIATE_TEST_SUITE_P(FramesPerSecond, Runs, testing::Values(30, 60, 120));

// The push comes at 6 / 60 = 0.1 s. The jump finger is down from 1.1 s for 4 sixtieths.
const std::string PushRight = "6 0 down 200 200\n6 0 move 260 200\n", Jump = "66 1 down 950 300\n70 1 up 950 300\n";

}  // namespace

TEST_P(Runs, EndInTheSamePlaceAtAnyFrameRate) {
  // Finger 0 is drawn down by 60 and is still held when the jump finger comes at 20, so the jump
  // is meant as a drop.
  const std::string jumpDown =
      "6 0 down 200 200\n6 0 move 200 140\n20 1 down 950 300\n24 1 up 950 300\n60 0 up 200 140\n";
  // Drawn by 25 instead of 60, which makes her walk, not run.
  const std::string lightPush = "6 0 down 200 200\n6 0 move 225 200\n";
  struct Case {
    const char* what;
    std::string world;
    Vector2 start;
    std::string touches;   // with sixtieths of a second
    float seconds;
    Vector2 end;
    std::string state;
  };
  const Case cases[] = {
      {"runs and jumps over the pit", Pit, {0, 0}, PushRight + Jump, 2.4f, {7.11f, 0}, "Land_Tr_Run"},
      {"runs into the pit", Pit, {0, 0}, PushRight, 3.5f, {5.1f, -8}, "Idle"},
      {"drops through a shelf", Shelf("IgnorableOneway"), {0, 3}, jumpDown, 2.5f, {0, 0}, "Idle"},
      {"jumps on a shelf that does not let her", Shelf("OneWay"), {0, 3}, jumpDown, 2.5f, {0, 3}, "Idle"},
      {"stops on a slope", Slope, {0, 0.1f}, PushRight + "66 0 up 260 200\n", 4, {2.52f, 1.28f}, "Idle"},
      {"turns while she runs", Floor, {0, 0}, PushRight + "60 0 move 140 200\n", 2, {0.23f, 0}, "Run"},
      {"walks with a light push", Floor, {0, 0}, lightPush, 4, {2.01f, 0}, "Walk"},
      {"turns while she walks", Floor, {0, 0}, lightPush + "120 0 move 175 200\n", 5, {-0.53f, 0}, "Walk"},
  };
  for (const Case& c : cases) {
    SCOPED_TRACE(c.what);
    Start(c.world, c.start);
    Play(c.touches, c.seconds);
    EXPECT_NEAR(girl->Position().x, c.end.x, 0.1f);
    EXPECT_NEAR(girl->Position().y, c.end.y, 0.05f);
    EXPECT_EQ(State(), c.state);
  }
}

TEST_P(Runs, SpeedComesAtOnceAndStaysThroughAJump) {
  Start(Floor);
  float seconds = 0, atFullSpeed = 0, highest = 0;
  Play(PushRight + Jump, 3, [&] {
    seconds += 1.0f / static_cast<float>(GetParam());
    float speed = body->Velocity().x;
    // Zero stands for "not yet", so only the first frame near full speed is kept.
    if (!atFullSpeed && speed > 3.19f) atFullSpeed = seconds;
    if (atFullSpeed) { ASSERT_GT(speed, 2.7f) << State() << " " << seconds; }   // a landing takes a little, for a frame
    ASSERT_LT(speed, 3.21f);
    highest = Max(highest, girl->Position().y);
  });
  // 0.1 s until the push comes, and 1 / 7.5 = 0.133 s to gather speed, make 0.233 s.
  EXPECT_NEAR(atFullSpeed, 0.1f + 1 / 7.5f, 0.04f);
  EXPECT_NEAR(highest, 1.6f, 0.13f);
}

TEST_P(Runs, PushingIntoAHollowThatEndsInAWallSheStandsStill) {
  const std::vector<Vector2> bowl{{-1, 0},       {0, 0},        {0.92f, 0.23f}, {1.31f, 0.51f},
                                  {1.6f, 0.88f}, {1.79f, 1.3f}, {1.85f, 2.2f}};
  const std::vector<Vector2> steep{{-1, 0}, {0, 0}, {1.8f, 2.95f}, {1.9f, 4}};
  const std::vector<Vector2> cliff{{-1, 0}, {0, 0}, {1.3f, 0.3f}, {1.7f, 0.6f}, {1.95f, 1.02f}, {2.1f, 1.5f}, {2.2f, 3}};
  for (const auto& hollow : {bowl, steep, cliff})
    for (bool inversed : {false, true}) {   // from beneath it is an arch
      // A copy, because the points are turned over for the inversed run and the hollow is needed
      // again.
      std::vector<Vector2> points = hollow;
      if (inversed)
        for (Vector2& p : points) p.y = -p.y;
      Start(Line(points), {0, inversed ? -1.4f : 0.02f});
      body->State().SetInversed(inversed);
      Wait(0.5f);
      int stops = 0;
      std::string state;
      // exchange returns the state of the last frame and stores the new one, and the right side of
      // && is read after that. So entering "Run_Tr_Idle" is counted once, however many frames it
      // lasts.
      Play(PushRight, 4, [&] { stops += std::exchange(state, State()) != "Run_Tr_Idle" && state == "Run_Tr_Idle"; });
      EXPECT_LE(stops, inversed ? 3 : 1) << "she sets out again";
      const Vector3 place = girl->Position();
      // She must have gone well into the hollow; standing still at its foot would otherwise pass
      // as well.
      EXPECT_GT(place.x, 1.3f);
      Play(PushRight, 1, [&] { ASSERT_LT(Distance(girl->Position(), place), 0.001f) << inversed; });
    }
}

TEST_P(Runs, WhoWalksSlowlyGetsOntoAnArcOfRoots) {
  Start(Floor);
  World::Instantiate(World::LoadTemplate("templates/machines/RootArc.json"), {5, 0.35f})
      .SetRotation(Quaternion::AroundZ(7));
  Play("6 0 down 200 200\n6 0 move 230 200\n", 8);
  EXPECT_GT(girl->Position().y, 0.8f) << "stopped at " << girl->Position().x;
}

// The time runs from the first moment in the air. 0.033 s is one frame at 30 a second and must
// still give a jump; 0.2 s must not.
TEST_P(Runs, AJumpMayComeALittleLateAfterALedge) {
  for (auto [late, jumps] : {std::pair(0.033f, true), std::pair(0.2f, false)}) {
    Start(Line({{-50, 0}, {1, 0}}) + "," + Line({{1, -9}, {50, -9}}));
    Input::TouchDown(0, {200, 200});
    Input::TouchMove(0, {260, 200});
    WaitFor(CharacterStates::AgilityInAir);
    Wait(late);
    MainManager::InputManager()->OverrideInputAction(CustomInputManager::InputAction::Jump);
    Wait(0.2f);
    // She left the ledge at height 0, so without a jump she is below it by now.
    EXPECT_EQ(girl->Position().y > 0.7f, jumps) << late;
  }
}

TEST_P(Runs, AJumpMayComeALittleBeforeTheLanding) {
  for (auto [early, jumps] : {std::pair(0.067f, true), std::pair(0.2f, false)}) {
    Start(Floor, {0, 3});
    // A fall of 3 at 18 a second squared takes 0.577 s, of which Start has used 0.2, leaving
    // 0.377. For early = 0.067 the jump is therefore asked for after 0.31 s.
    const float fall = std::sqrt(2 * 3 / 18.0f) - 0.2f;   // what is left of it now
    Wait(fall - early);
    MainManager::InputManager()->OverrideInputAction(CustomInputManager::InputAction::Jump);
    float highest = 0;
    bool landed = false;
    for (int i = 0; i < GetParam(); ++i) {
      Frame();
      landed |= body->IsGrounded();
      // Heights count only from the landing on, or the 3 from which she falls would be the
      // highest.
      if (landed) highest = Max(highest, girl->Position().y);
    }
    EXPECT_TRUE(landed);
    EXPECT_NEAR(highest, jumps ? 1.6f : 0.0f, 0.13f) << early;
  }
}

// There is nothing above the floor to catch her, yet after six seconds of inversed gravity she
// must stand on it again.
TEST_P(Runs, NobodyFallsIntoTheSky) {
  Start(Floor);
  body->State().SetInversed(true);
  Wait(6);
  EXPECT_TRUE(body->IsGrounded());
  EXPECT_NEAR(girl->Position().y, 0, 0.01f);
}

TEST_P(Runs, ALampInHerWaySwingsAndLetsHerPass) {
  Start(Floor);
  World::Instantiate(World::LoadTemplate("templates/machines/HangingLamp.json"), {3, 2.4f});
  const SceneObject& lamp = *World::FindByName("Link 5");
  float swing = 0;
  Play(PushRight, 3, [&] {
    // How far the link has been pushed to either side of x = 3, where the lamp hangs.
    swing = Max(swing, std::abs(lamp.Position().x - 3));
    // She must push the lamp aside without climbing it or being lifted by it.
    ASSERT_NEAR(girl->Position().y, 0, 0.01f);
  });
  EXPECT_GT(swing, 0.3f);
  EXPECT_GT(girl->Position().x, 7);
}

TEST_P(Runs, NothingThatMovesLiftsHerThroughARoof) {
  for (float slope : {0.0f, 0.3f, -0.3f, -0.8f})
    for (Vector2 speed : {Vector2(0, 1.5f), Vector2(-3, 3), Vector2(3, 0.5f)})
      for (float turn : {0.0f, 20.0f}) {   // degrees to either side
        // The height of the roof at x; it serves both to build the line and to check her against
        // it.
        const auto roof = [&](float x) { return 2.5f + slope * x; };
        GirlTest::Start(Line({{30, roof(30)}, {-30, roof(-30)}}) + "," + Line({{-2, 0}, {2, 0}}), {}, GetParam());
        // The lift is the short line she stands on. It is found as the last edge collider, so it
        // has to stay last in the world's text.
        SceneObject& lift = World::FindAll<CustomEdgeCollider>().back()->Object();
        for (int i = 1; i < 2 * GetParam(); ++i) {
          const float time = static_cast<float>(i) / static_cast<float>(GetParam());
          // Place and turn are worked out from the time, not added up, so the lift takes the same
          // path at any frame rate. Straight up at 1.5 it would pass a level roof at 2.5 after
          // 1.67 s, within the two seconds played.
          lift.SetPosition(Vector3(speed * time));
          lift.SetRotation(Quaternion::AroundZ(turn * std::sin(3 * time)));
          Frame();
          // Compared at her own x, because she may be pushed aside under a sloping roof.
          ASSERT_LT(girl->Position().y, roof(girl->Position().x))
              << slope << ", " << speed.x << " " << speed.y << ", " << turn;
        }
      }
}
