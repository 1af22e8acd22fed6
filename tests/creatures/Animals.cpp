/*
 * Lets small creatures live on a short line of ground and checks how they stroll, flee and hide. A
 * test joins pieces of JSON into one list of objects, starts it with the girl far away, and then
 * moves her by writing the shared position that the creatures read. Time passes only through Wait;
 * positions, states and animator values are read between the steps. Several limits are tested from
 * both sides, with her just inside and just outside a radius, so the numbers depend on where the
 * creature stands at that moment.
 */
#include "../world/VisitorTest.h"
#include "creatures/animals/BaseRoamingAnimal.h"

using namespace Talvo;

namespace {

// Ground and Places end with a comma and Walker does not, so the pieces are joined in the order
// Ground, Places, Walker, and whatever follows a Walker has to begin with a comma. The creature
// under test has to be named Animal, because the helpers find it by that name.
class AnimalsTest : public VisitorTest {
 protected:
  // A line from -10 to 10 at height 0 with a hill on the way and a wall at 8.
  static constexpr const char* Ground = R"({"name": "Ground", "id": "ground", "components": [{"type": "CustomEdgeCollider", "m_Points": [
      {"Position": [-10, 0]}, {"Position": [0, 0]}, {"Position": [2, 1]}, {"Position": [4, 0]}, {"Position": [8, 0]},
      {"Position": [8.5, 5]}, {"Position": [12, 5]}]}]}, )";
  static std::string Places(float a, float b) {
    const auto place = [](const char* id, float x) {
      return std::string(R"({"name": ")") + id + R"(", "id": ")" + id + R"(", "position": [)" + std::to_string(x) + ", 0]}, ";
    };
    return place("a", a) + place("b", b);
  }
  // Sets the animal down at height 3, above the line, so that it has to find the ground by itself.
  // The fields follow a comma and must not be empty, or the JSON would end in a stray one.
  static std::string Walker(const std::string& type, const std::string& fields, float x = 0) {
    return R"({"name": "Animal", "id": "animal", "position": [)" + std::to_string(x) +
           R"(, 3], "components": [{"type": "Animator"}, {"type": ")" + type +
           R"(", "m_CustomEdgeCollider": "#ground", )" + fields + "}]}";
  }
  // The text in more is put behind the list of targets and therefore has to begin with a comma
  // itself.
  static std::string Strolls(const std::string& more = "") {
    return R"("m_Pivot": "#animal", "m_Animator": "#animal", "m_VerticalOffset": 0.5,
        "m_Targets": [{"TargetObject": "#a", "WaitTimeRandomRange": 0.5}, {"TargetObject": "#b", "WaitTimeRandomRange": 0.5}])" + more;
  }

  // She is moved away before the objects exist. Her position is static and outlives a test, so one
  // left over from the test before could frighten an animal in its first frame.
  void Start(const std::string& objects) {
    GirlAt({100, 0});
    VisitorTest::Start(objects);
  }
  static void GirlAt(const Vector3& position) { Utils::MainCharacterPosition = position; }
  static SceneObject& Animal() { return *World::FindByName("Animal"); }
  static Vector3 Place() { return Animal().Position(); }
  // Works for the animals derived from BaseRoamingAnimal only; the rock bugs, the crab and the shy
  // ones are checked by place or animator instead.
  static BaseRoamingAnimal::AIState State() { return Animal().GetComponent<BaseRoamingAnimal>()->CurrentState(); }
};
using AIState = BaseRoamingAnimal::AIState;

}  // namespace

TEST_F(AnimalsTest, AStrollerGoesToAndFroOverTheHill) {
  Start(Ground + Places(-3, 6) + Walker("RoamingAnimal_Coward", Strolls(R"(, "m_MovingSpeed": 4)"), -1));
  EXPECT_NEAR(Place().y, 0.5f, 1e-4f);   // snapped
  float left = 0, right = 0, top = 0;
  int pauses = 0;
  // 500 steps of 0.02 are 10 seconds. One way from -3 to 6 is 9 units, a little over 2 seconds at
  // speed 4, which leaves time for both ends and the pauses there.
  for (int i = 0; i < 500; ++i) {
    const AIState before = State();
    Wait(0.02f);
    // Counts the changes from walking to standing, not the steps spent standing, so a long pause
    // is still one.
    pauses += State() == AIState::Idle && before == AIState::Moving;
    left = Min(left, Place().x), right = Max(right, Place().x), top = Max(top, Place().y);
  }
  EXPECT_NEAR(left, -3, 0.1f);
  EXPECT_NEAR(right, 6, 0.1f);
  // The hill is 1 high at x = 2 and the animal is held 0.5 above its line, so it comes close to
  // 1.5 when it really climbs over and does not cut through.
  EXPECT_GT(top, 1.3f);
  EXPECT_GE(pauses, 2);
}

TEST_F(AnimalsTest, AStrollerStopsBeforeWhatIsTooSteepAndHidesFromHer) {
  Start(Ground + Places(20, 5) + Walker("RoamingAnimal_Coward", Strolls(R"(, "m_MovingSpeed": 3, "m_MinimumHideTime": 0.4)"), 6));
  float right = 0;
  for (int i = 0; i < 300; ++i) {
    Wait(0.02f);
    right = Max(right, Place().x);
  }
  // Its place at 20 lies behind the wall, which rises by 5 between 8 and 8.5. It has to halt at
  // the foot of it, not partway up.
  EXPECT_NEAR(right, 8, 1e-3f);
  // She comes only when it is walking again and has left the wall, so that the wall cannot be the
  // reason for its stopping.
  Until([] { return State() == AIState::Moving && Place().x <= 7; }, [&] { Wait(0.02f); });
  GirlAt(Place());
  Wait(0.04f);
  EXPECT_EQ(State(), AIState::PlayerNear);
  EXPECT_TRUE(Animal().GetComponent<Animator>()->GetBool("Player Near"));
  GirlAt(Place() + Vector3(4, 0));       // beyond the radius that it notices, but not yet far enough
  // One second is longer than the minimum hide time of 0.4, so it is her distance alone that keeps
  // it hidden.
  Wait(1);
  EXPECT_EQ(State(), AIState::PlayerNear);
  GirlAt({100, 0});
  Wait(0.04f);
  EXPECT_EQ(State(), AIState::Moving);
}

TEST_F(AnimalsTest, WithoutPlacesAnAnimalStays) {
  Start(Ground + Walker("RoamingAnimal_Coward", R"("m_Pivot": "#animal", "m_Animator": "#animal")"));
  const Vector3 place = Place();
  Wait(1);
  EXPECT_EQ(State(), AIState::Idle);
  EXPECT_EQ(Place(), place);
}

TEST_F(AnimalsTest, AGearBugFleesFarEnoughAndTurnsBackWhenItIsStuck) {
  // With a moving speed of 0 and both places at the same point, any movement comes from its
  // flight.
  const std::string bug = Strolls(R"(, "m_MovingSpeed": 0, "m_ScaredSpeed": 5, "m_ScaredMinimumDistance": 6)");
  Start(Ground + Places(0, 0) + Walker("RoamingAnimal_GearBug", bug, -2));
  GirlAt({-1, 0});
  Wait(1);
  // She stands to the right of it, so it runs left from -2, and the negative scale shows that it
  // also faces that way.
  EXPECT_LT(Place().x, -3);
  EXPECT_LT(Animal().LocalScale().x, 0);
  GirlAt({8, 0});
  Wait(1);                               // 8 from where it set out, and she is far
  EXPECT_EQ(State(), AIState::Idle);

  // From -9 only one unit of line is left before its end at -10. There it would be 2 away from
  // her, less than the 6 it wants, so it has to turn and run past her.
  Start(Ground + Places(0, 0) + Walker("RoamingAnimal_GearBug", bug, -9));
  GirlAt({-8, 0});
  Wait(5.5f);
  EXPECT_GT(Place().x, -8) << "it did not turn back at the end of the line";
}

TEST_F(AnimalsTest, ABirdFliesUpAwayFromHer) {
  Start(R"({"name": "Animal", "id": "animal", "components": [{"type": "SimpleSpriteAnimator", "m_Animations": [{"Loop": true}, {"Duration": 0.2}]},
      {"type": "RoamingAnimal_Bird", "m_Pivot": "#animal", "SimpleAnimator": "#animal", "m_FleeOffset": 10}]})");
  // Held from the start, so that the object is at hand when the bird has been switched off at the
  // end.
  Ref<SceneObject> bird = &Animal();
  Wait(1);
  // The bird has no ground below it and must not drift or fall while nobody is near.
  EXPECT_EQ(Place(), Vector3());
  GirlAt({2, 0});
  Wait(0.6f);                            // also after it has taken off
  EXPECT_LT(Place().x, -4);
  EXPECT_GT(Place().y, 4);
  Wait(0.5f);
  EXPECT_FALSE(bird->ActiveSelf());
}

TEST_F(AnimalsTest, AMushroomRunsToItsPlaceAndABeetleIntoTheSky) {
  Start(Ground + Places(6, 0) + Walker("RoamingAnimal_Mushroom", R"("Pivot": "#animal", "m_Animator": "#sprites", "m_Target": "#a")", -5) +
        R"(, {"id": "sprites", "components": [{"type": "SimpleSpriteAnimator", "m_PlayOnStart": false, "m_Animations": [{}, {}, {}]}]},
           {"name": "Beetle", "id": "beetle", "position": [0, 9], "components": [{"type": "Animator"},
              {"type": "RoamingAnimal_Bettle", "Pivot": "#beetle", "Animator": "#beetle", "m_DistanceToDisable": 5}]})");
  Ref<SceneObject> beetle = World::FindByName("Beetle");
  Wait(1);
  EXPECT_NEAR(Place().x, -5, 1e-4f);
  // Beside the mushroom, but more than 9 units from the beetle at (0, 9), which must not stir yet.
  GirlAt({-5, 1});
  Wait(6);
  EXPECT_NEAR(Place().x, 6, 0.15f);
  EXPECT_NEAR(beetle->Position().y, 9, 1e-4f);
  // Two units below the beetle. It first stays where it is for a while, then flies off and is
  // switched off.
  GirlAt({0, 7});
  Wait(0.9f);
  EXPECT_NEAR(beetle->Position().y, 9, 1e-4f) << "it has to pull itself free first";
  Wait(3);
  EXPECT_FALSE(beetle->ActiveSelf());
}

// --- bugs --------------------------------------------------------------------------------------------------------

TEST_F(AnimalsTest, RockBugsScuttleAlongTheirLine) {
  // Three bugs share the line: one goes between its places, one runs from the left end, and one
  // has no places at all and has to stay.
  Start(Ground + Places(-3, 3) + Walker("TargetRockBugAIComponent", R"("m_RockBugAnimator": "#animal", "VerticalOffset": 0.2, "m_MovingSpeed": 4,
      "m_Targets": [{"TargetObject": "#a"}, {"TargetObject": "#b"}])") + ", " +
      R"({"name": "Runner", "id": "runner", "position": [-10, 3], "components": [{"type": "Animator"},
          {"type": "ScaredRockAIComponent", "m_CustomEdgeCollider": "#ground", "m_Animator": "#runner", "m_MovingSpeed": 8}]},
         {"name": "Lost", "id": "lost", "position": [-5, 2], "components": [{"type": "Animator"},
          {"type": "TargetRockBugAIComponent", "m_CustomEdgeCollider": "#ground", "m_RockBugAnimator": "#lost"}]})");
  float left = 0, right = 0;
  for (int i = 0; i < 400; ++i) {
    Wait(0.02f);
    left = Min(left, Place().x), right = Max(right, Place().x);
    // Never off its line: the foot stands on the segment below.
    const Vector3 foot = Place() - Animal().Up() * 0.2f;
    // The same line as in Ground, as far as the wall: at x = 1 the height is 0.5, at 2 it is 1, at
    // 3 it is 2 - 1.5 = 0.5 again.
    const float ground = foot.x < 0 ? 0 : foot.x < 2 ? foot.x / 2 : foot.x < 4 ? 2 - foot.x / 2 : 0;
    ASSERT_NEAR(foot.y, ground, 0.02f) << "at " << foot.x;
  }
  EXPECT_NEAR(left, -3, 1);              // within reach of its places
  EXPECT_NEAR(right, 3, 1);
  // Unlike the strollers, this one goes over the wall and on to the upper part of the line.
  EXPECT_GT(World::FindByName("Runner")->Position().x, 10);
  EXPECT_NEAR(World::FindByName("Lost")->Position().x, -5, 1e-3f);
}

TEST_F(AnimalsTest, ACrabLandsOnItsRockAndWalksAwayFromHer) {
  Start(R"({"name": "Rock", "id": "rock", "components": [{"type": "BezierCurve", "_close": false}],
            "children": [{"components": [{"type": "BezierPoint"}]}, {"position": [10, 0], "components": [{"type": "BezierPoint"}]}]},
           {"name": "Animal", "position": [5, 0.05], "components": [{"type": "BoxCollider", "m_IsTrigger": true, "m_Size": [6, 6]},
            {"type": "RockCrab", "m_Path": "#rock", "m_SpeedInPath": 0.1, "m_TimeForState": 0.2}],
            "children": [{"name": "Visual", "components": [{"type": "Animator"}, {"type": "VisualNoise"}]}]})");
  Wait(1);
  // It starts 0.05 above its rock and keeps that height until she comes; the height of 0 below
  // shows that it has landed.
  EXPECT_NEAR(Place().y, 0.05f, 1e-4f) << "no wind moves it";
  GirlAt({6, 0});
  Go(6);
  Wait(2);
  EXPECT_LT(Place().x, 4);
  EXPECT_NEAR(Place().y, 0, 1e-4f);
  // The crab is now between 1 and 4 at most of its way left, so she stands on its other side and
  // it has to turn round.
  GirlAt({1, 0});                        // she overtakes it
  Wait(2);
  EXPECT_GT(Place().x, 4);
  Leave();
  Wait(0.5f);
  const Vector3 place = Place();
  // The half second before lets it finish its step. After that it has to stand still, although the
  // position it reads for her has not changed.
  Wait(0.5f);
  EXPECT_EQ(Place(), place);
  Animal().SetRotation(Quaternion::AroundZ(30));   // from a slope
  GirlAt({6, 0});
  Wait(0.5f);
  EXPECT_EQ(Animal().Child("Visual")->LocalRotation(), Quaternion()) << "it stands on its feet again";
}

// --- shy ones ----------------------------------------------------------------------------------------------------

TEST_F(AnimalsTest, ACowardFreezesOnlyWhileItWalks) {
  // It starts between its two places at -5 and rests at first. During that rest even the girl at
  // the very same spot does not make it hide.
  Start(Ground + Places(-9, -1) + Walker("CowardAnimal_Behaviour", R"("m_Animator": "#animal", "VerticalOffset": 0.5, "m_Targets": ["#a", "#b"])", -5));
  Animator& animator = *Animal().GetComponent<Animator>();
  GirlAt(Place());
  Wait(1.5f);
  EXPECT_FALSE(animator.GetBool("Hide"));
  GirlAt({100, 0});
  Wait(1.2f);
  // A direction other than 0 shows that it is walking now, which the following checks depend on.
  EXPECT_NE(animator.GetInteger("Direction"), 0);
  GirlAt(Place() + Vector3(2.3f, 0));    // the radii of 5 and 7 stand for squares
  Wait(0.02f);
  EXPECT_FALSE(animator.GetBool("Hide"));
  // The root of 5 is about 2.236, so 2.3 was still outside and 2.2 is inside.
  GirlAt(Place() + Vector3(2.2f, 0));
  Wait(0.04f);
  EXPECT_TRUE(animator.GetBool("Hide"));
  const Vector3 place = Place();
  GirlAt(Place() + Vector3(2.6f, 0));
  Wait(1);
  EXPECT_EQ(Place(), place);
  // The root of 7 is about 2.646: at 2.6 it stayed hidden and did not move, at 2.7 it comes out
  // and walks on. The gap between both radii keeps it from flickering at the edge.
  GirlAt(Place() + Vector3(2.7f, 0));
  Wait(0.5f);
  EXPECT_FALSE(animator.GetBool("Hide"));
  EXPECT_NE(Place(), place);
}

TEST_F(AnimalsTest, APeekingCreatureHidesLooksAndComesOutAgain) {
  Start(R"({"name": "Animal", "id": "animal", "components": [{"type": "Animator"}, {"type": "GuimetBehaviour", "m_Transform": "#animal", "Animator": "#animal"}]})");
  Animator& animator = *Animal().GetComponent<Animator>();
  // A small controller of its own with just the states by name. Hide lasts 0.5 seconds and leads
  // on to Hidden; the others have no clip and no next state.
  animator.SetController(AnimatorController::FromJson(Json::Parse(R"({"states": [{"name": "Idle"},
      {"name": "Animal_Guimet_Hide", "clip": {"length": 0.5}, "next": "Hidden"}, {"name": "Hidden"}, {"name": "Animal_Guimet_Peak"},
      {"name": "Animal_Guimet_Peak_Tr_Hide"}, {"name": "Animal_Guimet_Unhide"}]})"), "test"));
  // The creature is at 0, so the first number is her distance and its sign the side. The steps
  // build on one another: it can peek only after the 0.6 seconds in which the hiding of 0.5 has
  // ended.
  const struct { float girl, seconds; const char* shown; } steps[] = {
      {7, 0.1f, "Idle"},
      {-4, 0.1f, "Animal_Guimet_Hide"},
      {-4, 0.6f, "Animal_Guimet_Peak"},        // once it is hidden
      {-1, 0.1f, "Animal_Guimet_Peak_Tr_Hide"},
      {-5.5f, 0.1f, "Animal_Guimet_Peak"},
      {-7, 0.1f, "Animal_Guimet_Unhide"}};
  for (const auto& step : steps) {
    GirlAt({step.girl, 0});
    Wait(step.seconds);
    EXPECT_TRUE(animator.CurrentState().IsName(step.shown)) << step.shown << " with her at " << step.girl;
  }
  // Her last position is -7, to the left, which a mirrored scale answers.
  EXPECT_LT(Animal().LocalScale().x, 0) << "it looks at her";
}
