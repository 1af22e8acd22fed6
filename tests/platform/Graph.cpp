/*
 * Runs graphs of states, read from JSON, through the frames of a real World and checks the order
 * in which their actions are entered, updated and left. The actions write into one shared diary:
 * "+" for entering, "." for an update, "-" for leaving, each followed by the letter of the action.
 * A test makes a graph on an inactive object, switches the object on, moves the frames forward and
 * takes the diary, which empties it for the next check.
 */
#include "platform/animation/Graph.h"

#include <gtest/gtest.h>

#include "platform/World.h"
#include "platform/system/Log.h"

using namespace platform;

namespace {

// The actions are made from JSON by their type name, so a test holds no pointer to them and reads
// their traces here.
std::string s_Diary;

// Notes its life; does what it is told in the chosen hook.
class Note : public GraphAction {
  VARIANT(Note, GraphAction);

 public:
  // The diary is written before anything can throw, so an entry that fails still leaves its mark.
  void OnEnter() override {
    s_Diary += "+" + letter;
    // The count is read once, on entering; a variable that changes later does not alter a wait
    // under way.
    m_Left = Get(frames);
    if (fails) throw std::runtime_error("on purpose");
    Send(send);
    // Switching off leaves the current state in the middle of this call, and switching on enters
    // the start state again before the call returns.
    if (offAndOn) {
      Object().SetActive(false);
      Object().SetActive(true);
    }
    if (m_Left == 0) Finish();
  }
  void OnUpdate() override {
    s_Diary += "." + letter;
    if (--m_Left == 0) Finish();
  }
  void OnExit() override {
    s_Diary += "-" + letter;
    // State A of Level answers GO with C, so if this counted, A would never get to B.
    Send("GO");   // too late to change the way
  }

 private:
  std::string letter, send;
  GraphValue<int> frames{0};
  bool fails = false, offAndOn = false;
  // Not among the FIELDS: it belongs to the run, not to the data.
  int m_Left = 0;
};
FIELDS(Note, letter, send, frames, fails, offAndOn);

class StoreSelf : public GraphAction {
  VARIANT(StoreSelf, GraphAction);

 public:
  // The test's data gives no target, so the graph's own object is stored in the variable that
  // store is linked to.
  void OnEnter() override { Store(store, Ref<SceneObject>(ObjectOrOwn(target))); }

 private:
  GraphValue<Ref<SceneObject>> store, target;
};
FIELDS(StoreSelf, store, target);

struct NoReferences : ReadContext {
  SceneObject* FindObject(const std::string&) override { return nullptr; }
};

class GraphTest : public testing::Test {
 protected:
  GraphTest() {
    World::Reset();
    Log::SetQuiet(true);
    // Cleared after the reset, so that nothing written while old objects go away reaches the new
    // test.
    s_Diary.clear();
  }
  ~GraphTest() override {
    Log::SetQuiet(false);
    World::Reset();
  }
  Graph& Make(const char* json) {
    SceneObject& object = World::Create("Logic");
    // Inactive before the graph is added, so it cannot start before its data is read and the test
    // is ready.
    object.SetActive(false);
    Graph& graph = object.AddComponent<Graph>();
    NoReferences context;
    Graph::StaticType().Read(&graph, Json::Parse(json), context);
    return graph;
  }
  std::string Diary() { return std::exchange(s_Diary, {}); }
};

// A waits two updates for its first action, while "b" is done on entering. In B, "c" sends GO as
// it enters, so "d" never gets its turn. HOME belongs to no state and works from each of them.
constexpr const char* Level = R"({
  "variables": [ { "name": "Wait", "int": 2 } ],
  "states": [
    { "name": "A", "actions": [ { "type": "Note", "letter": "a", "frames": { "variable": "Wait" } },
                                { "type": "Note", "letter": "b" } ],
      "transitions": [ { "event": "FINISHED", "to": "B" }, { "event": "GO", "to": "C" } ] },
    { "name": "B", "actions": [ { "type": "Note", "letter": "c", "send": "GO" }, { "type": "Note", "letter": "d" } ],
      "transitions": [ { "event": "GO", "to": "C" } ] },
    { "name": "C", "actions": [ { "type": "Note", "letter": "e", "frames": 9 } ] } ],
  "transitions": [ { "event": "HOME", "to": "A" } ] })";

TEST_F(GraphTest, StatesRunTheirActionsAndFollowEvents) {
  Graph& graph = Make(Level);
  graph.Object().SetActive(true);
  World::Frame(0.1f);
  EXPECT_EQ(Diary(), "+a+b");   // the first update comes a frame after the entry
  World::Frame(0.1f);
  EXPECT_EQ(Diary(), ".a");
  World::Frame(0.1f);           // all finished: through B, where the first action already leaves
  EXPECT_EQ(Diary(), ".a-a-b+c-c+e");
  EXPECT_EQ(graph.ActiveStateName(), "C");

  graph.SendEvent("GO");        // means nothing here
  graph.GoTo("Nowhere");
  EXPECT_EQ(Diary(), "");
  graph.SendEvent("HOME");      // at once, from any state
  EXPECT_EQ(Diary(), "-e+a+b");
  // Going to the state that is already active leaves it and enters it anew.
  graph.GoTo("A");
  EXPECT_EQ(Diary(), "-a-b+a+b");
}

TEST_F(GraphTest, AStateChosenWhileInactiveIsTheOneToBeginWith) {
  Graph& graph = Make(Level);
  graph.SetStartState("B");
  // The choice outranks the start state but only for the first start; nothing is entered while the
  // object is off.
  graph.GoTo("C");
  EXPECT_EQ(graph.ActiveStateName(), "C");
  EXPECT_EQ(Diary(), "");
  graph.Object().SetActive(true);
  graph.SendEvent("HOME");      // before the start: it follows
  World::Frame(0.1f);
  EXPECT_EQ(Diary(), "+e-e+a+b");

  graph.Object().SetActive(false);
  EXPECT_EQ(Diary(), "-a-b");
  EXPECT_EQ(graph.ActiveStateName(), "");
  // The earlier choice of C is used up, so B begins, and its first action leads on to C. No frame
  // is needed this time.
  graph.Object().SetActive(true);   // the start state, at once
  EXPECT_EQ(Diary(), "+c-c+e");
}

TEST_F(GraphTest, ActionsMayFailOrSwitchTheirOwnGraph) {
  Graph& graph = Make(R"({ "states": [
    { "name": "A", "actions": [ { "type": "Note", "letter": "a", "fails": true }, { "type": "Note", "letter": "b" } ] },
    { "name": "B", "actions": [ { "type": "Note", "letter": "c", "offAndOn": true }, { "type": "Note", "letter": "d" } ] },
    { "name": "Circle", "transitions": [ { "event": "FINISHED", "to": "Circle" } ] } ] })");
  graph.Object().SetActive(true);
  World::Frame(0.1f);
  EXPECT_EQ(Diary(), "+a+b");
  graph.GoTo("B");
  // "d" is missing because the graph had already left B when "c" returned from entering.
  EXPECT_EQ(Diary(), "-a-b+c-c+a+b");
  EXPECT_EQ(graph.ActiveStateName(), "A");
  graph.GoTo("Circle");         // comes back all the same
  EXPECT_EQ(graph.ActiveStateName(), "Circle");
}

TEST_F(GraphTest, CopiesHaveTheirOwnActionsAndVariables) {
  Graph& graph = Make(R"({ "variables": [ { "name": "Me", "object": null }, { "name": "Count", "int": 1 } ],
    "states": [ { "name": "A", "actions": [ { "type": "StoreSelf", "store": { "variable": "Me" } } ] } ] })");
  // Copied before either graph runs, so each has to fill its own variable later.
  Graph& copy = World::Instantiate(graph);
  graph.Object().SetActive(true);
  copy.Object().SetActive(true);
  World::Frame(0.1f);
  EXPECT_EQ(*graph.Variable<Ref<SceneObject>>("Me"), &graph.Object());
  EXPECT_EQ(*copy.Variable<Ref<SceneObject>>("Me"), &copy.Object());
  // A variable asked for with the wrong type gives null, not a converted value.
  EXPECT_EQ(copy.Variable<float>("Count"), nullptr);
  EXPECT_EQ(*copy.Variable<int>("Count"), 1);
}

TEST_F(GraphTest, WhatDataNamesWronglyIsTold) {
  // Gives back the message of the DataError, or an empty text if the data was accepted.
  auto mistake = [&](const char* json) -> std::string {
    try {
      Make(json);
    } catch (const DataError& e) {
      return e.what();
    }
    return "";
  };
  EXPECT_EQ(mistake(R"({ "states": [ { "name": "A", "transitions": [ { "event": "GO", "to": "Z" } ] } ] })"),
            "state A, transition for GO: there is no state \"Z\"");
  EXPECT_EQ(mistake(R"({ "states": [ { "name": "A", "actions": [ { "type": "WaitAction", "seconds": true } ] } ] })"),
            "states[A], actions[0], WaitAction, seconds: expected a number");
  EXPECT_EQ(mistake(R"({ "states": [ { "name": "A", "actions": [ { "type": "WaitAction", "seconds": {"variable": "X"} } ] } ] })"),
            "state A, seconds: there is no variable \"X\"");
}

TEST_F(GraphTest, VariablesAreSetAndCompared) {
  Graph& graph = Make(R"({ "variables": [ { "name": "Lamps", "int": 1 } ], "states": [
    { "name": "Few", "actions": [ { "type": "CompareVariableAction", "with": { "name": "Lamps", "int": 2 },
                                    "comparison": "Greater", "trueEvent": "MANY" } ],
      "transitions": [ { "event": "MANY", "to": "Many" } ] },
    { "name": "Many", "actions": [ { "type": "SetVariableAction", "to": { "name": "Lamps", "int": 0 } },
                                   { "type": "WaitAction", "seconds": 0.15 } ],
      "transitions": [ { "event": "FINISHED", "to": "Few" } ] } ] })");
  graph.Object().SetActive(true);
  World::Frame(0.1f);
  EXPECT_EQ(graph.ActiveStateName(), "Few");
  *graph.Variable<int>("Lamps") = 3;
  // The comparison is repeated each frame: 1 was not greater than 2, but 3 is.
  World::Frame(0.1f);
  EXPECT_EQ(graph.ActiveStateName(), "Many");
  World::Frame(0.1f);
  EXPECT_EQ(graph.ActiveStateName(), "Many");
  // The wait begins to count a frame after the entry: 0.1 is short of 0.15, 0.2 is past it. Lamps
  // is 0 by then, so Few is not left again.
  World::Frame(0.1f);
  EXPECT_EQ(graph.ActiveStateName(), "Few");
  EXPECT_EQ(*graph.Variable<int>("Lamps"), 0);
}

}  // namespace
