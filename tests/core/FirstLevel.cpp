// The first levels: their scenes come and go around the girl, and what they have works.

#include "core/GameTest.h"
#include "platform/drawing/Renderer.h"
#include "presentation/camera/CameraController.h"

using namespace Talvo;
using SceneID = WorldManager::SceneID;
using SceneState = WorldManager::SceneState;

namespace {

struct FirstLevel : GameTest {
  void SetUp() override { Begin(); }
};

// A line holds the frame, the finger, what it does and where. Finger 0 goes down and is dragged 60
// to the side, which makes her walk; it is not lifted, so a longer script adds its own up.
const std::string Right = "0 0 down 200 200\n2 0 move 260 200\n", Left = "0 0 down 200 200\n2 0 move 140 200\n";

}  // namespace

TEST_F(FirstLevel, ScenesAreLoadedAheadOfTheGirlAndGoBehindHer) {
  WorldManager* world = MainManager::WorldManager();
  ASSERT_NEAR(girl->Position().x, 0, 0.5f);   // at the spawn point of the first chapter
  EXPECT_NEAR(MainManager::MainCamera()->Position().x, girl->Position().x, 3);
  EXPECT_EQ(world->GetSceneState(SceneID::Desert), SceneState::Invalid);

  // Faster than she can run.
  constexpr float Step = 0.25f, End = 190, Above = 12;
  // A step of 0.25 in a frame of 0.02 seconds makes 12.5 a second. A failed ASSERT leaves only
  // this lambda, and the test goes on behind the call.
  auto walk = [&](float from, float to) {
    for (float x = from; std::abs(x - to) > Step; x += to > from ? Step : -Step) {
      girl->Teleport({x, Above});
      World::Frame(0.02f);
      ASSERT_TRUE(IsGroundBelow({x, Above - 2}, 40)) << "no ground at " << x;
    }
  };
  walk(0, End);
  EXPECT_EQ(world->GetSceneState(SceneID::Lighthouse), SceneState::Invalid);
  EXPECT_EQ(world->GetSceneState(SceneID::Desert), SceneState::Activated);
  walk(End, 0);
  EXPECT_EQ(world->GetSceneState(SceneID::Lighthouse), SceneState::Activated);
  EXPECT_EQ(world->GetSceneState(SceneID::Desert), SceneState::Invalid);
}

TEST_F(FirstLevel, SheWalksOntoTheBridgeFromBothSides) {
  // The finger is lifted at frame 190, after 3.8 of the 4 seconds at 50 frames a second, so from
  // 50.5 and from 75 she stops near the same 63.
  for (auto [from, touches] : {std::pair(50.5f, Right), std::pair(75.0f, Left)}) {
    Put({from, 3});
    Play(touches + "190 0 up 200 200\n", 4);
    EXPECT_NEAR(girl->Position().x, 63, 3) << from;
    EXPECT_GT(girl->Position().y, 1.6f) << from;
  }
}

TEST_F(FirstLevel, LetsHerDropFromTheBridgeAndClimbOutOfThePond) {
  Put({65, 2.2f});
  // Finger 0 is pulled to 140 and held while finger 1 taps the jump from frame 20 to 24; together
  // they drop her through the bridge. The stick is let go at frame 60 of 100.
  Play("0 0 down 200 200\n2 0 move 200 140\n20 1 down 950 300\n24 1 up 950 300\n60 0 up 200 140\n", 2);
  EXPECT_LT(girl->Position().y, -1);
  Play(Right + "225 0 up 260 200\n", 5);
  EXPECT_GT(girl->Position().x, 74);
  EXPECT_GT(girl->Position().y, 2);
}

// The ground lies in the volumes of the lights too.
TEST_F(FirstLevel, LightFallsOnHerOnlyWhereSheIs) {
  // How strongly a light tints her: the alpha in the property block of her sprite, where 0 is no
  // light.
  auto light = [this] {
    MaterialPropertyBlock block;
    girl->Sprite()->GetBlock(block);
    return block.GetColor(PropertyId("_ColorBlend")).a;
  };
  EXPECT_EQ(light(), 0);
  Put({3.6f, 0.5f});
  EXPECT_GT(light(), 0.3f);
  Put({0, 0.5f});
  EXPECT_EQ(light(), 0);
}

struct DesertLevel : GameTest {
  void SetUp() override { Begin("Desert"); }
};

TEST_F(DesertLevel, CarriesHerAcrossTheCanyon) {
  Put(In("Desert", {35, 3.2f}));
  // No touch moves her, so a change of x is the stone's doing. These starting values serve as long
  // as her world x lies between 0 and 1000.
  float least = 1000, most = 0;
  for (int i = 0; i < 11; ++i) {   // there and back
    Play("", 1);
    least = Min(least, girl->Position().x);
    most = Max(most, girl->Position().x);
    EXPECT_GT(girl->Position().y, In("Desert", {0, 1.2f}).y) << "on the stone, not in the pit";
  }
  EXPECT_LT(least, In("Desert", {35.5f, 0}).x);
  EXPECT_GT(most, In("Desert", {38.5f, 0}).x);
}

TEST_F(DesertLevel, TurnsHerOverUnderTheHangingRockAndBack) {
  const std::string jump = "0 1 down 950 300\n12 1 up 950 300\n";
  Put(In("Desert", {91, 3}));
  for (bool inversed : {true, false}) {
    Play(jump, 2);
    EXPECT_EQ(girl->Controller()->State().Inversed(), inversed);
    EXPECT_TRUE(girl->Controller()->IsGrounded());
  }
  // Off its edge she falls back to the ground.
  Play(jump, 2);
  Play(Right, 3);
  EXPECT_FALSE(girl->Controller()->State().Inversed());
  EXPECT_TRUE(girl->Controller()->IsGrounded());
}

TEST_F(DesertLevel, AJumpNearAnEndOfTheHangingRockEndsOnTheGroundOrUnderIt) {
  for (int rate : {30, 60, 120})
    for (float side : {-1.0f, 1.0f})
      for (float away = 1; away < 3.2f; away += 0.2f) {   // from the rock's middle, as she jumps
        fps = rate;
        // The round before may have left her upside down under the rock, and Put wants her to land
        // on the ground.
        girl->Controller()->State().SetInversed(false);
        // She starts one unit nearer the middle than where she will jump, for a run-up: side 1 and
        // away 2 start at 92 and jump at 93.
        Put(In("Desert", {91 + side * (away - 1), 3}));
        Input::TouchDown(0, {200, 200});
        Input::TouchMove(0, {200 + side * 60, 200});
        while ((girl->Position().x - In("Desert", {91, 0}).x) * side < away) Frames(1);
        Input::TouchDown(1, {950, 300});
        // Times are parts of the frame rate, so the press lasts about a quarter of a second at
        // each: 7, 15 or 30 frames.
        Frames(rate / 4);
        Input::TouchUp(1, {950, 300});
        Frames(rate);
        Input::TouchUp(0, {200 + side * 60, 200});
        Frames(rate * 3 / 2);
        EXPECT_TRUE(girl->Controller()->IsGrounded()) << rate << " " << side * away;
      }
}
