// Creatures that care for what the girl does, not only where she is.

#include "../character/GirlTest.h"
#include "character/contexts/CharacterContextSettings.h"
#include "character/contexts/MainCharacterContext.h"
#include "core/triggers/ListenableTrigger.h"
#include "platform/animation/Animator.h"
#include "platform/drawing/Material.h"
#include "platform/drawing/Renderer.h"
#include "world/sing/BaseSingColorComponent.h"

using namespace Talvo;

namespace {

// She stays in it, in whichever sub-state is wanted.
template <CharacterStates Id>
struct Still : PlainMainCharacterContext<Id> {
  using PlainMainCharacterContext<Id>::PlainMainCharacterContext;
  // Static, so a test can set it without holding the context object, and separate for each Id, so
  // Heavy and Dive do not disturb each other. The value survives a test, which is why Start sets
  // both back to 0.
  static inline int subState = 0;
  int GetCurrentCustomState() const override { return subState; }
};
using Heavy = Still<CharacterStates::HeavyGround>;
using Dive = Still<CharacterStates::DiveSwim>;

class CreaturesWithHerTest : public GirlTest {
 protected:
  // Puts a floor from -50 to 50 under the given objects and the girl just above it. The objects
  // are comma-separated JSON without enclosing brackets. The extra contexts are added after the
  // base Start, and a test has to call this before Be can enter them.
  void Start(const std::string& objects) {
    GirlTest::Start(Line({{-50, 0}, {50, 0}}) + "," + objects, {0, 0.1f});
    Heavy::subState = Dive::subState = 0;
    fsm->Machine().Add<Heavy>();
    fsm->Machine().Add<Dive>();
  }
  // With false the given context does not matter: she goes back to AgilityGround.
  void Be(CharacterStates context, bool is = true) {
    fsm->GoToContext(is ? context : CharacterStates::AgilityGround, true);
  }
  // Gives null when nothing is found, which the tests use to check that something has vanished or
  // was not made yet.
  static SceneObject* Named(std::string_view name) { return World::FindByName(name); }
  static std::shared_ptr<AnimatorController> States(const std::string& states) {
    return AnimatorController::FromJson(Json::Parse(R"({"states": [)" + states + "]}"), "test");
  }
};

}  // namespace

TEST_F(CreaturesWithHerTest, ABatMindsOnlyHerWeight) {
  Start(R"({"name": "Bat", "id": "bat", "position": [2, 1], "components": [{"type": "Animator"},
            {"type": "RoamingAnimal_Bat", "Pivot": "#bat", "Animator": "#bat", "TimeToDisapear": 2}]})");
  SceneObject& bat = *Named("Bat");
  Wait(1);
  EXPECT_FALSE(bat.GetComponent<Animator>()->GetBool("Scare"));
  Be(CharacterStates::HeavyGround);
  Wait(0.5f);
  EXPECT_TRUE(bat.GetComponent<Animator>()->GetBool("Scare"));
  // Exactly where it was: the fright sets the animation going, but the bat stays put until the
  // animation reports the take-off, which the test does by calling EnableMovement itself.
  EXPECT_EQ(bat.Position().x, 2);
  bat.Call("EnableMovement");            // its animation has taken off
  Wait(1);
  EXPECT_LT(bat.Position().x, 1.7f);
  // With the wait before it this makes 2 s since the take-off, the value of TimeToDisapear. The
  // bat is switched off, not destroyed, so the reference stays usable.
  Wait(1);
  EXPECT_FALSE(bat.ActiveSelf());
}

TEST_F(CreaturesWithHerTest, UmbrellaBugsSailDownAgain) {
  Start(R"({"name": "Area", "id": "area", "components": [{"type": "BoxCollider", "m_IsTrigger": true, "m_Size": [8, 6]},
            {"type": "UmbrellaBugArea", "m_Colliders": ["#area"], "Bugs": ["#bug"], "LuminiscentToTrigger": "#lamp",
             "LuminiscentWait": 0.2, "LuminiscentTriggeredTime": 0.5}]},
           {"name": "Lamp", "id": "lamp", "components": [{"type": "SpriteRenderer"},
            {"type": "LuminescentComponent", "SpritesOn": ["#lamp"], "LightOnTime": 0.1, "LightOffTime": 0.1,
             "LightOnCurve": {"m_Keys": [{"value": 1}]}}]},
           {"name": "Bug", "id": "bug", "position": [3, 1], "components": [
            {"type": "SimpleSpriteAnimator", "m_Animations": [{}, {}, {}, {}, {}, {}, {}]},
            {"type": "UmbrellaBug", "Animator": "#bug", "VisualNoise": "#noise", "m_Transform": "#bug"}],
            "children": [{"id": "noise", "components": [{"type": "VisualNoise"}]}]})");
  SceneObject& bug = *Named("Bug");
  // A reference to the field, so it shows the lamp's current alpha at each use without another
  // lookup.
  const float& light = Named("Lamp")->GetComponent<SpriteRenderer>()->color.a;
  Wait(0.5f);
  EXPECT_EQ(bug.Position().y, 1);
  Be(CharacterStates::HeavyGround);
  float highest = 0, brightest = 0;
  // Both the flight and the flash rise and fall within the loop, so their peaks have to be
  // collected frame by frame. The lamp's times add up to 0.2 + 0.1 + 0.5 + 0.1 = 0.9 s; the loop
  // outlasts them, as the light is back at 0 afterwards.
  for (int i = 0; i < 60; ++i) {
    Frame();
    highest = Max(highest, bug.Position().y);
    brightest = Max(brightest, light);
  }
  EXPECT_GT(highest, 2);
  EXPECT_EQ(brightest, 1);
  EXPECT_EQ(light, 0);
  EXPECT_GT(bug.Position().y, 1.5f) << "it should float, not fall";
  Wait(12);
  // Compared exactly: landing has to put the bug on its starting height, not merely close to it.
  EXPECT_EQ(bug.Position().y, 1);
}

TEST_F(CreaturesWithHerTest, FishFleeFromHerBoost) {
  // Both fish start at 2, to the right of her at 0. The first one heads left, towards her, so
  // fleeing requires it to turn round. The limit of 20 keeps the ends of the area out of the way.
  Start(R"({"name": "Waters", "id": "waters", "components": [{"type": "FishArea", "m_Transform": "#waters", "m_Fishes": ["#fish", "#puffer"], "m_LimitDistance": 20}]},
      {"name": "Fish", "id": "fish", "position": [2, 0], "components": [{"type": "SimpleSpriteAnimator", "m_PlayAll": true,
          "m_Animations": [{"Loop": true, "PlayNextAnimationProbability": 0}, {"Duration": 0.2}]},
        {"type": "RoamingFish", "m_FishArea": "#waters", "m_Transform": "#fish", "SimpleAnimator": "#fish", "m_InitialDirection": -1}]},
      {"name": "Puffer", "id": "puffer", "position": [2, 0], "components": [{"type": "Animator"},
        {"type": "RoamingFish_Blowfish", "m_FishArea": "#waters", "m_Transform": "#puffer", "m_Animator": "#puffer", "m_ScaredTime": 1}]})");
  Be(CharacterStates::DiveSwim);
  Wait(0.3f);
  const float before = Named("Fish")->Position().x;
  EXPECT_LT(before, 2);
  EXPECT_FALSE(Named("Puffer")->GetComponent<Animator>()->GetBool("Scared"));
  // The boost is made of two things, the sub-state and the animation started next; both are in
  // place before time runs on.
  Dive::subState = static_cast<int>(DiveSwimAnimationState::Boost);
  fsm->PlayAnimation(MainCharacterAnimations::Girl_Dive_Boost, 1);
  Wait(1);
  // Ended before the last wait, so that the puffer's calm 2 s later, against a ScaredTime of 1, is
  // not tested with the boost still going on.
  Dive::subState = 0;
  EXPECT_GT(Named("Fish")->Position().x, before + 1) << "away from her, and fast";
  EXPECT_TRUE(Named("Puffer")->GetComponent<Animator>()->GetBool("Scared"));
  Wait(2);
  EXPECT_FALSE(Named("Puffer")->GetComponent<Animator>()->GetBool("Scared"));
}

// --- the bulb bird -----------------------------------------------------------------------------------------------

TEST_F(CreaturesWithHerTest, OneBulbBirdLightsHerWayUntilSheGrowsHeavy) {
  // The name goes into the ids of the bird and its two children, so that the references of one
  // bird cannot land on the other. The curve runs from 0 to 1 with tangents of 1 at both ends,
  // which makes it a straight line.
  auto bird = [](const std::string& name, const char* x) {
    return R"({"name": ")" + name + R"(", "id": ")" + name + R"(", "position": [)" + x + R"(, 1], "components": [{"type": "Animator"},
        {"type": "BulbBird", "Animator": "#)" + name + R"(", "SpriteObject": "#sprite)" + name + R"(", "LightTransform": "#light)" + name + R"(",
         "NotFollowingToFollowing": {"m_Keys": [{"time": 0, "inTangent": 1, "outTangent": 1}, {"time": 1, "value": 1, "inTangent": 1, "outTangent": 1}]},
         "ScaredLoopTime": 0.5, "TimeToRespawn": 0.5}],
        "children": [{"id": "sprite)" + name + R"("}, {"id": "light)" + name + R"("}]})";
  };
  Start(bird("First", "2") + "," + bird("Second", "-2"));
  SceneObject &first = *Named("First"), &second = *Named("Second");
  for (SceneObject* one : {&first, &second})
    one->GetComponent<Animator>()->SetController(States(R"({"name": "Idle"}, {"name": "Appear", "next": "Idle", "clip": {"length": 0.1}})"));
  // Reads the light from the shader globals anew at each call: x is where it stands, z is 0 while
  // a bird shines and -1 when none does.
  auto light = [] { return ShaderGlobals().GetVector(Utils::LightSourceIDs[0]); };
  // She stands midway between birds at 2 and -2, so distance does not favour either. One leaves
  // its place and the other must not have moved at all, hence the exact comparison.
  Wait(1.5f);
  EXPECT_EQ(second.Position(), Vector3(-2, 1)) << "one goes with her";
  EXPECT_NE(first.Position(), Vector3(2, 1));
  EXPECT_EQ(light().z, 0);
  EXPECT_NEAR(light().w, 2, 0.05f);
  EXPECT_NEAR(light().x, first.Position().x, 1e-4f);

  girl->Teleport({30, 0.1f});
  // The height is checked from the 21st step on, about 2 s after the jump; before that the bird
  // may still be on its way. The 3.2 s in all have to bring it within 3.5 units of her.
  for (int i = 0; i < 32; ++i) {
    Wait(0.1f);
    EXPECT_TRUE(i < 20 || first.Position().y > 0) << "not into the ground";
  }
  EXPECT_NEAR(first.Position().x, 30, 3.5f);
  Be(CharacterStates::HeavyGround);
  Wait(1);
  // Taken after a second of fright; being equal 0.3 s later means that the bird has stopped
  // completely, not just slowed down.
  const Vector3 place = first.Position();
  Wait(0.3f);
  EXPECT_EQ(first.Position(), place);
  first.Call("GoToHidden");              // its animation has flown off
  // No frame has run since the call, so the light has to go out within GoToHidden itself.
  EXPECT_EQ(light().z, -1);
  // Longer than the 0.5 s of TimeToRespawn. She is still at 30, so the bird stays at its old place
  // after coming back.
  Wait(0.8f);
  EXPECT_EQ(first.Position(), Vector3(2, 1));

  Be(CharacterStates::HeavyGround, false);
  // Next to the second bird, which may follow her now that the first has gone home.
  girl->Teleport({-3, 0.1f});
  Wait(0.5f);
  EXPECT_NE(second.Position(), Vector3(-2, 1)) << "now she is free";
  // Switching off the bird that leads her has to put out the light at once and free the role; the
  // first bird taking it up again below shows the latter.
  second.SetActive(false);
  EXPECT_EQ(light().z, -1);
  girl->Teleport({1, 0.1f});
  Wait(0.5f);
  EXPECT_NE(first.Position(), Vector3(2, 1));
}

TEST_F(CreaturesWithHerTest, ACinematicBirdComesStaysAndDissolves) {
  Start(R"({"name": "Bird", "id": "bird", "position": [10, 5], "components": [{"type": "Animator"}, {"type": "BirdFlyUpCinematic",
      "m_Animator": "#bird", "ReachPlayerTime": 0.5, "AttachedToPlayerTime": 0.5, "DissolveTime": 1, "m_ReachOffsetFromPlayer": [1, 1]}]})");
  SceneObject& bird = *Named("Bird");
  bird.GetComponent<Animator>()->SetController(
      States(R"({"name": "Fly"}, {"name": "Cin_Bird_Fly_Up_Dissolve", "next": "Gone", "clip": {"length": 0.5}}, {"name": "Gone"})"));
  Wait(0.5f);
  // She stands still, so her position now is also the one the bird was flying to; the offset of
  // (1, 1) comes from the scene.
  const Vector3 beside = girl->Position() + Vector3(1, 1);
  EXPECT_LT(Distance(bird.Position(), beside), 0.01f);
  Wait(0.6f);
  EXPECT_TRUE(bird.ActiveSelf());
  // 1.6 s have passed by then. Reaching and staying take 0.5 s each, and the dissolve clip of 0.5
  // s ends at about 1.5. Adding the DissolveTime of 1 instead would give 2 s, yet the bird is
  // already off.
  Wait(0.5f);
  EXPECT_FALSE(bird.ActiveSelf());
}

// --- fish that she takes along -----------------------------------------------------------------------------------

TEST_F(CreaturesWithHerTest, ABlueFishMakesHerFastAndARedOneBecomesButterflies) {
  // Both colours share one model, so the clones are told apart by the fish they are children of.
  auto fish = [](const char* name, const char* type, const char* x) {
    return R"({"name": ")" + std::string(name) + R"(", "position": [)" + x + R"(, 1], "components": [{"type": "BoxCollider", "m_IsTrigger": true},
        {"type": "ProtoGameplayFish", "fishType": ")" + type + R"(", "redFishPrefab": "#model", "blueFishPrefab": "#model", "butterfliesPrefab": "#cloud"}]})";
  };
  Start(R"({"name": "Model", "id": "model", "components": [{"type": "FollowCharacter", "enabled": false, "followMode": "Instant"}]},
           {"name": "Cloud", "id": "cloud", "position": [0, 99], "components": [{"type": "LightnessFlapComponent"}]}, )" +
        fish("Blue", "BlueFish", "10") + "," + fish("Red", "RedFish", "20"));
  // A reference to her live settings, so each check sees the current value; the originals are
  // copied before a fish can change them.
  const DiveSwimSettings& dive = girl->ContextSettings()->Dive.Swim;
  const float speed = dive.MaxSpeed, boost = dive.BoostInputAcceleration;
  Be(CharacterStates::DiveSwim);
  auto swimTo = [&](float x) {
    girl->Teleport({x, 1});
    Wait(0.1f);
  };
  swimTo(10);
  EXPECT_EQ(dive.MaxSpeed, 15);
  // The boost is raised to at least 35; a girl who already had more would keep it.
  EXPECT_EQ(dive.BoostInputAcceleration, Max(boost, 35.0f));
  swimTo(14);
  EXPECT_NEAR(Named("Blue")->Child("Model(Clone)")->Position().x, 14, 0.1f);
  // Reaching the red fish ends the blue one's company: her speed returns to its old value and the
  // blue model goes back to its own fish at 10.
  swimTo(20);
  EXPECT_EQ(dive.MaxSpeed, speed);
  EXPECT_NEAR(Named("Blue")->Child("Model(Clone)")->Position().x, 10, 1e-4f);

  swimTo(25);
  EXPECT_FALSE(Named("Cloud(Clone)"));
  // The state in the air is added here because Start provides only the two others, and Be needs it
  // to exist.
  fsm->Machine().Add<Still<CharacterStates::DiveSwimInAir>>();
  Be(CharacterStates::DiveSwimInAir);
  Wait(0.1f);
  ASSERT_TRUE(Named("Cloud(Clone)"));
  // The cloud has to appear where she is, at 25, and not at its template's place at 0.
  EXPECT_NEAR(Named("Cloud(Clone)")->Position().x, 25, 0.1f);
  Be(CharacterStates::DiveSwim);
  Wait(0.1f);
  EXPECT_FALSE(Named("Cloud(Clone)"));

  swimTo(10);
  EXPECT_EQ(dive.MaxSpeed, 15);
  // Destroyed while its speed is in force, the one case in which no other fish and no change of
  // context can take the effect back.
  World::Destroy(*Named("Blue"));
  Wait(0.1f);
  EXPECT_EQ(dive.MaxSpeed, speed) << "the fish is gone, and its speed with it";
}

// --- revealed by her song ----------------------------------------------------------------------------------------

TEST_F(CreaturesWithHerTest, SkyCreaturesWakeToHerSong) {
  Start(R"({"name": "Spider", "id": "spider", "position": [5, 1], "components": [{"type": "Animator"}, {"type": "EarlyAnimatorUpdate", "enabled": false, "m_Animator": "#spider"},
        {"type": "SkySpiderBehaviour", "ComponentID": "Spider", "PointsToCover": [[5, 1], [6, 1]], "m_Animator": "#spider", "m_EarlyAnimator": "#spider",
         "Speed": 1, "Acceleration": 5, "StopLeftTriggers": ["#stop"], "ObjectsToActivate": ["#back"]}]},
      {"name": "Stop", "id": "stop", "position": [90, 0], "components": [{"type": "ListenableTrigger"}]},
      {"name": "Back", "id": "back", "active": false},
      {"name": "Bird", "id": "bird", "components": [{"type": "Animator"}, {"type": "SkyBird", "ComponentID": "Bird", "PointsToCover": [[0, 0]], "m_Animator": "#bird"}]})");
  SceneObject& spider = *Named("Spider");
  auto& song = *spider.GetComponent<BaseSingColorComponent>();
  Wait(0.5f);
  // The points to cover are 1 unit apart. A reach of 0.5 around (5, 1) takes in the first but not
  // (6, 1); the reach of 2 below takes in both.
  song.UpdateCoverage({5, 1}, 0.5f);
  EXPECT_FALSE(song.IsDiscovered()) << "half of it";
  song.UpdateCoverage({5, 1}, 2);
  EXPECT_TRUE(song.IsDiscovered());
  EXPECT_TRUE(Named("Back"));
  Wait(2);
  // She is at 0 and the spider started at 5, so it comes to the left, towards her.
  EXPECT_LT(spider.Position().x, 4);
  EXPECT_EQ(spider.GetComponent<Animator>()->GetInteger("Direction"), -1);
  auto* stop = Named("Stop")->GetComponent<ListenableTrigger>();
  // The stop has no collider here, so the test passes on the event itself. The cast to a reference
  // throws if the component does not listen to triggers, instead of letting the test go on.
  dynamic_cast<ITriggerListener&>(song).OnListenedTriggerEnter(*stop, nullptr);
  // Read after the stop was reported; an unchanged x means that the spider does not glide on.
  const float x = spider.Position().x;
  Wait(0.5f);
  EXPECT_EQ(spider.Position().x, x);
  // Now she is on the spider's other side. The stop was listed for the left alone, so the way to
  // the right has to stay open.
  girl->Teleport({9, 0.1f});
  Wait(1);
  EXPECT_GT(spider.Position().x, x) << "the other way is free";

  Named("Bird")->GetComponent<BaseSingColorComponent>()->UpdateCoverage({0, 0}, 1);
  EXPECT_TRUE(Named("Bird")->GetComponent<Animator>()->GetBool("Revealed"));
}

TEST_F(CreaturesWithHerTest, BeetlesFallInStep) {
  // Gives three objects at once: the beetle, and its two targets at heights 9 and 5. The x serves
  // as both their position and the ending of their ids, so it has to differ between beetles.
  // IsOnTop goes in without quotes, as a JSON boolean.
  auto beetle = [](const char* name, const char* onTop, const char* x) {
    return R"({"name": ")" + std::string(name) + R"(", "id": ")" + name + R"(", "components": [{"type": "Animator"}, {"type": "BeetleBehaviour", "ComponentID": ")" + name +
           R"(", "PointsToCover": [[0, 0]], "IsOnTop": )" + onTop + R"(, "m_TopTarget": "#top)" + x + R"(", "m_BottomTarget": "#bottom)" + x +
           R"(", "m_Animator": "#)" + name + R"(", "m_SingableSpriteOn": "#color)" + name + R"(", "m_Colliders": ["#back)" + name + R"("]}],
        "children": [{"id": "color)" + name + R"(", "components": [{"type": "SpriteRenderer"}]}, {"id": "back)" + name + R"(", "components": [{"type": "CustomEdgeCollider"}]}]},
        {"id": "top)" + x + R"(", "position": [)" + x + R"(, 9]}, {"id": "bottom)" + x + R"(", "position": [)" + x + R"(, 5]})";
  };
  Start(beetle("High", "true", "1") + "," + beetle("Low", "false", "2") +
        R"(, {"components": [{"type": "BeetlesController", "MovementDuration": 0.5, "CooldownTime": 0.2, "m_TopBeetle": "#High", "m_BottomBeetle": "#Low"}]})");
  const auto controller = States(R"({"name": "Off"}, {"name": "Activate", "next": "Idle", "clip": {"length": 0.2}}, {"name": "Idle"})");
  SceneObject &high = *Named("High"), &low = *Named("Low");
  for (SceneObject* one : {&high, &low}) one->GetComponent<Animator>()->SetController(controller);
  // The second child carries the collider; the order comes from the scene text above.
  Component& back = *low.Children()[1]->GetComponent("CustomEdgeCollider");
  Wait(0.2f);
  EXPECT_FALSE(back.Enabled());
  low.GetComponent<BaseSingColorComponent>()->UpdateCoverage({0, 0}, 1);
  EXPECT_FALSE(back.Enabled()) << "it has to open first";
  float most = 0;
  for (int i = 0; i < 180; ++i) {
    Frame();
    // Low starts as the bottom beetle, so a peak of 9 shows that it has travelled to its upper
    // target. High was not revealed and still has to be at 0.
    most = Max(most, low.Position().y);
  }
  EXPECT_TRUE(back.Enabled());
  EXPECT_NEAR(most, 9, 0.05f);
  EXPECT_EQ(high.Position().y, 0);
  high.GetComponent<BaseSingColorComponent>()->UpdateCoverage({0, 0}, 1);
  Wait(3);
  int together = 0;
  for (int i = 0; i < 120; ++i) {
    Frame();
    // Exact equality works because both pairs of targets have the same heights, 9 and 5. Beetles
    // resting at opposite ends would not count.
    together += high.Position().y == low.Position().y;
  }
  EXPECT_GT(together, 20) << "they rest at the same end";
}
