/*
 * Tests triggers that react to the player only, by calling their enter and exit methods directly
 * with a collider of the girl or of a bird. One half checks an area that handles its own events,
 * the other a trigger that passes them on to registered listeners. Both write to one shared list
 * of calls, whose order is what the tests compare.
 */
#include <gmock/gmock.h>

#include "LoadLevel.h"
#include "core/triggers/CharacterTrigger.h"
#include "core/triggers/ListenableTrigger.h"

using namespace Talvo;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// Outlives the single test, so the fixture clears it before it loads the level.
std::vector<std::string> s_Calls;

class TestArea : public MainCharacterTrigger {
  COMPONENT(TestArea, MainCharacterTrigger);

 protected:
  void OnEnterTrigger(SceneObject& object) override { s_Calls.push_back("enter " + object.name); }
  void OnExitTrigger(SceneObject& object) override { s_Calls.push_back("exit " + object.name); }
};
FIELDS(TestArea);

class AreaFollower : public Component, public ITriggerListener {
  COMPONENT(AreaFollower, Component);

 public:
  bool leaves = false;
  void OnListenedTriggerEnter(ListenableTrigger& trigger, Collider*) override {
    s_Calls.push_back(Object().name + " enter");
    // Changes the list of listeners while the trigger is going through it.
    if (leaves) trigger.UnregisterListener(*this);
  }
  void OnListenedTriggerExit(ListenableTrigger&, Collider*) override { s_Calls.push_back(Object().name + " exit"); }
};
FIELDS(AreaFollower);

class TriggerTest : public testing::Test {
 protected:
  TriggerTest() {
    s_Calls.clear();
    // The collider sits on Sensor, a child of the character. The calls therefore show whether the
    // trigger reported the collider's object or the character's.
    LoadLevel(R"([{"components": [{"type": "MainManager"}]},
      {"name": "Girl", "tag": "Player", "components": [{"type": "CharacterComponent"}], "children": [
        {"name": "Sensor", "tag": "PlayerCollider", "components": [{"type": "CircleCollider"}]}]},
      {"name": "Bird", "components": [{"type": "CircleCollider"}]},
      {"name": "Area", "components": [{"type": "TestArea"}, {"type": "MainCharacterListenableTrigger"}]}])");
    girl = World::FindByName("Sensor")->GetComponent<Collider>();
    bird = World::FindByName("Bird")->GetComponent<Collider>();
  }
  Collider *girl, *bird;
};

}  // namespace

TEST_F(TriggerTest, AreaSeesEachEntryAndOneExitOfThePlayer) {
  TestArea& area = *World::Find<TestArea>();
  area.OnTriggerEnter(*bird);
  area.OnTriggerExit(*bird);
  EXPECT_THAT(s_Calls, IsEmpty());
  // Both entries are passed on, but the second exit is not, since the player has already left.
  for (int i = 0; i < 2; ++i) area.OnTriggerEnter(*girl);
  for (int i = 0; i < 2; ++i) area.OnTriggerExit(*girl);
  EXPECT_THAT(s_Calls, ElementsAre("enter Sensor", "enter Sensor", "exit Sensor"));

  s_Calls.clear();
  area.OnTriggerEnter(*girl);
  area.SetEnabled(false);
  area.OnTriggerExit(*girl);
  area.SetEnabled(true);
  girl->Object().Parent()->SetActive(false);
  area.SetEnabled(false);
  // The single exit names Girl and not Sensor: it comes from disabling the area and not from the
  // collider, and it is not lost although she is inactive by then.
  EXPECT_THAT(s_Calls, ElementsAre("enter Sensor", "exit Girl"));
}

TEST_F(TriggerTest, ListenersAreCalledInOrderOfRegistration) {
  ListenableTrigger& trigger = *World::Find<ListenableTrigger>();
  auto &a = World::Create("A").AddComponent<AreaFollower>(), &b = World::Create("B").AddComponent<AreaFollower>();
  // Registering twice means being called twice, at both places in the order.
  for (AreaFollower* follower : {&a, &b, &a}) trigger.RegisterListener(*follower);
  trigger.OnTriggerEnter(*bird);
  trigger.SetEnabled(false);
  trigger.SetEnabled(true);
  EXPECT_THAT(s_Calls, IsEmpty());

  trigger.OnTriggerEnter(*girl);
  // Takes away one registration of A, the first, so B now comes before A.
  trigger.UnregisterListener(a);
  trigger.SetEnabled(false);   // an exit as well
  EXPECT_THAT(s_Calls, ElementsAre("A enter", "B enter", "A enter", "B exit", "A exit"));

  s_Calls.clear();
  b.leaves = true;
  trigger.OnTriggerEnter(*girl);   // nobody is skipped by a listener that leaves during the call
  EXPECT_THAT(s_Calls, ElementsAre("B enter", "A enter"));
}
