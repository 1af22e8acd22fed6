// The girl of stone: on the ground, falling, in water.

#include "character/GirlTest.h"
#include "platform/drawing/Renderer.h"
#include "world/plants/ImpactableObject.h"

using namespace Talvo;

namespace {

struct Heavy : GirlTest {
  // Hides GirlTest::Start. The power is unlocked after that call, because it creates the
  // MainManager through which the progression is reached.
  void Start(const std::string& world, Vector2 position, int fps = 60) {
    GirlTest::Start(world, position, fps);
    MainManager::PlayerProgression()->UnlockPower(CharacterPower::Heavy, false);
  }
};

const std::string Floor = GirlTest::Line({{-50, 0}, {50, 0}});
const std::string Ledge = GirlTest::Line({{-50, 0}, {1, 0}, {1, -6}, {50, -6}});
// Joined scripts need not be in order, since Play sorts their lines by time. Lines of the same
// time keep their order, so the down stays before the move.
const std::string PushRight = "6 0 down 200 200\n6 0 move 260 200\n";
// The finger stays until then.
std::string Swipe(int from, int to) {
  // Finger 1 moves down by 150 within two sixtieths of a second and lifts at `to`. A `to` beyond
  // the played time is never reached: 600 is 10 seconds.
  return std::to_string(from) + " 1 down 950 400\n" + std::to_string(from + 2) + " 1 move 950 250\n" +
         std::to_string(to) + " 1 up 950 250\n";
}

class Plant : public ImpactableObject {
  COMPONENT(Plant, ImpactableObject);

 public:
  void AddForce(Vector2) override {}
  void Impact(Vector2 force, const Vector3&, bool fromHeavy) override { push += fromHeavy ? force.x : 0; }
  // Static, so a test can read it without finding the plant in the level. It outlives the level,
  // so it has to be set to 0 before each run.
  static inline float push = 0;   // of all
};
FIELDS(Plant);

}  // namespace

TEST_F(Heavy, DoesTheSameAtAnyFrameRate) {
  const struct {
    const char* what;
    std::string world;
    Vector2 start;
    std::string touches;
    float seconds;
    std::string contexts, state;
    Vector2 end;
  } cases[] = {
      {"turns to stone and back", Floor, {}, Swipe(10, 90), 3, "HeavyGround AgilityGround", "Idle", {}},
      {"walks", Floor, {}, Swipe(10, 300) + "60 0 down 200 200\n60 0 move 260 200\n", 4,
       "HeavyGround", "Walk", {2.65f, 0}},
      {"turns", Floor, {}, PushRight + Swipe(10, 600) + "180 0 move 140 200\n", 6, "HeavyGround", "Walk", {-0.61f, 0}},
      {"stops", Floor, {}, PushRight + Swipe(10, 600) + "180 0 up 260 200\n", 6,
       "HeavyGround", "Land_Idle", {2.07f, 0}},
      {"walks off a ledge", Ledge, {}, PushRight + Swipe(10, 600), 4,
       "HeavyGround HeavyInAir HeavyGround", "Walk", {2.05f, -6}},
      {"breaks through brittle ground", Floor + "," + Line({{-5, 3}, {5, 3}}, R"("IsBreakable": true)"), {0, 9},
       Swipe(0, 600), 4, "HeavyInAir HeavyGround HeavyInAir HeavyGround", "Land_Idle", {}},
      {"falls", Floor, {0, 9}, Swipe(0, 180), 5, "HeavyInAir HeavyGround AgilityGround", "Idle", {}},
  };
  for (const auto& c : cases)
    for (int fps : {30, 60, 120}) {
      // The inner brackets make a std::string first; two char pointers could not be added.
      SCOPED_TRACE(c.what + (" " + std::to_string(fps)));
      Start(c.world, c.start, fps);
      EXPECT_EQ(Pass(c.touches, c.seconds), c.contexts);
      EXPECT_EQ(State(), c.state);
      EXPECT_NEAR(girl->Position().x, c.end.x, 0.1f);
      EXPECT_NEAR(girl->Position().y, c.end.y, 0.01f);
    }
}

TEST_F(Heavy, StaysStoneWhileSheStartsAndStops) {
  Start(Floor, {});
  Play(Swipe(0, 600), 1.5f);
  // This script starts again at time 0, while finger 1 is still down from the one before, whose
  // lift at 600 was not reached.
  Play("0 0 down 200 200\n0 0 move 260 200\n120 0 up 260 200\n", 3, [&] {
    const std::string& picture = girl->Animator()->GetComponent<SpriteRenderer>()->sprite->name;
    EXPECT_TRUE(picture.starts_with("heavy") || picture.starts_with("stomp")) << picture << " in " << State();
  });
}

TEST_F(Heavy, IsHeldByWhatSheDoes) {
  for (int fps : {30, 60, 120}) {
    SCOPED_TRACE(fps);
    Start(Floor, {0, 9}, fps);
    float high = 0, hangs = 0, lands = 0;
    Play(PushRight + Swipe(0, 600), 3, [&] {
      const float frame = 1 / static_cast<float>(fps);
      if (fsm->IsInHeavyInAir() && State() == "Transform") {
        // Here 0 means that no height is kept yet, which works because she starts at height 9 and
        // turns to stone well above the ground.
        if (high == 0) high = girl->Position().y;
        EXPECT_EQ(girl->Position().y, high) << "in the air, until she is a stone";
        hangs += frame;
      }
      if (fsm->IsHeavyLanding()) lands += frame;
    });
    // The time is a sum of whole frames, each 0.033 seconds long at 30 a second, so it can't be
    // met more closely than that at every rate.
    EXPECT_NEAR(hangs, 0.42f, 0.06f);
    EXPECT_NEAR(lands, 0.38f, 0.06f) << "though she is pushed on";
    EXPECT_GT(girl->Position().x, 0.3f);

    Start(Floor, {}, fps);
    // False only in the first 70 percent of Transform. While it is false, the push that begins
    // after 0.2 seconds must not move her at all.
    const auto stands = [&] { return State() != "Transform" || fsm->GetCurrentNormalizedTime() > 0.7f; };
    Play(Swipe(0, 600) + "12 0 down 200 200\n12 0 move 260 200\n", 1, [&] {
      if (!stands()) { EXPECT_EQ(girl->Position().x, 0); }
    });
  }
}

TEST_F(Heavy, ShakesThePlantsAroundHerLandings) {
  auto plant = [](float x) {
    return R"({"layer": "Volume", "position": [)" + std::to_string(x) +
           R"(, 0], "components": [{"type": "CircleCollider", "m_IsTrigger": true}, {"type": "Plant"}]})";
  };
  // She comes down at x = 0, so a plant at -4 is pushed to the left, away from her, and one at 9
  // is out of reach.
  for (auto [x, push] : {std::pair(-4.0f, -0.85f), std::pair(0.0f, 1.1f), std::pair(9.0f, 0.0f)}) {
    Start(Floor + "," + plant(x), {0, 4});
    Plant::push = 0;
    // At 60 frames a second the last frame played is 179, so the finger is not lifted and she
    // stays stone.
    Play(Swipe(0, 180), 3);
    EXPECT_NEAR(Plant::push, push * 0.05f, 1e-4f) << x;
  }
}

TEST_F(Heavy, JumpsWhenItIsPressedAsSheTurnsBack) {
  Start(Floor, {});
  Play(Swipe(0, 60), 1.1f);
  // Steps to a late point of turning back, where the jump is then pressed. The cap of 60 frames
  // ends the wait if that point never comes.
  for (int i = 0; i < 60 && !(State() == "Detransform" && fsm->GetCurrentNormalizedTime() > 0.58f); ++i) Frame();
  MainManager::InputManager()->OverrideInputAction(CustomInputManager::InputAction::Jump);
  Wait(0.2f);
  EXPECT_EQ(NameOf(fsm->GetCurrentState()), "AgilityInAir");
  EXPECT_GT(girl->Position().y, 0.7f);
}

TEST_F(Heavy, SinksDeeperTheLongerSheFell) {
  const std::string water = R"({"layer": "Volume", "position": [0, -20], "components": [
      {"type": "BoxCollider", "m_IsTrigger": true, "m_Size": [30, 40]}, {"type": "PrototypeWaterArea"}]})";
  for (auto [height, depth] : {std::pair(8.0f, 4.4f), std::pair(30.0f, 6.0f)})
    for (int fps : {30, 120}) {
      // The surface is at height 0, so her lowest height is minus the depth. This level has no
      // ground: the water alone has to stop her.
      Start(water, {0, height}, fps);
      float lowest = height;
      Play(Swipe(0, 600), 5, [&] { lowest = Min(lowest, girl->Position().y); });
      EXPECT_NEAR(lowest, -depth, 0.6f) << height << " " << fps;
    }
}
