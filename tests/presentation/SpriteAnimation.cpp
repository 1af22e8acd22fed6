/*
 * Checks which sprite an animator shows as time passes, and how VisualNoise moves and turns its
 * object. Load resets the game time, builds a level with a single object under test, stores it in
 * `thing` and runs one frame. Pass then advances time in small steps, and Shown reads the sprite
 * from the renderer. Each Load replaces `thing`, so a component reference taken before it must not
 * be used afterwards.
 */
#include "presentation/animation/SimpleSpriteAnimator.h"

#include <gtest/gtest.h>

#include "LoadLevel.h"
#include "core/boot/MainManager.h"
#include "presentation/animation/VisualNoise.h"

using namespace Talvo;

namespace {

// Sprites are never read here: what counts is which one is shown.
class SpriteAnimationTest : public testing::Test {
 protected:
  void Load(const std::string& component, const std::string& animations = "") {
    Utils::Time = 0;   // of an earlier level
    LoadLevel(R"([{"components": [{"type": "MainManager"}]}, {"name": "Thing", "id": "thing", "components": [
      {"type": "SpriteRenderer"}, {)" + component + (animations.empty() ? "" : R"(, "m_Renderer": "#thing", "m_Animations": [)" +
      animations + "]") + "}]}]");
    thing = World::FindByName("Thing");
    // A frame without length lets the components start while the clock stays at 0, so the times in
    // the tests count from the very beginning.
    World::Frame(0);
  }
  // `count` sprites of atlas tags that nobody provides: 1/0, 1/1...
  static std::string Animation(int number, int count, const std::string& more = "") {
    // A sprite is known by the part after the '#', its index. Two animations thus show the same
    // names, and tests with several of them compare the animation index instead.
    std::string sprites;
    for (int i = 0; i < count; ++i)
      sprites += (i ? "," : "") + ("\"Atlas" + std::to_string(number)) + "#" + std::to_string(i) + "\"";
    return R"({"Sprites": [)" + sprites + "]" + more + "}";
  }
  std::string Shown() {
    auto* renderer = thing->GetComponent<SpriteRenderer>();
    return renderer->sprite ? renderer->sprite->name : "";
  }
  void Pass(float seconds) {
    // Rounded to whole steps of 0.01 s, since cutting off could lose the last step of a value such
    // as 0.23.
    for (int i = RoundToInt(seconds * 100); i > 0; --i) World::Frame(0.01f);
  }
  SceneObject* thing = nullptr;
};

constexpr const char* Flipbook = R"("type": "SimpleSpriteAnimator")";

}  // namespace

TEST_F(SpriteAnimationTest, FramesShareTheDurationEvenly) {
  Load(Flipbook, Animation(0, 4));
  auto& animator = *thing->GetComponent<SimpleSpriteAnimator>();
  // Four sprites share one second, 0.25 s each. The steps add up to 0.23, 0.27, 0.73 and 0.77 s,
  // just before or after a change, and the last sprite stays when the time is over.
  const std::pair<float, const char*> frames[] = {{0.23f, "0"}, {0.04f, "1"}, {0.46f, "2"}, {0.04f, "3"}, {3, "3"}};
  for (auto [pass, frame] : frames) {
    Pass(pass);
    EXPECT_EQ(Shown(), frame);
  }
  EXPECT_FALSE(animator.IsPlaying());
  animator.PlayAnimationFromFrame(0, 2);
  EXPECT_EQ(Shown(), "2");
  // Frame 2 of 4 begins at 2 / 4 of the duration.
  EXPECT_EQ(animator.GetCurrentNormalizedTime(), 0.5f);
  // Starting at the very end shows the last sprite and counts as finished at once.
  animator.PlayAnimation(0, 1.0f);
  EXPECT_EQ(Shown(), "3");
  EXPECT_FALSE(animator.IsPlaying());
}

TEST_F(SpriteAnimationTest, ALoopKeepsTheTimeBeyondItsEnd) {
  Load(Flipbook, Animation(0, 4, R"(, "Loop": true)"));
  auto& animator = *thing->GetComponent<SimpleSpriteAnimator>();
  Pass(0.95f);
  World::Frame(0.1f);
  // 0.95 + 0.1 passes the end by 0.05, and that rest is kept. Starting again from 0 would make a
  // loop drift with the frame rate.
  EXPECT_NEAR(animator.GetCurrentNormalizedTime(), 0.05f, 0.001f);
  World::Frame(0);
  EXPECT_EQ(Shown(), "0");
}

TEST_F(SpriteAnimationTest, WhatFollowsTheEnd) {
  // At 1.55 s the first animation has ended at 1 s and a following one is still running. With a
  // start at 1 the next is 0 again, so the order wraps around. A negative probability keeps a loop
  // from giving way to the next animation. An animation without duration or without sprites must
  // neither hang nor block the end.
  struct { const char* fields; std::string animations; int index; bool active; } cases[] = {   // after 1.55 s
      {"", Animation(0, 2) + "," + Animation(1, 2), 0, true},
      {R"(, "m_DeactivateOnFinish": true)", Animation(0, 2), 0, false},
      {R"(, "m_PlayAll": true)", Animation(0, 2) + "," + Animation(1, 2), 1, true},
      {R"(, "m_PlayAll": true, "m_StartAnimation": 1)", Animation(0, 2) + "," + Animation(1, 2), 0, true},
      {R"(, "m_PlayAll": true)", Animation(0, 2, R"(, "Loop": true, "PlayNextAnimationProbability": -1)") + "," + Animation(1, 2),
       0, true},
      {R"(, "m_PlayAll": true)", Animation(0, 2, R"(, "Duration": 0)"), 0, true},   // goes on, but not for ever
      {R"(, "m_DeactivateOnFinish": true)", Animation(0, 0), 0, false}};
  for (auto& c : cases) {
    SCOPED_TRACE(c.animations + c.fields);
    Load(std::string(Flipbook) + c.fields, c.animations);
    Pass(1.55f);
    EXPECT_EQ(thing->GetComponent<SimpleSpriteAnimator>()->CurrentAnimationIndex(), c.index);
    EXPECT_EQ(thing->ActiveSelf(), c.active);
  }
  // `thing` is the object of the last case, which switched itself off when it had finished.
  thing->SetActive(true);   // plays anew
  EXPECT_TRUE(thing->GetComponent<SimpleSpriteAnimator>()->IsPlaying());
}

TEST_F(SpriteAnimationTest, NoiseSwingsAroundItsPlace) {
  Load(R"("type": "VisualNoise")");
  auto& noise = *thing->GetComponent<VisualNoise>();
  Pass(1);
  // With the default settings the place follows the sine of the time with an amplitude of 1.
  EXPECT_NEAR(thing->LocalPosition().x, std::sin(1), 0.02f);
  EXPECT_NEAR(thing->LocalPosition().y, std::sin(1), 0.02f);
  int turns = 0;
  float angle = thing->LocalRotation().AngleZ();
  for (int i = 0; i < 150; ++i) {
    Pass(0.01f);
    turns += std::exchange(angle, thing->LocalRotation().AngleZ()) != angle;
  }
  // The angle changes in steps and not in each frame: ten turns in 1.5 s are one every 0.15 s.
  EXPECT_NEAR(turns, 10, 1);
  noise.SetAffectPosition(false);
  Vector3 left = thing->LocalPosition();
  Pass(0.5f);
  // Switching the position off leaves the object where it is, not back at its origin.
  EXPECT_EQ(thing->LocalPosition(), left);

  // Each instance keeps its own spread.
  Load(R"("type": "VisualNoise", "m_AmplituteDeviationPercent": 0.5)");
  auto& uneven = *thing->GetComponent<VisualNoise>();
  auto furthest = [&] {
    Vector2 most;
    // 640 steps make 6.4 s, a little more than a full swing of 6.28 s, so both axes pass their
    // highest point.
    for (int i = 0; i < 640; ++i) {
      Pass(0.01f);
      most = {Max(most.x, thing->LocalPosition().x), Max(most.y, thing->LocalPosition().y)};
    }
    return most;
  };
  Vector2 before = furthest();
  // A deviation of 0.5 allows amplitudes from 0.5 to 1.5. The lower bound is slightly wider
  // because a step may just miss the peak.
  EXPECT_GE(Min(before.x, before.y), 0.49f);
  EXPECT_LE(Max(before.x, before.y), 1.5f);
  uneven.SetAmplitude({2, 3});
  Vector2 after = furthest();
  // The spread is a factor that belongs to the instance. If a new amplitude drew a new one, the
  // ratios would not be exactly 2 and 3.
  EXPECT_NEAR(after.x, before.x * 2, 0.01f);
  EXPECT_NEAR(after.y, before.y * 3, 0.01f);
}
