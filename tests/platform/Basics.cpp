// Enums, random numbers, curves, lists of listeners, the clock and the log.

#include <gtest/gtest.h>

#include <limits>
#include <set>

#include "platform/data/Enum.h"
#include "platform/math/Curve.h"
#include "platform/math/Random.h"
#include "platform/scene/LiveList.h"
#include "platform/system/Clock.h"
#include "platform/system/Log.h"

namespace platform {
namespace {

// A name without a number follows the one before it: Low is 0, High 5, Higher 6, Ebb -10 and After
// -9.
ENUM_TABLE(Tide, Low, High = 5, Higher, Ebb = -10, After);

TEST(Enum, NamesAndValues) {
  EXPECT_EQ(NameOf(Tide::Higher), "Higher");
  EXPECT_EQ(GetEnumTable(Tide::Low).ValueOf("After"), static_cast<int>(Tide::After));
  EXPECT_FALSE(GetEnumTable(Tide::Low).ValueOf("low"));
  EXPECT_FALSE(HasValue<Tide>(1));
  EXPECT_EQ(EnumRows<Tide>().size(), 5u);
  // Rows keep the order of declaration, not of value, so the lowest value sits at index 3.
  EXPECT_EQ(EnumRows<Tide>()[3].value, -10);
  EXPECT_THROW(EnumTable("Bad", "A = 0x10"), DataError);
}

TEST(Random, StaysInRangeAndRepeatsBySeed) {
  // Both generators have to be asked for the same things in the same order inside the loop; a draw
  // from only one of them would shift its sequence and break the comparison.
  Random random(5), same(5);
  std::set<int> seen;
  double sum = 0;
  for (int i = 0; i < 10000; ++i) {
    int number = random.Range(-2, 3);
    float value = random.Value();
    ASSERT_EQ(same.Range(-2, 3), number);
    ASSERT_EQ(same.Value(), value);
    ASSERT_TRUE(value >= 0 && value <= 1);
    seen.insert(number);
    sum += value;
  }
  EXPECT_EQ(seen, (std::set<int>{-2, -1, 0, 1, 2}));
  EXPECT_NEAR(sum / 10000, 0.5, 0.02);
  // With the ends the wrong way round, the first argument comes back.
  EXPECT_EQ(random.Range(7, 3), 7);
  // The width of this range does not fit into an int, so a plain signed difference would overflow.
  int lowest = std::numeric_limits<int>::min(), highest = std::numeric_limits<int>::max();
  EXPECT_LT(random.Range(lowest, highest), highest);
}

TEST(Curve, Evaluates) {
  EXPECT_EQ(Curve().Evaluate(1), 0);
  Curve smooth{{0, 0, 0, 0}, {1, 1, 0, 0}};
  EXPECT_FLOAT_EQ(smooth.Evaluate(0.25f), 0.15625f);  // 3t^2 - 2t^3
  // A key holds time, value, incoming and outgoing tangent. Both inner tangents are 3, the slope
  // from (1, 2) to (3, 8), so at 1.5 the value is 2 + 0.5 x 3 = 3.5.
  Curve line{{1, 2, 9, 3}, {3, 8, 3, 9}};             // the outer tangents do not count
  EXPECT_FLOAT_EQ(line.Evaluate(1.5f), 3.5f);
  EXPECT_EQ(line.Evaluate(-5), 2);
  EXPECT_EQ(line.Evaluate(3), 8);
}

TEST(LiveList, MayChangeWhileItIsWalked) {
  LiveList<int> list;
  for (int who : {1, 2, 3}) list.Add(who);
  std::vector<int> called;
  const auto call = [&](int who) {
    called.push_back(who);
    list.Remove(who), list.Add(who);   // leaves, and comes back at once
    if (who == 1 && list.Remove(2)) list.Add(4);
  };
  // Caller 1 takes 2 out before its turn and adds 4, which is still reached in this walk. Those
  // that leave and come back are not called a second time.
  list.ForEach(call);
  EXPECT_EQ(called, (std::vector{1, 3, 4}));
  list.ForEach(call);
  EXPECT_EQ(called, (std::vector{1, 3, 4, 1, 3, 4}));
}

TEST(Clock, StepsFollowScaledTime) {
  Clock::Reset();
  int steps = 0;
  for (int i = 0; i < 60; ++i) steps += Clock::BeginFrame(1 / 60.0f);
  // One second gives about 50 steps of 0.02 seconds; rounding may cost or add one.
  EXPECT_NEAR(steps, 50, 1);
  EXPECT_NEAR(Clock::Time(), 1, 1e-4f);

  EXPECT_EQ(Clock::BeginFrame(30), 5) << "a stall counts as the longest frame";
  EXPECT_EQ(Clock::UnscaledDelta(), Clock::LongestFrame);

  Clock::Hold pause;
  pause.Take();
  float time = Clock::Time(), unscaled = Clock::UnscaledTime();
  EXPECT_EQ(Clock::BeginFrame(0.05f), 0);
  EXPECT_EQ(Clock::Time(), time);
  EXPECT_NEAR(Clock::UnscaledTime() - unscaled, 0.05f, 1e-5f);
  EXPECT_EQ(Clock::BeginFrame(-1), 0);
  EXPECT_EQ(Clock::UnscaledDelta(), 0);
}

TEST(Log, ListenersMayRemoveThemselvesAndLog) {
  Log::SetQuiet(true);
  std::vector<std::string> heard;
  int first = 0;
  // The listener needs its own number, which is known only once AddListener returns, so it
  // captures the variable by reference.
  first = Log::AddListener([&](Log::Level, std::string_view text) {
    heard.push_back("first " + std::string(text));
    Log::RemoveListener(first);
    // This message is delivered inside the delivery of "a", so the second listener hears "again"
    // first.
    Log::Info("again");
  });
  int second = Log::AddListener([&](Log::Level level, std::string_view text) {
    heard.push_back((level == Log::Level::Error ? "error " : "info ") + std::string(text));
  });
  Log::Error("a");
  Log::RemoveListener(second);
  Log::Info("unheard");
  Log::SetQuiet(false);
  EXPECT_EQ(heard, (std::vector<std::string>{"first a", "info again", "error a"}));
}

TEST(Log, PlayersAreSparedWhatIsForDevelopers) {
  testing::internal::CaptureStderr();
  for (bool showsInfo : {false, true}) {
    Log::ShowInfo(showsInfo);
    Log::Info("info");
    Log::Warning("warning");
    Log::Error("error");
  }
  Log::ShowInfo(false);
  EXPECT_EQ(testing::internal::GetCapturedStderr(), "warning\nerror\ninfo\nwarning\nerror\n");
}

}  // namespace
}  // namespace platform
