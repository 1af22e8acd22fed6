/*
 * Calls an event handler's methods by name and steps an animator through its states, in small
 * scenes built from inline JSON. Spawned objects are looked up among the scene's roots, while the
 * state behaviours show their work in the animator's parameters. Both take effect as frames pass,
 * so frames are stepped between most causes and their checks.
 */
#include "presentation/animation/AnimationEvents.h"

#include "presentation/VolumeTest.h"

using namespace Talvo;

class AnimationEventsTest : public VolumeTest {};

TEST_F(AnimationEventsTest, MarkersUseAgainWhatHasGone) {
  Load(R"({"type": "AnimationEventsHandler", "m_AnimationMarkers": ["#mark"]})",
       R"(, {"name": "Spark", "id": "spark", "active": false},
          {"id": "mark", "position": [3, 4], "scale": [-2, 1, 1],
           "components": [{"type": "AnimationMarker", "InstantiatePrefab": "#spark", "Probability": 1}]})");
  SceneObject& handler = *World::FindByName("Volume");
  // Counts by place as well as by name: spawned sparks stand at the marker's x of 3.
  auto sparks = [] {
    std::vector<SceneObject*> all;
    for (SceneObject* root : World::FindByName("Volume")->GetScene()->Roots())
      if (root->name.starts_with("Spark") && root->Position().x == 3) all.push_back(root);
    return all;
  };
  for (int i = 0; i < 3; ++i) EXPECT_EQ(handler.Call("SpawnMarker", 0.0), 1);
  ASSERT_EQ(sparks().size(), 3u);
  // The marker's x scale is -2, yet the spark gets -1: the side is taken over, the size is not.
  EXPECT_EQ(sparks()[0]->LocalScale().x, -1);
  sparks()[1]->SetActive(false);
  World::Destroy(*sparks()[2]);
  Frames(1);
  handler.Call("SpawnMarker", 0.0);
  // One spark was switched off and one destroyed, so a total of two after another spawn means that
  // the inactive one was used again.
  ASSERT_EQ(sparks().size(), 2u);
  EXPECT_TRUE(sparks()[1]->ActiveSelf());
  // There is one marker, so index 5 names none; these calls have to pass without harm.
  handler.Call("SpawnMarker", 5.0);
  handler.Call("PlayParticlesIfExists", 5.0);
  handler.Call("DestroyObject");
  Frames(2);
  EXPECT_EQ(World::FindByName("Volume"), nullptr);
}

TEST_F(AnimationEventsTest, StatesSetParameters) {
  LoadLevel(R"([{"name": "Thing", "components": [{"type": "Animator"}]}])");
  auto& animator = Get<Animator>("Thing");
  animator.SetController(AnimatorController::FromJson(Json::Parse(R"({
    "parameters": [{"name": "OneShot"}, {"name": "Probability"}, {"name": "Trigger", "value": 1}],
    "states": [{"name": "A", "behaviours": [{"type": "SetOneShotParameterOnStateEnter"},
                                            {"type": "SetProbabilityParameterOnStateEnter"},
                                            {"type": "StartAtRandomFirstTime"}]},
               {"name": "B", "behaviours": [{"type": "SetTriggerParameterFalseOnStateExit"}]}]})"), "test"));
  Frames(2);
  EXPECT_TRUE(animator.GetBool("OneShot"));
  EXPECT_GT(animator.GetFloat("Probability"), 0);
  EXPECT_TRUE(animator.GetBool("Trigger"));
  EXPECT_GT(animator.CurrentState().normalizedTime, 0.05f);
  animator.Play("B");
  Frames(1);
  EXPECT_EQ(animator.GetFloat("Probability"), 0);
  // B clears Trigger on its exit, so it holds until A is played again.
  EXPECT_TRUE(animator.GetBool("Trigger"));
  animator.Play("A");
  Frames(1);
  EXPECT_FALSE(animator.GetBool("Trigger"));
  EXPECT_EQ(animator.CurrentState().normalizedTime, 0) << "only the first time is random";
}
