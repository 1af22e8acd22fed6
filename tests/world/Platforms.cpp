/*
 * Checks platforms that change by the clock or when told to: actors on a common schedule, trees, a
 * wheel, and pieces that swing, sink or flap. The schedule tests set Utils::Time by hand and
 * update the controller themselves, while test actors write each change into a shared list. The
 * others step whole frames and read angles, colliders or animator states. Utils::Time is shared by
 * all tests, so the fixtures that depend on it set it back to 0 when they end.
 */
#include "audio/RecordedSound.h"
#include "platform/animation/Animator.h"
#include "platform/physics/Collider.h"
#include "world/platforms/PlatformMovers.h"
#include "world/platforms/PlatformTrees.h"
#include "world/platforms/SyncedActorsController.h"

using namespace Talvo;

namespace {

// Shared by all test actors, because the level creates them and a test cannot hand them a list of
// its own.
std::vector<std::string> s_Calls;

// The values 3 and 7 differ from the places 0 and 1 in a schedule, so mixing up value and index
// would show.
ENUM_TABLE(Shape, Round = 3, Flat = 7);
class ShapedActor : public SyncedActorComponent<Shape> {
  COMPONENT(ShapedActor, SyncedActorComponentBase);

 public:
  // Writes name and state as one word, such as "ARound", in the order of the calls.
  void SetState(Shape shape) override { s_Calls.push_back(Object().name + NameOf(shape)); }
};
FIELDS(ShapedActor);

class SyncedActorsTest : public testing::Test {
 protected:
  // Takes the text of the actor list, with its commas. The visitor's collider is disabled, so the
  // area is entered only when a test calls the trigger itself.
  void Start(const std::string& actors) {
    s_Calls.clear();
    LoadLevel(R"([{"name": "A", "id": "a", "components": [{"type": "ShapedActor"}]},
        {"name": "B", "id": "b", "components": [{"type": "ShapedActor"}]},
        {"name": "Area", "components": [{"type": "SyncedActorsController", "m_SyncedActors": [)" + actors + R"(]}]},
        {"name": "Visitor", "components": [{"type": "CircleCollider", "enabled": false}]}])");
    area = World::Find<SyncedActorsController>();
    visitor = World::Find<Collider>();
  }
  // Sets the clock to an absolute time and runs one update. Repeating the same time still gives
  // the controller another turn.
  void At(float time) {
    Utils::Time = time;
    area->OnUpdate();
  }
  // Empties the list as it reads it, so each check sees only the changes since the last one.
  std::string Calls() {
    std::string all;
    for (const std::string& call : s_Calls) all += call + " ";
    s_Calls.clear();
    return all;
  }
  ~SyncedActorsTest() override { Utils::Time = 0; }
  SyncedActorsController* area;
  Collider* visitor;
};

}  // namespace

TEST_F(SyncedActorsTest, ActorsKeepACommonScheduleAndCatchUpWithIt) {
  // The third entry has no states and must cause neither calls nor trouble.
  Start(R"({"Actor": "#a", "m_States": [{"Duration": 1, "State": 3}, {"Duration": 2, "State": 7}]},
           {"Actor": "#b", "m_States": [{"Duration": 1, "State": 3}, {"Duration": 2, "State": 7}],
            "m_InitialStateIdx": 1, "m_InitDelay": 1.5},
           {"Actor": "#a"})");
  At(10);
  EXPECT_EQ(Calls(), "");
  area->OnTriggerEnter(*visitor);
  EXPECT_EQ(Calls(), "ARound BFlat ");
  // B's initial delay counts as time already spent: 1.5 of Flat's 2 seconds are gone at 10, so it
  // changes at 10.5. A has its full second of Round and changes at 11.
  At(10.6f);
  EXPECT_EQ(Calls(), "BRound ");
  At(11.1f);
  EXPECT_EQ(Calls(), "AFlat ");
  area->OnTriggerExit(*visitor);
  At(20);
  EXPECT_EQ(Calls(), "");
  // By 20, A has missed the changes due at 13, 14, 16, 17, 19 and 20, and B six of its own. At two
  // for each actor in an update, three updates catch up and the last one finds nothing to do.
  area->OnTriggerEnter(*visitor);   // goes on where it was, two states a frame
  At(20);
  EXPECT_EQ(Calls(), "ARound AFlat BFlat BRound ");
  At(20);
  At(20);
  At(20);
  Calls();
  At(20);
  EXPECT_EQ(Calls(), "");
}

TEST_F(SyncedActorsTest, StatesWithoutDurationDoNotHangTheGame) {
  // The index 9 lies beyond the two states, and neither state takes any time, so the schedule
  // alone would go round for ever.
  Start(R"({"Actor": "#a", "m_InitialStateIdx": 9, "m_States": [{"Duration": 0, "State": 3}, {"Duration": 0, "State": 7}]})");
  area->OnTriggerEnter(*visitor);
  Calls();
  At(0);
  // One update stops after two changes. Flat comes first, so the actor stood in Round before.
  EXPECT_EQ(Calls(), "AFlat ARound ");
  const SyncedActorComponentBase& actor = *World::Find<ShapedActor>();
  EXPECT_EQ(actor.GetStateName(7), "Flat");
  // An unknown value gives an empty name and an unknown name gives -1; upper and lower case count
  // as different.
  EXPECT_EQ(actor.GetStateName(1), "");
  EXPECT_EQ(actor.GetStateValue("Round"), 3);
  EXPECT_EQ(actor.GetStateValue("round"), -1);
}

// Sets the clock back after the test, as the schedule fixture does.
struct TreesInTime : RecordedSound {
  ~TreesInTime() override { Utils::Time = 0; }
};
TEST_F(TreesInTime, WhoComesBackFindsThemInTheirPresentPlacesAndHearsNothingOfThePast) {
  constexpr float Round = 5.8f;                 // seconds; they change at 2.6, 3.2 and its end
  SceneObject* rows[2];
  // Two equal rows: the left one is left and visited again, while the other stays entered
  // throughout and shows where the trees should be.
  for (SceneObject*& row : rows) row = &World::Instantiate(World::LoadTemplate("templates/machines/TurningTrees.json"));
  SceneObject &left = *rows[0], &watched = *rows[1];
  // The new name lets sounds of the left row be told from those of the watched one.
  left.VisitChildren<RotatingSwingTreeComponent>(false, [](auto& tree) { tree.Object().name = "Left tree"; });
  const auto visit = [](SceneObject& row) { row.GetComponent<SyncedActorsController>()->OnTriggerEnter(*row.GetComponent<Collider>()); };
  // Lists the trees in order. Whatever is not in the state TriToSqr counts as a triangle.
  const auto shapes = [](SceneObject& row) {
    std::string all;
    row.VisitChildren<RotatingSwingTreeComponent>(false, [&](auto& tree) {
      all += tree.template GetComponent<Animator>()->CurrentState().IsName("TriToSqr") ? "square " : "triangle ";
    });
    return all;
  };
  const auto hearsTheLeft = testing::Contains(testing::HasSubstr("Left tree"));
  Frames(1);
  const float start = Utils::Time;
  visit(left), visit(watched);
  Frames(60);
  // First makes sure that the left row can be heard at all; otherwise the silence checked below
  // would prove nothing.
  EXPECT_THAT(Heard(), hearsTheLeft);
  // One moment lies before the change at 2.6, the other between the change at 3.2 and the end of
  // the round.
  for (float moment : {1.0f, 4.0f, 1.0f, 4.0f}) {
    SCOPED_TRACE(moment);
    left.GetComponent<SyncedActorsController>()->DoExitTrigger(left);
    // Stays away for 600 frames, then goes on frame by frame until the round is within 0.06 s of
    // the wanted moment.
    Frames(600);
    while (std::abs(std::fmod(Utils::Time - start, Round) - moment) > 0.06f) Frames(1);
    visit(left);
    // Drops what was recorded up to here, so that only the ten frames after it are judged.
    Heard();
    Frames(10);
    EXPECT_THAT(Heard(), testing::Not(hearsTheLeft));
    EXPECT_EQ(shapes(left), shapes(watched));
  }
}

// An interrupted change goes back from where it was.
TEST(PlatformTrees, ATreeTurnsBackInTheMiddleOfItsChange) {
  LoadLevel(R"([{"name": "Tree", "id": "tree", "components": [{"type": "Animator"}, {"type": "EdgeCollider", "m_Points": [[0, 0], [1, 0]]},
      {"type": "DisappearingTreeComponent", "m_Animator": "#tree", "m_EdgeCollider": "#tree"}]}])");
  auto& animator = *World::Find<Animator>();
  auto& tree = *World::Find<DisappearingTreeComponent>();
  // Replaces the controller with a small one whose Disappear lasts a second and switches the
  // collider off at 0.9.
  animator.SetController(AnimatorController::FromJson(Json::Parse(R"({"states": [{"name": "Appear"}, {"name": "Disappear",
      "clip": {"length": 1, "events": [{"time": 0.9, "operation": "DisableCollider"}]}}]})"), "tree"));
  auto frames = [](int count) { for (int i = 0; i < count; ++i) World::Frame(0.1f); };
  // 1.5 s, so that Appear is over before the tree is told to be visible again.
  frames(15);
  tree.SetState(DisappearingTreeState::Visible);
  frames(1);
  EXPECT_GT(animator.CurrentState().normalizedTime, 1) << "it does not grow anew";
  tree.SetState(DisappearingTreeState::NotVisible);
  frames(1);
  EXPECT_TRUE(animator.CurrentState().IsName("Disappear"));
  EXPECT_NEAR(animator.CurrentState().normalizedTime, 0, 1e-4f);
  // After 0.3 of disappearing, the tree turns back into Appear at 1 - 0.3 = 0.7 and does not jump
  // to either end.
  frames(3);
  tree.SetState(DisappearingTreeState::Visible);
  frames(1);
  EXPECT_TRUE(animator.CurrentState().IsName("Appear"));
  EXPECT_NEAR(animator.CurrentState().normalizedTime, 0.7f, 1e-4f);
  tree.SetState(DisappearingTreeState::NotVisible);
  // Disappear goes on from about 0.3, so one second is enough to pass the event at 0.9.
  frames(10);
  EXPECT_FALSE(World::Find<EdgeCollider>()->Enabled());
  tree.SetState(DisappearingTreeState::Visible);
  // No frame runs in between: the collider must be solid as soon as the tree is called back.
  EXPECT_TRUE(World::Find<EdgeCollider>()->Enabled());
  // The second argument decides: 1 leaves the collider off, 0 leaves it on. This happens in the
  // call itself, without waiting for the animation's event.
  for (const int missed : {1, 0}) {   // it goes and comes back unseen
    tree.OnStateMissed(1 - missed, missed);
    EXPECT_EQ(World::Find<EdgeCollider>()->Enabled(), missed == 0);
  }
}

TEST(PlatformMovers, AWheelKeepsItsPlatformsLevelWhicheverWayItTurns) {
  LoadLevel(R"([{"name": "Wheel", "components": [{"type": "PlatformRotator", "speed": -90, "slowdownSpeed": 10}],
                 "children": [{"name": "Blade", "rotation": 20}]}])");
  SceneObject& wheel = *World::FindByName("Wheel");
  // Calls the operation, if there is one, and lets one second pass in ten frames, so the angle
  // returned equals the speed in degrees per second. On the way it checks that the blade keeps its
  // own 20 degrees.
  auto turn = [&](const char* operation, Argument argument = {}) {
    if (operation) wheel.Call(operation, argument);
    const float before = wheel.Rotation().AngleZ();
    for (int i = 0; i < 10; ++i) World::Frame(0.1f);
    EXPECT_NEAR(World::FindByName("Blade")->Rotation().AngleZ(), 20, 0.01f);
    return DeltaAngle(before, wheel.Rotation().AngleZ());
  };
  EXPECT_NEAR(turn(nullptr), -90, 0.01f);
  // The slow speed is given without a sign and takes the wheel's direction: -90 becomes -10, and
  // toggling makes it 10.
  EXPECT_NEAR(turn("MillSlowdown", true), -10, 0.01f);
  EXPECT_NEAR(turn("ToggleRotation"), 10, 0.01f);
  EXPECT_NEAR(turn("MillSlowdown", false), -90, 0.01f);   // as at the start
}

TEST(PlatformMovers, WhatIsHeldByPiecesMovesOnceTheyAreBroken) {
  LoadLevel(R"([{"name": "Trunk", "components": [{"type": "PlatformSwinger", "breakablePieces": 2, "swingingLeft": true,
                   "swingLeftAngle": 15, "swingRightAngle": -5}]},
                {"name": "Stone", "components": [{"type": "PlatformWeight", "breakablePieces": 1, "movingDown": true,
                   "downDistance": 1}]}])");
  SceneObject &trunk = *World::FindByName("Trunk"), &stone = *World::FindByName("Stone");
  // Rounds to whole frames of 0.02 s, so 1.5 s are 75 frames.
  auto seconds = [](float s) { for (int i = 0; i < RoundToInt(s * 50); ++i) World::Frame(0.02f); };
  // One of two pieces is broken, so the trunk must still hang at 0.
  trunk.Call("IncreaseBrokenCount");
  seconds(1);
  EXPECT_EQ(trunk.Rotation().AngleZ(), 0);
  EXPECT_EQ(stone.Position().y, 0);
  trunk.Call("IncreaseBrokenCount");
  stone.Call("IncreaseBrokenCount");
  seconds(1.5f);
  // It swings to its left angle and stops there; the right angle of -5 is not visited.
  EXPECT_NEAR(trunk.Rotation().AngleZ(), 15, 1e-3f);
  EXPECT_NEAR(stone.Position().y, -1, 0.03f);
  EXPECT_FALSE(trunk.GetComponent<PlatformSwinger>()->IsSwinging());
}

TEST(PlatformMovers, ATogglerIsSolidOnlyWhileItRests) {
  LoadLevel(R"([{"name": "Flap", "components": [{"type": "PolygonCollider", "m_Paths": [[[0, 0], [1, 0], [0, 1]]]},
      {"type": "PlatformToggler", "toggleTime": 0.5, "speed": 100, "rotationClockwise": 40, "rotationAnticlockwise": 30}]}])");
  const SceneObject& flap = *World::FindByName("Flap");
  const Collider& solid = *flap.GetComponent<Collider>();
  std::vector<int> rests;
  // 170 frames are 3.4 s. It rests for 0.5 s, turns to 30 in 0.3 s, rests, turns 70 degrees to -40
  // in 0.7 s, rests, and is back at 30 after 3.2 s.
  for (int i = 0; i < 170; ++i) {
    World::Frame(0.02f);
    const int angle = RoundToInt(DeltaAngle(0, flap.Rotation().AngleZ()));
    // Notes an angle when it is solid and the angle is new. If it were solid while turning, the
    // angles in between would get into the list and fail the comparison.
    if (solid.Enabled() && (rests.empty() || rests.back() != angle)) rests.push_back(angle);
  }
  EXPECT_EQ(rests, (std::vector<int>{0, 30, -40, 30}));
}
