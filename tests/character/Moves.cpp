// Moves that the girl's contexts share: the same at any frame rate.

#include "character/contexts/Moves.h"

#include <gtest/gtest.h>

#include "core/time/PerFrame.h"

using namespace Talvo;

TEST(Moves, SteeringGoesTowardTheFullSpeed) {
  Utils::DeltaTime = 0.1f;
  const SteeringRates rates{.Push = 4, .Beyond = 2, .NoPush = 1};
  struct { float part, push, next; } cases[] = {{0, 0.5f, 0.4f},   {0.9f, 1, 1},      {2, 1, 1.8f},     {1.1f, 1, 1},
                                                {0.5f, -1, 0.1f},  {-2, -1, -1.8f},   {0.5f, 0, 0.4f},  {-0.05f, 0, 0},
                                                {2, -1, 1.6f}};
  for (const auto& c : cases) EXPECT_FLOAT_EQ(Steer(c.part, c.push, rates), c.next) << c.part << " " << c.push;
}

TEST(Moves, NumbersCountedByTheFrameGiveTheSameAtAnyRate) {
  for (int fps : {30, 60, 120}) {
    Utils::DeltaTime = 1.0f / static_cast<float>(fps);
    float sum = 0, kept = 1, dragged = 1;
    int happened = 0;
    for (int i = 0; i < fps / 10; ++i) {   // three frames of thirty
      sum += PerFrame::Rate(0.05f) * Utils::DeltaTime;
      kept *= PerFrame::Factor(0.85f);
      dragged *= PerFrame::Drag(12.5f);
    }
    // All rates cover the same 33 s, with a chance of 0.1 for each thirtieth, which makes about
    // 100. The 25 allow for chance.
    for (int i = 0; i < 1000 * fps / 30; ++i) happened += PerFrame::Happens(0.1f);
    EXPECT_NEAR(sum, 0.15f, 1e-6f);
    EXPECT_NEAR(kept, 0.85f * 0.85f * 0.85f, 1e-5f);
    EXPECT_NEAR(dragged, std::pow(1 - 12.5f / 30, 3), 1e-5f);
    EXPECT_NEAR(happened, 100, 25) << fps;
  }
}
