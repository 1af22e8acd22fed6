/*
 * Pins down the small helpers for numbers, lists, geometry, text, tags, easing and colours, mostly
 * with tables of inputs and results worked out by hand. Only the test of tags loads a level; the
 * others call the functions directly. Many rows are there for the edges: empty ranges, zero
 * durations, points outside a zone and unknown values.
 */
#include "core/Utils.h"

#include <gtest/gtest.h>

#include "LoadLevel.h"
#include "core/Colors.h"
#include "core/PerformanceUtils.h"
#include "core/time/Easing.h"

using namespace Talvo;

namespace {

void ExpectNear(const Vector3& a, const Vector3& b) { EXPECT_LT(Distance(a, b), 1e-5f) << a.x << ", " << a.y << ", " << a.z; }

}  // namespace

TEST(Utils, Ranges) {
  EXPECT_EQ(Utils::SignZeroed(0), 0);
  EXPECT_EQ(Utils::SignZeroed(-2), -1);
  // An empty range gives 0 instead of a division by zero.
  EXPECT_EQ(Utils::GetPercentageInRange(7, 3, 3), 0);
  EXPECT_EQ(Utils::GetPercentageInRange(7, 5, 9), 0.5f);
  // The result is clamped between newMin and newMax as they stand, even if reversed: for 1 to 0,
  // the input 5 would give 0.5, which is below 1 and becomes 1, while -1 would give 1.1, which is
  // above 0 and becomes 0. An empty old range gives newMin.
  struct { float value, oldMin, oldMax, newMin, newMax, result; } cases[] = {
      {5, 0, 10, 0, 4, 2}, {50, 0, 10, 0, 4, 4}, {5, 0, 10, 1, 0, 1}, {-1, 0, 10, 1, 0, 0}, {5, 3, 3, 2, 4, 2}};
  for (auto& c : cases)
    EXPECT_EQ(Utils::RescaleAndClamp(c.value, c.oldMin, c.oldMax, c.newMin, c.newMax), c.result) << c.value;
}

TEST(Utils, Lists) {
  // The virtual destructor makes the type polymorphic, so the real class can be told through an
  // Animal pointer.
  struct Animal { virtual ~Animal() = default; } animal;
  struct Bird : Animal {} first, second;
  std::vector<Animal*> list{&animal, &first, &second, &first};
  EXPECT_EQ(PerformanceUtils::GetListIndex(list, &first), 1);
  // Only the first of two equal entries goes.
  EXPECT_TRUE(PerformanceUtils::RemoveElement(list, &first));
  EXPECT_EQ(list, (std::vector<Animal*>{&animal, &second, &first}));
  list = {&first};
  EXPECT_FALSE(PerformanceUtils::ExistsByType(list, animal)) << "a derived class is another one";
  // The second bird is not in the list; its class alone counts. RemoveElement below goes by
  // identity instead.
  EXPECT_TRUE(PerformanceUtils::ExistsByType(list, second));
  EXPECT_FALSE(PerformanceUtils::RemoveElement(list, &second));
}

// The slope is that of the ground line, positive where it rises to the right, and the normals need
// no unit length. The normal (1, -1) belongs to a line along (1, 1), hence 45 with either up.
TEST(Utils, SlopeOfTheGround) {
  struct { Vector2 normal, up; float slope; } cases[] = {
      {{0, 1}, {0, 1}, 0}, {{1, 1}, {0, 1}, -45}, {{-1, 1}, {0, 1}, 45}, {{1, -1}, {0, 1}, 45}, {{1, -1}, {0, -1}, 45}};
  for (auto& c : cases) EXPECT_NEAR(Utils::CalculateSlopeFromNormal(c.normal, c.up), c.slope, 1e-4f);
}

TEST(Utils, SmoothApproachNeverPassesItsTarget) {
  // When the last two arguments multiply to 0, this form stays at its start, while the form that
  // also takes the old target goes straight to the new one.
  EXPECT_EQ(Utils::SmoothApproach(3.0f, 8.0f, 0.0f, 1.0f), 3);
  EXPECT_EQ(Utils::SmoothApproach(3.0f, 5.0f, 8.0f, 2, 0), 8);
  EXPECT_EQ(Utils::SmoothApproach(3.0f, 8.0f, 8.0f, 2, 0), 8);
  EXPECT_EQ(Utils::SmoothApproach(3.0f, 10.0f, 8.0f, 5, 1), 8);   // the bare formula says 8.35
  // A still target: what is left shrinks by e^-1.
  EXPECT_NEAR(Utils::SmoothApproach(0.0f, 1.0f, 1.0f, 2, 0.5f), 1 - std::exp(-1.0f), 1e-6f);
  // A target that moved with the follower on it: the follower lags behind.
  EXPECT_NEAR(Utils::SmoothApproach(0.0f, 1.0f, 2, 0.5f), std::exp(-1.0f), 1e-6f);
  ExpectNear(Utils::SmoothApproach(Vector3(0, 5, 0), Vector3(1, 5, 1), Vector3(1, 5, 1), 2, 0.5f),
             Vector3(1 - std::exp(-1.0f), 5, 1 - std::exp(-1.0f)));
}

TEST(Utils, SmoothSteps) {
  float elapsed = 0.5f;
  // No duration means the target at once, and the elapsed time stays as it was.
  EXPECT_EQ(Utils::InterpolateComponent(2, 6, elapsed, 1, 0), 6);
  EXPECT_EQ(elapsed, 0.5f);
  // Elapsed becomes 1 of 4, and the smooth step of 0.25 is 3 * 0.0625 - 2 * 0.015625 = 0.15625.
  EXPECT_EQ(Utils::InterpolateComponent(2, 6, elapsed, 0.5f, 4), 2 * (1 - 0.15625f) + 6 * 0.15625f);
  EXPECT_EQ(elapsed, 1);
  ExpectNear(Utils::SmoothStepVector3({0, 0, 0}, {32, 0, 64}, elapsed, 0, 4), {5, 0, 10});
  // A step of 9 passes the end, so elapsed stops at the duration of 4.
  ExpectNear(Utils::SmoothStepVector3({0, 0, 0}, {2, 4, 6}, elapsed, 9, 4), {2, 4, 6});
  EXPECT_EQ(elapsed, 4);
  Vector2 each;
  // Each axis has its own elapsed time and duration: x is halfway through 2 s, y has no duration
  // and arrives at once.
  EXPECT_EQ(Utils::SmoothStepVector2({0, 0}, {2, 4}, each, 1, {2, 0}), Vector2(1, 4));
  EXPECT_EQ(each, Vector2(1, 0));
}

TEST(Utils, Lines) {
  struct { Vector3 point, nearest; float side; } cases[] = {
      {{2, 3}, {2, 0}, 3}, {{-1, 1}, {0, 0}, 1}, {{9, -2}, {4, 0}, -2}};
  for (auto& c : cases) {
    ExpectNear(Utils::NearestPointOnFiniteLine({0, 0}, {4, 0}, c.point), c.nearest);
    // The distance is to the line drawn on past its ends: (-1, 1) gives 1, though its nearest
    // point (0, 0) is farther away than that.
    EXPECT_NEAR(Utils::SignedDistanceToFiniteLine({0, 0}, {4, 0}, Vector2(c.point)), c.side, 1e-5f);
    EXPECT_EQ(Utils::IsPointOnPositiveNormalSide(c.point, {0, 0}, {4, 0}), c.side > 0);
  }
  EXPECT_NEAR(Utils::AreaOfTriangle({0, 0}, {3, 0}, {0, 4}), 6, 1e-5f);
}

// The diagonal from bottom left to top right splits the zone, and only the three corners of the
// target's half get weight. For (3, 0.5) the shares are 0.75 across and 0.25 up: bottom left 1 -
// 0.75, top right 0.25, bottom right 0.75 - 0.25. Targets outside are first clamped to the zone.
TEST(Utils, WeightsOfTheCornersOfAZone) {
  const Bounds zone{{0, 0}, {4, 2}};
  struct { Vector2 target; float bottomLeft, topLeft, topRight, bottomRight; } cases[] = {
      {{2, 1}, 0.5f, 0, 0.5f, 0}, {{0, 0}, 1, 0, 0, 0},         {{4, 2}, 0, 0, 1, 0},
      {{-3, 9}, 0, 1, 0, 0},      {{9, -1}, 0, 0, 0, 1},        {{3, 0.5f}, 0.25f, 0, 0.25f, 0.5f},
      {{1, 1.5f}, 0.25f, 0.5f, 0.25f, 0}};
  for (auto& c : cases) {
    Utils::SpatialParameters p = Utils::CalculateSpatialParameters(zone, c.target);
    SCOPED_TRACE(testing::Message() << c.target.x << ", " << c.target.y);
    EXPECT_NEAR(p.bottomLeftWeight, c.bottomLeft, 1e-3f);
    EXPECT_NEAR(p.topLeftWeight, c.topLeft, 1e-3f);
    EXPECT_NEAR(p.topRightWeight, c.topRight, 1e-3f);
    EXPECT_NEAR(p.bottomRightWeight, c.bottomRight, 1e-3f);
  }
  // A zone without height gives everything to one corner instead of dividing by zero.
  EXPECT_EQ(Utils::CalculateSpatialParameters({{0, 0}, {4, 0}}, {2, 0}).bottomLeftWeight, 1);
}

// A space goes between a lower-case letter and whatever is not one, even a digit or a blank, hence
// the double space in "up  arrow". In a run of capitals it goes before the last one if a
// lower-case letter follows. Umlauts must not break a word.
TEST(Utils, SplitsCamelCase) {
  struct { const char *text, *result; } cases[] = {
      {"HTMLText", "HTML Text"}, {"jumpKey", "jump Key"}, {"ABCdef", "AB Cdef"}, {"a1", "a 1"},
      {"up arrow", "up  arrow"}, {"Space", "Space"},      {"", ""},              {"Größe", "Größe"}};
  for (auto& c : cases) EXPECT_EQ(Utils::SplitCamelCase(c.text), c.result);
}

// IsPlayer means the sensor, not the girl's own object. The last argument of IsTaggedAs makes it
// search the parents as well, here two levels up from the hand.
TEST(Utils, Tags) {
  LoadLevel(R"([{"name": "Girl", "tag": "Player", "children": [
    {"name": "Sensor", "tag": "PlayerCollider", "children": [{"name": "Hand"}]}]}])");
  SceneObject &girl = *World::FindByName("Girl"), &sensor = *World::FindByName("Sensor"), &hand = *World::FindByName("Hand");
  EXPECT_FALSE(Utils::IsPlayer(girl));
  EXPECT_TRUE(Utils::IsPlayer(sensor));
  EXPECT_TRUE(Utils::IsAnyPlayerTag(girl));
  EXPECT_FALSE(Utils::IsAnyPlayerTag(hand));
  EXPECT_FALSE(Utils::IsTaggedAs(hand, "Player", false));
  EXPECT_TRUE(Utils::IsTaggedAs(hand, "Player", true));
  EXPECT_FALSE(Utils::IsTaggedAs(hand, "Animal", true));
}

// One number checks all three curves of a family: out is in turned around, so out(0.75) = 1 -
// in(0.25), and the first half of inOut is in at half size, so inOut(0.125) = in(0.25) / 2.
TEST(Easing, EveryCurveLeadsFromZeroToOneThroughTheMiddle) {
  using namespace MorvEasing;
  struct { Ease *in, *out, *inOut; float quarter; } families[] = {   // quarter: the way in at 0.25
      {QuadraticEaseIn, QuadraticEaseOut, QuadraticEaseInOut, 0.0625f},
      {CubicEaseIn, CubicEaseOut, CubicEaseInOut, 0.015625f},
      {QuarticEaseIn, QuarticEaseOut, QuarticEaseInOut, 0.00390625f},
      {QuinticEaseIn, QuinticEaseOut, QuinticEaseInOut, 0.0009765625f},
      {SineEaseIn, SineEaseOut, SineEaseInOut, 0.07612047f},
      {CircularEaseIn, CircularEaseOut, CircularEaseInOut, 0.03175416f},
      {ExponentialEaseIn, ExponentialEaseOut, ExponentialEaseInOut, 0.005524272f},
      {ElasticEaseIn, ElasticEaseOut, ElasticEaseInOut, -0.005103774f},
      {BackEaseIn, BackEaseOut, BackEaseInOut, -0.1611517f},
      {BounceEaseIn, BounceEaseOut, BounceEaseInOut, 0.04113573f}};
  for (auto& f : families) {
    SCOPED_TRACE(&f - families);
    for (Ease* ease : {f.in, f.out, f.inOut}) {
      EXPECT_NEAR(ease(0), 0, 1e-5f);
      EXPECT_NEAR(ease(1), 1, 1e-5f);
    }
    EXPECT_NEAR(f.in(0.25f), f.quarter, 3e-6f);
    EXPECT_NEAR(f.out(0.75f), 1 - f.quarter, 3e-6f);
    EXPECT_NEAR(f.inOut(0.125f), f.quarter / 2, 3e-6f);
    EXPECT_NEAR(f.inOut(0.5f), 0.5f, 1e-5f);
    // Just before the middle, where the two halves must meet without a jump; steep curves need the
    // wider tolerance.
    EXPECT_NEAR(f.inOut(0.49999f), 0.5f, 5e-3f);
  }
  // The first bounce touches the end already at 4/11.
  EXPECT_NEAR(BounceEaseOut(4 / 11.0f), 1, 1e-5f);
  // The ramp runs on past its end: 15 is one and a half times the way from 0 to 10, so 100 + 1.5 *
  // 100.
  EXPECT_EQ(MoveRamp(0, 10, 100, 200, 15), 250);
}

TEST(Easing, ChosenByType) {
  using Utils::Easing::DoEase, Utils::Easing::Type;
  EXPECT_EQ(DoEase(Type::EaseInOutQuad, 0.25f), 0.125f);
  EXPECT_EQ(DoEase(Type::ElasticEaseInOut, 0.3f), MorvEasing::ElasticEaseInOut(0.3f));
  // Numbers outside the enum leave the value as it is.
  for (int unknown : {19, -1}) EXPECT_EQ(DoEase(static_cast<Type>(unknown), 0.3f), 0.3f);
}

TEST(Colors, FromTextAndNumber) {
  EXPECT_EQ(Colors::HexToInt('b'), 0);
  EXPECT_EQ(Colors::HexToInt('B'), 11);
  EXPECT_EQ(Colors::HexToInt('7'), 7);
  EXPECT_EQ(Colors::ColorMap(0.5f), Color(0, 0, 128 / 255.0f));
  EXPECT_EQ(Colors::ColorMap(1), Color(0, 0, 0));
  EXPECT_EQ(Colors::ColorMap(-0.5f), Color(0, 0, 0));
  EXPECT_EQ(Colors::Black, Color(1, 0, 1));
}
