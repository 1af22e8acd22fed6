// The girl sent along a path, in the air and under water.

#include "character/GirlTest.h"
#include "character/contexts/dive/DiveSwimChaseCharacterContext.h"
#include "character/contexts/lightness/LightnessChaseCharacterContext.h"

using namespace Talvo;

namespace {

// A curve with two points, from (0, y) to (30, y), to which volumes refer as "#" and its id. The
// extra fields begin with their own comma.
std::string Path(const std::string& id, float y, const std::string& fields = "") {
  return R"({"id": ")" + id + R"(", "position": [0, )" + std::to_string(y) +
         R"(], "components": [{"type": "BezierCurve")" + fields + R"(}], "children": [
      {"components": [{"type": "BezierPoint"}]}, {"position": [30, 0], "components": [{"type": "BezierPoint"}]}]})";
}
// A trigger 1 wide and 20 high around y = 0: it reaches from -10 to 10, so she meets it on the
// ground as well as on a path.
std::string Volume(float x, const std::string& component) {
  return R"({"layer": "Volume", "position": [)" + std::to_string(x) +
         R"(, 0], "components": [{"type": "BoxCollider", "m_IsTrigger": true, "m_Size": [1, 20]}, )" + component + "]}";
}
const std::string Floor = GirlTest::Line({{-50, 0}, {50, 0}});
const std::string PushRight = "1 0 down 200 200\n2 0 move 260 200\n";

// Each chase runs at three frame rates, as its course must not depend on the length of a frame.
struct Chases : GirlTest, testing::WithParamInterface<int> {};
INSTANTIATE_TEST_SUITE_P(FramesPerSecond, Chases, testing::Values(30, 60, 120));

}  // namespace

TEST_P(Chases, SheFliesToTheEndAndGlidesOn) {
  for (bool closed : {false, true}) {
    SCOPED_TRACE(closed);
    Start(Floor + "," + Path("path", 5, closed ? R"(, "_close": true)" : "") + "," +
              Volume(2, R"({"type": "LightnessChaseMainCharacter", "m_Path": "#path"})"), {}, GetParam());
    std::string passed = Pass(PushRight, 1.9f);
    EXPECT_EQ(passed, "LightnessChase");
    EXPECT_NEAR(girl->Position().y, 5, 0.1f);
    fsm->TryGoToLightnessLoopRoll();
    EXPECT_EQ(State(), "LoopRoll");
    // A closed curve also leads back to its start, so it is given more time before she must have
    // left the chase.
    Wait(closed ? 4.5f : 2);
    EXPECT_FALSE(fsm->IsInContext(CharacterStates::LightnessChase));
  }
}

TEST_P(Chases, AChaseThatWasCutShortEndsNoOther) {
  Start(Floor + "," + Path("path", 5) + "," + Volume(2, R"({"type": "LightnessChaseMainCharacter", "m_Path": "#path"})"),
        {}, GetParam());
  Pass(PushRight, 1.5f);
  // Leaves the first chase by force in the middle of its path. What remained of it must not end
  // the next one, which uses the same curve.
  fsm->GoToContext(CharacterStates::AgilityInAir, true);
  Frame();
  BezierCurve* path = World::Find<BezierCurve>();
  fsm->GoWith<DiveSwimChaseCharacterContext>({.Path = path, .PathWidth = 1, .Speed = 40});
  // At speed 40 the 30 units of path are long used up after 2 s, yet the chase goes on: no volume
  // here finishes it.
  Wait(2);
  EXPECT_TRUE(fsm->IsInContext(CharacterStates::DiveSwimChase));
}

// The paths lie at heights 8 and 0 and she comes along the ground, so the second in the list has
// to be chosen.
TEST_P(Chases, UnderWaterSheTakesTheNearestPathUntilItIsOver) {
  Start(Floor + "," + Path("high", 8) + "," + Path("low", 0) + "," +
            Volume(2, R"({"type": "DiveChaseMainCharacter", "m_Speed": 8, "m_Paths": ["#high", "#low"]})") + "," +
            Volume(25, R"({"type": "DiveChaseMainCharacter", "m_FinishChase": true, "m_FinishState": "AgilityInAir"})"),
        {}, GetParam());
  Play(PushRight, 2.5f);
  ASSERT_TRUE(fsm->IsInContext(CharacterStates::DiveSwimChase));
  EXPECT_NEAR(girl->Position().y, 0, 0.2f);
  EXPECT_NEAR(body->Velocity().x, 8, 0.1f);
  EXPECT_LT(Angle(Vector2(fsm->Forward()), Vector2(1, 0)), 10) << State();

  Input::TouchMove(0, {200, 260});   // up, across the path
  Wait(0.3f);
  EXPECT_GT(girl->Position().y, 0.3f);
  fsm->TryGoToDiveStunt();
  EXPECT_EQ(State(), "Tr_Stunt");
  // In this time she reaches the volume at x = 25, whose m_FinishChase ends the chase.
  Wait(2);
  EXPECT_FALSE(fsm->IsInContext(CharacterStates::DiveSwimChase));

  // Put back in front of the same volume with a new chase, she must be let go a second time; the
  // volume is not used up by the first.
  girl->Teleport({20, 0});   // and it comes again
  Wait(0.1f);
  fsm->GoWith<DiveSwimChaseCharacterContext>({.Path = World::Find<BezierCurve>(), .PathWidth = 1, .Speed = 8});
  Wait(2);
  EXPECT_FALSE(fsm->IsInContext(CharacterStates::DiveSwimChase));
}

TEST_P(Chases, LetGoUnderWaterSheDivesBeforeSheTurnsBack) {
  // The water reaches from y = -12 to 0 with the path in its middle, so she is still deep in it
  // when the chase ends at the volume.
  const std::string water = R"({"layer": "Volume", "position": [0, -6], "components": [
      {"type": "BoxCollider", "m_IsTrigger": true, "m_Size": [80, 12]}, {"type": "PrototypeWaterArea"}]})";
  Start(water + "," + Path("path", -6) + "," + Volume(12, R"({"type": "DiveChaseMainCharacter", "m_FinishChase": true})"),
        {0, -6}, GetParam());
  // Unlocked before the chase ends, since she is to go on swimming freely after it.
  MainManager::PlayerProgression()->UnlockPower(CharacterPower::Dive, false);
  fsm->GoWith<DiveSwimChaseCharacterContext>({.Path = World::Find<BezierCurve>(), .Speed = 8});
  // The finger points to the left, against the path. She therefore wants to turn as soon as she is
  // free, but the change into the dive has to come first.
  Play("1 0 down 200 200\n2 0 move 140 200\n", 1);
  WaitFor(CharacterStates::DiveSwim);
  EXPECT_EQ(State(), "Transform") << "the volume lets her go before the frame's animations move on";
  Wait(0.2f);
  EXPECT_EQ(State(), "Turn");
}

TEST_P(Chases, ASceneTakesHerOffThem) {
  const std::string slide = Line({{0, 0}, {40, -40}}, R"("Slide": "Gameplay")");
  for (CharacterStates way : {CharacterStates::LightnessChase, CharacterStates::DiveSwimChase, CharacterStates::AgilitySlide}) {
    SCOPED_TRACE(NameOf(way));
    const bool slides = way == CharacterStates::AgilitySlide;
    Start((slides ? slide : Floor) + "," + Path("path", 5), {slides ? 2.0f : 0.0f, 0}, GetParam());
    BezierCurve* path = World::Find<BezierCurve>();
    // A slide takes hold of her by itself once she is on the line; the chases have to be started
    // with a path.
    if (slides) WaitFor(way);
    else if (way == CharacterStates::DiveSwimChase) fsm->GoWith<DiveSwimChaseCharacterContext>({.Path = path, .Speed = 8});
    else fsm->GoWith<LightnessChaseCharacterContext>({.Path = path, .Speed = 8});
    Wait(0.5f);
    EXPECT_GT(body->Velocity().x, 3);
    fsm->GoToContext(CharacterStates::Acting, true);
    // Stands for a scene that places her itself. If the path or slide still had a hold on her, she
    // would be pulled away from this spot in the next half second.
    girl->Object().Translate({1, 2});
    const Vector3 place = girl->Position();
    Wait(0.5f);
    EXPECT_LT(Distance(girl->Position(), place), 0.01f);
  }
}

TEST_P(Chases, WithoutAPathNothingComesOfIt) {
  Start(Floor + "," + Volume(2, R"({"type": "DiveChaseMainCharacter", "m_Paths": [null]})") + "," +
            Volume(2, R"({"type": "LightnessChaseMainCharacter"})"), {}, GetParam());
  // She walks through both volumes, one with a null path and one with none, and simply stays in
  // her ground context.
  Play(PushRight, 1.5f);
  EXPECT_TRUE(fsm->IsInContext(CharacterStates::AgilityGround));
  // Forced into the chase without a path she must stay exactly where she is.
  fsm->GoToContextIdx(static_cast<int>(CharacterStates::LightnessChase), true);   // as a script may
  const Vector3 place = girl->Position();
  Wait(0.5f);
  EXPECT_EQ(girl->Position(), place);
}
