// The girl in wind along the ground.

#include "character/EnvironmentInteraction.h"
#include "character/GirlTest.h"
#include "world/wind/WindArea.h"

using namespace Talvo;

namespace {

struct InWind : GirlTest {};

const std::string Floor = GirlTest::Line({{-50, 0}, {50, 0}});
// Blows to the left.
std::string Area(float from, float to, const std::string& fields = "") {
  // The area is placed by its middle: from 1 to 9 gives a centre of 5 and a width of 8. It is 9
  // high around height 0, so it reaches 4.5 above the floor. Other fields have to begin with a
  // comma.
  return Floor + R"(,{"layer": "Volume", "position": [)" + std::to_string((from + to) / 2) + R"(, 0], "components": [
      {"type": "BoxCollider", "m_IsTrigger": true, "m_Size": [)" +
         std::to_string(to - from) + R"(, 9]}, {"type": "WindArea")" + fields + "}]}";
}

const std::string PushRight = "6 0 down 200 200\n6 0 move 260 200\n";

}  // namespace

// Only contexts entered after Start are listed. The girl thrown over starts inside the wind, so
// her list holds nothing but the way out of it.
TEST_F(InWind, TakesHerTheSameWayAtAnyFrameRate) {
  const struct {
    const char* what;
    std::string world, touches;
    float seconds;
    std::string contexts, state;
    Vector2 end;
  } cases[] = {
      {"walks against it", Area(1, 2.5f), PushRight, 4, "AgilityGroundWind AgilityGround", "Run", {6.45f, 0}},
      {"it wears her out", Area(1, 9), PushRight, 9,
       "AgilityGroundWind AgilityGround AgilityGroundWind", "WindWalk", {2, 0}},
      {"throws her over", Area(-3, 9), "", 4, "AgilityGround", "Idle", {-6, 0}},
      {"a strong one at once", Area(1, 9, R"(, "m_IsStrong": true)"), PushRight + "60 0 up 260 200\n", 4,
       "AgilityGroundWind AgilityGround", "Idle", {0, 0}},
      {"it does not move a stone", Area(1, 9), PushRight + "90 1 down 950 400\n92 1 move 950 250\n", 4,
       "AgilityGroundWind HeavyGround", "Walk", {3, 0}},
      {"carries her off as she jumps", Area(1, 9), PushRight + "90 1 down 950 300\n100 1 up 950 300\n", 2.2f,
       "AgilityGroundWind AgilityInAir", "Tr_Fall", {0.6f, 0.9f}},
  };
  for (const auto& c : cases)
    for (int fps : {30, 60, 120}) {
      SCOPED_TRACE(c.what + (" " + std::to_string(fps)));
      Start(c.world, {}, fps);
      // Only the stone needs this power, but all the cases are given it.
      MainManager::PlayerProgression()->UnlockPower(CharacterPower::Heavy, false);
      EXPECT_EQ(Pass(c.touches, c.seconds), c.contexts);
      EXPECT_EQ(State(), c.state);
      // The tolerance is wider along the wind, where small differences add up, than in height.
      EXPECT_NEAR(girl->Position().x, c.end.x, 0.4f);
      EXPECT_NEAR(girl->Position().y, c.end.y, 0.05f);
    }
}

TEST_F(InWind, ThrownOverOnASlopeSheComesToRest) {
  const std::string slope = GirlTest::Line({{-50, -25}, {50, 25}});
  for (int fps : {30, 60, 120}) {
    SCOPED_TRACE(fps);
    // Area puts Floor at the very beginning of its text, so exactly that many characters are
    // exchanged for the slope.
    Start(Area(-3, 3).replace(0, Floor.size(), slope), {}, fps);
    Pass("", 4);
    EXPECT_TRUE(fsm->IsInContext(CharacterStates::AgilityGround)) << State();
    // The wind ends at x = -3. She slides on down the slope beyond it, but has to come to rest.
    EXPECT_NEAR(girl->Position().x, -7, 1);
  }
}

TEST_F(InWind, OnALedgeInAnUpdraftSheCanBeSteered) {
  // Turned by 90 degrees, the wind that blows to the right blows upwards, and the box is 4 wide
  // and 40 high, from x = -2 to 2.
  const std::string updraft = R"(,{"layer": "Volume", "position": [0, 10], "rotation": 90, "components": [
      {"type": "BoxCollider", "m_IsTrigger": true, "m_Size": [40, 4]},
      {"type": "WindArea", "m_LeftToRight": true, "m_Acceleration": 10}]})";   // she sinks in it
  const struct {
    std::string world;
    Vector2 start;
  } cases[] = {{GirlTest::Line({{-1, 0}, {1, 0}}), {0, 1}}, {Area(2, 3), {2.5f, 0}}};   // the second wind blows her into it
  for (const auto& c : cases) {
    Start(c.world + updraft, c.start);
    Wait(2);
    const float x = girl->Position().x;
    // The push comes only after two seconds, when the winds have taken hold, and still has to move
    // her by more than 1.
    Play(PushRight, 1.5f);
    EXPECT_GT(girl->Position().x, x + 1) << NameOf(fsm->GetCurrentState()) << " " << State();
  }
}

TEST_F(InWind, AnUpdraftTakesHerWeightOnceForEachPress) {
  // The turned box reaches from height 0 to 10, so she falls into it from 12.
  const std::string updraft = R"(,{"layer": "Volume", "position": [0, 5], "rotation": 90, "components": [
      {"type": "BoxCollider", "m_IsTrigger": true, "m_Size": [10, 4]},
      {"type": "WindArea", "m_LeftToRight": true, "m_Speed": 8, "m_Acceleration": 30}]})";
  // The first finger stays down until tick 240, long after the wind has made her light again, and
  // that must not make her heavy once more. Only the new press at 270 does.
  const std::string twice = "1 1 down 950 400\n3 1 move 950 250\n240 1 up 950 250\n"
                            "270 1 down 950 400\n272 1 move 950 250\n";
  for (int fps : {30, 120}) {
    Start(Floor + updraft, {0, 12}, fps);
    MainManager::PlayerProgression()->UnlockPower(CharacterPower::Heavy, false);
    EXPECT_EQ(Pass(twice, 9), "HeavyInAir AgilityInAir HeavyInAir AgilityInAir");
  }
}

TEST_F(InWind, AboveAnUpdraftANewPressGlides) {
  // The air rises from the floor up to a height of 4, and she starts in the middle of it.
  const std::string updraft = R"(,{"layer": "Volume", "position": [0, 2], "rotation": 90, "components": [
      {"type": "BoxCollider", "m_IsTrigger": true, "m_Size": [4, 4]},
      {"type": "WindArea", "m_LeftToRight": true, "m_Speed": 8, "m_Acceleration": 30}]})";
  // A finger that is down from tick 1 and held does not make her glide. If it is lifted at 40 and
  // comes down again at 45, it does, just like a first press at 45.
  const struct {
    const char* touches;
    CharacterStates context;
  } cases[] = {
      {"45 1 down 950 300\n", CharacterStates::LightnessGlide},
      {"1 1 down 950 300\n", CharacterStates::AgilityInAir},
      {"1 1 down 950 300\n40 1 up 950 300\n45 1 down 950 300\n", CharacterStates::LightnessGlide},
  };
  for (const auto& c : cases) {
    Start(Floor + updraft);
    MainManager::PlayerProgression()->UnlockPower(CharacterPower::Lightness, false);
    Play(c.touches, 0.9f);
    EXPECT_TRUE(fsm->IsInContext(c.context)) << c.touches;
  }
}

TEST_F(InWind, LevelsMayThrowHerUpOrLetHerDrift) {
  for (int fps : {30, 120}) {
    Start(Floor, {}, fps);
    body->SetVelocity({4, 0});
    // The context is entered by force, as a level would do it, with the speed she has been given
    // just before.
    fsm->GoToContext(CharacterStates::AgilityExitWind, true);
    float highest = 0;
    Play("", 1.5f, [&] { highest = Max(highest, girl->Position().y); });
    EXPECT_NEAR(highest, 1.2f, 0.12f);
    // At an unchanging 4 she would get 6 units far in 1.5 s; she gets about 1.
    EXPECT_NEAR(girl->Position().x, 4 / 4.0f, 0.3f) << "ever more slowly";

    // A height of 4 is still inside the wind, which reaches up to 4.5. It carries her to the left
    // as she comes down, and she lands in it.
    Start(Area(-30, 30), {0, 4}, fps);
    fsm->GoToContext(CharacterStates::AgilityInAirWind, true);
    EXPECT_EQ(Pass("", 1), "AgilityGroundWind");
    EXPECT_LT(girl->Position().x, -4);
  }
}
