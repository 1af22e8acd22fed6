// What graphs do with the girl: they take her, and let her go.

#include "../character/GirlTest.h"
#include "character/EnvironmentInteraction.h"
#include "character/contexts/CharacterContextSettings.h"
#include "platform/animation/Graph.h"
#include "presentation/PostFX.h"
#include "presentation/camera/CameraController.h"

namespace Talvo {
namespace {

// Each test names the actions of the single state "Act". Start builds a level around them, Act
// enters the state and lets time pass, and the state where the graph then stands is the result:
// "Yes" or "No" for the events that an action was given, "Done" for FINISHED, "Act" while
// something still runs. What the actions did to her is read from the members that GirlTest
// provides.
class SequenceTest : public GirlTest {
 protected:
  // She stands at the origin of a long floor; the graph has waited in its state "Rest" so far.
  void Start(const std::string& actions, const std::string& more = "") {
    // Both arguments are spliced into the text as they are: actions is a list of objects without
    // its brackets, and more has to end in a comma, because the object "Story" follows it
    // directly.
    GirlTest::Start(Line({{-50, 0}, {50, 0}}) + R"(,
        {"name": "Camera", "tag": "MainCamera", "components": [{"type": "Camera"}, {"type": "CameraController"}, {"type": "PostFX"}]},
        {"name": "Place", "id": "place", "position": [3, 0]}, )" + more + R"(
        {"name": "Story", "components": [{"type": "Graph",
          "variables": [{"name": "Who", "object": null}, {"name": "Word", "string": "none"}],
          "states": [{"name": "Rest"}, {"name": "Act", "actions": [)" + actions + R"(],
                      "transitions": [{"event": "YES", "to": "Yes"}, {"event": "NO", "to": "No"}, {"event": "FINISHED", "to": "Done"}]},
                     {"name": "Yes"}, {"name": "No"}, {"name": "Done"}]}]})");
    graph = World::FindByName("Story")->GetComponent<Graph>();
  }
  // The state that the graph comes to.
  std::string Act(float seconds = 0) {
    // GoTo enters the state without an event, so a test can enter it again from wherever the graph
    // has come to.
    graph->GoTo("Act");
    Wait(seconds);
    return graph->ActiveStateName();
  }
  Graph* graph = nullptr;
};

}  // namespace

TEST_F(SequenceTest, SheActsAndGoesOnAsBefore) {
  Start(R"({"type": "CharacterActingAction", "ActingParameters": {"AnimationName": "Girl_Agility_Land_Tr_Idle"}, "m_PlayCount": 2,
            "m_MoveToTarget": true, "m_MoveToTargetObject": "#place", "m_MoveToTargetTime": 0.5,
            "m_EndActionOnReachingTargetPosition": false, "m_EndEvent": "YES"})");
  EXPECT_EQ(Act(0.25f), "Act");
  EXPECT_TRUE(fsm->IsInContext(CharacterStates::Acting));
  // Half of the 0.5 seconds for the move has passed, so she is on her way to x = 3. The low bound
  // leaves open how evenly she moves.
  EXPECT_GT(girl->Position().x, 0.5f);
  Wait(3);
  EXPECT_EQ(graph->ActiveStateName(), "Yes");
  EXPECT_TRUE(fsm->IsInContext(CharacterStates::AgilityGround));
  EXPECT_NEAR(girl->Position().x, 3, 0.1f);

  Act(0.1f);
  // No end event comes here, and no frame passes before the check: leaving the state must itself
  // take her out of Acting.
  graph->GoTo("Rest");   // left in the middle
  EXPECT_TRUE(fsm->IsInContext(CharacterStates::AgilityGround));
}

TEST_F(SequenceTest, SheWalksToAPointWithoutThePlayer) {
  Start(R"({"type": "GoToPointAction", "m_TargetLocation": "#place", "m_DistanceTolerance": 0.4, "m_FinishedEvent": "YES"})");
  const CustomInputManager& input = *MainManager::InputManager();
  Act(0.5f);
  // The player has no say while she walks. The input is back once the event has been sent.
  EXPECT_FALSE(input.IsGameplayInputEnabled);
  Wait(2);
  EXPECT_EQ(graph->ActiveStateName(), "Yes");
  EXPECT_TRUE(input.IsGameplayInputEnabled);
  // The action may stop up to 0.4 before or after the place; the check allows 0.2 more.
  EXPECT_NEAR(girl->Position().x, 3, 0.6f);

  // From x = 10 the way back to the place is 7 units, so the second walk is still under way when
  // the graph leaves it 0.1 seconds later. This time it is the leaving, not the arrival, that has
  // to give the input back.
  girl->Teleport({10, 0});
  Wait(0.1f);
  Act(0.1f);
  graph->GoTo("Rest");
  EXPECT_TRUE(input.IsGameplayInputEnabled);
}

TEST_F(SequenceTest, SheFliesToAGoalInTheTimeThatTheWayNeeds) {
  Start(R"({"type": "DoFlyCharacterToTarget", "m_Speed": 3, "m_Accel": 0.2, "m_Goal": "#place"})");
  // From (-3, 4) to (3, 0) it is 6 across and 4 down, about 7.2 units. At a speed of 3 that takes
  // 2.4 seconds: still flying after 2.2, there after 2.5.
  girl->Teleport({-3, 4});
  EXPECT_EQ(Act(2.2f), "Act");                        // 7.2 units
  // The comma makes the wait come before the name is read, all within one expectation.
  EXPECT_EQ((Wait(0.3f), graph->ActiveStateName()), "Done");
  EXPECT_NEAR(girl->Position().x, 3, 0.1f);
  EXPECT_TRUE(fsm->IsInContext(CharacterStates::AgilityGround));
}

TEST_F(SequenceTest, AStateGivesBackWhatItHasBorrowed) {
  Start(R"({"type": "SetGlideGravity", "Gravity": 1}, {"type": "SingVoiceAction", "DontSingNextVoice": true},
           {"type": "MainCharacterTintActionGraph", "Action": {"m_TintSettings": {"Tint": [1, 0, 0]}}},
           {"type": "CameraSettingsAction", "m_Settings": {"Priority": 1}},
           {"type": "EnableGameplayInputAction", "IsEnabled": false, "RevertOnExit": true},
           {"type": "CameraShakeActionGraph", "Duration": 9})");
  // One value for each action above, in the same order. The tuple holds copies, so what is kept in
  // before does not change along with the game.
  const auto all = [&] {
    return std::tuple(girl->ContextSettings()->Lightness.Glide.Gravity, fsm->CanSingNextVoice,
                      girl->Environment()->GetCurrentTintSettings().Tint.g,
                      MainManager::MainCamera()->GetCurrentSettings()->Priority,
                      MainManager::InputManager()->IsGameplayInputEnabled, MainManager::MainCamera()->IsCameraShakeStarted());
  };
  const auto before = all();
  EXPECT_EQ(Act(0.1f), "Act");
  EXPECT_EQ(all(), std::tuple(1.0f, false, 0.0f, 1, false, true));
  // The graph does not change its state here, and no frame runs before the check, so everything
  // has to be given back while the object is being switched off. The shake would otherwise last 9
  // seconds.
  graph->Object().SetActive(false);                   // as when its scene goes
  EXPECT_EQ(all(), before);
}

TEST_F(SequenceTest, ConditionsAnswerInEachFrame) {
  struct Case {
    const char* action;
    const char* first;     // while she stands at the origin and looks to the right
    const char* later;     // 0.4 units before the place and 3 above it
  };
  // An answer that has no event leaves the graph in "Act", so "Act" beside a lone falseEvent means
  // yes. Near the place, the distance is 0.4 when only the horizontal counts, but about 3 when
  // height counts too, hence "Yes" in one case and "Act" in the other. Without a target neither
  // event is sent and the state just finishes.
  for (const Case& c : {
           Case{R"({"type": "IsCharacterGroundedAction", "falseEvent": "NO"})", "Act", "No"},
           Case{R"({"type": "IsMainCharacterLookingLeftAction", "falseEvent": "NO"})", "No", "No"},
           Case{R"({"type": "IsMainCharacterNearbyTarget", "Target": "#place", "trueEvent": "YES"})", "Act", "Yes"},
           Case{R"({"type": "IsMainCharacterNearbyTarget", "Target": "#place", "CheckHorizontalOnly": false, "trueEvent": "YES"})", "Act", "Act"},
           Case{R"({"type": "IsMainCharacterNearbyTarget", "trueEvent": "YES", "falseEvent": "NO"})", "Done", "Done"},
           Case{R"({"type": "IsMainCharacterTargetToTheLeft", "Target": "#place", "trueEvent": "YES"})", "Act", "Act"},
           Case{R"({"type": "MainCharacterIsFacingTargetGraph", "Target": "#place", "trueEvent": "YES"})", "Yes", "Yes"},
           Case{R"({"type": "IsMoveObjectToTargetCompleted", "falseEvent": "NO"})", "No", "No"},
           Case{R"({"type": "CompareFireflyCountAction", "Count": 1, "Comparison": "Less", "EndEvent": "YES"})", "Act", "Yes"},
           Case{R"({"type": "IsKodamaNearGraph", "trueEvent": "YES", "falseEvent": "NO"})", "Act", "Act"},
       }) {
    // Each case gets a fresh level, so she is back at the origin.
    Start(c.action);
    EXPECT_EQ(Act(), c.first) << c.action;
    girl->Teleport({2.6f, 3});
    // Conditions that still wait in "Act" are asked again in these frames. A graph that has
    // already left stays where it is, since "Yes", "No" and "Done" lead nowhere.
    Wait(0.1f);
    EXPECT_EQ(graph->ActiveStateName(), c.later) << c.action;
  }
}

TEST_F(SequenceTest, SheIsPutElsewhere) {
  Start(R"({"type": "TeleporMainCharacterActionGraph", "Action": {"m_TargetTransform": "#place"}},
           {"type": "GetMainCharacterObjectAction", "store": {"variable": "Who"}},
           {"type": "GetNumFirefliesAction", "StoreValue": {"variable": "Word"}},
           {"type": "SendFirefliesToPathGraph", "Action": {"m_Path": "#path"}})",
        R"({"id": "path", "components": [{"type": "BoidPath"}]}, )");
  // Taken before she is moved from x = 0 to x = 3. The camera has to be 3 further on right after
  // Act, so it jumps along with her and does not glide after her.
  const Vector3 camera = MainManager::MainCamera()->Position();
  EXPECT_EQ(Act(), "Done");                           // no firefly to wait for
  EXPECT_EQ(girl->Position().x, 3);
  EXPECT_NEAR(MainManager::MainCamera()->Position().x - camera.x, 3, 0.01f);
  EXPECT_EQ(*graph->Variable<Ref<SceneObject>>("Who"), &girl->Object());
  EXPECT_EQ(*graph->Variable<std::string>("Word"), "none");   // of another kind
}

TEST_F(SequenceTest, BarsAndFadesAreWaitedFor) {
  Start(R"({"type": "CinematicModeActionGraph", "Action": {"SpecifyTransitionTime": true, "TransitionTime": 0.3, "WaitForCompletion": true}},
           {"type": "PostFXFadeActionGraph", "Action": {"Type": "To", "TransitionTime": 0.2}})");
  // Both actions run side by side and the longer one decides. After 0.25 seconds the fade of 0.2
  // is over but the bars need 0.3. After 0.4 both are done, while one after the other would take
  // 0.5.
  EXPECT_EQ(Act(0.25f), "Act");
  Wait(0.15f);
  EXPECT_EQ(graph->ActiveStateName(), "Done");
  // The bars outlast the state that brought them, unlike what is borrowed in the test above.
  EXPECT_TRUE(MainManager::PostFX()->IsCinematicModeEnabled());
}

}  // namespace Talvo
