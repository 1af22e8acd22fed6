/*
 * Drives fireflies through whole simulated frames, first a lone one that follows a path, then
 * those that belong to the girl. The first fixture loads small JSON scenes and keeps pointers to
 * the firefly and its trail lines, so each load has to refresh them before they are read. The
 * second one builds paths by name and sends fireflies to them through her controller, whose count
 * and priorities the tests then check. Nothing moves between two calls of Wait, so results that
 * need time are read only after one.
 */
#include "../character/GirlTest.h"
#include "platform/drawing/Renderer.h"
#include "presentation/particles/SimpleParticleSystem.h"
#include "world/fireflies/FirefliesConstellationController.h"
#include "world/fireflies/FirefliesController.h"
#include "world/fireflies/FireflyPickUpTrigger.h"

namespace Talvo {
namespace {

class Fireflies : public testing::Test {
 protected:
  // The two prefabs and the firefly that refers to them come in one scene, with the segment count
  // spliced into the raw string as a number. The prefabs are inactive, so they serve as patterns
  // and are not themselves part of the trail.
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
  // Runs in steps of a sixtieth of a second, rounded to whole frames: 0.2 gives 12 frames, and
  // anything under half a frame gives none. The clock is moved on before the frame, so components
  // see the new time.
  void Wait(float seconds) {
    for (int i = RoundToInt(seconds * 60); i > 0; --i) {
      Utils::DeltaTime = 1 / 60.0f;
      Utils::Time += Utils::DeltaTime;
      World::Frame(Utils::DeltaTime);
    }
  }
  // A folded trail keeps its line renderers and switches them off, so the enabled ones are counted
  // and not the size of the list.
  int Shown() const {
    int count = 0;
    for (const LineRenderer* line : lines) count += line->Enabled();
    return count;
  }

  FireflyBoid* firefly = nullptr;
  std::vector<LineRenderer*> lines;
};

TEST_F(Fireflies, DragATrailThatFadesOut) {
  // The index is the number of segments. The fade is counted from the tail, 0.2 and then 0.5,
  // while the first line stays at 1. With no segments there is still one line.
  const std::vector<float> opacities[] = {{1}, {1}, {1, 0.2f}, {1, 0.5f, 0.2f}, {1, 1, 0.5f, 0.2f}};
  // Joints appear only from the third segment on: 4 segments give 2. The firefly's own child has a
  // sprite too, hence the + 1 below.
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
  // Counts frames in which the position changed at all. Fewer than 22 of 60 means that she rests
  // in about two frames of three.
  int hops = 0;
  for (int i = 0; i < 60; ++i) {
    const Vector3 before = firefly->Position();
    Wait(1 / 60.0f);
    hops += before != firefly->Position();
  }
  EXPECT_GT(hops, 3);
  EXPECT_LT(hops, 22);                          // not in every frame
  Wait(4);
  // A little more than the reach distance of 0.05 that the target is given.
  EXPECT_LT(Distance(firefly->Position(), {4, 1}), 0.06f);
  EXPECT_EQ(Shown(), 0);

  World::FindByName("Target")->SetPosition({-9, 0});
  Wait(0.2f);
  EXPECT_GT(Shown(), 0);
  // Copies, taken before the move, since the arrays in the lines are about to change. The argument
  // of Teleport is an offset, so both ends of the trail must shift by exactly 100.
  const Vector3 head = lines[0]->positions[0], tail = lines[3]->positions[1];
  firefly->Teleport({100, 0});
  EXPECT_EQ(lines[0]->positions[0], head + Vector3(100, 0));
  EXPECT_EQ(lines[3]->positions[1], tail + Vector3(100, 0));
}

TEST_F(Fireflies, SparksStayWhereTheyWereThrown) {
  LoadLevel("[]");
  SceneObject& object = World::Instantiate(World::LoadTemplate("templates/creatures/fireflies/Firefly.json"));
  object.GetComponent<SimpleParticleSystem>()->ThrowParticle({1, 1}, {1, 0});
  const SceneObject* spark = nullptr;
  for (const SpriteRenderer* sprite : World::FindAll<SpriteRenderer>())
    if (sprite->Enabled() && sprite->Object().name == "Spark(Clone)") spark = &sprite->Object();
  ASSERT_TRUE(spark);
  // An ordinary move to 5 leaves the spark at 1. The teleport then adds 100 to both, giving 101;
  // were it a destination, the spark would have gone only 95 further.
  object.SetPosition({5, 0});
  EXPECT_EQ(spark->Position(), Vector3(1, 1));
  object.GetComponent<FireflyBoid>()->Teleport({100, 0});
  EXPECT_EQ(spark->Position(), Vector3(101, 1)) << "but she takes them along to another place";
  World::Destroy(object);
  Wait(0.1f);
  EXPECT_FALSE(World::FindByName("Spark(Clone)"));
}

// --- hers --------------------------------------------------------------------------------------------------------

struct HerFireflies : GirlTest {
  // The default object keeps the list valid JSON, as a comma always follows the floor.
  void Start(const std::string& objects = R"({"name": "Nothing"})") {
    GirlTest::Start(Line({{-50, 0}, {50, 0}}) + "," + objects, {0, 0.1f});
    fireflies = girl->Fireflies();
    ASSERT_TRUE(fireflies);
  }
  // One object is both the path and its only target, by referring to its own id. The target waits
  // forever, so a firefly that arrives stays until something calls it away.
  static std::string Path(const std::string& name, float x, const std::string& priority, const std::string& type = "BoidPath") {
    return R"({"name": ")" + name + R"(", "id": ")" + name + R"(", "position": [)" + std::to_string(x) + R"(, 1], "components": [
        {"type": "BoidTarget", "m_WaitForever": true, "m_ReachDistance": 0.1}, {"type": ")" + type + R"(", "m_Targets": ["#)" +
           name + R"("], "m_Priority": ")" + priority + R"("}]})";
  }
  static BoidPath& PathOf(const char* name) { return *World::FindByName(name)->GetComponent<BoidPath>(); }

  FirefliesController* fireflies = nullptr;
};

TEST_F(HerFireflies, GoWhereTheyAreCalledUnlessSomethingElseMattersMore) {
  Start(Path("Low", 3, "Script") + "," + Path("High", -3, "Gameplay") + "," + Path("Other", 5, "Script"));
  fireflies->SetNumFireflies(2, false);
  Wait(3);                                       // both are home
  // Both are free here, so the first call takes the newest and the next call gets the other one.
  FireflyBoid* newest = fireflies->SendAvailableFireflyToPath(PathOf("High"));
  ASSERT_TRUE(newest);
  FireflyBoid* oldest = fireflies->SendAvailableFireflyToPath(PathOf("Low"));
  EXPECT_NE(oldest, newest);
  // She is on a Gameplay path, which a Script path may not take her from, so the call yields null.
  // The index 2 further down fails for another reason: with two fireflies only 0 and 1 exist.
  EXPECT_FALSE(fireflies->SendFireflyToPath(*newest, PathOf("Low")));
  EXPECT_EQ(fireflies->SendAvailableFireflyToPath(PathOf("Other")), oldest) << "an equal call replaces the old one";
  EXPECT_FALSE(fireflies->SendFireflyToPathWithIndex(PathOf("High"), 2));
  fireflies->SetNumFireflies(1, false);
  EXPECT_EQ(fireflies->SendFireflyToPathWithIndex(PathOf("High"), 0), newest) << "the oldest goes first";
  fireflies->RecollectFireflies();
  Wait(4);
  EXPECT_LT(Distance(newest->Position(), girl->Position()), 3);
  fireflies->SendFireflyToPath(*newest, PathOf("High"));
  // The path lies 3 to the side and 1 up, about 3.2 from the girl, so a firefly waiting there is
  // beyond 2.5 and one at home is within it.
  Wait(3);
  EXPECT_GT(Distance(newest->Position(), girl->Position()), 2.5f);
  World::Destroy(*World::FindByName("High"));    // with its level
  Wait(4);
  EXPECT_LT(Distance(newest->Position(), girl->Position()), 2.5f);
  // The loaded count is clamped to the range 0 to 100.
  for (int count : {-4, 1000000000}) {           // a damaged save
    Json section = Json::Object();
    section.Set("NumFireflies", count);
    fireflies->DeserializeSection(SectionType::Progress, section);
    EXPECT_EQ(fireflies->GetNumFireflies(), count < 0 ? 0 : 100);
  }
}

TEST_F(HerFireflies, ComeWithHerWhenSheFindsThem) {
  Start();
  World::Instantiate(World::LoadTemplate("templates/creatures/fireflies/LostFirefly.json"), Vector3(8, 0.6f));
  auto* lost = World::Find<FireflyPickUpTrigger>();
  Wait(1);
  EXPECT_FALSE(lost->IsCollected());
  girl->Teleport({8, 0.1f, 0});
  Wait(0.2f);
  EXPECT_TRUE(lost->IsCollected());
  // Being collected and vanishing are two steps: the flag is set at once, the object is switched
  // off a little later.
  Wait(0.6f);
  EXPECT_FALSE(lost->Object().ActiveSelf());
  EXPECT_EQ(fireflies->GetNumFireflies(), 1);
}

TEST_F(HerFireflies, FillAConstellationAndAreNotLostOnTheWay) {
  std::string stars, list;
  for (int i = 0; i < 3; ++i) {
    stars += Path("Star" + std::to_string(i), static_cast<float>(4 + i), "Gameplay", "FirefliesRunwayTarget") + ",";
    list += (i ? "," : "") + ("\"#Star" + std::to_string(i)) + "\"";
  }
  Start(stars + R"({"name": "Hub", "active": false, "components": [{"type": "FirefliesConstellationController",
      "m_FirstTarget": 2, "m_Targets": [)" + list + R"(]}]})");
  for (SceneObject* object : Scenes::At(0).Roots())
    if (object->name == "Hub") object->SetActive(true);
  auto& hub = *World::Find<FirefliesConstellationController>();
  // A reference, so that it shows the current value after the sending, while the next line keeps a
  // copy of the old one.
  const int& saved = MainManager::PlayerProgression()->NumConstellationFireflies;
  const int before = saved;
  fireflies->SetNumFireflies(2, false);
  Wait(1);
  hub.SendAllFirefliesNoSaving();
  EXPECT_EQ(hub.GetLastFirefliesSent(), 2);
  // Targets are filled from index 2 and wrap around: two fireflies take 2 and then 0, which leaves
  // 1 free.
  EXPECT_FALSE(PathOf("Star2").IsAvailable);
  EXPECT_FALSE(PathOf("Star0").IsAvailable);
  EXPECT_TRUE(PathOf("Star1").IsAvailable);
  // They leave her count and enter the saved one at the moment of sending, not on arrival, so a
  // save made during the flight loses none.
  EXPECT_EQ(fireflies->GetNumFireflies(), 0);
  EXPECT_EQ(saved, before + 2) << "whatever is saved now";
  Wait(15);
  EXPECT_TRUE(PathOf("Star2").IsAvailable) << "they are there, and the stars shine by themselves";
  // More than the three targets there are; the call only has to return.
  hub.LastTargetsPlaySuccess(7);
}

TEST_F(HerFireflies, LightThreeStarsTogether) {
  Start();
  World::Instantiate(World::LoadTemplate("templates/machines/ThreeStars.json"));
  auto lit = [] { return World::FindByName("Lines") != nullptr; };
  fireflies->SetNumFireflies(2, false);
  Wait(12);
  EXPECT_FALSE(lit());
  fireflies->SetNumFireflies(3, false);
  // She goes out of reach and returns, so that the third firefly is tried on a fresh approach.
  girl->Teleport({20, 0.1f, 0});
  Wait(0.5f);
  girl->Teleport({0, 0.1f, 0});
  Wait(12);
  EXPECT_TRUE(lit());
  girl->Teleport({20, 0.1f, 0});
  Wait(4);
  EXPECT_FALSE(lit());
  EXPECT_EQ(fireflies->GetNumFireflies(), 3);
}

}  // namespace
}  // namespace Talvo
