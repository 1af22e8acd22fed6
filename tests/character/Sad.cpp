// The girl before she has any power.

#include "character/GirlTest.h"

using namespace Talvo;

namespace {

// Her Start hides the one of GirlTest: she stands at the origin, has Agility taken away, and one
// frame runs before the touches begin.
struct Sad : GirlTest {
  void Start(const std::string& world, int fps = 60) {
    GirlTest::Start(world, {}, fps);
    MainManager::PlayerProgression()->LockPower(CharacterPower::Agility);
    Frame();
  }
};

const std::string Floor = GirlTest::Line({{-50, 0}, {50, 0}});
// A wall 9 high ends the floor at x = 0.6, so she must stop 0.2 short of it, at 0.4.
const std::string Walled = GirlTest::Line({{-50, 0}, {0.6f, 0}, {0.6f, 9}});
// Each line holds a time in sixtieths of a second, the finger, what it does and where. No "up"
// follows, so finger 0 keeps pushing.
const std::string PushRight = "6 0 down 200 200\n6 0 move 260 200\n";

}  // namespace

TEST_F(Sad, HardlyWalksAtAnyFrameRate) {
  const struct {
    const char* what;
    std::string world, touches;
    float seconds;
    std::string state;
    float end;
  } cases[] = {
      {"lies at first", Floor, PushRight, 4.3f, "Fell_Idle", 0},
      {"gets up and walks", Floor, PushRight, 10, "Walk", 1.06f},
      {"turns", Floor, PushRight + "480 0 move 140 200\n", 14, "Walk", -0.73f},
      {"stops", Floor, PushRight + "480 0 up 260 200\n", 10, "Idle", 0.66f},
      {"stops at a wall", Walled, PushRight, 12, "Idle", 0.4f},
      {"falls as she tries to jump", Floor, PushRight + "480 1 down 950 300\n484 1 up 950 300\n", 10,
       "Fell_Idle", 0.67f},
  };
  for (const auto& c : cases)
    for (int fps : {30, 60, 120}) {
      // The parentheses join a std::string first; two plain char pointers could not be added.
      SCOPED_TRACE(c.what + (" " + std::to_string(fps)));
      Start(c.world, fps);
      // Pass returns the contexts she enters, so an empty string means that even the fall leaves
      // her context as it was.
      EXPECT_EQ(Pass(c.touches, c.seconds), "");
      EXPECT_EQ(State(), c.state);
      EXPECT_NEAR(girl->Position().x, c.end, 0.05f);
    }
}

TEST_F(Sad, RisesFromAFallOnceSheHasThePower) {
  Start(Floor);
  Play(PushRight, 6);
  // The power alone changes nothing; it takes the jump below to bring her into AgilityGround.
  MainManager::PlayerProgression()->UnlockPower(CharacterPower::Agility, false);
  EXPECT_EQ(Pass("", 6), "") << "not while she walks";
  MainManager::InputManager()->OverrideInputAction(CustomInputManager::InputAction::Jump);
  EXPECT_EQ(Pass("", 6), "AgilityGround");
}
