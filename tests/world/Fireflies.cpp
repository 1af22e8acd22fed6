#include "LoadLevel.h"
#include "platform/drawing/Renderer.h"
#include "world/fireflies/FireflyBoid.h"

namespace Talvo {
namespace {

class Fireflies : public testing::Test {
 protected:
  void Load(int segments) {
    LoadLevel(R"([
      {"name": "Line", "id": "line", "active": false, "components": [{"type": "LineRenderer"}]},
      {"name": "Joint", "id": "joint", "active": false, "components": [{"type": "SpriteRenderer"}]},
      {"name": "Target", "id": "target", "position": [4, 1], "components": [
        {"type": "BoidTarget", "m_WaitForever": true, "m_ReachDistance": 0.05}, {"type": "BoidPath", "m_Targets": ["#target"]}]},
      {"name": "Firefly", "components": [{"type": "FireflyBoid", "m_SegmentLinePrefab": "#line", "InitialPath": "#target",
        "m_SegmentJointPrefab": "#joint", "m_InitialSegmentsDeviation": 0, "m_InitialSegments": )" +
              std::to_string(segments) + R"(}], "children": [{"components": [{"type": "SpriteRenderer"}]}]}])");
    firefly = World::Find<FireflyBoid>();
    lines = firefly->Object().GetAllInChildren<LineRenderer>(true);
  }
  void Wait(float seconds) {
    for (int i = RoundToInt(seconds * 60); i > 0; --i) {
      Utils::DeltaTime = 1 / 60.0f;
      Utils::Time += Utils::DeltaTime;
      World::Frame(Utils::DeltaTime);
    }
  }
  int Shown() const {
    int count = 0;
    for (const LineRenderer* line : lines) count += line->Enabled();
    return count;
  }

  FireflyBoid* firefly = nullptr;
  std::vector<LineRenderer*> lines;
};

TEST_F(Fireflies, DragATrailThatFadesOut) {
  const std::vector<float> opacities[] = {{1}, {1}, {1, 0.2f}, {1, 0.5f, 0.2f}, {1, 1, 0.5f, 0.2f}};
  const std::size_t joints[] = {0, 0, 0, 1, 2};
  for (int segments = 0; segments < 5; ++segments) {
    Load(segments);
    std::vector<float> found;
    for (const LineRenderer* line : lines) found.push_back(line->startColor.a);
    EXPECT_EQ(found, opacities[segments]);
    EXPECT_EQ(firefly->Object().GetAllInChildren<SpriteRenderer>(true).size(), joints[segments] + 1);
  }
}

TEST_F(Fireflies, HopToTheirTargetAndFoldTheTrailThere) {
  Load(4);
  int hops = 0;
  for (int i = 0; i < 60; ++i) {
    const Vector3 before = firefly->Position();
    Wait(1 / 60.0f);
    hops += before != firefly->Position();
  }
  EXPECT_GT(hops, 3);
  EXPECT_LT(hops, 22);                          // not in every frame
  Wait(4);
  EXPECT_LT(Distance(firefly->Position(), {4, 1}), 0.06f);
  EXPECT_EQ(Shown(), 0);

  World::FindByName("Target")->SetPosition({-9, 0});
  Wait(0.2f);
  EXPECT_GT(Shown(), 0);
  const Vector3 head = lines[0]->positions[0], tail = lines[3]->positions[1];
  firefly->Teleport({100, 0});
  EXPECT_EQ(lines[0]->positions[0], head + Vector3(100, 0));
  EXPECT_EQ(lines[3]->positions[1], tail + Vector3(100, 0));
}

}  // namespace
}  // namespace Talvo
