/*
 * Tests a curve through anchors by asking for points, lengths and ratios along it and comparing
 * them with values worked out by hand. Levels are built from short JSON pieces, and the curve's
 * object stands at x 100, so an anchor at local x 10 is expected at 110. Other tests edit the
 * anchors and follow the dirty flag, which a call of Length clears. One uses a component that
 * queries curve and ground during its own creation.
 */
#include "core/lines/BezierCurve.h"

#include <gtest/gtest.h>

#include "LoadLevel.h"
#include "platform/physics/Physics.h"

using namespace Talvo;

namespace {

// A curve with an anchor for each entry: its pose and its BezierPoint.
BezierCurve& MakeCurve(const std::string& fields, std::initializer_list<const char*> anchors) {
  std::string children;
  for (const char* anchor : anchors)
    children += std::string(children.empty() ? "" : ",") + "{" + anchor + "}";
  // The fields are inserted right behind the type, so they must be empty or begin with a comma.
  LoadLevel(R"([{"name": "Path", "position": [100, 0, 0], "components": [{"type": "BezierCurve")" + fields +
            R"(}], "children": [)" + children + "]}]");
  return *World::Find<BezierCurve>();
}
const char* First = R"("position": [0, 0, 0], "components": [{"type": "BezierPoint"}])";
const char* Second = R"("position": [10, 0, 0], "components": [{"type": "BezierPoint"}])";
// The handles of this pair are pulled up by 10 and give the control points (0, 0), (0, 10), (10,
// 10) and (10, 0), relative to the curve.
const char* Leaving = R"("position": [0, 0, 0], "components": [{"type": "BezierPoint", "_handle2": [0, 10, 0]}])";
const char* Arriving = R"("position": [10, 0, 0], "components": [{"type": "BezierPoint", "_handle1": [0, 10, 0]}])";

// Created before all but the colliders, it asks for the level at once.
class EarlyWalker : public Component {
  COMPONENT(EarlyWalker, Component);

 public:
  static constexpr int StepOrder = -9000;
  Ref<BezierCurve> path;
  Vector3 end;
  int ground = 0;
  void OnCreate() override {
    // The results are only stored here and checked after the level has loaded, when it is too late
    // to obtain them first.
    end = path->GetLastPoint();
    RaycastHit hit[1];
    ground = Physics::Raycast({0, 5}, {0, -1}, 10, Layers::Everything, hit);
  }
};
FIELDS(EarlyWalker, path);

// Compares the distance in space, so an error in z counts too.
void ExpectNear(const Vector3& a, const Vector3& b, float tolerance = 1e-3f) {
  EXPECT_LT(Distance(a, b), tolerance) << a.x << ", " << a.y << ", " << a.z;
}

}  // namespace

TEST(BezierCurve, StraightLines) {
  for (const char* speed : {"", R"(, "_linearSpeed": false)"}) {
    SCOPED_TRACE(speed);
    BezierCurve& open = MakeCurve(speed, {First, Second});
    EXPECT_NEAR(open.Length(), 10, 1e-4f);
    // Values of t outside 0 to 1 are clamped to the ends: -1 gives x 100 and 2 gives x 110.
    struct { float t, x; } samples[] = {{-1, 100}, {0, 100}, {0.25f, 102.5f}, {0.9f, 109}, {1, 110}, {2, 110}};
    for (auto& s : samples) ExpectNear(open.GetPointAt(s.t), {s.x, 0});

    // Closing adds the way back, which doubles the length to 20. At 0.75, 15 units are covered, 5
    // of them back from 110, hence 105. The last point is now the first anchor.
    open.SetClosed(true);
    EXPECT_NEAR(open.Length(), 20, 1e-4f);
    ExpectNear(open.GetPointAt(0.75f), {105, 0});
    ExpectNear(open.GetLastPoint(), {100, 0});
  }
  // The curve left by the loop is closed and has _linearSpeed false; it answers -1 instead of a
  // ratio.
  EXPECT_EQ(World::Find<BezierCurve>()->GetRatioFromPosition({}), -1);
}

TEST(LevelData, IsReadyForTheFirstCreation) {
  // The walker comes first and refers to a path that is listed last and inactive, so its creation
  // succeeds only if the whole level has been read before.
  LoadLevel(R"([{"name": "Walker", "components": [{"type": "EarlyWalker", "path": "#path"}]},
    {"name": "Ground", "components": [{"type": "CustomEdgeCollider"}]},
    {"name": "Path", "id": "path", "active": false, "components": [{"type": "BezierCurve"}], "children": [
      {"components": [{"type": "BezierPoint"}]}, {"position": [7, 0], "components": [{"type": "BezierPoint"}]}]}])");
  EarlyWalker& walker = *World::Find<EarlyWalker>();
  ExpectNear(walker.end, {7, 0});
  EXPECT_EQ(walker.ground, 1);
  BezierCurve& copy = World::Instantiate(*walker.path);
  ExpectNear(copy.GetLastPoint(), {7, 0});
  // The anchors of the copy must belong to the copy and not to the curve it was made from.
  EXPECT_EQ(copy.Points()[1]->Curve(), &copy);
}

TEST(BezierCurve, RatioOfTheNearestPoint) {
  BezierCurve& curve = MakeCurve("", {First, Second});
  // The nearest point is clamped at the start but not at the end: x 90 gives 0, while x 111 gives
  // 11 / 10 = 1.1.
  struct { Vector3 position; float ratio; } cases[] = {
      {{105, 3}, 0.5f}, {{102.3f, -1}, 0.23f}, {{90, 1}, 0}, {{111, 0}, 1.1f}};
  for (auto& c : cases) EXPECT_NEAR(curve.GetRatioFromPosition(c.position), c.ratio, 1e-4f) << c.position.x;
  // Only the object is moved. The curve must notice this by itself, as no anchor was touched.
  curve.Object().SetPosition({0, 50});
  EXPECT_NEAR(curve.GetRatioFromPosition({5, 50}), 0.5f, 1e-4f);
  ExpectNear(curve.GetClosestPointFromPosition({4, 53}), {4, 50});
}

TEST(BezierCurve, EqualStepsOfABentCurveCoverEqualDistances) {
  BezierCurve& curve = MakeCurve("", {Leaving, Arriving, R"("position": [30, 0, 0], "components": [{"type": "BezierPoint"}])"});
  // At 0.5 the four control points weigh 1/8, 3/8, 3/8 and 1/8. So y is 10 * 6/8 = 7.5, and x is
  // 100 + 10 * 4/8 = 105.
  ExpectNear(BezierCurve::GetPoint(*curve.Points()[0], *curve.Points()[1], 0.5f), {105, 7.5f});
  // The bend is 20 long, and so is the straight run from x 10 to 30.
  EXPECT_NEAR(curve.Length(), 20 + 20, 0.2f);
  Vector3 previous = curve.GetPointAt(0);
  for (int i = 1; i <= 100; ++i) {
    Vector3 next = curve.GetPointAt(i / 100.0f);
    EXPECT_NEAR(Distance(previous, next), curve.Length() / 100, 0.02f) << i;
    EXPECT_NEAR(curve.GetRatioFromPosition(next), i / 100.0f, 0.01f);
    previous = next;
  }
}

TEST(BezierCurve, CurvesWithoutLengthStayWhereTheyAre) {
  // Without anchors the curve's own position is the answer, and a null entry in the list counts as
  // no anchor.
  ExpectNear(MakeCurve("", {}).GetPointAt(0.5f), {100, 0});
  ExpectNear(MakeCurve(R"(, "points": [null])", {}).GetPointAt(0.5f), {100, 0});
  BezierCurve& curve = MakeCurve("", {Second, Second, Second});
  ExpectNear(curve.GetPointAt(0.5f), {110, 0});
  // All anchors coincide, so the length to divide by is zero; the ratio is 0 and not NaN.
  EXPECT_EQ(curve.GetRatioFromPosition({3, 3}), 0);
  // An empty segment in the middle is passed over.
  BezierCurve& partly = MakeCurve("", {First, Second, Second, First});
  // The segments are 10, 0 and 10 long. At 0.75, 15 of 20 units are covered, which lies 5 into the
  // way back.
  ExpectNear(partly.GetPointAt(0.75f), {105, 0});
  EXPECT_NEAR(partly.GetRatioFromPosition({110, 1}), 0.5f, 1e-4f);
}

TEST(BezierCurve, Editing) {
  BezierCurve& curve = MakeCurve("", {First, Second, Second});
  BezierPoint& added = curve.AddPointAt({110, 10});
  EXPECT_EQ(added.Object().name, "Point 3");
  EXPECT_EQ(curve.GetPointIndex(added), 3);
  EXPECT_EQ(added.Curve(), &curve);
  // The two anchors at x 110 add nothing between them, so it is 10 to reach them and 10 up to the
  // new one.
  EXPECT_NEAR(curve.Length(), 20, 1e-4f);

  added.SetHandle1({1, 0, 0});
  EXPECT_EQ(added.Handle2(), Vector3(-1, 0, 0));
  EXPECT_TRUE(curve.IsDirty());
  // Called for its effect: it computes the length and clears the dirty flag. Setting the same
  // handle again must then leave the flag clear.
  curve.Length();
  added.SetHandle1({1, 0, 0});
  EXPECT_FALSE(curve.IsDirty());
  added.handleStyle = BezierPoint::HandleStyle::None;
  // With style None the opposite handle is not mirrored, and setting one handle turns the style
  // into Broken.
  added.SetHandle1({2, 0, 0});
  EXPECT_EQ(added.Handle2(), Vector3(-1, 0, 0));
  EXPECT_EQ(added.handleStyle, BezierPoint::HandleStyle::Broken);

  curve.RemovePoint(added);
  EXPECT_EQ(curve.GetPointIndex(added), -1);
  EXPECT_NEAR(curve.Length(), 10, 1e-4f);
}

TEST(BezierCurve, AnyDegree) {
  // The arguments are i out of n, and i above n gives 0. The last result fits an int although the
  // factorial of 20 does not, so it cannot be computed from int factorials.
  struct { int i, n, result; } cases[] = {{2, 4, 6}, {0, 5, 1}, {5, 5, 1}, {6, 5, 0}, {10, 20, 184756}};
  for (auto& c : cases) EXPECT_EQ(BezierCurve::BinomialCoefficient(c.i, c.n), c.result);
  const Vector3 points[] = {{0, 0}, {0, 10}, {10, 10}, {10, 0}};
  // Two points are a straight line, a quarter of which is 2.5. All four must agree with the cubic
  // formula.
  ExpectNear(BezierCurve::GetPoint(0.25f, std::span(points, 2)), {0, 2.5f});
  ExpectNear(BezierCurve::GetPoint(0.3f, points),
             BezierCurve::GetCubicCurvePoint(points[0], points[1], points[2], points[3], 0.3f));
}
