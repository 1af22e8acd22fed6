// The machines of the levels, played as they are met, and what lies behind them.

#include "../core/GameTest.h"
#include "character/MainCharacterContextFSM.h"
#include "input/CustomInputManager.h"
#include "save/SaveGameManager.h"
#include "save/progress/PlayerProgressionManager.h"
#include "ui/GUICamera.h"
#include "ui/touch/PollingScreenShotButton.h"
#include "world/fireflies/FirefliesController.h"
#include "world/machines/MillComponent.h"
#include "world/platforms/PlatformTrees.h"
#include "world/sing/BaseSingColorComponent.h"

using namespace Talvo;

namespace {

using ID = PlayerProgressionManager::CollectibleID;
using Action = CustomInputManager::InputAction;

// Plays the real levels by steering her as a player would. All the movements below are built on
// Until, which alone gives input and runs frames, so they scale with the frame rate a test sets.
class JourneyTest : public GameTest {
 protected:
  // Plays on with the stick and a button until `done`; false when that takes too long.
  template <class F>
  bool Until(F&& done, int direction = 0, Action action = Action::None, float seconds = 15) {
    using enum CustomInputManager::InputJoystick;
    // The condition is tested before each frame, so one that already holds costs no time, and one
    // that comes true in the very last frame is missed. With a condition that is never true this
    // simply holds the input for the given time, and the result is ignored.
    for (int i = 0; i < RoundToInt(seconds * static_cast<float>(fps)); ++i) {
      if (done()) return true;
      // The input is given anew for each frame, and no longer once the condition holds.
      if (direction != 0) MainManager::InputManager()->OverrideJoystickInput(direction > 0 ? Right : Left);
      if (action != Action::None) MainManager::InputManager()->OverrideInputAction(action);
      Frames(1);
    }
    return false;
  }
  void WalkTo(float x) {
    // The direction is fixed once, and multiplying by it lets one comparison serve both ways: from
    // 5 to 3 it is -1, and at 2.9 the product is 0.1, so she has arrived. If she is there already,
    // the product is 0 and she takes no step.
    const int direction = girl->Position().x < x ? 1 : -1;
    EXPECT_TRUE(Until([&] { return (girl->Position().x - x) * static_cast<float>(direction) >= 0; }, direction));
  }
  void Jump(int direction) {   // until she stands again
    const float start = girl->Position().x;
    // Held for 0.3 seconds whatever happens, so that she has left the ground before the next line
    // asks whether she stands on it.
    Until([] { return false; }, direction, Action::Jump, 0.3f);
    EXPECT_TRUE(Until([&] { return girl->Controller()->IsGrounded(); }, direction, Action::None, 2)) << "from " << start;
  }
  void JumpOnto(const Transform& target) {
    // The position is read again at each frame, so that a moving platform is followed.
    JumpTo([&] { return target.Position().x; });
  }
  template <class F>
  void JumpTo(F&& x) {   // steering after it
    // Within 0.2 of the target she is not steered at all, which keeps her from swinging to and fro
    // above it.
    auto steer = [&] {
      const float way = x() - girl->Position().x;
      return std::fabs(way) < 0.2f ? 0 : way > 0 ? 1 : -1;
    };
    // Runs one frame at a time so that the steering is decided afresh for each. The jump is held
    // for a third of a second, during which the ground is not asked about, as she still stands on
    // it at first. Then it goes on until she lands, two seconds in all at most. At 30 frames a
    // second that is 10 frames of jumping and no more than 60 altogether.
    for (int i = 0; i < fps * 2 && (i < fps / 3 || !girl->Controller()->IsGrounded()); ++i)
      Until([] { return false; }, steer(), i < fps / 3 ? Action::Jump : Action::None, 1 / static_cast<float>(fps));
  }
  bool Takes(ID id, int direction) {
    return Until([&] { return MainManager::PlayerProgression()->HasCollectible(id); }, direction, Action::None, 4);
  }
  // Looks only at fireflies owned by her, since a level may hold others. Without a single one of
  // hers this is true as well.
  bool AreHerFirefliesNear() const {
    return std::ranges::none_of(World::FindAll<FireflyBoid>(), [&](const FireflyBoid* firefly) {
      return firefly->Owner() == girl->Fireflies() && Distance(firefly->Position(), girl->Position()) > 6;
    });
  }
};

// Walks the whole tree and counts each mention, so that an ID used twice shows as 2. Both loops
// run for any kind of value; plain numbers and strings end the descent.
void CollectIDs(const Json& data, std::map<std::string, int>& found) {
  if (const Json* id = data.Find("m_CollectibleID")) ++found[id->ToString()];
  for (const auto& [key, value] : data.Pairs()) CollectIDs(value, found);
  for (const Json& item : data.Items()) CollectIDs(item, found);
}

// The result points into the given scene and is good only as long as that lives.
Json* RootOf(Json& scene) {   // none in a background
  Json& objects = *scene.Find("objects");
  for (std::size_t i = 0; i < objects.Size(); ++i)
    if (objects[i].Find("SceneRoot")) return &objects[i];
  return nullptr;
}

// Points, and whatever else is a few numbers in a row.
void CollectPoints(const Json& data, std::vector<Vector2>& found) {
  // Takes the first two numbers of a longer row as well, so that colours are collected too. That
  // does no harm where only a large x tells.
  if (data.IsArray() && data.Size() >= 2 && data[0].IsNumber()) found.emplace_back(data[0].ToFloat(), data[1].ToFloat());
  for (const auto& [key, value] : data.Pairs()) CollectPoints(value, found);
  for (const Json& item : data.Items()) CollectPoints(item, found);
}

}  // namespace

// Comparing the whole maps finds three things at once: an ID that lies nowhere, one that lies in
// two places, and a name that is not in the enumeration.
TEST(Journey, EachCollectibleLiesInOnePlace) {
  std::map<std::string, int> found;
  for (const auto& file : std::filesystem::directory_iterator(Scenes::DataFolder() + "/scenes"))
    if (file.path().extension() == ".json") CollectIDs(Scenes::ReadData("scenes/" + file.path().filename().string()), found);
  std::map<std::string, int> expected;
  for (const EnumTable::Row& row : EnumRows<ID>())
    if (row.name != "Invalid") expected[row.name] = 1;
  EXPECT_EQ(found, expected);
}

// A level that is not where its neighbours expect it is loaded in the wrong place.
TEST(Journey, LevelsMeetAndAreLoadedBeforeSheSeesThem) {
  constexpr float Picture = 40;   // units
  // An object without a position lies at the origin of its parent.
  auto position = [](const Json& object) {
    const Json* at = object.Find("position");
    return at ? Vector2((*at)[0].ToFloat(), (*at)[1].ToFloat()) : Vector2();
  };
  std::map<std::pair<std::string, std::string>, Vector2> links;
  // Notes the place of each link and checks the ground of each level on the way. Links can be
  // compared only afterwards, when both of their ends have been read.
  for (const WorldManager::SceneInfo& scene : WorldManager::AllScenes()) {
    if (!Scenes::Exists(scene.ScenePath)) continue;
    Json data = Scenes::ReadData("scenes/" + std::filesystem::path(scene.ScenePath).stem().string() + ".json");
    const Json* root = RootOf(data);
    if (!root) continue;
    const Json* level = root->Find("SceneRoot");
    SCOPED_TRACE(scene.ScenePath);
    ASSERT_TRUE(scene.LoadedWithin) << "it names none of the lands";
    for (const Json& child : root->Find("children")->Items()) {
      const Vector2 at = position(*root) + position(child);
      // Keyed by the level it lies in and the one it leads to, with its place in the world, root
      // and child added up.
      if (const Json* link = child.Find("SceneLink"))
        links[{level->Find("Scene")->ToString(), link->Find("Scene")->ToString()}] = at;
      const Json* ground = child.Find("CustomEdgeCollider");
      const Json* points = ground ? ground->Find("m_Points") : nullptr;
      for (std::size_t i = 0; points && i < points->Size(); ++i) {
        const Json* place = (*points)[i].Find("Position");
        // A point is written either as an object with a Position or as the bare numbers.
        const float x = at.x + (place ? *place : (*points)[i])[0].ToFloat();
        // The ground must end at least a picture's width inside the range in which the level is
        // loaded. With a range from 100 to 300, it may lie between 140 and 260.
        EXPECT_TRUE(x > scene.LoadedWithin->min + Picture && x < scene.LoadedWithin->max - Picture) << x;
      }
    }
  }
  // Guards against a loop that passes because it found nothing to check.
  EXPECT_GT(links.size(), 20u);
  for (const auto& [ends, at] : links) {
    // The reversed pair must exist, and both ends must be at the same spot in the world, or there
    // would be a gap or an overlap between the levels.
    auto back = links.find({ends.second, ends.first});
    ASSERT_NE(back, links.end()) << ends.second << " has no link to " << ends.first;
    EXPECT_LT(Distance(at, back->second), 0.01f) << ends.first << " and " << ends.second;
  }
}

// What stays behind is told by its x, where that is more than anything within a level measures.
TEST(Journey, ALevelMovesWithItsRoot) {
  // With the root at 10000, an x is either relative and below 340, or in the world and above 9660.
  // A world position of 500 that did not move along falls between the two and is found.
  constexpr float Largest = 340, Away = 10000;
  const std::filesystem::path data = Scenes::DataFolder(), moved = Files::PersistentFolder();
  // All but the scenes is linked, not copied. The scenes get a real folder, since writing through
  // a link would change the game's own data. The link targets are absolute because a relative one
  // would be looked up from the folder that holds the link.
  for (const auto& entry : std::filesystem::directory_iterator(data))
    if (entry.path().filename() != "scenes") create_symlink(absolute(entry.path()), moved / entry.path().filename());
  std::filesystem::create_directory(moved / "scenes");
  int levels = 0;
  for (const std::string& name : Scenes::Names()) {
    const std::string file = "scenes/" + name + ".json";
    Json scene = Scenes::ReadData(file);
    Json* root = RootOf(scene);
    if (!root) continue;
    SCOPED_TRACE(name);
    ++levels;
    Json position = Json::Array();
    position.Add(Away);
    position.Add(0);
    root->Set("position", position);
    Files::Write((moved / file).string(), scene.Dump());
    World::Reset();
    // The moved folder is used for this one load and then put back, because the next turn must
    // read the unmoved scene again.
    Scenes::SetDataFolder(moved.string());
    Scenes::Load(name);
    Scenes::SetDataFolder(data.string());
    for (const SceneObject* object : Scenes::Active()->Roots())
      object->VisitChildren<Component>(true, [](Component& component) {
        if (component.Type().IsA(RectTransform::StaticType())) return;   // on the screen
        Json fields;
        // Each component is written out as JSON, so that its fields can be searched without
        // knowing its type.
        component.Type().Write(&component, fields);
        std::vector<Vector2> points;
        CollectPoints(fields, points);
        for (Vector2 point : points)
          EXPECT_TRUE(point.x < Largest || point.x > Away - Largest)
              << component.Type().name << " of " << component.Object().name << ": " << point.x << ", " << point.y;
      });
  }
  EXPECT_GT(levels, 10);
}

// Over ledges, by jumps from one to the next, and then on in a direction.
TEST_F(JourneyTest, MemoriesLieWithinHerReach) {
  // Places are in the scene's own coordinates, which In turns into the world's. For Cave_1 she
  // starts at 31, jumps right to 33.2, back left to the higher ledge at 30.2, and walks left from
  // there.
  const struct {
    ID id;
    const char *chapter, *scene;
    Vector2 start;
    std::vector<Vector2> ledges;
    int direction;
  } cases[] = {
      {ID::Lighthouse_1, "Lighthouse", "Lighthouse", {21.2f, 0.8f}, {{22.5f, 1.85f}, {26, 2.9f}}, 1},
      {ID::Lighthouse_2, "Lighthouse", "Lighthouse", {-6, 0.2f}, {}, -1},
      {ID::Desert_2, "Desert", "Desert", {22.2f, 2.3f}, {{25, 3.2f}, {27.7f, 4.3f}, {28.2f, 5.5f}}, 1},
      {ID::Desert_3, "Desert", "Desert", {35.8f, 0.6f}, {}, 1},
      {ID::Forest_2, "Hollow", "Forest", {17.8f, 3.6f}, {{20.4f, 3.8f}, {23.3f, 4.2f}, {26.2f, 4.6f}, {29.1f, 5.4f}}, 1},
      {ID::Forest_3, "Kodama", "Forest_Kodama", {33, 2.6f}, {{34.5f, 3.6f}}, 1},
      {ID::Tower_3, "Pinnacle", "Tower_Top", {19.9f, -11.9f}, {}, 1},
      {ID::Cave_1, "Cave", "Cave_Entrance", {31, -5.8f}, {{33.2f, -4.8f}, {30.2f, -3.6f}}, -1},
      {ID::Cave_5, "Eel", "Cave_EelChase", {123.2f, 0.8f}, {{121.4f, 1.7f}}, -1},
      {ID::Sky_3, "Islands", "Sky", {52, -8}, {}, 1},
      {ID::Sky_6, "Islands", "Sky", {25.5f, 2.2f}, {}, 1},
      {ID::Sky_7, "Islands", "Sky", {99.3f, 4.6f}, {{101, 5.1f}}, 1}};
  for (const auto& c : cases) {
    SCOPED_TRACE(NameOf(c.id));
    Begin(c.chapter);
    Put(In(c.scene, c.start));
    for (Vector2 ledge : c.ledges) {
      const Vector2 at = In(c.scene, ledge);
      JumpTo([&] { return at.x; });
      // Checking the height after each jump tells a ledge she missed from a memory that is out of
      // reach.
      EXPECT_NEAR(girl->Position().y, at.y, 0.1f);
    }
    EXPECT_TRUE(Takes(c.id, c.direction));
  }
}

// Only every second tree carries her, and they change places.
TEST_F(JourneyTest, TreesThatComeAndGoLeadToAMemory) {
  Begin("Forest");
  Put(In("Forest_Entrance", {22.2f, 1.2f}));
  SceneObject& breathing = *World::FindByName("Breathing tree");   // alone, to learn from
  const Collider& crown = *breathing.Child("Ground")->GetComponent<Collider>();
  // Waiting for the crown to go and then to come back finds the beginning of a solid phase. Were
  // only its presence awaited, it could vanish while she is in the air.
  EXPECT_TRUE(Until([&] { return !crown.Enabled(); }));
  EXPECT_TRUE(Until([&] { return crown.Enabled(); }));
  JumpOnto(breathing);
  EXPECT_NEAR(girl->Position().y, breathing.Position().y, 0.05f);
  const Vector2 ledge = In("Forest_Entrance", {26.8f, 3.3f});
  JumpTo([&] { return ledge.x; });
  EXPECT_NEAR(girl->Position().y, ledge.y, 0.05f);
  std::vector<DisappearingTreeComponent*> trees = World::FindAll<DisappearingTreeComponent>();
  // Keeps the three of the row and drops the one she learned from. The loop below takes them in
  // the order found, which has to be the order in which she meets them.
  std::erase_if(trees, [](auto* tree) { return tree->Object().Parent()->name != "Tree row"; });
  ASSERT_EQ(trees.size(), 3u);
  for (const DisappearingTreeComponent* tree : trees) {
    const Collider& ground = *tree->Object().Child("Ground")->GetComponent<Collider>();
    EXPECT_TRUE(Until([&] { return ground.Enabled(); }));
    Jump(1);
    EXPECT_NEAR(girl->Position().y, tree->Position().y, 0.05f);
    // Past the middle, to be near enough for the next jump, which starts only once the next tree
    // is solid.
    WalkTo(tree->Position().x + 0.5f);
  }
  Jump(1);
  EXPECT_TRUE(Takes(ID::Forest_1, 1));
}

TEST_F(JourneyTest, FirefliesOfTheForestGoWithHer) {
  Begin("Hollow");
  Put(In("Forest", {6.8f, 1.4f}));
  // She may have some from the start, so only the difference is checked: one from the tree, then
  // two more on the way.
  const int before = girl->Fireflies()->GetNumFireflies();
  Jump(0);   // which takes the tree away
  EXPECT_EQ(girl->Fireflies()->GetNumFireflies(), before + 1);
  Put(In("Forest", {54, -5.4f}));
  WalkTo(In("Forest", {60, 0}).x);
  EXPECT_EQ(girl->Fireflies()->GetNumFireflies(), before + 3);
  WalkTo(In("Forest", {68, 0}).x);
  EXPECT_TRUE(Until([&] { return AreHerFirefliesNear(); }, 0, Action::None, 5));
}

TEST_F(JourneyTest, WhoBeginsOrContinuesIsNotAloneAndTheDawnHasCome) {
  Begin("Slide");
  EXPECT_TRUE(AreHerFirefliesNear());
  MainManager::SaveGameManager()->SaveGameProgression();
  Continue();
  EXPECT_TRUE(AreHerFirefliesNear());
  // A normalized time of 1 or more means the animation has been played to its end, also after
  // loading.
  EXPECT_GE(World::FindByName("Dawn")->GetComponent<Animator>()->CurrentState().normalizedTime, 1);
}

TEST_F(JourneyTest, AJumpOffASlideCarriesHerToAMemory) {
  // A coarse and a fine step, as the slide's speed has to carry over into the jump in the same way
  // at both.
  for (int rate : {30, 120}) {
    fps = rate;
    Begin("Slide");
    Put(In("Desert_Slide", {56, -6.3f}));
    JumpTo([] { return In("Desert_Slide", {58, 0}).x; });
    WalkTo(In("Desert_Slide", {67, 0}).x);
    Jump(1);
    EXPECT_TRUE(Takes(ID::Desert_1, 1));
  }
}

TEST_F(JourneyTest, TheArmsOfAGearLiftHerToAMemory) {
  Begin("Tower");
  Put(In("Tower", {27.8f, 7.2f}));
  const SceneObject& gear = *World::FindByName("Gear with arms");
  // Takes the shorter way round, so that -24 and 336 degrees count as the same.
  auto isTilted = [&](float degrees) { return std::fabs(DeltaAngle(gear.Rotation().AngleZ(), degrees)) < 0.5f; };
  // She gets on when the gear is tilted to one side and rides until it is tilted as far to the
  // other, before she jumps off.
  EXPECT_TRUE(Until([&] { return isTilted(-24); }));
  Jump(0);
  EXPECT_TRUE(Until([&] { return isTilted(24); }));
  Jump(1);
  EXPECT_TRUE(Takes(ID::Tower_1, 0));
}

TEST_F(JourneyTest, ALidGivesWayToTwoHeavyLandings) {
  for (int rate : {30, 120}) {
    fps = rate;
    Begin("Tower");
    Put(In("Tower", {9, 31.2f}));
    const float lid = girl->Position().y;
    for (int landing = 1; landing <= 2; ++landing) {
      // On the second turn this shows that one heavy landing has not broken the lid.
      EXPECT_NEAR(girl->Position().y, lid, 0.1f) << landing;
      // Up for 0.4 seconds, then a second as stone to come down hard, then a second light again,
      // so that the next landing counts anew.
      Until([] { return false; }, 0, Action::Jump, 0.4f);
      Until([] { return false; }, 0, Action::Heavy, 1);
      Until([] { return false; }, 0, Action::None, 1);
    }
    EXPECT_TRUE(Takes(ID::Tower_2, 1));
    Jump(1);
    EXPECT_NEAR(girl->Position().y, lid, 0.1f) << "she comes out again";
  }
}

TEST_F(JourneyTest, TheMimicGoesHomeWhereItsClearingEnds) {
  Begin("Kodama");
  Put(In("Forest_Kodama", {65.5f, 5}));
  const SceneObject& mimic = *World::FindByName("Mimic");
  const float end = In("Forest_Kodama", {68, 0}).x, home = In("Forest_Kodama", {63.3f, 0}).x;
  ASSERT_TRUE(Until([&] { return mimic.Position().x > end; }, 1)) << mimic.Position().x - end;
  // She stands still from here on, so the mimic has to turn back on its own. It is then watched
  // for five more seconds to see that it stays near home.
  ASSERT_TRUE(Until([&] { return mimic.Position().x < home; })) << mimic.Position().x - home;
  Frames(5 * fps);
  EXPECT_NEAR(mimic.Position().x, home, 2.2f) << "and is itself again";
}

// From the one that rises as she weighs the other one down, whichever that is. It is still up when she comes back.
TEST_F(JourneyTest, HerWeightMovesTheLiftsBehindTheMill) {
  for (const int way : {1, -1}) {   // from the one that rises to the memory
    SCOPED_TRACE(way);
    // Mirrors a distance around x = 57, the middle between the lifts: 1.7 gives 58.7 one way and
    // 55.3 the other.
    const auto beside = [&](float x) { return In("Desert_Mill", {57 + x * static_cast<float>(way), 3.8f}); };
    // Looked up at each call, because continuing from the save builds the level again and a
    // reference from before would dangle.
    const auto rising = [&]() -> const Transform& {
      return *World::FindByName("Lifts")->Child(way > 0 ? "Left" : "Right");
    };
    Begin("Forest");
    Put(beside(1.7f));
    const float level = rising().Position().y;
    EXPECT_TRUE(Until([&] { return rising().Position().y > level + 1; }, 0, Action::Heavy, 6));
    // She has to be light again before the game is saved, so that it is the lift's own state that
    // keeps it up after loading and not her weight.
    EXPECT_TRUE(Until([&] { return girl->ContextFSM()->IsInContext(CharacterStates::AgilityGround); }));
    MainManager::SaveGameManager()->SaveGameProgression();
    Continue();
    Put(beside(-3.7f));
    JumpOnto(rising());
    EXPECT_NEAR(girl->Position().y, rising().Position().y, 0.05f);
    WalkTo(rising().Position().x + 0.6f * static_cast<float>(way));
    Jump(way);
    EXPECT_TRUE(Takes(ID::DesertMill_2, way));
  }
}

TEST_F(JourneyTest, HerWeightTipsTheBalanceBelowTheMill) {
  Begin("Mill");
  const Transform &left = *World::FindByName("Left pan"), &right = *World::FindByName("Right pan");
  const float low = right.Position().y;
  // Slightly above the pan, so that she settles onto it.
  Put(Vector2(left.Position()) + Vector2(0, 0.2f));
  EXPECT_TRUE(Until([&] { return right.Position().y > low + 1.1f; }, 0, Action::Heavy, 4));
  EXPECT_TRUE(Until([&] { return girl->ContextFSM()->IsInContext(CharacterStates::AgilityGround); }));
  EXPECT_NEAR(girl->Position().y, left.Position().y, 0.05f);
  JumpOnto(right);
  EXPECT_NEAR(girl->Position().y, right.Position().y, 0.05f) << "it stays up";
  Jump(1);
  EXPECT_TRUE(Takes(ID::DesertMill_1, 1));
}

TEST_F(JourneyTest, AMemoryHangsWhereDownIsUp) {
  Begin("Desert");
  Put(In("Desert", {91, 2.6f}));
  Jump(1);
  EXPECT_TRUE(girl->Controller()->State().Inversed());
  EXPECT_TRUE(Takes(ID::Desert_4, 1));
}

// She rides the boards that rise on the far side of each wheel.
TEST_F(JourneyTest, TheMillCarriesHerOverTheCanyon) {
  Begin("Mill");
  Put(In("Desert_Mill", {19.2f, 1.5f}));
  std::vector<Transform*> boards;
  // The boards are the children of the wheels, gathered once for both, and followed by pointer
  // while they turn.
  for (MillComponent* mill : World::FindAll<MillComponent>())
    for (SceneObject* board : mill->Object().Children()) boards.push_back(board);
  ASSERT_EQ(boards.size(), 8u);
  const Transform* next = nullptr;
  // Looks for a board 1.5 to 3 ahead of her and at most 0.7 above or 2 below. It stores the board
  // in next besides answering, and if several fit, the last one wins.
  auto comesNear = [&] {
    for (const Transform* board : boards) {
      const Vector3 way = board->Position() - girl->Position();
      if (way.x > 1.5f && way.x < 3 && way.y > -2 && way.y < 0.7f) next = board;
    }
    return next != nullptr;
  };
  for (int wheel = 0; wheel < 2; ++wheel) {
    // Without this the board of the first wheel would still be set and the second wait would end
    // at once.
    next = nullptr;
    EXPECT_TRUE(Until(comesNear, 0, Action::None, 40));
    JumpOnto(*next);
  }
  const Vector2 farSide = In("Desert_Mill", {40.5f, -1});
  // She does nothing but ride until the board has carried her beyond the edge and above it.
  EXPECT_TRUE(Until([&] { return girl->Position().x > farSide.x && girl->Position().y > farSide.y; }, 0, Action::None, 40));
  Jump(1);
  WalkTo(farSide.x + 10);
}

TEST_F(JourneyTest, HerSongMakesGroundAmongTheIslands) {
  Begin("Islands");
  MainManager::PlayerProgression()->UnlockPower(CharacterPower::Sing, false);
  const Vector2 beyond = In("Sky", {68, 4});
  Put(In("Sky", {62.8f, 2.6f}));
  // Shows first that there is no ground, so that what is found afterwards comes from the song.
  EXPECT_FALSE(IsGroundBelow(beyond, 1));
  Play("1 1 down 950 300\n3 1 move 950 420\n200 1 up 950 420\n", 5);
  EXPECT_TRUE(IsGroundBelow(beyond, 1));
  Put(beyond);
  EXPECT_NEAR(girl->Position().y, beyond.y - 0.4f, 0.1f);
}

// --- the second time -----------------------------------------------------------------------------------------------

TEST_F(JourneyTest, TheAirCarriesHerOffThePinnacleEachTime) {
  Begin("Pinnacle");
  const auto flies = [&] { return girl->ContextFSM()->IsInContext(CharacterStates::LightnessChase); };
  girl->Teleport(Vector3(In("Tower_Top", {54.6f, 21.5f})));   // who flaps high over the light misses neither
  EXPECT_TRUE(Until(flies, 1, Action::Jump));
  EXPECT_TRUE(MainManager::PlayerProgression()->IsColorUnlocked(ColorManager::ColorType::Blue));
  EXPECT_TRUE(Until([&] { return !flies(); }));
  for (int time = 0; time < 2; ++time) {
    // The colour is unlocked by now, and the flight must begin all the same. This time she only
    // walks to the right.
    Put(In("Tower_Top", {55, 8.2f}));
    EXPECT_TRUE(Until(flies, 1, Action::None, 3)) << time;
    EXPECT_TRUE(Until([] { return World::FindByName("White bird"); }, 0, Action::None, 1)) << time;
    EXPECT_TRUE(Until([&] { return !flies(); }));
  }
}

TEST_F(JourneyTest, ABulbBirdFliesHomeBeforeItsLevelGoes) {
  Begin("Cave");
  Put(In("Cave_Entrance", {12, -0.4f}));
  const SceneObject& bird = *World::FindByName("Bulb bird");
  const float home = In("Cave_Entrance", {13, 0}).x;
  // The bird rests at exactly this x, so any difference means it has set off. At the end it must
  // be back at exactly the same value, not just near it.
  ASSERT_TRUE(Until([&] { return bird.Position().x != home; })) << "it goes with her";
  Put(In("Tower_Top", {79, -22.4f}));
  ASSERT_TRUE(Until([&] { return std::fabs(bird.Position().x - girl->Position().x) < 3; }));
  WalkTo(In("Tower_Top", {71, 0}).x);
  EXPECT_TRUE(Until([&] { return bird.Position().x == home; }));
}

TEST_F(JourneyTest, TheSpiderStaysAtItsGap) {
  Begin("Islands");
  const SceneObject& spider = *World::FindByName("Sky spider");
  spider.GetComponent<BaseSingColorComponent>()->UpdateCoverage(Vector2(spider.Position()), 100);
  // The first element names std::pair because the type of the list is deduced from it alone. From
  // a place beside the gap to one in another scene, the spider must stay within 4 of its x in
  // each.
  for (const auto& [scene, place] : {std::pair("Sky", Vector2(37, -8.2f)), {"Sky", {96, 4.5f}}, {"AdditiveMainHub_FinalBoss", {8, 1.4f}}}) {
    Put(In(scene, place));
    Frames(5 * fps);
    EXPECT_NEAR(spider.Position().x, In("Sky", {40, 0}).x, 4);
  }
}

TEST_F(JourneyTest, AVistaIsWorthAPictureEachTime) {
  Begin("Islands");
  const auto isOffered = [] { return GUICamera::ScreenShotButton()->IsActiveAndEnabled(); };
  for (int time = 0; time < 2; ++time) {
    Put(In("Sky", {62, 2.6f}));
    // More than a minute away from the vista before each visit, after which the picture has to be
    // on offer again.
    Frames(62 * fps);
    EXPECT_FALSE(isOffered());
    Put(In("Sky", {54, 1.2f}));
    Frames(fps);
    EXPECT_TRUE(isOffered());
  }
  MainManager::SaveGameManager()->SaveGameProgression();
  Continue();
  Frames(2 * fps);
  EXPECT_TRUE(isOffered());
}

// Also when the rising air throws her against the wall.
TEST_F(JourneyTest, WhoComesBackFromTheSkyFindsTheCaveAsDark) {
  Begin("Islands");
  Put(In("Sky_Entry", {20, 1.3f}));
  const Color dark{0.13f, 0.24f, 0.32f};
  MainManager::SetBackgroundColor(dark, 0);
  const float end = In("Sky_Entry", {3, 0}).x;
  // Up to 60 tries of a third of a second, some 20 seconds in all. The jump is released in every
  // third one, so that it can be pressed anew.
  for (int i = 0; i < 60 && girl->Position().x > end; ++i)
    Until([] { return false; }, -1, i % 3 < 2 ? Action::Jump : Action::None, 0.33f);
  EXPECT_LT(girl->Position().x, end);
  // Compared exactly: a passage that blends the colour even slightly would show.
  EXPECT_EQ(MainManager::GetBackgroundColor(), dark);
}
