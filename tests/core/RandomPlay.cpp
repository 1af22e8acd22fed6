// A child at the screen: random touches in every chapter, at several frame rates. She never leaves the world, and nothing
// is logged as a fault. --gtest_random_seed=N plays another game.

#include "core/GameTest.h"
#include "platform/math/Random.h"

using namespace Talvo;

namespace {

constexpr float SecondsPerChapter = 8;
constexpr float Highest = 80;   // above some ground

struct RandomPlay : GameTest, testing::WithParamInterface<int> {
  // Fingers that come, wander and go: the left one steers, the right one taps, holds and swipes.
  void Fumble(Random& random) {
    for (int finger : {0, 1}) {
      Vector2& at = m_Fingers[finger];
      const bool isDown = at != Vector2();
      const float perSecond = isDown ? (finger == 0 ? 0.5f : 3) : 2;
      if (random.Value() < perSecond / static_cast<float>(fps)) {
        if (isDown) Input::TouchUp(finger, at);
        at = isDown ? Vector2() : Vector2(finger == 0 ? 200 : 950, 250);
        if (!isDown) Input::TouchDown(finger, at);
      } else if (isDown && random.Value() < 4 / static_cast<float>(fps)) {
        // Mostly to the right, since there lies the way.
        at = finger == 0 ? Vector2(random.Range(100.0f, 350.0f), random.Range(180.0f, 320.0f))
                         : at + Vector2(0, random.Range(-150.0f, 150.0f));
        Input::TouchMove(finger, at);
      }
    }
  }
  std::array<Vector2, 2> m_Fingers;
};
INSTANTIATE_TEST_SUITE_P(FramesPerSecond, RandomPlay, testing::Values(30, 60, 120));

}  // namespace

TEST_P(RandomPlay, SheStaysInTheWorld) {
  const int seed = GTEST_FLAG_GET(random_seed);
  SCOPED_TRACE("play it again with --gtest_random_seed=" + std::to_string(seed));
  Random random(static_cast<std::uint64_t>(seed) * 1000 + static_cast<std::uint64_t>(GetParam()));
  fps = GetParam();
  Begin();
  Json manager;
  ChapterManager::StaticType().Write(MainManager::ChapterManager(), manager);
  for (const Json& entry : manager.Find("m_Checkpoints")->Items()) {
    const std::string chapter = entry.Find("m_Name")->ToString();
    SCOPED_TRACE(chapter);
    ASSERT_NO_FATAL_FAILURE(Begin(chapter));
    m_Fingers = {};
    for (int i = 0; i < static_cast<int>(SecondsPerChapter) * fps; ++i) {
      Fumble(random);
      Frames(1);
      const Vector2 at(girl->Position());
      ASSERT_TRUE(std::isfinite(at.x) && std::isfinite(at.y));
      ASSERT_TRUE(IsGroundBelow(at + Vector2(0, 0.5f), Highest)) << "no ground below " << at.x << ", " << at.y;
    }
    ASSERT_THAT(errors, testing::IsEmpty());
  }
}
