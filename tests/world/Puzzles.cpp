#include "../character/GirlTest.h"
#include "VisitorTest.h"
#include "character/controller/CharacterController2D.h"
#include "platform/animation/Graph.h"
#include "world/platforms/PlatformMovers.h"

using namespace Talvo;

namespace {

class PuzzlesTest : public VisitorTest {
 protected:
  // An animal with a body, beside the visitor, who is the girl.
  static std::string Animal() {
    return R"(, {"name": "Animal", "tag": "Animal", "id": "animal", "position": [-50, 0], "layer": "Companion", "components": [
        {"type": "BoxCollider"}, {"type": "CircleCollider", "enabled": false}, {"type": "RigidBody", "m_BodyType": "Kinematic"},
        {"type": "CharacterController2D", "m_TriggerMask": 1, "m_GroundCharacterController": {"m_BoxCollider": "#animal"},
         "m_SlideCharacterController": {"m_BoxCollider": "#animal"}, "m_SwimCharacterController": {"m_CircleCollider": "#animal"},
         "m_ChaseCharacterController": {"m_CircleCollider": "#animal"}}]})";
  }
  static void Come(const char* who) {
    Named(who)->SetPosition({});
    Wait(0.04f);
  }
};

using HandTest = GirlTest;

}  // namespace

TEST_F(PuzzlesTest, ATrunkTipsWithTheAnimalThatPressesOnIt) {
  Start(R"({"name": "Trunk", "id": "trunk", "components": [
        {"type": "PlatformSwinger", "speed": 100, "swingLeftAngle": 20, "swingRightAngle": -10}]}, )" +
        Area(R"({"type": "RotateTrunkPuzzle", "m_Trunk": "#trunk"})") + Animal());
  auto angle = [] {
    Wait(1);
    return World::Find<PlatformSwinger>()->Angle();
  };
  EXPECT_EQ(angle(), 0);
  Come("Animal");
  EXPECT_EQ(angle(), -10);
  Named("Animal")->GetComponent<CharacterController2D>()->State().Breaking = true;
  EXPECT_EQ(angle(), 20);
  Named("Animal")->GetComponent<CharacterController2D>()->State().Breaking = false;
  EXPECT_EQ(angle(), -10);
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
  EXPECT_NEAR(hand.CurrentState().normalizedTime, 1 - closed + 0.1f, 0.03f);
  EXPECT_EQ(story.ActiveStateName(), "Wait");
  sing(2.5f);
  EXPECT_EQ(story.ActiveStateName(), "Told");
}
