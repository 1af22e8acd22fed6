/*
 * Checks ray casts, separation of two shapes and the filling of outlines against tables of worked
 * cases. Each test walks its table, names the current row for failure messages and compares the
 * results with the numbers in it. The shapes around the origin are shared by the rows, which shift
 * copies of them where needed.
 */
#include "platform/physics/Shapes.h"

#include <gtest/gtest.h>

using namespace platform;

namespace {

// Corners run counterclockwise. The optional third value acts as a radius around the points, so a
// single point with radius 1 makes the circle below.
const ConvexShape Box{{{-1, -1}, {1, -1}, {1, 1}, {-1, 1}}, 4};
const ConvexShape Circle{{{0, 0}}, 1, 1};
const ConvexShape Line{{{-1, 0}, {1, 0}}, 2};

ConvexShape Moved(ConvexShape shape, Vector2 by) {
  for (Vector2& p : shape.points) p += by;
  return shape;
}

bool Near(Vector2 a, Vector2 b) { return Length(a - b) < 1e-3f; }

}  // namespace

TEST(Shapes, RaysHitWhatTheyMeet) {
  // A distance along a ray is not negative, so -1 can stand for no hit.
  constexpr float Miss = -1;
  // The box's left side is at x = -1, so a ray from x = -3 meets it after 2: length 2 just reaches
  // it, 1.99 does not. A start inside gives distance 0 and a normal against the direction.
  struct Case {
    const char* what;
    ConvexShape shape;
    Vector2 origin, direction;
    float length, distance;
    Vector2 normal;
  } cases[] = {
      {"box from the left", Box, {-3, 0}, {1, 0}, 10, 2, {-1, 0}},
      {"just reached", Box, {-3, 0}, {1, 0}, 2, 2, {-1, 0}},
      {"too short", Box, {-3, 0}, {1, 0}, 1.99f, Miss, {}},
      {"from inside", Box, {0.5f, 0}, {1, 0}, 10, 0, {-1, 0}},
      {"away from its side", Box, {1, 0}, {1, 0}, 10, Miss, {}},
      {"along its side", Box, {-3, 1}, {1, 0}, 10, Miss, {}},
      {"circle", Circle, {0, 3}, {0, -1}, 10, 2, {0, 1}},
      {"circle from inside", Circle, {0, 0.5f}, {0, -1}, 10, 0, {0, 1}},
      {"behind the ray", Circle, {0, 3}, {0, 1}, 10, Miss, {}},
      {"line from above", Line, {0.5f, 1}, {0, -1}, 10, 1, {0, 1}},
      {"line from below", Line, {0.5f, -1}, {0, 1}, 10, 1, {0, -1}},
      {"end of a line", Line, {1, 1}, {0, -1}, 10, 1, {0, 1}},
      {"along a line", Line, {-3, 0}, {1, 0}, 10, Miss, {}},
  };
  for (const Case& c : cases) {
    SCOPED_TRACE(c.what);
    float distance = Miss;
    Vector2 normal;
    ASSERT_EQ(CastRay(c.shape, c.origin, c.direction, c.length, distance, normal), c.distance != Miss);
    if (c.distance == Miss) continue;
    EXPECT_NEAR(distance, c.distance, 1e-5f);
    EXPECT_TRUE(Near(normal, c.normal));
  }
}

TEST(Shapes, SeparationPointsFromTheSecondToTheFirst) {
  // A circle at y = 1.5 reaches down to 0.5 while the box's top is at 1, hence -0.5. Two equal
  // circles have no direction between them, and upwards is expected.
  struct Case {
    const char* what;
    ConvexShape first, second;
    float distance;
    Vector2 normal, pointOnSecond;
  } cases[] = {
      {"apart", Moved(Circle, {4, 0}), Box, 2, {1, 0}, {1, 0}},
      {"sunk in a little", Moved(Circle, {0, 1.5f}), Box, -0.5f, {0, 1}, {0, 1}},
      {"sunk in deeply", Moved(Circle, {0, 0.5f}), Box, -1.5f, {0, 1}, {0, 1}},
      {"boxes, level sides", Moved(Box, {0.2f, 1.5f}), Box, -0.5f, {0, 1}, {0.2f, 1}},
      {"line through a box", Moved(Line, {0, 0.75f}), Box, -0.25f, {0, 1}, {0, 1}},
      {"one on the other", Circle, Circle, -2, {0, 1}, {0, 1}},
  };
  for (const Case& c : cases) {
    SCOPED_TRACE(c.what);
    Separation s = Separate(c.first, c.second);
    EXPECT_NEAR(s.distance, c.distance, 1e-3f);
    EXPECT_TRUE(Near(s.normal, c.normal));
    EXPECT_TRUE(Near(s.pointOnSecond, c.pointOnSecond));
    // With overlap the distance is negative: (0, 1) + (0, 1) * -0.5 gives (0, 0.5), the bottom of
    // the sunken circle.
    EXPECT_TRUE(Near(s.pointOnFirst, s.pointOnSecond + s.normal * s.distance));
    EXPECT_EQ(Overlap(c.first, c.second), c.distance <= 0);
  }
}

// Whatever the outline, its pieces are convex, cover its inside once, and leave out the rest.
TEST(Shapes, OutlinesAreFilledExactly) {
  // The comb is a base of 5 by 1 and three teeth of 1 by 2, so 5 + 6 = 11.
  struct Case {
    const char* what;
    std::vector<Vector2> outline;
    float area;
  } cases[] = {
      {"clockwise square", {{0, 0}, {0, 2}, {2, 2}, {2, 0}}, 4},
      {"L", {{0, 0}, {3, 0}, {3, 1}, {1, 1}, {1, 3}, {0, 3}}, 5},
      {"comb", {{0, 0}, {5, 0}, {5, 3}, {4, 3}, {4, 1}, {3, 1}, {3, 3}, {2, 3}, {2, 1}, {1, 1}, {1, 3}, {0, 3}}, 11},
      {"points on a side", {{0, 0}, {1, 0}, {2, 0}, {2, 1}, {2, 2}, {0, 2}}, 4},
      {"a line there and back", {{0, 0}, {2, 0}}, 0},
  };
  for (const Case& c : cases) {
    SCOPED_TRACE(c.what);
    std::vector<ConvexShape> pieces;
    FillOutline(c.outline, pieces);
    float area = 0;
    for (const ConvexShape& piece : pieces) {
      for (int i = 0; i < piece.count; ++i) {
        Vector2 a = piece.points[i], b = piece.points[(i + 1) % piece.count], d = piece.points[(i + 2) % piece.count];
        // Each corner must turn left or go straight, even if the outline was clockwise.
        EXPECT_GE(Cross(b - a, d - b), 0);
        // Signed triangles from the origin add up to the piece's area; overlapping pieces would
        // raise the total and gaps lower it.
        area += Cross(a, b) / 2;
      }
    }
    EXPECT_NEAR(area, c.area, 1e-4f);
  }
}
