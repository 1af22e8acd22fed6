// The girl on slides and in the air between them.

#include "character/GirlTest.h"
#include "character/contexts/agility/AgilitySlideInAirCharacterContext.h"
#include "input/Pad.h"
#include "platform/drawing/Renderer.h"

using namespace Talvo;

namespace {

// The tests share a hill whose slide falls at 45 degrees. With a top of 1 it runs from (1, 0) to
// (20, -19), which is why the runs end at a height of -19.
struct Slides : GirlTest {
  // A hill that she slides down after a start at `top`, and the ground at its foot.
  static std::string Hill(const std::string& slide, float top = 0) {
    return Line({{top - 20, 0}, {top, 0}}) + "," + Line({{top, 0}, {20, top - 20}}, R"("Slide": ")" + slide + "\"") +
           "," + Line({{20, top - 20}, {90, top - 20}});
  }
};

const std::string PushRight = "6 0 down 200 200\n6 0 move 260 200\n";
// The finger is down for 4 ticks, which makes a tap and not a swipe.
std::string Jump(int frame) {
  return std::to_string(frame) + " 1 down 950 300\n" + std::to_string(frame + 4) + " 1 up 950 300\n";
}

}  // namespace

// Each case names the contexts in the order she enters them, and all three frame rates have to
// give the same ones.
TEST_F(Slides, TakeHerDownTheSameWayAtAnyFrameRate) {
  const struct {
    const char* what;
    std::string world, touches, contexts;
    Vector2 end;
  } cases[] = {
      {"runs onto a slide", Hill("Gameplay", 1), PushRight, "AgilitySlide AgilityGround", {24.6f, -19}},
      {"a jump too early does nothing", Hill("Cinematic", 1), PushRight + Jump(60),
       "AgilitySlide AgilityGround", {25, -19}},
      {"jumps off", Hill("Gameplay", 1), PushRight + Jump(120),
       "AgilitySlide AgilityInAir AgilitySlide AgilityGround", {21.8f, -19}},
      {"jumps and keeps the slide", Hill("Cinematic", 1), PushRight + Jump(120),
       "AgilitySlide AgilitySlideInAir AgilitySlide AgilityGround", {25, -19}},
  };
  for (const auto& c : cases)
    for (int fps : {30, 60, 120}) {
      SCOPED_TRACE(c.what + (" " + std::to_string(fps)));
      Start(c.world, {}, fps);
      EXPECT_EQ(Pass(c.touches, 5), c.contexts);
      // Where she is along the ground may differ a little between frame rates, but her height is
      // given by the ground and is held more strictly.
      EXPECT_NEAR(girl->Position().x, c.end.x, 0.42f);
      EXPECT_NEAR(girl->Position().y, c.end.y, 0.05f);
    }
}

// Each round plays the same run twice. The first, without a jump, finds the moment when she leaves
// the slide; the second taps 6, 4 or 2 ticks before it.
TEST_F(Slides, LetHerJumpWithTheLastTapBeforeAGap) {
  for (int fps : {30, 60, 120})
    for (int late = -6; late < 0; late += 2) {   // sixtieths of a second, as the finger comes down
      const std::string world = Line({{-20, 1}, {0, 1}}) + "," +
                                Line({{0, 1}, {12, -11}}, R"("Slide": "Cinematic")") + "," +
                                Line({{12, -30}, {90, -30}});
      Start(world, {0, 1}, fps);
      int left = 0;
      Play(PushRight, 5, [&, frame = 0]() mutable {
        ++frame;
        // Only the first frame in the air counts. Touches are timed in sixtieths, so the frame is
        // converted: frame 90 at 30 frames a second is tick 180.
        if (!left && fsm->IsInContext(CharacterStates::AgilitySlideInAir)) left = frame * 60 / fps;
      });
      // Had she never left the slide, the taps would come at negative times and prove nothing.
      ASSERT_GT(left, 0);
      Start(world, {0, 1}, fps);
      // It starts far below the ground at -30, so the test also fails if she never gets past the
      // gap.
      float highest = -100;
      Play(PushRight + std::to_string(left + late) + " 1 down 950 300\n", 5, [&] {
        // The slide ends at (12, -11). Beyond it she can be above -10.8 only if the jump has
        // lifted her.
        if (girl->Position().x > 12) highest = Max(highest, girl->Position().y);
      });
      EXPECT_GT(highest, -10.8f) << fps << " " << late;
    }
}

// All the lines pass through the origin, and the cases change how they are drawn, their own
// direction and gravity.
TEST_F(Slides, GoDownhillUnlessTheLineSaysOtherwise) {
  const struct {
    const char* what;
    std::vector<Vector2> line;
    std::string direction;
    bool inversed, right;
  } cases[] = {
      {"falls to the right", {{-9, 9}, {9, -9}}, "None", false, true},
      {"drawn from right to left", {{9, -9}, {-9, 9}}, "None", false, true},
      {"falls to the left", {{-9, -9}, {9, 9}}, "None", false, false},
      {"a way of its own", {{-9, 9}, {9, -9}}, "Left", false, false},
      {"upside down", {{-9, -9}, {9, 9}}, "None", true, true},
  };
  for (const auto& c : cases) {
    SCOPED_TRACE(c.what);
    std::string line = Line(c.line, R"("Slide": "Gameplay")");
    // The direction goes into the same component, just before its points. If the points were not
    // found, insert would throw.
    line.insert(line.find("\"m_Points"), "\"m_SlideDirection\": \"" + c.direction + "\", ");
    // Upside down she falls upwards, so she starts below the line.
    Start(line, {0, c.inversed ? -1.5f : 0.5f});
    body->State().SetInversed(c.inversed);
    WaitFor(CharacterStates::AgilitySlide);
    Wait(0.2f);
    // The sign turns a slide to the left into a positive speed, so one check serves both ways.
    EXPECT_GT(body->Velocity().x * (c.right ? 1 : -1), 3);
    EXPECT_NE(fsm->IsLookingLeft(), c.right);
  }
}

// The parameters are static and set as a scene would set them: 8 to the left, the same as the
// speed she is given below.
TEST_F(Slides, ASceneMayGiveHerTheAirBack) {
  Start(Hill("Cinematic", 1) + "," + Line({{-20, -90}, {90, -90}}));
  AgilitySlideInAirCharacterContext::Parameters.Speed = 8;
  AgilitySlideInAirCharacterContext::Parameters.SlideRight = false;
  // The hill begins at x = -19, so here nothing is under her but the line at -90, which she cannot
  // reach during the wait.
  girl->Teleport({-30, 0});
  fsm->GoToContext(CharacterStates::AgilitySlideInAir, false);
  body->SetVelocity({-8, 0});
  Wait(0.5f);
  EXPECT_NEAR(body->Velocity().x, -8, 0.01f) << "nothing brakes her";
  // One frame is enough for her to obey this and leave the context.
  fsm->CharacterContextHelper().ForceExitSlideInAIr = true;
  Frame();
  EXPECT_TRUE(fsm->IsInContext(CharacterStates::AgilityInAir));
  EXPECT_EQ(State(), "Fall_Loop") << "and the fall goes on";
}

TEST_F(Slides, ATeleportTakesHerOffThem) {
  Start(Hill("Gameplay", 1));
  Input::TouchDown(0, {200, 200});
  Input::TouchMove(0, {260, 200});
  WaitFor(CharacterStates::AgilitySlide);
  Wait(0.5f);
  // The finger still pushes her to the right. If the slide kept its hold she would be pulled back
  // down, and not stay within 1 of the new height.
  const Vector3 above = girl->Position() + Vector3(0, 8);
  girl->Teleport(above);
  Wait(0.1f);
  EXPECT_NEAR(girl->Position().y, above.y, 1);
}

// The pad must vibrate without end while she slides, and not in any other context.
TEST_F(Slides, TheyVibrateUntilTheyEnd) {
  for (const std::string& from : {PushRight, std::string()}) {   // on foot, or out of the air
    // With touches she runs from the origin. Without them she drops from (3, 2) onto the slide,
    // which is at -2 there.
    Start(Hill("Gameplay", 1), {from.empty() ? 3.0f : 0.0f, from.empty() ? 2.0f : 0.0f});
    auto pad = std::make_shared<Pad>();
    // Each run has its own pad, which is disconnected at the end so that the next run does not
    // find two.
    InputPlayer::Get().Connect(pad);
    int slides = 0, vibrates = 0;
    Play(from, 5, [&] {
      // Both counts grow in the same frame, so they can be compared: the vibration may miss up to
      // 12 frames of the slide.
      if (fsm->IsInContext(CharacterStates::AgilitySlide)) ++slides, vibrates += pad->IsEndless();
      else EXPECT_FALSE(pad->IsEndless()) << NameOf(fsm->GetCurrentState());
    });
    EXPECT_GT(slides, 60);
    EXPECT_NEAR(vibrates, slides, 12);
    InputPlayer::Get().Disconnect(*pad);
  }
}

TEST_F(Slides, SheLeansWithThem) {
  Start(Hill("Gameplay", 1));
  Play(PushRight, 2);
  ASSERT_EQ(State(), "Loop");
  // DeltaAngle compares around the full circle, so 315 degrees is as good as -45.
  EXPECT_NEAR(DeltaAngle(girl->Sprite()->Object().Rotation().AngleZ(), -45), 0, 1);
}

// She starts 0.6 beyond the foot of the slide at x = 13, becomes heavy, and is then pushed back
// towards it. She must neither enter the slide nor be carried away by it.
TEST_F(Slides, WhoIsHeavyStaysAtTheirFoot) {
  for (int fps : {30, 60, 120}) {
    Start(Line({{-20, 5}, {0, 5}}) + "," + Line({{0, 5}, {9, 0.6f}, {13, 0}}, R"("Slide": "Cinematic")") + "," +
              Line({{13, 0}, {90, 0}}),
          {13.6f, 0.02f}, fps);
    MainManager::PlayerProgression()->UnlockPower(CharacterPower::Heavy, false);
    EXPECT_EQ(Pass("6 1 down 950 300\n8 1 move 950 150\n60 0 down 200 200\n62 0 move 140 200\n", 8), "HeavyGround")
        << fps;
    EXPECT_NEAR(girl->Position().x, 13.3f, 0.4f);
  }
}
