/*
 * Checks timers, colour blends and fades against clocks that the tests set by hand, with no game
 * loop running. Each test starts an object, moves the static clocks in Utils forward and compares
 * what the object reports. The fixture gives the clocks known values before each test and clears
 * them afterwards, because they are shared by the whole program.
 */
#include "core/time/ReversibleFade.h"

#include <gtest/gtest.h>

using namespace Talvo;

namespace {

// The two clocks start at different values above zero, so a timer that read the wrong one, or took
// zero as its start, would show.
class TimerTest : public testing::Test {
 protected:
  TimerTest() { Utils::Time = 10; Utils::UnscaledTime = 20; }
  ~TimerTest() override { Utils::Time = Utils::UnscaledTime = Utils::DeltaTime = 0; }
};

// What a timer must report once the given seconds have passed since ExpectReadings was called,
// which need not be when the timer started.
struct Reading {
  float passed, elapsed, remaining, progress;
  bool isElapsed;
};

// Sets the clock for each reading and puts it back at the end, so the next timer in a test starts
// from the same moment.
void ExpectReadings(Timer timer, std::initializer_list<Reading> readings) {
  float start = Utils::Time;
  for (const Reading& r : readings) {
    SCOPED_TRACE(r.passed);
    Utils::Time = start + r.passed;
    EXPECT_NEAR(timer.GetElapsedTime(), r.elapsed, 1e-5f);
    EXPECT_NEAR(timer.GetRemainingTime(), r.remaining, 1e-5f);
    EXPECT_NEAR(timer.GetProgressRatio(), r.progress, 1e-5f);
    EXPECT_EQ(timer.IsElapsed(), r.isElapsed);
  }
  Utils::Time = start;
}

}  // namespace

// With 0.01 s left the timer still runs; with 0.008 s left, less than half of a 1/60 s frame, it
// is elapsed and reports exactly 0 left and a ratio of 1.
TEST_F(TimerTest, CountsDownWithAToleranceOfHalfAFrame) {
  Timer timer;
  ExpectReadings(timer, {{1, 0, 0, 0, false}});
  timer.Start(1);
  ExpectReadings(timer, {{0, 0, 1, 0, false}, {0.99f, 0.99f, 0.01f, 0.99f, false}, {0.992f, 0.992f, 0, 1, true},
                         {5, 5, 0, 1, true}});
  timer.Start(0);
  ExpectReadings(timer, {{0, 0, 0, 1, true}});
  // The second argument is time already spent: 1 of 4 s gives a ratio of 0.25.
  timer.Start(4, 1);
  ExpectReadings(timer, {{0, 1, 3, 0.25f, false}, {3, 4, 0, 1, true}});
  timer.StartWithDelay(2, 0.5f);
  ExpectReadings(timer, {{0.4f, 0, 2, 0, false}, {1.5f, 1, 1, 0.5f, false}, {2.48f, 1.98f, 0.02f, 0.99f, false},
                         {2.495f, 1.995f, 0, 1, true}});
  // Without a duration it counts up for ever: it never elapses, and the remaining time and ratio
  // stay 0.
  timer.Start();
  EXPECT_EQ(timer.GetDuration(), -1);
  ExpectReadings(timer, {{7, 7, 0, 0, false}});
  timer.Stop();
  EXPECT_EQ(timer.GetDuration(), 0);
  ExpectReadings(timer, {{7, 0, 0, 0, false}});
}

// Only the unscaled clock moves, so only the unscaled timer may stop.
TEST_F(TimerTest, EachKindFollowsItsOwnClock) {
  Timer timer;
  UnscaledTimer unscaled;
  timer.Start(2);
  unscaled.Start(2);
  Utils::UnscaledTime += 2;
  timer.StopIfElapsed();
  unscaled.StopIfElapsed();
  EXPECT_TRUE(timer.IsStarted());
  EXPECT_FALSE(unscaled.IsStarted());
}

TEST_F(TimerTest, BlendReportsEveryNewColourUntilTheTarget) {
  const Color from{0, 0, 0, 1}, target{1, 0.5f, 0, 0};
  BlendColor blend;
  EXPECT_FALSE(blend.Update());
  blend.Start(from, target, 1);
  // Start alone does not show the first colour; that takes an Update.
  EXPECT_EQ(blend.CurrentColor(), Color());
  for (int i = 0; i < 2; ++i) {   // game time stands still
    EXPECT_TRUE(blend.Update());
    EXPECT_EQ(blend.CurrentColor(), from);
  }
  Utils::Time += 0.5f;
  EXPECT_TRUE(blend.Update());
  EXPECT_EQ(blend.CurrentColor(), Color(0.5f, 0.25f, 0, 0.5f));
  // 0.995 of 1 s is within the timer's tolerance, so the blend lands exactly on its target.
  Utils::Time += 0.495f;
  EXPECT_TRUE(blend.Update());
  EXPECT_EQ(blend.CurrentColor(), target);
  EXPECT_FALSE(blend.IsBlending() || blend.Update());

  // Without a duration the target is there at once, yet one Update still reports it.
  blend.Start(target, from, 0);
  EXPECT_EQ(blend.CurrentColor(), from);
  EXPECT_TRUE(blend.Update());
  EXPECT_FALSE(blend.Update());
}

TEST_F(TimerTest, TheGameRunsWhileTimePassesAndNoPauseMenuIsOpen) {
  EXPECT_FALSE(Utils::IsGameRunning());
  Utils::DeltaTime = 0.01f;
  EXPECT_TRUE(Utils::IsGameRunning());
  Utils::IsPauseMenuActive = true;
  EXPECT_FALSE(Utils::IsGameRunning());
  // The fixture does not reset this flag, so it would leak into later tests.
  Utils::IsPauseMenuActive = false;
}

TEST_F(TimerTest, AFadeTurnsBackFromWhereItIs) {
  ReversibleFade fade;
  EXPECT_EQ(fade.Value(), 0);
  EXPECT_FALSE(fade.Update());
  fade.Start(true, 2);
  Utils::Time += 0.5f;
  EXPECT_TRUE(fade.Update());
  EXPECT_NEAR(fade.Value(), 0.25f, 1e-5f);
  // A quarter of 4 s is 1 s back to zero, so half a second later the value is 0.125.
  fade.Start(false, 4);                       // a quarter of the way back, at the pace of the new duration
  EXPECT_NEAR(fade.Value(), 0.25f, 1e-5f);
  Utils::Time += 0.5f;
  EXPECT_NEAR(fade.Value(), 0.125f, 1e-5f);
  Utils::Time += 0.5f;
  EXPECT_TRUE(fade.Update());                 // the end is told once
  EXPECT_EQ(fade.Value(), 0);
  EXPECT_FALSE(fade.Update());
}

TEST_F(TimerTest, AFadeTurnsBackByTimeToo) {
  ReversibleFade fade;
  fade.StartByTime(true, 1);
  Utils::Time += 0.25f;
  // Here the time is carried over, not the value: 0.25 s of the new 4 s gives 0.0625, and 0.25 s
  // later the fade is over.
  fade.StartByTime(false, 4);                 // takes as long back, whatever the pace
  EXPECT_NEAR(fade.Value(), 0.25f / 4, 1e-5f);
  Utils::Time += 0.27f;
  EXPECT_TRUE(fade.Update());
  EXPECT_FALSE(fade.IsFading());
}
