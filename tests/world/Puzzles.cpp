/*
 * Plays three level mechanisms through: a trunk that tips under weight, a trigger that tells one
 * comer from two, and a hand that closes to singing. Each test builds its level from JSON, moves
 * the characters or sets their state directly, lets frames run and then reads the result from the
 * mechanism. Later checks build on what earlier steps left behind, so the order of the steps
 * matters.
 */
#include "../character/GirlTest.h"
#include "VisitorTest.h"
#include "character/controller/CharacterController2D.h"
#include "platform/animation/Graph.h"
#include "world/platforms/PlatformMovers.h"

using namespace Talvo;

namespace {

class PuzzlesTest : public VisitorTest {
 public:
  // An animal with a body, beside the visitor, who is the girl.
  static std::string Animal() {
    // The text starts with a comma, so it can only follow another object in the list. At -50 the
    // animal lies outside a 4 by 4 area about the origin, as the visitor does at 50.
    return R"(, {"name": "Animal", "tag": "Animal", "id": "animal", "position": [-50, 0], "layer": "Companion", "components": [
        {"type": "BoxCollider"}, {"type": "CircleCollider", "enabled": false}, {"type": "RigidBody", "m_BodyType": "Kinematic"},
        {"type": "CharacterController2D", "m_TriggerMask": 82945, "m_GroundCharacterController": {"m_BoxCollider": "#animal"},
         "m_SlideCharacterController": {"m_BoxCollider": "#animal"}, "m_SwimCharacterController": {"m_CircleCollider": "#animal"},
         "m_ChaseCharacterController": {"m_CircleCollider": "#animal"}}]})";
  }
  // Whoever came before is left standing there, so after the second call both are at the origin.
  // The wait of 0.04 is two frames of 0.02.
  static void Come(const char* who) {
    Named(who)->SetPosition({});
    Wait(0.04f);
  }
};

using HandTest = GirlTest;
using TrunkTest = GirlTest;

}  // namespace

TEST_F(TrunkTest, TipsWithTheAnimalThatPressesOnIt) {
  Start(Line({{-90, -1.5f}, {90, -1.5f}}) + PuzzlesTest::Animal(), {20, -1.5f});
  MainManager::PlayerProgression()->UnlockPower(CharacterPower::Heavy, false);
  World::Instantiate(World::LoadTemplate("templates/machines/TippingTrunk.json"), {});
  const PlatformSwinger& trunk = *World::Find<PlatformSwinger>();
  SceneObject& animal = *World::FindByName("Animal");
  bool& presses = animal.GetComponent<CharacterController2D>()->State().Breaking;
  auto angleWith = [&](float girlAt, bool heavy) {
    girl->Object().SetPosition({girlAt, girlAt == 0 ? 0.6f : -1.4f});
    fsm->GoToContext(heavy ? CharacterStates::HeavyInAir : CharacterStates::AgilityGround, true);
    Wait(1.5f);
    return trunk.Angle();
  };
  EXPECT_EQ(angleWith(0, false), 0);
  EXPECT_EQ(angleWith(0, true), 0) << "her own weight does nothing";
  EXPECT_EQ(angleWith(20, false), 0);
  animal.SetPosition({});
  EXPECT_EQ(angleWith(20, false), -12);
  presses = true;
  // She is heavy, but at 20 and not on the trunk, so her weight does not hold it against the
  // animal.
  EXPECT_EQ(angleWith(20, true), 12);
  presses = false;
  EXPECT_EQ(angleWith(20, false), -12);
  girl->Object().SetPosition({0, 0.6f});
  fsm->GoToContext(CharacterStates::HeavyInAir, true);
  // She has to land first, as the hold is checked in HeavyGround, while angleWith would force
  // HeavyInAir and wait a fixed time.
  WaitFor(CharacterStates::HeavyGround);
  presses = true;
  Wait(0.1f);
  ASSERT_TRUE(fsm->IsInContext(CharacterStates::HeavyGround));
  EXPECT_EQ(trunk.Angle(), -12) << "she holds it";
  // The animal's presses is still true here, so its distance alone keeps the trunk from tipping to
  // 12.
  animal.SetPosition({-50, 0});
  EXPECT_EQ(angleWith(20, false), -12) << "it has gone";
}

TEST_F(PuzzlesTest, TwoWhoComeTogetherShowMoreThanOne) {
  const struct { const char *first, *second; const char* shown; } cases[] = {
      {"Visitor", "Animal", "alone both"}, {"Animal", "Visitor", "both"}};
  for (const auto& c : cases) {
    Start(R"({"name": "alone", "id": "alone", "active": false}, {"name": "both", "id": "both", "active": false}, )" +
          Area(R"({"type": "KodamaAndCharacterTogetherTrigger", "ObjectToActivateWhenBoth": "#both",
                   "ObjectToActivateWhenCharacterOnly": "#alone"})") + Animal());
    Come(c.first);
    EXPECT_FALSE(Named("both"));
    Come(c.second);
    // Named finds no inactive object, so the text lists what is shown. With the visitor first,
    // alone appears and stays when both joins it; with the animal first, alone does not appear.
    EXPECT_EQ(std::string(Named("alone") ? "alone " : "") + (Named("both") ? "both" : ""), c.shown);
  }
}

// It closes while she sings and opens from where it is; once it has closed it lets the story go on.
TEST_F(HandTest, ClosesToHerSong) {
  Start(Line({{-9, 0}, {9, 0}}) + R"(, {"name": "Story", "id": "story", "components": [{"type": "Graph", "states": [
        {"name": "Wait", "transitions": [{"event": "TRIGGER", "to": "Told"}]}, {"name": "Told"}]}]},
      {"name": "Hand", "id": "hand", "layer": "PlayerTrigger", "components": [{"type": "Animator"},
        {"type": "BoxCollider", "m_IsTrigger": true, "m_Size": [8, 8]},
        {"type": "HandSingHandler", "m_Animator": "#hand", "m_CinematicFSM": "#story"}]})");
  MainManager::PlayerProgression()->UnlockPower(CharacterPower::Sing, false);
  Animator& hand = *World::FindByName("Hand")->GetComponent<Animator>();
  hand.SetController(AnimatorController::FromJson(Json::Parse(R"({"states": [{"name": "Open"},
      {"name": "Scene01", "clip": {"length": 2, "events": [{"time": 2, "operation": "OnAnimationEnded"}]}},
      {"name": "Scene02", "clip": {"length": 2}}]})"), "hand"));
  const Graph& story = *World::Find<Graph>();
  auto sing = [&](float seconds) {
    for (float time = 0; time < seconds; time += 1.0f / 60) {
      MainManager::InputManager()->OverrideInputAction(CustomInputManager::InputAction::Sing);
      Frame();
    }
  };
  auto listen = [&](float seconds) {
    fsm->GoToContext(CharacterStates::AgilityGround, true);
    Wait(seconds);
  };
  sing(0.15f);
  listen(0.3f);
  EXPECT_TRUE(hand.CurrentState().IsName("Open")) << "a short voice does not move it";
  sing(0.2f + 0.5f);
  EXPECT_TRUE(hand.CurrentState().IsName("Scene01"));
  const float closed = hand.CurrentState().normalizedTime;
  EXPECT_GT(closed, 0.1f);
  listen(0.2f);
  EXPECT_TRUE(hand.CurrentState().IsName("Scene02"));
  // The opening clip starts at the mirrored place. Closed to 0.25, it would begin at 0.75, and 0.2
  // seconds of a clip of 2 add 0.1, which makes 0.85.
  EXPECT_NEAR(hand.CurrentState().normalizedTime, 1 - closed + 0.1f, 0.03f);
  EXPECT_EQ(story.ActiveStateName(), "Wait");
  // From 0.85 in the opening clip, closing would start at 0.15 and need another 1.7 seconds, so
  // 2.5 is enough to reach the event at the end of Scene01 that moves the story.
  sing(2.5f);
  EXPECT_EQ(story.ActiveStateName(), "Told");
}
