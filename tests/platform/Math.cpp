/*
 * Checks the arithmetic that movement and drawing build on: rounding, angles, steps towards a
 * target, rotations and noise. Most results are worked out by hand; Repeat and the noise are also
 * tested for the range they must keep. Angles are in degrees, except that RotateTowards for
 * vectors takes radians.
 */
#include <gtest/gtest.h>

#include <limits>

#include "platform/math/Math.h"

namespace platform {
namespace {

constexpr float Infinity = std::numeric_limits<float>::infinity();

void ExpectNear(const Vector3& a, const Vector3& b, float error = 1e-4f) {
  EXPECT_LT(Distance(a, b), error) << a.x << " " << a.y << " " << a.z;
}

TEST(Math, Rounding) {
  // Halves go to the even neighbour, so 0.5 gives 0 and 1.5 gives 2. ToIntSaturated instead cuts
  // off towards zero.
  EXPECT_EQ(RoundToInt(0.5f), 0);
  EXPECT_EQ(RoundToInt(1.5f), 2);
  EXPECT_EQ(RoundToInt(-2.5f), -2);
  EXPECT_EQ(RoundToInt(Infinity), std::numeric_limits<int>::max());
  EXPECT_EQ(ToIntSaturated(-1.9), -1);
  EXPECT_EQ(ToIntSaturated(-1e12), std::numeric_limits<int>::min());
  EXPECT_EQ(ToIntSaturated(std::nan("")), 0);
}

TEST(Math, RepeatAndAngles) {
  EXPECT_FLOAT_EQ(Repeat(-1, 360), 359);
  EXPECT_EQ(Repeat(720, 360), 0);
  // Rounding could make these exactly 360: as floats, -1e-9 + 360 is 360. The upper end must stay
  // excluded.
  for (float v : {-1e-9f, 359.99999f, 1e9f, -1e9f}) {
    EXPECT_GE(Repeat(v, 360), 0);
    EXPECT_LT(Repeat(v, 360), 360);
  }
  EXPECT_FLOAT_EQ(PingPong(2.5f, 2), 1.5f);
  EXPECT_FLOAT_EQ(PingPong(-0.5f, 2), 0.5f);
  EXPECT_FLOAT_EQ(DeltaAngle(350, 10), 20);
  EXPECT_FLOAT_EQ(DeltaAngle(10, 350), -20);
  // A half turn counts as +180, whichever way it is written.
  EXPECT_FLOAT_EQ(DeltaAngle(0, -180), 180);
  // The result is not wrapped: halfway from 350 to 10 is 360, not 0.
  EXPECT_FLOAT_EQ(LerpAngle(350, 10, 0.5f), 360);
  EXPECT_FLOAT_EQ(MoveTowardsAngle(350, 10, 5), 355);
  EXPECT_FLOAT_EQ(MoveTowardsAngle(350, 10, 50), 10);
  EXPECT_FLOAT_EQ(Angle(Vector2(1, 0), Vector2(-1, 0)), 180);
  EXPECT_FLOAT_EQ(SignedAngle({0, 1}, {1, 0}), -90);
  EXPECT_FLOAT_EQ(SignedAngle({-1, 0}, {1, 0}), 180);
  EXPECT_EQ(Angle(Vector2(), Vector2(-1, -1)), 0);
}

TEST(Math, Moving) {
  EXPECT_EQ(MoveTowards(1.0f, 5.0f, 10.0f), 5);
  EXPECT_EQ(MoveTowards(1.0f, -5.0f, 2.0f), -1);
  EXPECT_EQ(MoveTowards(Vector2(0, 0), Vector2(3, 4), 2.5f), Vector2(1.5f, 2));
  EXPECT_EQ(MoveTowards(Vector2(1, 1), Vector2(1, 1), 0), Vector2(1, 1));
  EXPECT_EQ(ClampLength({6, 8}, 5), Vector2(3, 4));
  // Direction and length change separately: halfway from 2 to 4 is a length of 3 at 45 degrees.
  ExpectNear(Slerp(Vector3(2, 0), Vector3(0, 4), 0.5f), Vector3(1, 1) * (3 / std::sqrt(2.0f)));
  // Opposite vectors lie in no single plane, so the way over positive y is laid down here.
  ExpectNear(Slerp(Vector3(1, 0), Vector3(-1, 0), 0.5f), {0, 1});
  ExpectNear(RotateTowards({2, 0}, {0, 4}, Pi / 4, 0.5f), Vector3(1, 1) * (2.5f / std::sqrt(2.0f)));
  ExpectNear(RotateTowards({1, 0}, {-1, 0}, Pi / 2, 0), {0, 1});
  ExpectNear(RotateTowards({1, 0}, {0, 3}, 7, 7), {0, 3});
  ExpectNear(RotateTowards({}, {0, 3}, 0, 1), {0, 1});
}

TEST(Math, SmoothDamp) {
  // One step by hand: s = 1, w = 2, x = 1, e = 1 / 2.715, c = -10, k = -20 * 0.5 = -10.
  float velocity = 0;
  // The new place is 10 + (c + k) * e = 10 - 20 / 2.715, and the new velocity -w * c * e = 20 /
  // 2.715.
  EXPECT_NEAR(SmoothDamp(0, 10, velocity, 1, Infinity, 0.5f), 10 - 20 / 2.715f, 1e-4f);
  EXPECT_NEAR(velocity, 20 / 2.715f, 1e-4f);

  velocity = 3;
  EXPECT_EQ(SmoothDamp(1, 10, velocity, 1, Infinity, 0), 1);
  EXPECT_EQ(velocity, 3) << "no time passed";

  velocity = 1000;
  EXPECT_EQ(SmoothDamp(0, 10, velocity, 1, Infinity, 0.1f), 10) << "never past the target";
  EXPECT_EQ(velocity, 0);

  float value = 0;
  velocity = 0;
  for (int i = 0; i < 100; ++i) {
    float before = value;
    // A top speed of 5 allows 0.1 in a step of 0.02, so 100 steps reach 10 at most.
    value = SmoothDamp(value, 100, velocity, 0.1f, 5, 0.02f);
    ASSERT_LE(value - before, 5 * 0.02f + 1e-3f);
  }
  EXPECT_GT(value, 8);

  Vector3 v3;
  velocity = 0;
  // The vector (3, 4) has length 5, so it must move just as the plain number does from 0 to 5.
  ExpectNear(SmoothDamp(Vector3(), Vector3(3, 4), v3, 1, Infinity, 0.5f),
             Vector3(3, 4) * (SmoothDamp(0, 5, velocity, 1, Infinity, 0.5f) / 5));
}

TEST(Math, Rotations) {
  ExpectNear(Quaternion::AroundZ(90) * Vector3(1, 0), {0, 1});
  ExpectNear(Quaternion::Euler({90, 90, 0}) * Vector3(0, 1, 0), {1, 0, 0});  // about x first, then about y
  EXPECT_NEAR(Quaternion::AroundZ(-30).AngleZ(), 330, 1e-3f);
  // With x at 90 or 270, y and z turn about the same axis. The whole turn is then expected in y,
  // with z at 0.
  for (const Vector3& angles : {Vector3{10, 200, 350}, {300, 20, 100}, {0, 180, 45}, {90, 30, 0}, {270, 30, 0}}) {
    Quaternion q = Quaternion::Euler(angles);
    ExpectNear(q.EulerAngles(), angles, 0.1f);
    // A quaternion three times as long stands for the same rotation.
    Quaternion scaled{q.x * 3, q.y * 3, q.z * 3, q.w * 3};
    ExpectNear(scaled.EulerAngles(), angles, 0.1f);
  }

  for (const Vector3& to : {Vector3{-3, 0}, {0, 2}, {0, 0, 1}, {1, -2, 3}, {1, 0}})
    ExpectNear(Quaternion::FromTo({1, 0}, to) * Vector3(1, 0), Normalize(to));

  // The short way from 10 to 350 goes back by 20. A quarter of it gives 5, a step of 3 gives 7,
  // and a step of 30 ends exactly at the target.
  Quaternion from = Quaternion::AroundZ(10), to = Quaternion::AroundZ(350);
  EXPECT_NEAR(Angle(from, to), 20, 1e-3f);
  EXPECT_NEAR(Slerp(from, to, 0.25f).AngleZ(), 5, 1e-3f);
  EXPECT_NEAR(RotateTowards(from, to, 3).AngleZ(), 7, 1e-3f);
  EXPECT_EQ(RotateTowards(from, to, 30), to);
}

TEST(Math, PerlinNoise) {
  EXPECT_EQ(PerlinNoise(3, -7), 0.5f) << "the lattice points";
  // Neighbouring samples are 0.05 apart in x, from -100 to 100, across many lattice cells on both
  // sides of zero. A jump at the border of a cell would show as a large step.
  float lowest = 1, highest = 0, steepest = 0;
  for (int y = 0; y < 50; ++y) {
    for (int x = -2000; x < 2000; ++x) {
      float noise = PerlinNoise(x * 0.05f, y * 0.37f);
      lowest = Min(lowest, noise);
      highest = Max(highest, noise);
      steepest = Max(steepest, std::abs(noise - PerlinNoise((x + 1) * 0.05f, y * 0.37f)));
    }
  }
  EXPECT_GE(lowest, 0);
  EXPECT_LE(highest, 1);
  EXPECT_LT(lowest, 0.15f);
  EXPECT_GT(highest, 0.85f);
  EXPECT_LT(steepest, 0.1f) << "no seams";
}

}  // namespace
}  // namespace platform
