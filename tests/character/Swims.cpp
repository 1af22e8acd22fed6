// The girl in water before she can dive.

#include "character/GirlTest.h"

using namespace Talvo;

namespace {

// From x = -10 to 10, with its surface at height 0.
const std::string Water =
    R"(, {"name": "Water", "layer": "Volume", "position": [0, -4], "components": [
      {"type": "BoxCollider", "m_IsTrigger": true, "m_Size": [20, 8]}, {"type": "PrototypeWaterArea"}]})";
// The basin is 8 deep, and its banks stand 0.2 above the surface, so she has to jump to get out.
const std::string Pool =
    GirlTest::Line({{-50, 0.2f}, {-10, 0.2f}, {-10, -8}, {10, -8}, {10, 0.2f}, {50, 0.2f}}) + Water;

const std::string PushRight = "1 0 down 200 200\n2 0 move 260 200\n";

// The fall from a height of 3 has six seconds to settle, so that the tests begin with her afloat
// and at rest.
struct Swims : GirlTest {
  void FallIn(int fps = 60) {
    Start(Pool, {0, 3}, fps);
    Wait(6);
  }
};

}  // namespace

TEST_F(Swims, WaterLiftsHerAndCarriesHerAtOneHeight) {
  for (int fps : {30, 60, 120}) {
    SCOPED_TRACE(fps);
    FallIn(fps);
    EXPECT_TRUE(fsm->IsInContext(CharacterStates::AgilitySwim));
    EXPECT_EQ(State(), "Idle");
    EXPECT_NEAR(girl->Position().y, -0.5f, 0.06f);
    const float height = girl->Position().y;
    Play(PushRight, 2);
    EXPECT_EQ(State(), "Loop");
    EXPECT_NEAR(body->Velocity().x, 2, 0.01f);
    // The height is compared exactly: swimming along must not make her drift up or down at all.
    EXPECT_EQ(girl->Position().y, height);
    // The finger is still down from PushRight. Dragged from 60 right of where it began to 60 left
    // of it, it turns her round.
    Input::TouchMove(0, {140, 200});
    Wait(0.5f);
    EXPECT_TRUE(fsm->IsLookingLeft());
  }
}

TEST_F(Swims, AShoreThatLiftsHerLetsHerDownAgain) {
  for (int fps : {30, 60, 120}) {
    SCOPED_TRACE(fps);
    // Under water the shore rises to a shelf at -0.28, while she floats at about -0.5. So it lifts
    // her by some 0.2, and the wall at x = 9 keeps her from leaving.
    Start(Line({{-50, -8}, {2, -8}, {2, -0.6f}, {4, -0.28f}, {9, -0.28f}, {9, 0.4f}, {50, 0.4f}}) + Water, {0, 3}, fps);
    Wait(6);
    const float height = girl->Position().y;
    Play(PushRight, 2.5f);
    EXPECT_GT(girl->Position().y, height + 0.15f);
    Input::TouchMove(0, {140, 200});
    Wait(2);
    // Left of x = 2 the bottom is at -8 again, so the water alone decides her height there.
    EXPECT_LT(girl->Position().x, 2);
    EXPECT_NEAR(girl->Position().y, height, 0.13f);
  }
}

TEST_F(Swims, UpASlopingShoreSheWalks) {
  // The shore climbs by 1 in 10 and passes -0.2 at x = 6. From that height on she must be walking
  // in every frame, not just at the end.
  Start(Line({{-50, -8}, {2, -8}, {2, -0.6f}, {12, 0.4f}, {50, 0.4f}}) + Water, {0, 3});
  Wait(6);
  Play(PushRight, 7, [&] {
    EXPECT_TRUE(girl->Position().y < -0.2f || fsm->IsInContext(CharacterStates::AgilityGround)) << State();
  });
  EXPECT_GT(girl->Position().x, 12);
}

TEST_F(Swims, SheJumpsOutOntoTheBank) {
  for (int fps : {30, 60, 120}) {
    SCOPED_TRACE(fps);
    FallIn(fps);
    const std::string jump = "1 1 down 950 300\n5 1 up 950 300\n";
    EXPECT_EQ(Pass(jump, 3), "AgilitySwimInAir AgilitySwim") << "back into the water";
    Wait(2);
    // At a speed of 2 the five seconds take her the 10 units to the bank. The finger stays down,
    // so the second jump carries her to the right and onto land.
    Play(PushRight, 5);   // to the bank
    EXPECT_TRUE(fsm->IsInContext(CharacterStates::AgilitySwim));
    EXPECT_EQ(Pass(jump, 1.5f), "AgilitySwimInAir AgilityGround");
    EXPECT_GT(girl->Position().x, 10);
  }
}

// She floats at about -0.5, and the floors lie just above and just below that. A jump must lift
// her by more than 1.2 wherever between wading and swimming she happens to be.
TEST_F(Swims, WhereHerFeetReachTheGroundSheLeapsToo) {
  for (int fps : {30, 60, 120})
    for (float floor : {-0.4f, -0.57f, -0.62f}) {   // she wades there, or swims with her feet on it
      SCOPED_TRACE(testing::Message() << fps << " " << floor);
      Start(Line({{-50, floor}, {50, floor}}) + Water, {0, 3}, fps);
      Wait(4);
      const float from = girl->Position().y;
      float highest = from;
      // The finger is held until tick 20, and the highest point is kept from every frame because
      // she is on her way down again before the second is over.
      Play("1 1 down 950 300\n20 1 up 950 300\n", 1, [&] { highest = Max(highest, girl->Position().y); });
      EXPECT_GT(highest, from + 1.2f) << State();
    }
}

// The jump is asked for as soon as she counts as swimming, straight out of her fall, and must be
// ignored.
TEST_F(Swims, AJumpNeedsTimeAndTheSurface) {
  Start(Pool, {0, 3});
  WaitFor(CharacterStates::AgilitySwim);
  MainManager::InputManager()->OverrideInputAction(CustomInputManager::InputAction::Jump);
  Wait(0.1f);
  EXPECT_TRUE(fsm->IsInContext(CharacterStates::AgilitySwim));
}
