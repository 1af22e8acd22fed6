// Lines and filled shapes that follow the collider beside them.

#include "presentation/shapes/ShapesFromColliders.h"

#include <gmock/gmock.h>

#include "LoadLevel.h"
#include "platform/system/Log.h"

using namespace Talvo;

namespace {

// The points of a circle come from sines and cosines, so they are compared with a tolerance
// instead of exactly.
constexpr float Near = 1e-4f;

// A template, because it takes lists of different vector types. Each point is reduced to a
// Vector2, so a z value is not compared.
template <class Points>
void ExpectPoints(const Points& points, const std::vector<Vector2>& expected) {
  // A wrong count ends the helper here, which keeps the loop from reading past the end. The
  // calling test goes on.
  ASSERT_EQ(points.size(), expected.size());
  for (std::size_t i = 0; i < expected.size(); ++i) EXPECT_LT(Distance(Vector2(points[i]), expected[i]), Near) << i;
}
const Mesh& MeshOf(const char* name) { return *World::FindByName(name)->GetComponent<MeshFilter>()->mesh; }

}  // namespace

TEST(ShapesFromColliders, LinesFollowTheCollider) {
  LoadLevel(R"([
    {"name": "Circle", "components": [{"type": "CircleCollider", "m_Radius": 2, "m_Offset": [1, 0]},
      {"type": "LineRenderer", "enabled": false}, {"type": "LineFromCircleCollider2D", "numberOfPoints": 4}]},
    {"name": "Edge", "components": [{"type": "EdgeCollider", "m_Points": [[0, 0], [1, 2]], "m_Offset": [5, 5]},
      {"type": "LineRenderer"}, {"type": "LineFromEdgeCollider2D", "SortingLayer": "Foreground", "SortingOrder": 3}]},
    {"name": "Polygon", "components": [{"type": "PolygonCollider", "m_Paths": [[[0, 0], [1, 0], [0, 1]]]},
      {"type": "LineRenderer"}, {"type": "LineFromPolygonCollider2D"}]},
    {"name": "Empty", "components": [{"type": "LineRenderer", "positions": [[1, 1, 0]]},
      {"type": "LineFromEdgeCollider2D"}]}])");
  // The components fill their lines and meshes while the level runs, so one frame has to pass
  // before the results are read.
  World::Frame(0.02f);
  auto line = [](const char* name) -> LineRenderer& { return *World::FindByName(name)->GetComponent<LineRenderer>(); };
  // Four points at quarter turns around (1, 0) with radius 2, and the first one again to close the
  // ring. The collider's offset is part of them.
  ExpectPoints(line("Circle").positions, {{3, 0}, {1, 2}, {-1, 0}, {1, -2}, {3, 0}});
  EXPECT_TRUE(line("Circle").Enabled());
  EXPECT_FALSE(line("Circle").useWorldSpace);
  // Here the points arrive as authored, without the collider's offset of (5, 5).
  ExpectPoints(line("Edge").positions, {{0, 0}, {1, 2}});
  EXPECT_EQ(line("Edge").sortingLayer, SortingLayer::Foreground);
  EXPECT_EQ(line("Edge").sortingOrder, 3);
  ExpectPoints(line("Polygon").positions, {{0, 0}, {1, 0}, {0, 1}, {0, 0}});
  EXPECT_TRUE(line("Polygon").loop);
  // Without a collider the line keeps the one position it was given.
  EXPECT_EQ(line("Empty").positions.size(), 1u);
}

TEST(ShapesFromColliders, MeshesFillTheCollider) {
  LoadLevel(R"([
    {"name": "Box", "components": [{"type": "BoxCollider", "m_Size": [2, 1]}, {"type": "MeshFilter"},
      {"type": "MeshRenderer"}, {"type": "MeshFromBoxCollider2D"}]},
    {"name": "Circle", "components": [{"type": "CircleCollider", "m_Radius": 1}, {"type": "MeshFilter"},
      {"type": "MeshRenderer"}, {"type": "MeshFromCircleCollider2D", "interior": "None"}]},
    {"name": "Polygon", "scale": [2, 1, 1], "components": [{"type": "MeshFilter"}, {"type": "MeshRenderer"},
      {"type": "PolygonCollider", "m_Paths": [[[0, 0], [4, 0], [0, 2]]]},
      {"type": "MeshFromPolygonCollider2D", "isWorldSpaceUV": true}]}])");
  World::Frame(0.02f);
  ExpectPoints(MeshOf("Box").vertices, {{1, 0.5f}, {-1, 0.5f}, {-1, -0.5f}, {1, -0.5f}});
  // The corners are divided by the size of the box, 1 / 2 and 0.5 / 1, so the texture coordinates
  // span one unit around the centre whatever the proportions.
  ExpectPoints(MeshOf("Box").uvs, {{0.5f, 0.5f}, {-0.5f, 0.5f}, {-0.5f, -0.5f}, {0.5f, -0.5f}});
  EXPECT_EQ(MeshOf("Box").triangles.size(), 6u);
  EXPECT_EQ(MeshOf("Circle").vertices.size(), 18u);
  // A polygon with 18 corners splits into 16 triangles. The check is content with 14.
  EXPECT_GE(MeshOf("Circle").triangles.size(), 14u * 3);
  // An interior of None still builds the mesh and merely switches its renderer off.
  EXPECT_FALSE(World::FindByName("Circle")->GetComponent<MeshRenderer>()->Enabled());
  // The coordinates equal the collider's own points: the far corner is at 4, not at 8, although
  // the object is stretched to twice its width.
  ExpectPoints(MeshOf("Polygon").uvs, {{0, 0}, {4, 0}, {0, 2}});
}

TEST(ShapesFromColliders, WhatIsMissingIsToldUnlessNothingIsToBeShown) {
  std::vector<std::string> log;
  // The listener has to be there before the level loads, to miss no message. It holds a reference
  // to the local `log`, so it must be removed before the test returns.
  int listener = Log::AddListener([&](Log::Level, std::string_view text) { log.emplace_back(text); });
  LoadLevel(R"([
    {"name": "Pond", "components": [{"type": "BoxCollider"}, {"type": "MeshFromBoxCollider2D"}]},
    {"name": "Lake", "components": [{"type": "BoxCollider"}, {"type": "MeshFilter"}, {"type": "MeshFromBoxCollider2D"}]},
    {"name": "Sea", "components": [{"type": "BoxCollider"}, {"type": "MeshFromBoxCollider2D", "interior": "None"}]}])");
  World::Frame(0.02f);
  Log::RemoveListener(listener);
  // Pond lacks both parts but reports just the first one missing. Sea lacks them too and stays
  // silent, as it has nothing to show. Any further message would fail the match.
  EXPECT_THAT(log, testing::UnorderedElementsAre("Pond (MeshFromBoxCollider2D) has null meshFilter",
                                                 "Lake (MeshFromBoxCollider2D) has null meshRenderer"));
}
