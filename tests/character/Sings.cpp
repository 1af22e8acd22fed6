// The girl sings, and her song reveals what it covers.

#include "character/GirlTest.h"
#include "character/sing/SingManager.h"
#include "world/sing/BaseSingColorComponent.h"

using namespace Talvo;

namespace {

// The smallest thing that can be sung to: it fills in the two methods with nothing, as the tests
// only ask the base class whether it has been discovered.
class SungTo : public BaseSingColorComponent {
  COMPONENT(SungTo, BaseSingColorComponent);
  void OnDiscovered() override {}
  void AfterDeserialize() override {}
};
FIELDS(SungTo);

// Two things in one cluster: one 5 units away, one too far.
const std::string Stage = GirlTest::Line({{-50, 0}, {8, 0}}) + "," + GirlTest::Line({{-50, -9}, {50, -9}}) + R"(,
  {"name": "Cluster", "layer": "PlayerTrigger", "components": [
    {"type": "BoxCollider", "m_IsTrigger": true, "m_Size": [30, 30]},
    {"type": "SingColorComponentCluster", "SingableObjects": ["#near", "#far"]}]},
  {"name": "Near", "id": "near", "components": [
    {"type": "SungTo", "ShapeCenter": [5, 1], "ShapeRadius": 1, "PointsToCover": [[5, 1], [5.5, 1]]}]},
  {"name": "Far", "id": "far", "components": [
    {"type": "SungTo", "ShapeCenter": [14, 1], "ShapeRadius": 1, "PointsToCover": [[14, 1]]}]})";

// LetGo begins with a space because each test puts the time in front: "300" and LetGo make "300 1
// up 950 420".
const std::string SwipeUp = "1 1 down 950 300\n3 1 move 950 420\n", LetGo = " 1 up 950 420\n";

struct Sings : GirlTest {
  // Singing has to be unlocked after each start, before the swipe comes.
  void Start(int fps = 60) {
    GirlTest::Start(Stage, {}, fps);
    MainManager::PlayerProgression()->UnlockPower(CharacterPower::Sing, false);
  }
  static bool Revealed(const char* name) {
    return World::FindByName(name)->GetComponent<SungTo>()->IsDiscovered();
  }
};

}  // namespace

// The finger stays down from tick 1 to 300, almost five seconds. That is enough for the thing 5
// units away, but not for the one at 14.
TEST_F(Sings, AHeldSongRevealsWhatIsNear) {
  for (int fps : {30, 60, 120}) {
    SCOPED_TRACE(fps);
    Start(fps);
    EXPECT_EQ(Pass(SwipeUp + "300" + LetGo, 6), "SingGround AgilityGround");
    EXPECT_TRUE(Revealed("Near"));
    EXPECT_FALSE(Revealed("Far"));
  }
}

TEST_F(Sings, OutOfARunSheStopsOnASlope) {
  for (int fps : {30, 60, 120}) {
    SCOPED_TRACE(fps);
    // This needs a slope in place of the stage, so it calls the Start of GirlTest and unlocks the
    // song itself.
    GirlTest::Start(Line({{-50, 25}, {50, -25}}), {0, 0}, fps);
    MainManager::PlayerProgression()->UnlockPower(CharacterPower::Sing, false);
    Play("0 0 down 200 200\n2 0 move 260 200\n", 1);
    const float start = girl->Position().x;
    // Times count from the start of each call, so this swipe comes as the second after the run
    // begins. Finger 0 is still down and pushes her on, and yet she has to come to a stop.
    Pass("1 1 down 950 300\n3 1 move 950 420\n", 2);
    ASSERT_TRUE(fsm->IsInSing());
    EXPECT_NEAR(girl->Position().x, start + 1.2f, 0.25f);
    EXPECT_NEAR(body->Velocity().x, 0, 0.01f);
  }
}

TEST_F(Sings, AShortCallReachesLessAndEndsByItself) {
  Start();
  // The finger is lifted 5 ticks after the swipe. The song still begins and ends in the usual way,
  // but it does not grow far enough for the near thing.
  EXPECT_EQ(Pass(SwipeUp + "8" + LetGo, 3), "SingGround AgilityGround");
  EXPECT_FALSE(Revealed("Near"));
}

TEST_F(Sings, ASecondSongSoonAfterTheFirstHasItsCircle) {
  for (int fps : {30, 120}) {
    Start(fps);
    // The second swipe begins 4 ticks after the first finger is lifted. It is not let go, so she
    // must still be singing at the end.
    Play(SwipeUp + "30" + LetGo + "34 1 down 950 300\n36 1 move 950 420\n", 2.5f);
    ASSERT_TRUE(fsm->IsInSing());
    EXPECT_TRUE(World::FindByName("Circle")) << fps;   // finds what is active
  }
}

TEST_F(Sings, WhoLosesTheGroundHoversAndFalls) {
  Start();
  Play(SwipeUp, 1);
  // The line under her goes; the one 9 units lower stays to catch her.
  World::Destroy(*World::FindByName("Line"));
  // For a moment the song holds her in the air at the same height, and her context does not
  // change.
  EXPECT_EQ(Pass("", 0.4f), "");
  EXPECT_NEAR(girl->Position().y, 0, 0.05f);
  EXPECT_EQ(Pass("", 1.5f), "AgilityInAir SingGround") << "the finger is still down";
}
