/*
 * Checks the search for a way between linked points. Start turns points and links into a level and
 * keeps its zone; Find searches between two indices and returns a copy of the path. An empty path
 * means that no way was found, that start and goal are the same, or that the way was too long.
 */
#include "world/navigation/NavigationZone.h"

#include "LoadLevel.h"

using namespace Talvo;

namespace {

class NavigationTest : public testing::Test {
 protected:
  void Start(const std::vector<Vector2>& points, const std::vector<std::pair<int, int>>& links) {
    std::string objects, all, neighbours;
    auto reference = [](int i) { return "\"#p" + std::to_string(i) + "\""; };
    for (int i = 0; i < static_cast<int>(points.size()); ++i) {
      objects += "{\"id\": \"p" + std::to_string(i) + "\", \"position\": [" + std::to_string(points[i].x) + "," +
                 std::to_string(points[i].y) + R"(], "components": [{"type": "NavigationPoint"}]}, )";
      // Listed in the order of points, so that an index in a test is also the index in the zone.
      all += (i ? "," : "") + reference(i);
    }
    for (const auto& [a, b] : links)
      neighbours += (neighbours.empty() ? "" : ",") + ("{\"A\": " + reference(a)) + ", \"B\": " + reference(b) + "}";
    LoadLevel("[" + objects + R"({"components": [{"type": "NavigationZone", "Points": [)" + all + R"(], "Neighbours": [)" +
              neighbours + "]}]}]");
    zone = World::Find<NavigationZone>();
  }
  std::vector<int> Find(int from, int to) {
    zone->FindPath(*zone->Points[from], *zone->Points[to]);
    return {zone->Path().begin(), zone->Path().end()};
  }
  NavigationZone* zone = nullptr;
};

}  // namespace

TEST_F(NavigationTest, FindsTheWayOfTheShortestSteps) {
  //  1 - 2 - 3     4
  //  |       |
  //  0 ----- 5
  Start({{0, 0}, {0, 1}, {1, 1}, {2, 1}, {9, 9}, {2, 0}}, {{0, 1}, {1, 2}, {2, 3}, {3, 5}, {0, 5}});
  // Steps count by the square of their length: four of 1 make 4, and one of 2 makes 4 as well.
  EXPECT_EQ(Find(0, 5), (std::vector{0, 5}));   // 4 either way: what was found first
  EXPECT_EQ(Find(0, 2), (std::vector{0, 1, 2}));
  // By squares this is 3 against 5 by way of 0, though both ways are 3 long.
  EXPECT_EQ(Find(5, 1), (std::vector{5, 3, 2, 1}));
  EXPECT_EQ(Find(0, 4), std::vector<int>());
  EXPECT_EQ(Find(0, 0), std::vector<int>());
}

TEST_F(NavigationTest, GivesUpWhatItCannotHold) {
  std::vector<Vector2> row;
  std::vector<std::pair<int, int>> links;
  for (int i = 0; i < 150; ++i) {
    row.push_back({static_cast<float>(i), 0});
    if (i > 0) links.push_back({i - 1, i});
  }
  Start(row, links);
  EXPECT_EQ(Find(0, 99).size(), 100u);
  // A way of 150 points is dropped whole, not cut short. The search after it shows that nothing of
  // the failure is left behind.
  EXPECT_EQ(Find(0, 149).size(), 0u);
  EXPECT_EQ(Find(0, 3).size(), 4u);
}
