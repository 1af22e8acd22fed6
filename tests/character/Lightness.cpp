// The girl with the power of lightness: gliding, flapping and landing softly.

#include "character/GirlTest.h"
#include "platform/system/Clock.h"

using namespace Talvo;

namespace {

// Worlds here are strings of object descriptions, joined by a comma when a test needs more than
// one, as in Floor + "," + Butterflies().
const std::string Floor = GirlTest::Line({{-90, 0}, {90, 0}});
// Each line of touches is a time in sixtieths of a second, a finger, what it does and where. Hold
// puts finger 1 down at 20 / 60 = 0.33 s and has no "up", so the press lasts. PushRight draws
// finger 0 from 200 to 260, a push of 60 to the right.
const std::string Hold = "20 1 down 950 300\n", PushRight = "1 0 down 200 200\n2 0 move 260 200\n";

// Butterflies above x = 0 that throw her up.
std::string Butterflies(float rotation = 0) {
  return R"({"name": "Butterflies", "layer": "PlayerTrigger", "position": [0, 3], "rotation": )" +
         std::to_string(rotation) + R"(, "components": [
      {"type": "BoxCollider", "m_IsTrigger": true, "m_Size": [4, 5]}, {"type": "LightnessFlapComponent"}]})";
}

struct Lightness : GirlTest {
  // Hides GirlTest::Start, so each world started in these tests has the power unlocked, also when
  // one test starts several worlds in a loop.
  void Start(const std::string& world, Vector2 position, int fps = 60) {
    GirlTest::Start(world, position, fps);
    MainManager::PlayerProgression()->UnlockPower(CharacterPower::Lightness, false);
  }
};

}  // namespace

TEST_F(Lightness, SheGlidesWhileTheFingerIsDown) {
  for (int fps : {30, 60, 120}) {
    SCOPED_TRACE(fps);
    // The ledge ends at x = 1, so the push to the right soon carries her off it, 25 above the
    // floor.
    Start(Floor + "," + Line({{-5, 25}, {1, 25}}), {0, 25}, fps);
    float fastest = 0;
    Play(PushRight + "45 1 down 950 300\n", 2, [&] {   // off the edge
      if (fsm->IsInContext(CharacterStates::LightnessGlide)) fastest = Max(fastest, body->Velocity().y);
    });
    EXPECT_TRUE(fsm->IsInContext(CharacterStates::LightnessGlide));
    EXPECT_NEAR(body->Velocity().x, 3.2f, 0.01f);
    EXPECT_GT(fastest, 3.2f) << "it begins with a jump";
    EXPECT_GT(girl->Position().y, 20);
    // Finger 0 went down at 200, so 140 is a push of 60 to the left. Finger 1 is still down, so
    // she turns within the glide.
    Input::TouchMove(0, {140, 200});
    Wait(0.8f);
    EXPECT_TRUE(fsm->IsLookingLeft());
    Input::TouchUp(1, {950, 300});
    Wait(0.7f);
    EXPECT_TRUE(fsm->IsInContext(CharacterStates::AgilityInAir));
    Input::TouchDown(1, {950, 300});
    Wait(0.2f);
    EXPECT_EQ(State(), "Tr_Loop_NoJump") << "there is one jump in each stay in the air";
    Wait(6);
    EXPECT_TRUE(fsm->IsInContext(CharacterStates::AgilityGround));
  }
}

TEST_F(Lightness, NoFrameRateBrakesHer) {
  for (bool glides : {false, true})
    for (int fps = 20; fps <= 120; fps += 5) {
      Start(Line({{-5, 25}, {1, 25}}), {0, 25}, fps);
      Play(PushRight + (glides ? "45 1 down 950 300\n" : ""), 1.2f);
      // The first 1.2 s are left out because she is still gathering speed and leaving the ledge.
      // An ASSERT in a lambda leaves only the lambda, so the other rates are still tried.
      Play("", 0.5f, [&] { ASSERT_NEAR(body->Velocity().x, 3.2f, 0.01f) << fps << " " << glides; });
    }
}

TEST_F(Lightness, ButterfliesThrowHerWhereTheStickPoints) {
  struct {
    float rotation;
    std::string touches;
    int side;
  } cases[] = {{0, "", 0}, {-45, "", 1}, {0, PushRight, 1}};
  // A turn of -45 is clockwise, so without a push she is thrown to the right. With a push, upright
  // butterflies must do the same.
  for (const auto& c : cases)
    for (int fps : {30, 60, 120}) {
      SCOPED_TRACE(std::to_string(c.rotation) + c.touches + std::to_string(fps));
      Start(Floor + "," + Butterflies(c.rotation), {0, 7}, fps);
      float highest = 0;
      // Pass gives the names of the contexts she enters, separated by spaces. The finger of Hold
      // comes down at 0.33 s, inside these 0.6 s, and must not take her out of the flap.
      std::string contexts = Pass(c.touches + Hold, 0.6f);
      Play("", 2.5f, [&] { highest = Max(highest, girl->Position().y); });
      EXPECT_EQ(contexts, "LightnessFlap");
      // She began at 7, so 7.5 can only be reached by being thrown.
      EXPECT_GT(highest, 7.5f);
      // Up to 1 unit from the middle counts as no side: x = 0.6 gives 0, x = 2.5 gives 1 and x =
      // -2.5 gives -1.
      EXPECT_EQ(RoundToInt(Utils::SignZeroed(std::fabs(girl->Position().x) > 1 ? girl->Position().x : 0)), c.side);
      Wait(6);
      EXPECT_TRUE(fsm->IsInContext(CharacterStates::AgilityGround)) << "by way of a glide";
    }
}

TEST_F(Lightness, SheFliesHeadFirstAndRollsOverToTurnBack) {
  for (int fps : {30, 120}) {
    Start(Floor + "," + Butterflies(), {0, 7}, fps);
    bool rolled = false;
    // Finger 0 comes down at 1 s and is drawn 60 to the left, while finger 1 is still held from
    // Hold.
    Play(Hold + "60 0 down 200 200\n62 0 move 140 200\n", 1.5f, [&] {
      // The angle means something only in the flap itself, so other contexts and the "Prepare"
      // state are passed over. The frames of "FlipTurn" are checked too.
      if (!fsm->IsInLightnessFlap() || State() == "Prepare") return;
      rolled |= State() == "FlipTurn";
      EXPECT_LT(Angle(Vector2(fsm->Forward()), body->Velocity()), 30) << State();
    });
    EXPECT_TRUE(rolled);
  }
}

TEST_F(Lightness, AJumpOrAFlapThatBeginsAsTimeStopsIsNotLost) {
  for (const Vector2 position : {Vector2(20, 0), Vector2(0, 7)}) {   // on the ground, above the butterflies
    // Plays the same 59 frames at 30 a second and returns her rise from the lowest to the highest
    // point. The frames in which time stands still are neither counted nor measured, so runs with
    // and without a pause can be compared.
    const auto risesWith = [&](int pause) {   // the frame in which time stops; 0: it does not
      Start(Floor + "," + Butterflies(), position, 30);
      float lowest = girl->Position().y, highest = 0;
      for (int frame = 1; frame < 60; ++frame) {
        if (frame == 10) Input::TouchDown(1, {950, 300});
        if (frame == pause) {
          // The hold lives for this block only: it ends after the five still frames, before the
          // next Frame().
          Clock::Hold time;
          time.Take();
          for (int still = 0; still < 5; ++still) Frame();
        }
        Frame();
        lowest = Min(lowest, girl->Position().y);
        highest = Max(highest, girl->Position().y);
      }
      return highest - lowest;
    };
    const float usual = risesWith(0);
    // Without this the comparison below would also pass if she never left the ground.
    EXPECT_GT(usual, 1);
    // The finger comes down in frame 10, so the pauses begin one frame before it and cover the
    // start of the jump or flap.
    for (int pause = 9; pause < 30; ++pause) EXPECT_NEAR(risesWith(pause), usual, 0.1f) << "at " << position.x << ", frame " << pause;
  }
}

TEST_F(Lightness, ALongFallEndsSoftly) {
  Start(Floor, {0, 30});
  EXPECT_EQ(Pass("", 5), "LightnessLanding AgilityGround");
  EXPECT_NEAR(girl->Position().y, 0, 0.01f);
}
