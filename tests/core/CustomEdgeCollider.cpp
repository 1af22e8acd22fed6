/*
 * Checks the lines that make up the ground: which segment lies under a position, the nearest point
 * and normal there, how segments take hits and break, and how a line is read from level data.
 * MakeLine builds a level with one line from Json text, and the tests question that component or
 * the EdgeCollider beside it. A segment goes by the index of the point it starts at, and takes its
 * settings from that point. The test of circles needs no line and loads plain colliders.
 */
#include "core/lines/CustomEdgeCollider.h"

#include <gmock/gmock.h>

#include "LoadLevel.h"
#include "core/lines/Collider2DExtensions.h"

using namespace Talvo;
using testing::ElementsAre;

namespace {

// Both texts are spliced in behind an existing entry, so one that is not empty must begin with a
// comma. The fields go to the component, the pose to its object.
CustomEdgeCollider& MakeLine(const std::string& fields = "", const std::string& pose = "") {
  LoadLevel(R"([{"name": "Ground")" + pose + R"(, "components": [{"type": "CustomEdgeCollider")" + fields + "}]}]");
  return *World::Find<CustomEdgeCollider>();
}
// Up a slope, along a shelf, and down again.
const std::string Hill = R"(, "ComponentID": "Hill", "m_Points": [{"Position": [0, 0]},
  {"Position": [4, 4], "Collision": "OneWay"}, {"Position": [8, 4], "NumHitsLeft": 2}, {"Position": [12, 0]}])";

class EdgeListener : public Component,
                     public CustomEdgeCollider::IEdgeHitListener,
                     public CustomEdgeCollider::IEdgeBrokenListener {
  COMPONENT(EdgeListener, Component);

 public:
  std::vector<std::string> calls;
  void OnEdgeHit(int i, int left) override { calls.push_back("hit " + std::to_string(i) + " " + std::to_string(left)); }
  void OnEdgeBroken(int i) override { calls.push_back("broken " + std::to_string(i)); }
};
FIELDS(EdgeListener);

void ExpectNear(Vector2 a, Vector2 b) { EXPECT_LT(Distance(a, b), 1e-4f) << a.x << ", " << a.y; }

}  // namespace

TEST(CustomEdgeCollider, DefaultLine) {
  CustomEdgeCollider& line = MakeLine();
  EXPECT_THAT(line.GetComponent<EdgeCollider>()->Points(), ElementsAre(Vector2(-5, 0), Vector2(5, 0)));
  for (float x : {-90, 0, 90}) EXPECT_EQ(line.GetVertexIndexAtPosition({x, 3}), 0);
  struct { float x; bool within; } cases[] = {{-5.1f, false}, {-5, true}, {5, true}, {5.1f, false}};
  for (auto& c : cases) EXPECT_EQ(line.IsPositionWithinRange({c.x, 9}), c.within) << c.x;
  ExpectNear(line.GetNormalAtIndex(0), {0, 1});
}

TEST(CustomEdgeCollider, SegmentUnderAPosition) {
  CustomEdgeCollider& line = MakeLine(Hill);
  // Where two segments meet at an x, the one whose endless line is nearer wins. From (4, 9) the
  // slope's line is about 3.5 away and the shelf's 5, so it is index 0; the foot of the
  // perpendicular, (6.5, 6.5), lies past the segment and is pulled back to (4, 4). On a tie the
  // lower index stays.
  struct { Vector2 position; int index, unclamped; Vector2 nearest, deepNearest; } cases[] = {
      {{2, 2}, 0, 0, {2, 2}, {2, 2}},
      {{6, 5}, 1, 1, {6, 4}, {6, 4}},
      {{4, 9}, 0, 0, {4, 4}, {4, 4}},          // the slope's line comes nearer than the shelf's
      {{4, 4}, 0, 0, {4, 4}, {4, 4}},          // a tie
      {{8, 1}, 2, 2, {9.5f, 2.5f}, {9.5f, 2.5f}},
      {{-3, 0}, 0, -1, {0, 0}, {0, 0}},
      {{15, 0}, 2, -1, {12, 0}, {12, 0}}};
  for (auto& c : cases) {
    SCOPED_TRACE(testing::Message() << c.position.x << ", " << c.position.y);
    EXPECT_EQ(line.GetVertexIndexAtPosition(c.position), c.index);
    EXPECT_EQ(line.GetVertexIndexAtPositionNoClamping(c.position), c.unclamped);
    ExpectNear(line.GetClosestPointOnEdge(c.position), c.nearest);
    ExpectNear(line.DeepGetClosestPointOnEdge(c.position), c.deepNearest);
  }
  // Index 3 is the last point, with no segment after it, so the point itself comes back. Index 4
  // does not exist and gives zero.
  ExpectNear(line.GetClosestPointOnEdge({1, 1}, 3), {12, 0});
  ExpectNear(line.GetClosestPointOnEdge({1, 1}, 4), {0, 0});
  EXPECT_TRUE(line.VertexAtPosition({6, 5}).IsOneWay());
  EXPECT_EQ(line.GetClosestHorizontalDistanceToExtremes({10, 0}), 2);

  EdgeInformation edge;
  EXPECT_FALSE(line.GetEdgeInformationAtIndex(-1, edge));
  EXPECT_EQ(edge.Normal, Vector2());
  EXPECT_FALSE(line.GetEdgeInformationAtIndex(4, edge));
  EXPECT_TRUE(line.GetEdgeInformationAtPosition({2, 2}, edge));
  // The normal points to the left of the direction of the line: along (4, 4) that is (-4, 4),
  // brought to length 1.
  ExpectNear(edge.Normal, Normalize(Vector2(-1, 1)));
}

TEST(CustomEdgeCollider, AuthoredRightToLeft) {
  CustomEdgeCollider& line = MakeLine(R"(, "m_Points": [{"Position": [4, 0]}, {"Position": [2, 0]}, {"Position": [0, 0]}])");
  EXPECT_TRUE(line.IsInverted());
  EXPECT_TRUE(line.IsPositionWithinRange({1, 0}));
  EXPECT_EQ(line.GetVertexIndexAtPosition({9, 0}), 1);
  EXPECT_EQ(line.GetVertexIndexAtPosition({-9, 0}), 0);
  // From right to left, the left-hand side is below, so the normal points down.
  ExpectNear(line.GetClosestPointAndNormalAtPosition({1, 3}).normal, {0, -1});
}

TEST(CustomEdgeCollider, NormalsStayUprightUnderScale) {
  // An authored normal is divided by the scale, not multiplied, and brought to length 1 again: (1,
  // 1) under (2, 1) becomes (0.5, 1), the direction of (1, 2). Multiplied, it would no longer
  // stand at right angles to the stretched surface.
  struct { const char *scale, *normal; Vector2 result; } cases[] = {
      {"[-1, 1]", "[1, 0]", {-1, 0}}, {"[-1, 1]", "[0, 1]", {0, 1}}, {"[2, 1]", "[1, 1]", Normalize(Vector2(1, 2))}};
  for (auto& c : cases) {
    CustomEdgeCollider& line =
        MakeLine(std::string(R"(, "m_Points": [{"Normal": )") + c.normal + R"(}, {"Position": [1, 0]}])",
                 std::string(R"(, "scale": )") + c.scale);
    ExpectNear(line.GetNormalAtIndex(0), c.result);
  }
}

TEST(CustomEdgeCollider, HitsAndTheirMemory) {
  CustomEdgeCollider& line = MakeLine(Hill);
  auto& listener = World::Create("Listener").AddComponent<EdgeListener>();
  line.ListenEdgeHit(listener);
  line.ListenEdgeBroken(listener);
  // The point has 2 hits: the first leaves 1, the second leaves 0 and breaks it after the hit is
  // told, and the third tells nothing. Index 7 is out of range and ignored.
  for (int i = 0; i < 3; ++i) line.HitAtIndex(2);
  line.HitAtIndex(7);
  EXPECT_THAT(listener.calls, ElementsAre("hit 2 1", "hit 2 0", "broken 2"));
  line.ReleaseEdgeHit(listener);
  // Point 0 has the default of one hit, so this breaks it at once. The listener still hears of
  // that, as the two kinds of calls are released apart.
  line.HitAtIndex(0);
  EXPECT_THAT(listener.calls, ElementsAre("hit 2 1", "hit 2 0", "broken 2", "broken 0"));

  Json saved = Json::Object();
  line.SerializeSection(SectionType::Progress, saved);
  CustomEdgeCollider& again = MakeLine(Hill);
  again.DeserializeSection(SectionType::Progress, saved);
  EXPECT_TRUE(again.VertexAt(0).IsBroken() && again.VertexAt(2).IsBroken());
  EXPECT_FALSE(again.VertexAt(1).IsBroken() || again.VertexAt(3).IsBroken());

  // An entry without the number reads as 0 hits, and a point past the end of the list keeps its
  // own: point 3 stays at 1.
  Json partly = Json::Parse(R"({"Test": {"Hill": {"Points": [{"NumHitsLeft": 4}, {}, 7]}}})");
  again.DeserializeSection(SectionType::Progress, partly);
  EXPECT_EQ(again.VertexAt(0).NumHitsLeft, 4);
  EXPECT_EQ(again.VertexAt(1).NumHitsLeft, 0);
  EXPECT_EQ(again.VertexAt(3).NumHitsLeft, 1);
}

TEST(CustomEdgeCollider, SwitchesItsShapeToo) {
  CustomEdgeCollider& line = MakeLine();
  line.Disable();
  EXPECT_FALSE(line.Enabled() || line.GetComponent<EdgeCollider>()->Enabled());
  line.Enable();
  EXPECT_TRUE(line.Enabled() && line.GetComponent<EdgeCollider>()->Enabled());
}

TEST(Collider2DExtensions, WhatACircleCovers) {
  const char* ball = R"({"type": "CircleCollider", "m_Radius": 1})";
  const char* box = R"({"type": "BoxCollider"})";
  const char* diamond = R"({"type": "PolygonCollider", "m_Paths": [[[1, 0], [0, 1], [-1, 0], [0, -1]]]})";
  // The box goes by its corners, which lie about 0.707 from its middle: a radius of 0.8 takes all
  // four, 0.7 none, and 0.6 from (0.5, 0) the right two, a share of 0.5. The ball is half covered
  // when the circle just reaches its middle, as from (3, 0) with a radius of 3.
  struct { const char* shape; Vector3 centre; float radius, covered; bool full, touches; } cases[] = {
      {ball, {1, 0}, 3, 1, true, true},       {ball, {3, 0}, 3, 0.5f, false, true},
      {ball, {5, 0}, 3, 0, false, false},     {ball, {0, 0}, 0.5f, 1, false, true},
      {box, {0, 0}, 0.8f, 1, true, true},     {box, {0, 0}, 0.7f, 0, false, true},
      {box, {0.5f, 0}, 0.6f, 0.5f, false, true}, {box, {2, 0}, 1, 0, false, false},
      {diamond, {0, 0}, 1, 0, true, false},   {diamond, {1, 0}, 0.5f, 0.25f, false, true},
      {R"({"type": "EdgeCollider"})", {0, 0}, 9, 0, false, false}};
  for (auto& c : cases) {
    SCOPED_TRACE(testing::Message() << c.shape << " " << c.centre.x << " " << c.radius);
    LoadLevel(std::string(R"([{"name": "Shape", "components": [)") + c.shape + "]}]");
    auto* shape = World::Find<Collider>();
    EXPECT_NEAR(GetPercentageCoveredByCircle(shape, c.centre, c.radius), c.covered, 1e-5f);
    EXPECT_EQ(IsFullyCoveredByCircle(shape, c.centre, c.radius), c.full);
    EXPECT_EQ(IntersectsWithCircle(shape, c.centre, c.radius), c.touches);
  }
  EXPECT_EQ(GetPercentageCoveredByCircle(nullptr, {}, 1), 0);
}

TEST(CustomEdgeCollider, PlainPointsTakeTheLinesOwnSegments) {
  // Point 1 is written out as an object: it still takes Sand from the line, but not OneWay, while
  // point 0, two plain numbers, takes both.
  CustomEdgeCollider& line = MakeLine(R"(, "m_Segments": {"Material": "Sand", "Collision": "OneWay"}, "m_Points":
    [[0, 0], {"Position": [4, 0], "Slide": "Gameplay"}, {"Position": [8, 0], "Material": "Rock"}, [12, 0]])");
  EXPECT_EQ(line.VertexAt(0).Material, CustomMaterial::Sand);
  EXPECT_TRUE(line.VertexAt(0).IsOneWay());
  EXPECT_EQ(line.VertexAt(1).Material, CustomMaterial::Sand);
  EXPECT_FALSE(line.VertexAt(1).IsOneWay());
  EXPECT_EQ(line.VertexAt(2).Material, CustomMaterial::Rock);
}

TEST(CustomEdgeCollider, ACurvedLinePassesThroughItsPointsAndKeepsItsCorners) {
  CustomEdgeCollider& line = MakeLine(R"(, "m_Curved": true, "m_Points":
    [[0, 0], [4, 0], {"Position": [8, 2], "Material": "Rock"}, [12, 2], [12, -3], [16, -3]])");
  auto on = [&](Vector2 p) { return Distance(line.DeepGetClosestPointOnEdge(p), p) < 1e-4f; };
  for (Vector2 p : {Vector2(0, 0), Vector2(4, 0), Vector2(8, 2), Vector2(12, 2), Vector2(12, -1), Vector2(14, -3)})
    EXPECT_TRUE(on(p)) << p.x << ", " << p.y;
  EXPECT_FALSE(on({2, 0}));                                     // it sinks before it rises
  EXPECT_EQ(line.VertexAtPosition({10, 2}).Material, CustomMaterial::Rock);
  float steepest = 0;
  // Straight from (4, 0) to (8, 2) the rise is 0.5, and the curve may exceed it a little. Points
  // from x 11 on are left out, since on the sheer drop at 12 along.x would be 0.
  for (int i = 0; i + 1 < line.GetPointsCount(); ++i)
    if (line.VertexAt(i + 1).Position.x < 11) {
      Vector2 along = line.VertexAt(i + 1).Position - line.VertexAt(i).Position;
      steepest = Max(steepest, along.y / along.x);
    }
  EXPECT_LT(steepest, 0.8f);
}
