/*
 * Small scenes of water creatures and villagers are built from JSON, time is run with Wait, and
 * positions, scales, colours and animator states are compared with what the configured speeds and
 * durations should give. The scene text ties components to objects by "#id", so one object can be
 * the transform, renderer and animator of its own component. The fixture keeps the girl far off
 * until a test brings her near. Animator states are put in after Start, because the objects have
 * to exist by then.
 */
#include "../world/VisitorTest.h"
#include "platform/animation/Animator.h"
#include "platform/drawing/Material.h"
#include "platform/drawing/Renderer.h"
#include "platform/math/Random.h"
#include "world/fireflies/FireflyPickUpTrigger.h"

using namespace Talvo;

namespace {

class CreaturesTest : public VisitorTest {
 protected:
  void Start(const std::string& objects) {
    // The position is static and outlives a test, so it is set again before the scene is built;
    // otherwise creatures could start with her where the previous test left her.
    GirlAt({100, 0});
    VisitorTest::Start(objects);
  }
  static void GirlAt(const Vector3& position) { Utils::MainCharacterPosition = position; }
  // Takes bare, comma-separated state objects and adds the enclosing list itself.
  static void Use(const char* object, const char* states) {
    Named(object)->GetComponent<Animator>()->SetController(
        AnimatorController::FromJson(Json::Parse(std::string(R"({"states": [)") + states + "]}"), "test"));
  }
};

}  // namespace

TEST_F(CreaturesTest, FishTurnWhereTheirAreaEnds) {
  Start(R"({"name": "Waters", "id": "waters", "components": [{"type": "FishArea", "m_Transform": "#waters", "m_Fishes": ["#fish", "#puffer"], "m_LimitDistance": 3}]},
      {"name": "Fish", "id": "fish", "scale": [2, 2], "components": [{"type": "SimpleSpriteAnimator", "m_PlayAll": true,
          "m_Animations": [{"Loop": true, "PlayNextAnimationProbability": 0}, {"Duration": 0.2}]},
        {"type": "RoamingFish", "m_FishArea": "#waters", "m_Transform": "#fish", "SimpleAnimator": "#fish", "m_Speed": 4, "m_InitialDirection": -1}]},
      {"name": "Puffer", "id": "puffer", "components": [{"type": "Animator"},
        {"type": "RoamingFish_Blowfish", "m_FishArea": "#waters", "m_Transform": "#puffer", "m_Animator": "#puffer", "m_Speed": 4}]})");
  Use("Puffer", R"({"name": "Swim", "clip": {"loops": true}})");
  // No time has run yet, so the initial direction of -1 has to show as a mirrored x scale from the
  // start.
  EXPECT_LT(Named("Fish")->LocalScale().x, 0);
  for (const char* name : {"Fish", "Puffer"}) {
    float left = 0, right = 0;
    int turns = 0;
    // 400 steps of 0.02 s make 8 s, at speed 4 up to 32 units; a crossing from -3 to 3 is 6 units,
    // which leaves room for more than three turns.
    for (int i = 0; i < 400; ++i) {
      const float side = Named(name)->LocalScale().x;
      Wait(0.02f);
      // The product is negative only if the sign of the scale flipped during the step, so the size
      // of the scale (2 for Fish) does not matter.
      turns += side * Named(name)->LocalScale().x < 0;
      left = Min(left, Named(name)->Position().x), right = Max(right, Named(name)->Position().x);
    }
    EXPECT_NEAR(left, -3, 0.2f) << name;
    EXPECT_NEAR(right, 3, 0.2f) << name;
    EXPECT_GE(turns, 3) << name;
  }
}

TEST_F(CreaturesTest, SeahorsesSwimPastOnceSheHasFoundThem) {
  Start(R"({"name": "Area", "components": [{"type": "RoamingAnimalNotTurnActivateArea", "Animals": ["#fish"]}]},
      {"name": "Fish", "id": "fish", "active": false, "position": [10, 0], "components": [{"type": "SimpleSpriteAnimator", "m_Animations": [{"Loop": true}]},
        {"type": "RoamingAnimal_NotTurn", "SimpleAnimator": "#fish", "m_GoRight": false, "m_DistanceToBeDestroyed": 8}]})");
  Wait(0.5f);
  // The lookup by name doubles as the check for being active: the fish is in the scene but still
  // switched off.
  EXPECT_FALSE(Named("Fish"));
  GirlAt({2, 0});
  Wait(1);
  GirlAt({100, 0});
  ASSERT_TRUE(Named("Fish"));
  // From 10 to about 5 in one second; another second at that pace ends near 0, which is 10 units
  // from the start and past the limit of 8, so it is gone by then.
  EXPECT_NEAR(Named("Fish")->Position().x, 5, 0.3f);
  Wait(1);
  EXPECT_FALSE(Named("Fish"));
}

TEST_F(CreaturesTest, AWaterFishFadesAndKeepsItsFirefly) {
  Start(R"({"name": "Hides", "id": "hides", "components": [{"type": "BoxCollider", "m_IsTrigger": true}, {"type": "ListenableTrigger"}]},
      {"name": "Shows", "id": "shows", "position": [9, 0], "components": [{"type": "BoxCollider", "m_IsTrigger": true}, {"type": "ListenableTrigger"}]},
      {"name": "Fish", "id": "fish", "position": [0, 20], "components": [{"type": "SpriteRenderer", "color": [1, 1, 1, 0]},
        {"type": "WaterFishFirefly", "SelfRenderer": "#fish", "ToHiddenArea": "#hides", "ToVisibleArea": "#shows",
         "FireflyToCheck": "#firefly", "ManualAttachToFish": true}]},
      {"name": "Firefly", "id": "firefly", "active": false, "components": [{"type": "FireflyPickUpTrigger"}]})");
  SceneObject& fish = *Named("Fish");
  auto alpha = [&] { return fish.GetComponent<SpriteRenderer>()->color.a; };
  ASSERT_TRUE(Named("Firefly"));
  // The firefly has no position of its own in the scene text; standing at (0, 20) shows that the
  // fish has placed it.
  EXPECT_EQ(Named("Firefly")->Position(), Vector3(0, 20));
  Go(9);
  Wait(0.25f);
  // Half visible after 0.25 s means a fade of about half a second, so 0.65 s in total reaches
  // exactly 1.
  EXPECT_NEAR(alpha(), 0.5f, 0.1f);
  Wait(0.4f);
  EXPECT_EQ(alpha(), 1);
  Named("Firefly")->GetComponent<FireflyPickUpTrigger>()->SetCollected(true);
  Wait(0.5f);
  // Collecting the firefly does not switch off a visible fish; that has to wait until she enters
  // the hiding area and the fade is over.
  EXPECT_TRUE(fish.ActiveSelf());
  Go(0);
  Wait(0.7f);
  EXPECT_EQ(alpha(), 0);
  EXPECT_FALSE(fish.ActiveSelf());
}

TEST_F(CreaturesTest, JellyfishPulseAndGlow) {
  // A curve with a single key holds its value of 1 throughout, which leaves direction and time to
  // decide the distance.
  Start(R"({"name": "Rests", "components": [{"type": "JellyFish", "m_Direction": [0, 1], "m_Curve": {"m_Keys": [{"value": 1}]}, "m_LifeSpan": 1}]},
      {"name": "Again", "components": [{"type": "JellyFish", "m_Direction": [0, 1], "m_Curve": {"m_Keys": [{"value": 1}]}, "m_LifeSpan": 1, "m_Loop": true}]},
      {"name": "Glows", "id": "glows", "components": [{"type": "SpriteRenderer"}, {"type": "Animator"},
        {"type": "LuminiscentJellyfishComponent", "RandomTimeDeviation": 0, "StartTime": 0.5, "AppearLineDuration": 0.5, "LineDuration": 0.5,
         "GlowAppearDuration": 0.5, "GlowDuration": 0.5, "DisappearDuration": 0.5, "LightOnCurve": {"m_Keys": [{"value": 1}]},
         "m_Curve": {"m_Keys": [{"value": 1}]}, "m_Animator": "#glows", "m_Body": "#glows"}]})");
  const SpriteRenderer& body = *Named("Glows")->GetComponent<SpriteRenderer>();
  EXPECT_EQ(body.color.a, 0);
  Wait(1.4f);
  EXPECT_NEAR(Named("Rests")->Position().y, 1, 0.05f);
  EXPECT_NEAR(Named("Again")->Position().y, 0.5f, 0.05f);
  EXPECT_NEAR(Named("Glows")->Position().y, 1, 0.1f);
  EXPECT_EQ(body.color.a, 1);
  // The six phases of 0.5 s add up to 3 s, the same as 1.4 + 1.6, so the glowing one has finished
  // its round: dark, and back at its starting height.
  Wait(1.6f);
  EXPECT_EQ(body.color.a, 0);
  EXPECT_NEAR(Named("Glows")->Position().y, 0, 0.05f);
}

TEST_F(CreaturesTest, AFlyingFishSpeedsUpWithItsStrokes) {
  // Seeded before the scene is built, so that random choices made while starting are repeatable
  // too.
  Random::Shared().Seed(3);
  Start(R"({"name": "Fish", "id": "fish", "components": [{"type": "SimpleSpriteAnimator", "m_Animations": [{}, {}]},
      {"type": "BirdFish_MoveComponent", "m_Direction": [-5, 0], "m_SimpleAnimator": "#fish", "m_Transform": "#fish", "m_CheckSwimTime": 0.5,
       "m_DeactivateAfterTime": true, "m_TimeToDeactivate": 4}]})");
  SceneObject& fish = *Named("Fish");
  float fastest = 0;
  // 180 steps are 3.6 s, short of the 4 s after which the fish is switched off; the extra 0.5 s
  // below passes that mark.
  for (int i = 0; i < 180; ++i) {
    const float before = fish.Position().x;
    Wait(0.02f);
    // It swims to the left, so the earlier x minus the later one is a positive speed.
    const float speed = (before - fish.Position().x) / 0.02f;
    EXPECT_GT(speed, 0.98f);
    fastest = Max(fastest, speed);
  }
  EXPECT_NEAR(fastest, 2.5f, 0.05f);
  Wait(0.5f);
  EXPECT_FALSE(fish.ActiveSelf());
}

// --- villagers ---------------------------------------------------------------------------------------------------

TEST_F(CreaturesTest, VillagersGreetHerAndLookAfterHerWhileSheIsThere) {
  Start(Area(R"({"type": "KodamaVillagersHandler", "Animators": ["#greets", "#looks"], "Kodamas": ["#greets", "#looks"]})") +
        R"(, {"name": "Greets", "id": "greets", "components": [{"type": "Animator"},
              {"type": "KodamaVillager", "m_SaluteAnimationToPlay": "Wave", "m_Cooldown": 1, "m_SelfTransform": "#greets", "m_SelfAnimator": "#greets"}]},
            {"name": "Looks", "id": "looks", "scale": [-1, 1], "components": [{"type": "Animator"},
              {"type": "KodamaVillagerHead", "m_Animator": "#looks", "m_TrackRandomRangeDelay": 0.3}]})");
  Use("Greets", R"({"name": "Idle", "clip": {"loops": true}}, {"name": "Wave", "next": "Idle", "clip": {"length": 0.3}})");
  Animator& greets = *Named("Greets")->GetComponent<Animator>();
  Animator& looks = *Named("Looks")->GetComponent<Animator>();
  Enter();
  GirlAt({1, 0});
  int greetings = 0;
  for (int i = 0; i < 125; ++i) {
    const bool waved = greets.CurrentState().IsName("Wave");
    Wait(0.02f);
    // Counts the change into Wave, not the frames spent in it; a wave of 0.3 s spans about 15
    // steps but is one greeting.
    greetings += !waved && greets.CurrentState().IsName("Wave");
  }
  EXPECT_GE(greetings, 2);               // once a second
  EXPECT_LE(greetings, 3);
  EXPECT_EQ(looks.GetInteger("Direction"), -1) << "she is at the left of a mirrored head";

  GirlAt({-1, 0});                       // for too short a time
  Wait(0.2f);
  GirlAt({1, 0});
  // Long enough for a turn begun at the other side to show up late, if the short visit had left
  // one pending.
  Wait(0.5f);
  EXPECT_EQ(looks.GetInteger("Direction"), -1);
  Leave();
  GirlAt({0, 0});
  Wait(1);
  EXPECT_EQ(looks.GetInteger("Direction"), -1);
  EXPECT_FALSE(greets.Enabled());
}
