/*
 * Tests how an actor's box or circle moves against lines, mostly without running the world's
 * frames. Start() loads a small level and places the actor; Move() sets the length of a frame and
 * asks for one displacement; Walk() adds gravity and repeats this as her contexts would. Position,
 * velocity and collision state carry over from one move to the next, so many tests settle the body
 * on its ground before they measure. The last part switches the controller to flying, sliding,
 * swimming and chasing.
 */
#include "character/controller/CharacterController2D.h"

#include <gtest/gtest.h>

#include "LoadLevel.h"
#include "core/Utils.h"
#include "core/lines/BezierCurve.h"

using namespace Talvo;

namespace {

// A ground line; `edge` holds fields of every vertex, `line` those of the whole line.
std::string Line(const std::string& name, const std::vector<Vector2>& points, const std::string& edge = "",
                 const std::string& line = "") {
  // Numbers are written with six decimals, which keeps even the nearly upright slope from 1 to
  // 1.0001 from becoming vertical.
  std::string vertices;
  for (Vector2 p : points)
    vertices += (vertices.empty() ? "" : ",") + ("{\"Position\":[" + std::to_string(p.x)) + "," + std::to_string(p.y) +
                "]" + (edge.empty() ? "" : "," + edge) + "}";
  return "{\"name\":\"" + name + R"(","components":[{"type":"CustomEdgeCollider","m_Points":[)" + vertices + "]" +
         (line.empty() ? "" : "," + line) + "}]}";
}
const std::string OneWay = R"("Collision":"OneWay")", Ignorable = R"("Collision":"IgnorableOneway")",
                  Slide = R"("Slide":"Gameplay")";
const std::string Floor = Line("Floor", {{-50, 0}, {50, 0}});

// An actor one wide and two high whose origin is between its feet; the world around it; and its frames.
class ControllerTest : public testing::Test {
 protected:
  // Loads everything anew, so a loop over cases can call it again; pointers into the former level
  // are void after it. The box is raised by half its height of 2, which puts the origin at the
  // feet. The circle starts disabled, as it serves the swimming and chasing controllers. Expects
  // the world without outer brackets.
  void Start(const std::string& world, Vector2 position = {}, const std::string& size = "[1, 2]") {
    LoadLevel(R"([{"name": "Actor", "id": "actor", "layer": 1, "components": [
        {"type": "BoxCollider", "m_Offset": [0, 1], "m_Size": )" + size + R"(},
        {"type": "CircleCollider", "enabled": false},
        {"type": "RigidBody", "m_BodyType": "Kinematic"},
        {"type": "CharacterController2D", "m_InitialPlatformMask": 1,
         "m_GroundCharacterController": {"m_BoxCollider": "#actor"},
         "m_SlideCharacterController": {"m_BoxCollider": "#actor"},
         "m_SwimCharacterController": {"m_CircleCollider": "#actor"},
         "m_ChaseCharacterController": {"m_CircleCollider": "#actor"}}]})" +
              (world.empty() ? "" : ",") + world + "]");
    body = World::Find<CharacterController2D>();
    body->Object().SetPosition(position);
  }
  // Takes a distance, not a speed. The frame length has to be set before the call, because
  // velocity results from distance and time: -0.2 in 0.02 s is -10.
  void Move(Vector2 displacement, float deltaTime = 0.02f, bool jumping = false) {
    Utils::DeltaTime = deltaTime;
    body->Move(displacement, jumping);
  }
  // As her contexts do it: a speed along the ground, and gravity.
  void Walk(float speed, float deltaTime, float seconds = 0) {
    // At least one frame runs, so leaving out the seconds means a single step.
    int frames = Max(1, static_cast<int>(std::lround(seconds / deltaTime)));
    // Gravity follows the body's own up and so changes sign when it is turned over. For a body at
    // rest a frame of 0.02 s gives 18 * 0.02 * 0.02 = 0.0072 towards the ground, which keeps it
    // pressed on.
    float gravity = -18 * body->State().Up().y;
    for (int i = 0; i < frames; ++i)
      Move(Vector2(speed, body->Velocity().y + gravity * deltaTime) * deltaTime, deltaTime);
  }
  void ExpectAt(Vector2 expected, float tolerance = 0.001f) {
    EXPECT_NEAR(body->Position().x, expected.x, tolerance);
    EXPECT_NEAR(body->Position().y, expected.y, tolerance);
  }
  const CharacterCollisionState& Touched() { return body->State().CollisionState; }
  CharacterController2D* body = nullptr;
};

}  // namespace

// Only a landing in the last step of a frame is told as one, which shows where that step begins.
TEST_F(ControllerTest, LongFramesAreCutIntoSteps) {
  // The fall is exactly 1, so the height at which it starts is also the part of the frame that
  // passes before landing. With 0.1 s the first two steps cover 0.9: from 0.88 it lands in the
  // second, from 0.92 in the third. With 0.12 s the last step must begin between 0.81 and 0.85.
  struct { float frame, landing; bool inLastStep; } cases[] = {
      {0.05f, 0.1f, true},   {0.1f, 0.88f, false},  {0.1f, 0.92f, true},   // 0.045, 0.045, 0.01
      {0.12f, 0.81f, false}, {0.12f, 0.85f, true},  {0.3f, 0.95f, false}, {0.3f, 0.98f, true}};
  for (auto& c : cases) {
    SCOPED_TRACE(testing::Message() << c.frame << " " << c.landing);
    Start(Floor, {0, c.landing});
    Move({0.5f, -1}, c.frame);
    EXPECT_TRUE(body->IsGrounded());
    EXPECT_EQ(Touched().BecameGroundedThisFrame, c.inLastStep);
    ExpectAt({0.5f, 0});
  }
  // A frame of no length moves nothing, whatever displacement is asked for.
  Start("", {0, 5});
  Move({1, 1}, 0);
  ExpectAt({0, 5});
}

TEST_F(ControllerTest, FallsAndLands) {
  Start(Floor, {0, 0.3f});
  // From 0.3 down to 0.1, still in the air; the next move would end at -0.1 and is held at 0.
  Move({0, -0.2f});
  EXPECT_FALSE(body->IsGrounded());
  Move({0, -0.2f});
  ExpectAt({0, 0});
  EXPECT_TRUE(body->IsGrounded() && Touched().BecameGroundedThisFrame);
  // The speed of the impact is kept separately, since the velocity itself is already 0 after
  // landing.
  EXPECT_NEAR(body->LandingVelocity().y, -10, 0.01f);
  EXPECT_EQ(body->Velocity().y, 0);
  Move({});   // standing still it stays on the ground
  EXPECT_TRUE(body->IsGrounded());
  EXPECT_FALSE(Touched().BecameGroundedThisFrame);

  // While simulation is skipped the displacement is ignored and the velocity cleared, but the body
  // still counts as grounded.
  body->SkipSimulation = true;
  body->SetVelocity({3, 3});
  Move({5, 5});
  ExpectAt({0, 0});
  EXPECT_TRUE(body->IsGrounded());
  EXPECT_EQ(body->Velocity(), Vector2());
}

TEST_F(ControllerTest, WhatStopsASingleMove) {
  std::string ceiling = Line("Ceiling", {{-5, 3}, {5, 3}});
  std::string wall = Line("Wall", {{2, 0}, {2, 4}});
  // Expected places follow from the box, half a unit to each side and 2 high: a wall at x = 2
  // stops the origin at 1.5, a ceiling at 3 stops it at 1. The steep slope rises at 70 degrees;
  // the front of the box ends at 1.0655, where the slope is 0.18 high.
  struct { const char* name; std::string world; Vector2 from, move, to; const char* touched; } cases[] = {
      {"wall", wall, {1, 0.5f}, {1, 0}, {1.5f, 0.5f}, "R"},
      {"wall from the right", wall, {3, 0.5f}, {-1, 0}, {2.5f, 0.5f}, "L"},
      {"ceiling", ceiling, {0, 0.8f}, {0, 0.5f}, {0, 1}, "A"},
      {"one-way line from beneath", Line("Line", {{-5, 3}, {5, 3}}, OneWay), {0, 0.8f}, {0, 0.5f}, {0, 1.3f}, ""},
      {"one-way line from above", Line("Line", {{-5, 0}, {5, 0}}, OneWay), {0, 0.3f}, {0, -0.5f}, {0, 0}, "B"},
      {"one-way line drawn right to left", Line("Line", {{5, 0}, {-5, 0}}, OneWay), {0, 0.3f}, {0, -0.5f}, {0, 0}, "B"},
      {"too steep a slope", Line("Slope", {{1, 0}, {2, 2.747f}}), {0.3f, 0}, {0.5f, 0}, {0.5655f, 0}, "R"},
      {"too steep a slide", Line("Slope", {{1, 0}, {1.0001f, 3}}, Slide), {0, 0.5f}, {1, 0}, {0.5f, 0.5f}, "R"},
      {"broken edge", Line("Line", {{-5, 0}, {5, 0}}, R"("IsBreakable":true,"NumHitsLeft":0)"), {0, 0.3f}, {0, -0.5f},
       {0, -0.2f}, ""}};
  for (auto& c : cases) {
    SCOPED_TRACE(c.name);
    Start(c.world, c.from);
    Move(c.move);
    ExpectAt(c.to, 0.002f);
    // All four sides go into one string, so a case also fails when a side is touched that should
    // not be.
    std::string touched;
    if (Touched().Right) touched += "R";
    if (Touched().Left) touched += "L";
    if (Touched().Above) touched += "A";
    if (Touched().Below) touched += "B";
    EXPECT_EQ(touched, c.touched);
  }
}

TEST_F(ControllerTest, TellsWhatItsRaysRanInto) {
  Start(Floor + "," + Line("Wall", {{2, -1}, {2, 4}}), {0, 0.2f});
  std::vector<CharacterHit> hits;
  body->OnControllerCollidedEvent.Add([&](const CharacterHit& hit) { hits.push_back(hit); });
  // The right side comes to x = 1, well short of the wall at 2, and the floor is not reported by a
  // purely sideways move above it.
  Move({0.5f, 0});
  EXPECT_TRUE(hits.empty());
  Move({0, -0.5f});
  ASSERT_FALSE(hits.empty());
  for (const CharacterHit& hit : hits) {
    EXPECT_EQ(hit.Object()->name, "Floor");
    EXPECT_EQ(hit.normal, Vector2(0, 1));
    EXPECT_NEAR(hit.point.y, 0, 0.001f);
    EXPECT_GT(hit.distance, 0);
  }
  // The next move goes far beyond the wall. Its hit must come first in the list, ahead of anything
  // the floor may add.
  hits.clear();
  Move({2, 0});
  ASSERT_FALSE(hits.empty());
  EXPECT_EQ(hits[0].Object()->name, "Wall");
  EXPECT_EQ(hits[0].normal, Vector2(-1, 0));
}

TEST_F(ControllerTest, StepsDownOnlyALittle) {
  struct { float lower, y; bool grounded; } cases[] = {{-0.1f, -0.1f, true}, {-0.3f, -0.01f, false}};
  for (auto& c : cases) {
    // At x = 0.3 the left corner is at -0.2 and still on the ledge; the move by 0.3 takes it to
    // 0.1, past the end. A drop of 0.1 is followed at once, whereas over a drop of 0.3 the body
    // sinks only by the 0.01 it was asked to.
    Start(Line("Ledge", {{-5, 0}, {0, 0}}) + "," + Line("Lower", {{-5, c.lower}, {5, c.lower}}), {0.3f, 0});
    Move({0, -0.01f});
    Move({0.3f, -0.01f});
    ExpectAt({0.6f, c.y});
    // A tiny move down asks for the ground again without changing the height noticeably.
    Move({0, -0.0002f});
    EXPECT_EQ(body->IsGrounded(), c.grounded);
  }
}

TEST_F(ControllerTest, SlopesChangeTheSpeed) {
  // 0.57735 is the tangent of 30 degrees, the angle expected below.
  std::string slope = Line("Slope", {{-20, -20 * 0.57735f}, {20, 20 * 0.57735f}});
  struct { float direction, factor; } cases[] = {{1, 0.7407f}, {-1, 1.1296f}};   // flat at the keys of the curve
  for (auto& c : cases) {
    // Dropped from a little above and left to settle, so that the slope is known before the
    // measured step.
    Start(slope, {0, 0.5f});
    Walk(0, 0.02f, 0.5f);
    Vector3 before = body->Position();
    EXPECT_NEAR(Touched().SlopeAngle, 30, 0.1f);
    Walk(c.direction * 3, 0.02f);
    // Speed 3 for 0.02 s is 0.06 on level ground. Uphill 0.7407 of it remains, 0.0444 sideways and
    // 0.0257 up; downhill it is 1.1296 times as much, 0.0678.
    EXPECT_NEAR(body->Position().x - before.x, c.direction * c.factor * 0.06f, 1e-4f);
    EXPECT_NEAR(body->Position().y - before.y, c.direction * c.factor * 0.06f * 0.57735f, 1e-3f);
    EXPECT_EQ(body->Velocity().y, 0);
    EXPECT_EQ(Touched().MovingDownSlope, c.direction < 0);
  }
}

TEST_F(ControllerTest, StandsStillOnASlopeAtAnyFrameRate) {
  for (float fps : {30, 60, 120}) {
    for (float steepness : {0.2f, 0.7f, 1.5f}) {
      SCOPED_TRACE(testing::Message() << fps << " " << steepness);
      Start(Line("Slope", {{-20, -20 * steepness}, {20, 20 * steepness}}), {0, 1}, "[0.45, 2]");
      Walk(0, 1 / fps, 1);
      Walk(2, 1 / fps, 0.5f);
      // One frame without speed comes before the place is noted, so that coming to a halt does not
      // count as drift. After it the body may not creep more than 0.0005 in two seconds of
      // gravity.
      Walk(0, 1 / fps);
      Vector3 stopped = body->Position();
      Walk(0, 1 / fps, 2);
      ExpectAt(Vector2(stopped), 0.0005f);
      EXPECT_TRUE(body->IsGrounded());
    }
  }
}

// Over joints, up, across a crest and down: never off the ground, never back, and never further from it than the
// corners of the box ask for.
TEST_F(ControllerTest, WalksSmoothlyAtAnyFrameRate) {
  // The points run from left to right, which the search for the edge below relies on. For the way
  // back only the copy given to the line is mirrored.
  std::vector<Vector2> hill{{-5, 0}, {0, 0}, {2, 0}, {6, 2}, {8, 2.2f}, {10, 3.6f},
                            {12, 3.6f}, {15, 1}, {18, 0.5f}, {30, 0.5f}};
  for (bool mirrored : {false, true}) {
    for (float fps : {30, 60, 120}) {
      SCOPED_TRACE(testing::Message() << fps << (mirrored ? " leftwards" : ""));
      float side = mirrored ? -1 : 1;
      std::vector<Vector2> points = hill;
      if (mirrored)
        for (Vector2& p : points) p.x = -p.x;
      Start(Line("Hill", points), {-3 * side, 0}, "[0.45, 2]");
      Walk(0, 1 / fps, 0.1f);
      float x = -3, seconds = 0;
      // The limit of 15 s ends the walk if the body gets stuck.
      for (; x < 25 && seconds < 15; seconds += 1 / fps) {
        Walk(3.2f * side, 1 / fps);
        ASSERT_TRUE(body->IsGrounded()) << x;
        ASSERT_FALSE(Touched().HasHorizontalCollision()) << x;
        // Multiplied by the side, both directions count upwards and can be compared with the
        // unmirrored hill.
        float now = body->Position().x * side;
        // At least 1.5 a second, less than half the speed asked for: room for slower steps uphill,
        // none for standing still or slipping back.
        ASSERT_GT(now, x + 1.5f / fps);
        x = now;
        // Finds the edge beneath x. The walk starts at -3 and ends soon after 25, inside the hill
        // from -5 to 30, so the index stays in range.
        std::size_t i = 1;
        while (hill[i].x < x) ++i;
        float ground = hill[i - 1].y + (x - hill[i - 1].x) * (hill[i].y - hill[i - 1].y) / (hill[i].x - hill[i - 1].x);
        ASSERT_NEAR(body->Position().y, ground, 0.12f) << x;
      }
      // Level ground would take 28 / 3.2 = 8.75 s; the slopes account for the rest.
      EXPECT_NEAR(seconds, 9.3f, 0.3f);
    }
  }
}

TEST_F(ControllerTest, DropsThroughALineThatAllowsIt) {
  for (bool ignorable : {true, false}) {
    Start(Floor + "," + Line("Shelf", {{-5, 3}, {5, 3}}, ignorable ? Ignorable : OneWay), {0, 3});
    Walk(0, 0.02f, 0.1f);
    // The request has to come before the move that is to fall through. On a plain one-way line it
    // has no effect, and the body stays at height 3.
    body->IgnoreOneWayGroundThisFrame();
    Walk(0, 0.02f, 2);
    ExpectAt({0, ignorable ? 0.0f : 3.0f});
    EXPECT_TRUE(body->IsGrounded());
    if (!ignorable) continue;
    // 50 moves of 0.07 lift it by 3.5, through the shelf from beneath and above its height of 3,
    // from where it lands on top.
    for (int i = 0; i < 50; ++i) Move({0, 0.07f}, 0.02f, true);   // and up through it again
    Walk(0, 0.02f, 1);
    ExpectAt({0, 3});
  }
}

// From the ground on the left and back. Only where the ground leads on beneath the walkway does she go along it.
TEST_F(ControllerTest, CrossesFromGroundToAWalkwayThatCanBeDroppedThrough) {
  // This walkway begins 0.2 before the end of the ground, so both are under her feet for a moment.
  const std::vector<Vector2> level{{-0.2f, 0}, {20, 0}};
  // The slope is the one she should be on after crossing. In the last case the ground falls by 0.4
  // and the walkway by 0.1 a unit; the ground leads on beneath, so she must follow the ground:
  // -0.8 at x = 2.
  const struct { const char* name; std::vector<Vector2> ground, walkway; float slope = 0; } cases[] = {
      {"end to end", {{-20, 0}, {0, 0}}, {{0, 0}, {20, 0}}},
      {"the ground ends beneath", {{-20, 0}, {1, 0}}, level},
      {"before a wall", {{-20, 0}, {0, 0}, {0.2f, -30}}, level},
      {"before a rounded cliff", {{-20, 0}, {0, 0}, {0.3f, -0.1f}, {0.5f, -0.5f}, {0.6f, -9}}, level},
      {"before a ditch", {{-20, 0}, {0, 0}, {0.01f, -1}, {20, -1}}, level},
      {"down to it", {{-20, 4}, {0, 0}, {0.2f, -9}}, level},
      {"crossing", {{-20, 8}, {20, -8}}, {{-20, 2}, {20, -2}}, -0.4f}};
  for (const auto& c : cases) {
    for (float side : {1.0f, -1.0f}) {
      auto line = [&](const char* name, std::vector<Vector2> points, const std::string& edge) {
        // Mirrors the copy that the lambda received. This also reverses the order in which the
        // line is drawn, so both drawing directions are tried.
        for (Vector2& point : points) point.x *= side;
        return Line(name, points, edge);
      };
      const std::string world = line("Ground", c.ground, "") + "," + line("Walkway", c.walkway, Ignorable);
      // The combinations let a frame end at many places around the joint. At 20 frames a second
      // and speed 8 a step on level ground is 0.4, twice the overlap.
      for (float fps : {20, 30, 50, 60, 75, 120}) {
        for (float speed : {1.3f, 3.2f, 8.0f}) {
          SCOPED_TRACE(testing::Message() << c.name << (side < 0 ? ", leftwards, " : ", ") << fps << ", " << speed);
          Start(world, {-2 * side, 1}, "[0.45, 2]");
          Walk(0, 1 / fps, 0.5f);
          // Height on the ground side once settled; the way back has to end near it.
          const float start = body->Position().y;
          while (body->Position().x * side < 2) Walk(speed * side, 1 / fps);
          ASSERT_TRUE(body->IsGrounded());
          ASSERT_NEAR(body->Position().y, c.slope * body->Position().x * side, 0.1f);
          while (body->Position().x * side > -2) Walk(-speed * side, 1 / fps);
          ASSERT_TRUE(body->IsGrounded());
          ASSERT_NEAR(body->Position().y, start, 0.2f);
        }
      }
    }
  }
}

TEST_F(ControllerTest, BreaksOneEdgeAMove) {
  Start(Line("Crust", {{-5, 0}, {5, 0}}, R"("IsBreakable":true,"NumHitsLeft":3)"), {0, 0.3f});
  auto left = [] { return World::Find<CustomEdgeCollider>()->VertexAt(0).NumHitsLeft; };
  // Long frames are cut into steps, so the crust can be touched several times in one move. Landing
  // alone costs it no hit.
  Move({0, -0.5f}, 0.12f);
  EXPECT_EQ(left(), 3);
  body->State().Breaking = true;
  // With Breaking set each move takes exactly one hit away, however many steps it has. At 0 the
  // edge no longer holds, as the fall in the last move shows.
  for (int hits : {2, 1, 0}) {
    Move({0, -0.5f}, 0.12f);
    EXPECT_EQ(left(), hits);
  }
  Move({0, -0.5f});
  EXPECT_LT(body->Position().y, -0.4f);
}

TEST_F(ControllerTest, GravityTurnedOver) {
  Start(Line("Ceiling", {{-50, 3}, {50, 3}}), {0, 0.5f});
  int changes = 0;
  body->State().OnGravityChanged.Add([&] { ++changes; });
  // Setting the same value twice must tell of one change only.
  for (bool inversed : {true, true}) body->State().SetInversed(inversed);
  EXPECT_EQ(changes, 1);
  Walk(0, 0.02f, 1);
  // The origin remains at the lower end of the box: with the head against the line at 3 it is at
  // 1. That line now counts as ground, which is why Above must be false below.
  ExpectAt({0, 1});
  EXPECT_TRUE(body->IsGrounded());
  Walk(3, 0.02f, 1);
  ExpectAt({3, 1});
  EXPECT_FALSE(Touched().Above);
  // Off the ground in one fast step: it goes on falling, not back.
  Move({60, 0.5f});
  Move({0, 0.5f});
  EXPECT_GT(body->Position().y, 1.9f);
}

// --- carried along ----------------------------------------------------------------------------------------------

TEST_F(ControllerTest, FollowsTheGroundThatMoves) {
  const char *carries = R"("m_CharacterParenting":true)", *skips = R"("m_SkipCharacterParenting":true)";
  // Expected are the places after the platform has moved by itself. At 10 degrees x = 1 turns to
  // (0.985, 0.174), and the uphill corner of the box holds it a little higher. Moved by 2 the body
  // would be at 3, but the wall stops its side there, so it ends at 2.5.
  struct { const char* name; const char* line; bool jumps; Vector2 platform; float turn; Vector2 expected; } cases[] = {
      {"sideways", "", false, {0.3f, 0}, 0, {1.3f, 0}},       {"up", "", false, {0, 0.3f}, 0, {1, 0.3f}},
      {"down", "", false, {0, -0.3f}, 0, {1, -0.3f}},         {"turning", "", false, {}, 10, {0.985f, 0.25f}},
      {"into a wall", "", false, {2, 0}, 0, {2.5f, 0}},       {"left alone", skips, false, {0.3f, 0}, 0, {1, 0}},
      {"in the air", "", true, {0.3f, 0}, 0, {1, 0.5f}},      
      {"still carried in the air", carries, true, {0.3f, 0}, 0, {1.3f, 0.5f}}};
  for (auto& c : cases) {
    SCOPED_TRACE(c.name);
    Start(Line("Platform", {{-5, 0}, {5, 0}}, "", c.line) + "," + Line("Wall", {{3, 0.1f}, {3, 4}}), {1, 0});
    // The body first has to stand on the platform for it to be the one that carries it.
    Walk(0, 0.02f, 0.1f);
    if (c.jumps) Move({0, 0.5f}, 0.02f, true);
    SceneObject& platform = *World::FindByName("Platform");
    platform.Translate(c.platform);
    platform.SetRotation(Quaternion::AroundZ(c.turn));
    // In the air it moves without gravity, so the height of 0.5 from the jump remains and only the
    // carrying can change x.
    if (c.jumps) Move({0, 0});
    else Walk(0, 0.02f);
    ExpectAt(c.expected, c.turn ? 0.1f : 0.002f);
  }
}

TEST_F(ControllerTest, RidesWithoutJitter) {
  for (float fps : {30, 60, 120}) {
    Start(Line("Platform", {{-5, 0}, {5, 0}}) + "," + Line("Quay", {{5, 0}, {40, 0}}), {4, 0});
    SceneObject& platform = *World::FindByName("Platform");
    Walk(0, 1 / fps, 0.1f);
    for (float time = 0; time < 3; time += 1 / fps) {   // up and down, and to the left
      // The quay stays where it is while the platform beside it rises, sinks and moves away. The
      // body must neither catch on it nor lag behind: x is exactly 4 less the time.
      platform.SetPosition({-time, std::sin(time * 2)});
      Walk(0, 1 / fps);
      ASSERT_TRUE(body->IsGrounded()) << fps << " " << time;
      ASSERT_NEAR(body->Position().x, 4 - time, 0.002f);
      ASSERT_NEAR(body->Position().y, platform.Position().y, 0.002f);
    }
  }
}

// Just 0.05 above the line, near enough to be drawn down to ordinary ground, but the edge is
// marked as not groundable.
TEST_F(ControllerTest, DoesNotStandOnASlideThatIsNoGround) {
  Start(Line("Chute", {{-9, 0}, {9, 0}}, Slide + R"(,"IsNotGroundable":true)"), {0, 0.05f});
  Move({0, 0});
  EXPECT_FALSE(body->IsGrounded());
}

TEST_F(ControllerTest, ForgetsItsPlatformWhileItIsOff) {
  for (bool skips : {true, false}) {
    // This platform carries the body even in the air, so without forgetting it the 7 units would
    // be added as soon as the controller works again.
    Start(Line("Platform", {{-5, 0}, {5, 0}}, "", R"("m_CharacterParenting":true)"), {1, 0});
    Walk(0, 0.02f, 0.1f);
    Move({0, 0.5f}, 0.02f, true);
    if (skips) body->SkipSimulation = true;
    else body->SetEnabled(false);
    World::FindByName("Platform")->Translate({7, 0});
    // While skipping, a move still has to be made for the controller to let go of the platform;
    // switching it off does that without one.
    if (skips) Move({});
    body->SkipSimulation = false;
    body->SetEnabled(true);
    Move({0, 0.1f});
    ExpectAt({1, 0.6f});
  }
}

// --- the other ways of moving -----------------------------------------------------------------------------------

TEST_F(ControllerTest, LeavesACeilingWhenItStandsUp) {
  // The head is at 2.8, through the ceiling at 2.5. Flying does without the box, so nothing is
  // corrected until the ground controller returns with true as its second argument and pushes the
  // body down by 0.3.
  Start(Floor + "," + Line("Ceiling", {{-5, 2.5f}, {5, 2.5f}}), {0, 0.8f});
  body->ActivateController(CharacterController2D::ControllerType::Fly, false);
  EXPECT_FALSE(body->GetComponent<BoxCollider>()->Enabled());
  body->ActivateController(CharacterController2D::ControllerType::Ground, true);
  EXPECT_TRUE(body->GetComponent<BoxCollider>()->Enabled());
  ExpectAt({0, 0.5f});
  body->Object().SetPosition({0, -0.1f});   // sunk into the floor: that is no ceiling
  body->ActivateController(CharacterController2D::ControllerType::Fly, false);
  body->ActivateController(CharacterController2D::ControllerType::Ground, true);
  ExpectAt({0, -0.1f});
}

TEST_F(ControllerTest, Slides) {
  // On a slide at 45 degrees each unit along the line changes x and y by this much, so 0.5 gives
  // 0.354 in both.
  const float d = std::sqrt(0.5f);
  std::string slope = Line("Slide", {{-2, 2}, {0, 0}, {4, -4}}, Slide);
  std::string end = Line("Slide", {{-2, 2}, {0, 0}}, Slide);
  // The move is a distance along the line, positive being downhill however the line was drawn.
  // Onto the next line: 0.1414 leads from (-0.1, 0.1) to the end at the origin, and the remaining
  // 0.1 is spent on the next line, reaching x = 0.1.
  struct { const char* name; std::string world; Vector2 from; float move; Vector2 to; bool attached; } cases[] = {
      {"along the line", slope, {1, -1}, 0.5f, {1 + 0.5f * d, -1 - 0.5f * d}, true},
      {"over a joint", slope, {-0.1f, 0.1f}, 0.5f, {-0.1f + 0.5f * d, 0.1f - 0.5f * d}, true},
      {"back up", slope, {1, -1}, -0.5f, {1 - 0.5f * d, -1 + 0.5f * d}, true},
      {"drawn right to left", Line("Slide", {{4, -4}, {-2, 2}}, Slide), {1, -1}, 0.5f,
       {1 + 0.5f * d, -1 - 0.5f * d}, true},
      {"onto the next line", end + "," + Line("Next", {{-1, -0.1f}, {5, -0.1f}}, Slide), {-0.1f, 0.1f}, 0.2414f,
       {0.1f, -0.1f}, true},
      {"off the end", end, {-0.1f, 0.1f}, 0.5f, {0.625f, 0}, false}};   // then as a step downhill
  for (auto& c : cases) {
    SCOPED_TRACE(c.name);
    Start(c.world, c.from, "[0.31, 2]");   // rests on its middle
    // A small move down brings the body onto the line before the slide controller takes over and
    // attaches it.
    Move({0, -0.01f});
    ExpectAt(c.from, 0.01f);
    body->ActivateController(CharacterController2D::ControllerType::Slide, false);
    Move({c.move, 0});
    ExpectAt(c.to, 0.02f);
    EXPECT_EQ(body->State().AttachToSlide, c.attached);
    if (!c.attached) continue;
    EXPECT_TRUE(body->IsGrounded());
    // A jump has to free it from the slide, or the line would hold it.
    Move({0, 0.3f}, 0.02f, true);
    EXPECT_FALSE(body->State().AttachToSlide);
  }
}

TEST_F(ControllerTest, Swims) {
  std::string wall = Line("Wall", {{1, -5}, {1, 5}}), floor = Line("Floor", {{-5, -0.6f}, {5, -0.6f}});
  // The circle has a radius of 0.5, so a wall at 1 stops its centre at 0.5 and a floor at -0.6
  // stops it near -0.1, while the sideways part of the move goes on. A move as small as 0.00005 is
  // dropped.
  struct { const char* name; std::string world; Vector2 move, to; } cases[] = {
      {"against a wall", wall, {1, 0}, {0.5f, 0}},
      {"along a floor", floor, {0.3f, -0.3f}, {0.293f, -0.106f}},
      {"up through a one-way line", Line("Line", {{-5, 0.6f}, {5, 0.6f}}, OneWay), {0, 1}, {0, 1}},
      {"hardly at all", "", {0.00005f, 0}, {0, 0}}};
  for (auto& c : cases) {
    SCOPED_TRACE(c.name);
    Start(c.world);
    body->ActivateController(CharacterController2D::ControllerType::Swim, false);
    Move(c.move);
    ExpectAt(c.to);
    // Velocity comes from the way really made: against the wall it is 0.5 / 0.02 = 25, not the 50
    // asked for.
    EXPECT_NEAR(body->Velocity().x, c.to.x / 0.02f, 0.05f);
    EXPECT_FALSE(body->IsGrounded());
  }
  Start(Line("Floor", {{-5, -0.2f}, {5, -0.2f}}));
  // With true the overlap is resolved on activation: the floor at -0.2 lifts the centre by the
  // radius to 0.3.
  body->ActivateController(CharacterController2D::ControllerType::Swim, true);
  ExpectAt({0, 0.3f});
}

// A straight path of length 100 from the origin along x, so that progress can be read directly
// from the position.
class ChaseTest : public ControllerTest {
 protected:
  ChaseTest() {
    Start(R"({"name": "Path", "components": [{"type": "BezierCurve"}], "children": [
      {"name": "A", "components": [{"type": "BezierPoint"}]},
      {"name": "B", "position": [100, 0], "components": [{"type": "BezierPoint"}]}]})");
    path = World::Find<BezierCurve>();
    body->ActivateController(CharacterController2D::ControllerType::Chase, false);
    Utils::Time = 0;
  }
  // Advances the global clock together with the moves, since a boost is measured by time. The last
  // argument of Move(), otherwise a jump, is the boost here. It runs 50 frames a second, so 0.46 s
  // are 23 moves.
  void Chase(Vector2 steering, bool boost, float seconds) {
    for (int i = 0; i < std::lround(seconds * 50); ++i) {
      Utils::Time += 0.02f;
      Move(steering, 0.02f, boost);
    }
  }
  BezierCurve* path;
};

TEST_F(ChaseTest, BoostHoldsThenWearsOff) {
  ChaseCharacterController& chase = body->ChaseCharacterController();
  chase.SetPath(path, 0, 20, 10, 1.5f);
  // The speed is a part of the path per second: 0.1 of 100 units is 10, and a boost doubles it to
  // 20.
  EXPECT_NEAR(chase.SpeedOncurve(), 0.1f, 1e-4f);
  Chase({}, true, 0.02f);
  // The times add up. About half a second after the boost began it is still full, after 1.5 s half
  // of the extra speed is gone, and after 3.5 s nothing is left of it.
  struct { float seconds, speed; } cases[] = {{0.46f, 0.2f}, {1.04f, 0.15f}, {2, 0.1f}};
  for (auto& c : cases) {
    Chase({}, false, c.seconds);
    EXPECT_NEAR(chase.SpeedOncurve(), c.speed, 0.002f) << c.seconds;
  }
  Chase({}, false, 10);
  ExpectAt({100, 0});   // and stays at the end
}

TEST_F(ChaseTest, SteersWithinThePath) {
  // Beginning beside the path within its width of 1.5, the body keeps its distance instead of
  // being pulled to the middle at once.
  body->Object().SetPosition({0, 1});   // beside the very start of the path
  body->ChaseCharacterController().SetPath(path, 0, 20, 10, 1.5f);
  Chase({}, false, 0.02f);
  EXPECT_NEAR(body->Position().y, 1, 0.03f);
  // A second of steering up would lead further, but the width ends it at 1.5. Without steering it
  // returns by 0.04 a frame, which is 2 a second.
  Chase({0, 1}, false, 1);
  EXPECT_NEAR(body->Position().y, 1.5f, 1e-3f);
  Chase({}, false, 0.02f);
  EXPECT_NEAR(body->Position().y, 1.5f - 0.04f, 1e-3f);
  // With the offset switched off steering is ignored, and the body comes back to the middle of the
  // path.
  body->ChaseCharacterController().VerticalOffsetEnabled = false;
  Chase({0, 1}, false, 3);
  EXPECT_NEAR(body->Position().y, 0, 0.01f);
}

TEST_F(ChaseTest, GetsOntoThePathInTime) {
  body->Object().SetPosition({10, 5});
  // Starts 5 above a path that is only 1 wide to each side, with one second to get onto it.
  body->ChaseCharacterController().SetPath(path, 1, 20, 10, 1);
  float y = 5;
  for (int i = 0; i < 50; ++i) {
    Chase({}, false, 0.02f);
    // No frame may move it by 0.2 or more, which rules out a sudden jump. An even approach needs
    // far less: 4 units in 50 frames are 0.08 each.
    EXPECT_LT(std::abs(body->Position().y - y), 0.2f);
    y = body->Position().y;
  }
  Chase({}, false, 0.04f);
  EXPECT_LE(std::abs(body->Position().y), 1);
  // It moved on along the path from 10 during the approach, not only after it.
  EXPECT_GT(body->Position().x, 19);
}
