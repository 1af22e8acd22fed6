// Fades, scrolling and waiting answers in graphs.

#include "LoadLevel.h"
#include "core/boot/MainManager.h"
#include "platform/animation/Graph.h"
#include "platform/ui/Canvas.h"
#include "save/progress/PlayerProgressionManager.h"

using namespace Talvo;

namespace {

// Here the graph starts in "Act", so Load is enough to run the actions, and the state reached
// tells which event they sent. The helpers look their objects up by name at each call, so they
// remain right after a test loads another level.
struct InterfaceActions : testing::Test {
  void TearDown() override { World::Reset(); }
  void Load(const std::string& actions) {
    LoadLevel(R"([{"components": [{"type": "MainManager"}]},
      {"name": "Page", "id": "page", "components": [{"type": "RectTransform", "anchoredPosition": [7, 100]}, {"type": "CanvasGroup", "alpha": 0.3}]},
      {"name": "Bare", "id": "bare"},
      {"name": "Flow", "components": [{"type": "Graph", "states": [{"name": "Act", "actions": [)" + actions + R"(],
        "transitions": [{"event": "YES", "to": "Yes"}, {"event": "NO", "to": "No"}, {"event": "FINISHED", "to": "Done"}]},
        {"name": "Yes"}, {"name": "No"}, {"name": "Done"}]}]}])");
    // One frame, which counts in the times below.
    Wait(0.02f);
  }
  static void Wait(float seconds) {
    // Rounded, so that a product just short of a whole number does not lose a frame.
    for (int i = 0; i < RoundToInt(seconds * 50); ++i) World::Frame(0.02f);
  }
  static std::string State() { return World::FindByName("Flow")->GetComponent<Graph>()->ActiveStateName(); }
  static float Alpha() { return World::FindByName("Page")->GetComponent<CanvasGroup>()->alpha; }
  static Vector2 Place() { return World::FindByName("Page")->GetComponent<RectTransform>()->anchoredPosition; }
};

}  // namespace

TEST_F(InterfaceActions, AGroupFadesOrIsThereAtOnce) {
  Load(R"({"type": "FadeCanvasGroupAction", "CanvasObject": "#page", "TransitionTime": 1, "finishedEvent": "YES"})");
  Wait(0.5f);
  // The fade begins at 0 and not at the group's own 0.3: halfway from there would be 0.65.
  EXPECT_NEAR(Alpha(), 0.5f, 0.05f);
  EXPECT_EQ(State(), "Act");
  // Six long frames bring the time to about 1.1 seconds, past the end of the fade, and alpha must
  // still stop at exactly 1.
  for (int slowPicture = 0; slowPicture < 6; ++slowPicture) World::Frame(0.1f);
  EXPECT_EQ(State(), "Yes");
  EXPECT_EQ(Alpha(), 1);
  // With a time of 0 the end value is there at once: 1, or 0 for "FadeOut". Without a time, or on
  // an object that has no group, the page keeps its 0.3. The event comes in all four cases, so a
  // graph never hangs.
  struct { const char* fields; float alpha; } cases[] = {
      {R"("CanvasObject": "#page", "TransitionTime": 0)", 1}, {R"("CanvasObject": "#page", "TransitionTime": 0, "Type": "FadeOut")", 0},
      {R"("CanvasObject": "#page")", 0.3f}, {R"("CanvasObject": "#bare", "TransitionTime": 1)", 0.3f}};
  for (auto& c : cases) {
    Load(R"({"type": "FadeCanvasGroupAction", "finishedEvent": "YES", )" + std::string(c.fields) + "}");
    EXPECT_EQ(State(), "Yes") << c.fields;
    EXPECT_EQ(Alpha(), c.alpha) << c.fields;
  }
}

TEST_F(InterfaceActions, CreditsScrollToTheirEndAfterAWhile) {
  Load(R"({"type": "CreditsScrollerAction", "CanvasToScroll": "#page", "TargetY": 300, "m_InterPolationTime": 2, "m_DelayTime": 1,
           "m_FinishEvent": "YES"})");
  // About 0.92 seconds in, the delay of 1 is not yet over.
  Wait(0.9f);
  EXPECT_EQ(Place(), Vector2(7, 100));
  Wait(1.1f);
  // Two seconds in, half of the 2 seconds of scrolling is done: halfway from 100 to 300 is 200.
  // The x of 7 is not touched.
  EXPECT_NEAR(Place().y, 200, 8);
  Wait(1.1f);
  EXPECT_EQ(Place(), Vector2(7, 300));
  EXPECT_EQ(State(), "Yes");
  // With nothing to scroll, the event comes without delay or scrolling time.
  Load(R"({"type": "CreditsScrollerAction", "m_FinishEvent": "NO"})");
  EXPECT_EQ(State(), "No");
}

TEST_F(InterfaceActions, OneEventAloneWaitsForItsAnswer) {
  // There is no event for "no", so the action stays and asks again until the power is unlocked.
  Load(R"({"type": "IsPowerUnlockedAction", "m_Power": "Dive", "m_TrueEvent": "YES"})");
  Wait(0.2f);
  EXPECT_EQ(State(), "Act");
  MainManager::PlayerProgression()->UnlockPower(PlayerProgressionManager::CharacterPower::Dive, false);
  Wait(0.04f);
  EXPECT_EQ(State(), "Yes");
}

TEST_F(InterfaceActions, ScenesThatAreNoneHoldNobodyUp) {
  // None of these names a scene, and even those told to wait for completion must send their event
  // within a few frames.
  for (const char* action : {R"({"type": "LoadSceneAction", "m_WaitForCompletion": true, "m_FinishedEvent": "YES"})",
                             R"({"type": "UnloadSceneAction", "m_FinishedEvent": "YES"})",
                             R"({"type": "UnloadAllScenesAction", "m_WaitForCompletion": true, "m_FinishedEvent": "YES"})"}) {
    Load(action);
    Wait(0.04f);
    EXPECT_EQ(State(), "Yes") << action;
  }
}
