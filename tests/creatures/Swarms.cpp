/*
 * Tests swarm creatures from their emission to their end, with the things that lead them: systems
 * that emit them at markers, markers that change their speed, triggers that switch a branch, and
 * the girl who startles or collects them. Path and Insect are pieces of JSON that the tests join
 * into levels, so their commas and braces have to match up. Wait moves the clock and the world on
 * together in fixed steps. The last tests load the templates of real levels and use PlaceGirl for
 * a body that sets off their triggers.
 */
#include <map>

#include "LoadLevel.h"
#include "core/GameLayers.h"
#include "core/Utils.h"
#include "creatures/butterflies/ButterflyController.h"
#include "creatures/constellations/ConstellationBoid.h"
#include "creatures/swarms/SwarmBoid.h"
#include "creatures/swarms/SwarmSystem.h"
#include "creatures/swarms/SwitchPathTrigger.h"
#include "platform/physics/Collider.h"
#include "platform/physics/RigidBody.h"

namespace Talvo {
namespace {

class Swarms : public testing::Test {
 protected:
  // The step may be made finer, as for constellations, where single movements of the head are
  // counted frame by frame.
  void Wait(float seconds, float step = 0.05f) {
    for (int i = RoundToInt(seconds / step); i > 0; --i) {
      Utils::DeltaTime = step;
      Utils::Time += step;
      World::Frame(step);
    }
  }
  // Counts active creatures only: copies that wait to be emitted are children of their system but
  // do not show up here.
  static int Living() { return World::Count<SwarmBoid>(); }
};

// Two markers, a long way apart; the last one is an end.
const std::string Path = R"(
  {"name": "Start", "id": "start", "components": [{"type": "SwarmPathPoint", "m_Targets": [{"Obj": "#end"}]}]},
  {"name": "End", "id": "end", "position": [10, 0], "components": [{"type": "SwarmPathPoint", "m_MaxPauseTime": 0}]},)";
// Holds neither the opening nor the closing brace, so that a test can put a name, an id or
// "active" in front and has to close the object itself.
const std::string Insect = R"("components": [{"type": "SwarmBoid", "m_Speed": 20}],
  "children": [{"name": "Body", "children": [{"name": "Head", "components": [{"type": "SpriteRenderer"}]}]}, {"name": "Dust"}])";

TEST_F(Swarms, EmitsAsManyAsItMay) {
  LoadLevel("[" + Path + R"({"name": "Insect", "id": "insect", "active": false, )" + Insect + R"(},
    {"name": "System", "components": [{"type": "SwarmSystem", "m_BoidObject": "#insect", "m_StartPoints": ["#start"],
      "m_Flow": 2, "m_SwarmSize": 3, "m_LimitBoids": true, "m_MaxBoids": 5}]}])");
  SceneObject& system = *World::FindByName("System");
  // A flow of 2 a second makes the first emission due at 0.5 seconds: none at 0.45, one at 0.55.
  Wait(0.45f);
  EXPECT_EQ(system.Children().size(), 0u);
  Wait(0.1f);
  // A copy is as inactive as its template, and the next to be emitted: two of three are made, one is sent off.
  EXPECT_EQ(system.Children().size(), 2u);
  EXPECT_EQ(Living(), 1);
  // By 3.55 seconds the flow alone would allow seven emissions, more than m_MaxBoids. The children
  // still stop at m_SwarmSize, since a creature that has finished its 10 units at speed 20 is free
  // to go again.
  Wait(3);
  EXPECT_EQ(system.Children().size(), 3u);     // five emissions in all
}

TEST_F(Swarms, UsesCreaturesAgain) {
  LoadLevel("[" + Path + R"({"name": "System", "components": [{"type": "SwarmSystem", "m_StartPoints": ["#start"],
      "m_Flow": 2, "m_UsePoolOnly": true}],
    "children": [{"name": "Pool", "children": [{"name": "Insect", "active": false, )" + Insect + "}]}]}]");
  // There is no m_BoidObject here, so the one creature in the pool is all that the system can
  // send.
  Wait(0.6f);
  ASSERT_EQ(Living(), 1);                      // nobody initialised it before
  SwarmBoid& insect = *World::Find<SwarmBoid>();
  Wait(0.3f);
  EXPECT_GT(insect.Position().x, 2);
  int ends = 0;
  for (int i = 0; i < 100; ++i) {
    // Active before the step and inactive after it counts as one end. The reference stays good
    // throughout because the creature is switched off and used again, not destroyed.
    const bool lived = insect.Object().ActiveSelf();
    Wait(0.05f);
    ends += lived && !insect.Object().ActiveSelf();
  }
  // 5 seconds leave room for several trips of at least half a second each, so three ends mean that
  // the same insect was sent off repeatedly.
  EXPECT_GE(ends, 3);
}

TEST_F(Swarms, WhatAPathChangesIsRestoredOnTheNextTrip) {
  LoadLevel(R"([
    {"id": "start", "components": [{"type": "SwarmPathPoint", "m_Targets": [{"Obj": "#slow"}]}]},
    {"id": "slow", "position": [6, 0], "components": [{"type": "SwarmPathPoint", "m_MaxPauseTime": 0, "m_Targets": [{"Obj": "#fast"}],
      "m_BoidOverrideingParams": {"UseCurrentSettings": false, "RestoreDefaults": true}}]},
    {"id": "fast", "position": [12, 0], "components": [{"type": "SwarmPathPoint", "m_MaxPauseTime": 0, "m_BoidOverrideingParams":
      {"UseCurrentSettings": false, "OverrideParams": true, "OverrideTargetSpeed": true, "MovingTargetSpeed": 9}}]},
    {"components": [{"type": "SwarmSystem", "m_StartPoints": ["#start"], "m_Flow": 2, "m_UsePoolOnly": true}],
     "children": [{"name": "Pool", "children": [{"active": false, "components": [
       {"type": "SwarmBoid", "m_Speed": 3, "m_InitialMinSpeedScale": 1, "m_InitialMaxSpeedScale": 1}]}]}]}])");
  // The last marker sets the speed to 9 just before a trip ends. If that were kept, the next trip
  // would begin with 9 * 0.05 = 0.45 a frame and not with 3 * 0.05 = 0.15. Both speed scales are
  // 1, so that chance does not blur the number.
  for (int trip = 0; trip < 3; ++trip) {
    for (int i = 0; i < 100 && Living() == 0; ++i) Wait(0.05f);
    ASSERT_EQ(Living(), 1);
    const SwarmBoid& insect = *World::Find<SwarmBoid>();
    const Vector3 start = insect.Position();
    Wait(0.05f);
    EXPECT_NEAR(Distance(insect.Position(), start), 0.15f, 0.01f) << trip;
    // Waits for the end of this trip, 12 units at speed 3 and so about 4 seconds, or else the next
    // round would measure the same one.
    for (int i = 0; i < 200 && Living() == 1; ++i) Wait(0.05f);
  }
}

TEST_F(Swarms, InsectsDigIn) {
  LoadLevel("[" + Path + R"({"name": "Insect", )" + Insect + "}]");
  SwarmBoid& insect = *World::Find<SwarmBoid>();
  // No system emits this insect, so the test has to give it its starting marker.
  insect.Initialize(*World::FindByName("Start")->GetComponent<SwarmPathPoint>());
  insect.Dive(0.2f);
  // If the second call counted, the insect would still be on its way after 0.3 seconds.
  insect.Dive(9);                              // it is on its way down already
  Wait(0.3f);
  EXPECT_EQ(insect.CurrentState(), SwarmBoid::State::UNDERGROUNG);
  EXPECT_TRUE(insect.Object().Child("Dust")->ActiveSelf());
  const Vector3 there = insect.Position();
  Wait(0.3f);
  EXPECT_EQ(insect.Position(), there);
  // Switching off and on is what happens to a creature that is used again, so it has to come back
  // flying, with its dust hidden.
  insect.Object().SetActive(false);
  insect.Object().SetActive(true);
  EXPECT_EQ(insect.CurrentState(), SwarmBoid::State::INAIR);
  EXPECT_FALSE(insect.Object().Child("Dust")->ActiveSelf());
}

TEST_F(Swarms, TheGirlLeadsThemElsewhere) {
  LoadLevel("[" + Path + R"(
    {"name": "Side", "id": "side", "components": [{"type": "SwarmPathPoint"}]},
    {"name": "Volume", "components": [{"type": "BoxCollider", "m_IsTrigger": true},
      {"type": "SwitchPathTrigger", "m_PathPoint": "#start", "m_SwtichPoint": "#side", "m_RestoreOnExit": true}]},
    {"name": "Far volume", "position": [20, 0], "components": [{"type": "BoxCollider", "m_IsTrigger": true},
      {"type": "SwitchPathTrigger", "m_PathPoint": "#start", "m_SwtichPoint": "#far"}]},
    {"name": "Far", "id": "far", "components": [{"type": "SwarmPathPoint"}]},
    {"name": "Girl", "tag": "PlayerCollider", "position": [5, 0], "components": [{"type": "BoxCollider"},
      {"type": "RigidBody", "m_BodyType": "Kinematic"}]}])");
  // Asks the marker itself, whose only branch is "End" until a trigger changes it.
  auto next = [] { return World::FindByName("Start")->GetComponent<SwarmPathPoint>()->GetNextTarget()->Obj->name; };
  SceneObject& girl = *World::FindByName("Girl");
  Wait(0.1f);
  EXPECT_EQ(next(), "End");
  // Leaving the volume at 0 brings back what was there on entering, which is not always "End". The
  // first visit gives "End" back. The volume at 20 does not restore, so "Far" stays after it, and
  // the second visit to 0 then gives "Far" back.
  const struct {
    float x;
    const char* leads;
  } places[] = {{0, "Side"}, {5, "End"}, {20, "Far"}, {5, "Far"}, {0, "Side"}, {5, "Far"}, {20, "Far"}};
  for (const auto& place : places) {
    girl.SetPosition({place.x, 0});
    Wait(0.1f);
    EXPECT_EQ(next(), place.leads) << place.x;
  }
}

TEST_F(Swarms, ButterfliesRestUntilTheyAreStartled) {
  const std::string fields = R"("m_Speed": 5, "m_NoiseAmplitude": 1, "m_NoiseFrequency": 1, "m_FlyAwayDelay": 0.5)";
  LoadLevel("[" + Path + R"(
    {"name": "Away", "position": [0, 5], "components": [{"type": "ButterflyController", "m_LifeSpan": 3,
      "m_FlyAwayDirection": [-1, 0], )" + fields + R"(}]},
    {"name": "Along", "components": [{"type": "NewButterflyController", "m_StartingPoint": "#start", )" + fields + R"(}]},
    {"name": "Girl", "components": [{"type": "BoxCollider"}]}])");
  Wait(2);
  SceneObject &away = *World::FindByName("Away"), &along = *World::FindByName("Along");
  EXPECT_EQ(away.Position(), Vector3(0, 5));
  const Vector3 rest = along.Position();
  Collider& girl = *World::FindByName("Girl")->GetComponent<Collider>();
  // The triggers are called by hand, through the base that both kinds of butterfly share, so the
  // girl needs a collider but no place near them.
  for (SceneObject* butterfly : {&away, &along}) butterfly->GetComponent<RemoteTriggerableObject>()->OnColliderEnterTrigger(girl);
  // Still within m_FlyAwayDelay of 0.5 seconds; the next wait goes past it.
  Wait(0.4f);
  EXPECT_EQ(along.Position(), rest);
  Wait(0.3f);
  EXPECT_LT(away.Position().x, 0);
  // A negative width mirrors the picture, so that it faces the way it flies.
  EXPECT_LT(away.LocalScale().x, 0);           // turned round
  EXPECT_NE(along.Position(), rest);
  // 3.7 seconds after the fright one has outlived its m_LifeSpan of 3, and the other has had time
  // for its 10 units at speed 5. Both are looked up by name, since the references above may not be
  // used once the objects are gone.
  Wait(3);
  EXPECT_EQ(World::FindByName("Away"), nullptr);
  EXPECT_EQ(World::FindByName("Along"), nullptr);
}

TEST_F(Swarms, ConstellationsDrawThemselves) {
  LoadLevel(R"([
    {"name": "A", "id": "a", "components": [{"type": "SwarmPathPoint", "m_Targets": [{"Obj": "#b"}]}]},
    {"name": "B", "id": "b", "position": [90, 0], "components": [{"type": "SwarmPathPoint", "m_Targets": [{"Obj": "#a"}]}]},
    {"name": "Segment", "id": "segment", "active": false, "children": [
      {"name": "Join", "components": [{"type": "SpriteRenderer"}]}, {"name": "Tail", "components": [{"type": "SpriteRenderer"}]},
      {"name": "Segment", "components": [{"type": "LineRenderer"}]}]},
    {"name": "Star", "components": [{"type": "ConstellationBoid", "m_Speed": 2, "m_StartingPoint": "#a",
      "m_SegmentObject": "#segment", "m_InitialSegments": 4, "m_InitialSegmentsDeviation": 0}],
     "children": [{"name": "Head", "components": [{"type": "SpriteRenderer"}]}]}])");
  Wait(0.01f, 0.01f);
  SceneObject& star = *World::FindByName("Star");
  SceneObject& head = *star.Child("Head");
  int hops = 0;
  for (int i = 0; i < 200; ++i) {
    const Vector3 before = head.Position();
    Wait(0.01f, 0.01f);
    // The head stands still between hops, so a hop is one frame in which it moved. A head that
    // glided would give a count near 200.
    hops += before != head.Position();
  }
  EXPECT_NEAR(hops, 7, 1);                     // half a unit each, in two seconds
  const auto lines = star.GetAllInChildren<LineRenderer>(true);
  ASSERT_EQ(lines.size(), 4u);
  // For the second, third and fourth segments; the loop begins at 1 and leaves out the first.
  const float opacities[] = {1, 0.5f, 0.2f};
  for (std::size_t i = 1; i < 4; ++i) {
    EXPECT_EQ(lines[i]->startColor.a, opacities[i - 1]);
    // A line is as long as one hop, as each segment covers the way between two places of the head.
    EXPECT_NEAR(Distance(lines[i]->positions[0], lines[i]->positions[1]), 0.5f, 0.05f);
    // The second segment has its Tail hidden, while the two behind it show theirs.
    EXPECT_EQ(lines[i]->Object().Parent()->Child("Tail")->ActiveSelf(), i >= 2);
  }
  star.GetComponent<ConstellationBoid>()->AddSegment();
  Wait(1);
  EXPECT_EQ(star.GetAllInChildren<LineRenderer>(true).size(), 5u);
}

// --- as the levels have them

SceneObject& Place(const char* creatures, const Vector3& position) {
  return World::Instantiate(World::LoadTemplate(std::string("templates/creatures/") + creatures), position);
}
// Gives the girl just a tag, a layer, a collider and a body that moves only when a test sets its
// position. The tag is left to the caller, because sand insects are tested with the collider's tag
// and stars with the player's.
SceneObject& PlaceGirl(const Vector3& position, std::string_view tag) {
  SceneObject& girl = World::Create("Girl");
  girl.tag = tag;
  girl.SetLayer(CharacterLayer);
  girl.SetPosition(position);
  girl.AddComponent<BoxCollider>();
  girl.AddComponent<RigidBody>().SetBodyType(BodyType::Kinematic);
  return girl;
}

TEST_F(Swarms, SandInsectsComeAgainWithTheGirl) {
  LoadLevel("[]");
  Place("swarms/SandInsects.json", {});
  SceneObject& girl = PlaceGirl({50, 0}, Utils::PlayerColliderTag);
  Wait(1);
  EXPECT_EQ(Living(), 0);
  girl.SetPosition({0, 1});
  Wait(2);
  // Counts insects that are underground and also within 0.01 of a height of -0.1, so one that
  // stopped too high or too deep is not counted.
  auto dug = [] {
    int count = 0;
    for (const SwarmBoid* insect : World::FindAll<SwarmBoid>())
      count += insect->CurrentState() == SwarmBoid::State::UNDERGROUNG && std::abs(insect->Position().y + 0.1f) < 0.01f;
    return count;
  };
  EXPECT_GT(Living(), 5);
  EXPECT_EQ(dug(), 0);
  Wait(15);
  EXPECT_GT(dug(), Living() / 2);             // at the very surface
  girl.SetPosition({50, 0});
  Wait(0.1f);
  EXPECT_EQ(Living(), 0);
  girl.SetPosition({0, 1});
  // On her return more than 15 are there within a tenth of a second, with no slow build-up as on
  // the first visit, and none of them may still be dug in from before.
  Wait(0.1f);
  EXPECT_GT(Living(), 15);
  EXPECT_EQ(dug(), 0);
}

TEST_F(Swarms, ButterfliesOfAStreamNeverJump) {   // nor when they are sent off again
  LoadLevel("[]");
  Place("butterflies/ButterflyStream.json", {});
  std::map<const NewButterflyController*, Vector3> before, now;
  std::size_t most = 0;
  // 1200 steps of 0.05 are a minute, long enough for butterflies to be sent off again.
  for (int i = 0; i < 1200; ++i) {
    Wait(0.05f);
    now.clear();
    for (const auto* butterfly : World::FindAll<NewButterflyController>()) now[butterfly] = butterfly->Position();
    for (const auto& [butterfly, position] : now) {
      // Only a butterfly that was also there one frame earlier can be compared; one that has just
      // appeared has no earlier place. 1.5 units in 0.05 seconds would be a speed of 30.
      if (before.contains(butterfly)) { EXPECT_LT(Distance(position, before[butterfly]), 1.5f) << i; }
    }
    most = std::max(most, now.size());
    // This frame becomes the earlier one, and the old map is cleared and filled again in the next
    // round.
    before.swap(now);
  }
  // Makes sure that there were butterflies to compare, as the loop would also pass on an empty
  // stream.
  EXPECT_GT(most, 5u);
}

TEST_F(Swarms, FoundStarsJoinTheMainConstellation) {
  LoadLevel("[]");
  Place("constellations/MainConstellationPath.json", {0, 9});
  Place("constellations/Luciernaga.json", {});
  SceneObject& girl = PlaceGirl({5, 0}, Utils::PlayerTag);
  Wait(2);
  ConstellationBoid& constellation = *World::Find<ConstellationBoid>();
  // Taken while she is still five units from the star, so that the one segment more can only come
  // from her touching it.
  const int stars = constellation.NumSegments();
  girl.SetPosition({});
  Wait(0.1f);
  EXPECT_EQ(constellation.NumSegments(), stars + 1);
  // The star itself has to go once it has joined. Its name ends in "(Clone)" because it was made
  // from a template.
  EXPECT_EQ(World::FindByName("Luciernaga(Clone)"), nullptr);
}

}  // namespace
}  // namespace Talvo
