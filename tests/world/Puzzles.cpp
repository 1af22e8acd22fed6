#include "VisitorTest.h"
#include "character/controller/CharacterController2D.h"
#include "core/triggers/ListenableTrigger.h"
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
