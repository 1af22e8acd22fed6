// What the girl senses, and what is heard and felt of her.

#include <gmock/gmock.h>

#include "LoadLevel.h"
#include "audio/RecordedSound.h"
#include "character/EnvironmentInteraction.h"
#include "character/MainCharacterContextFSM.h"
#include "character/controller/CharacterController2D.h"
#include "character/effects/CharacterAudio.h"
#include "character/effects/CharacterParticles.h"
#include "character/effects/ParticleAnimations.h"
#include "platform/drawing/Renderer.h"
#include "world/gravity/GravityArea.h"
#include "world/water/WaterArea.h"
#include "world/wind/WindArea.h"

using namespace Talvo;
using testing::ElementsAre;

namespace {

// The tests load a small level, place the girl by hand and run the frames themselves, so that each
// step of time is known.
class SensesTest : public testing::Test {
 protected:
  // A girl at x = -50, and areas of width 10 around their positions.
  void Load(const std::string& areas) {
    // The array stays open after the girl, so that areas can follow. With no areas the closing
    // bracket alone makes it valid.
    LoadLevel(
        R"([{"name": "Girl", "tag": "Player", "position": [-50, 0], "components": [{"type": "EnvironmentInteraction"},
          {"type": "RigidBody", "m_BodyType": "Kinematic"}], "children": [{"name": "Body", "tag": "PlayerCollider",
                      "components": [{"type": "CircleCollider"}, {"type": "SpriteRenderer"}]}]})" +
        areas + "]");
    girl = World::Find<EnvironmentInteraction>();
  }
  // The text begins with a comma because it continues the array that Load opens. What is passed as
  // more goes behind the type inside the same component, and so has to begin with a comma too.
  static std::string Area(const std::string& name, float x, const std::string& type, const std::string& more = "") {
    return R"(,{"name": ")" + name + R"(", "position": [)" + std::to_string(x) + R"(, 0], "components": [
        {"type": "BoxCollider", "m_IsTrigger": true, "m_Size": [10, 10]}, {"type": ")" + type + "\"" + more + "}]}";
  }
  // The position alone tells her nothing: the step that follows lets the world notice which areas
  // she has entered or left.
  void GoTo(float x) {
    girl->Object().SetPosition({x, 0});
    Pass(0.02f);
  }
  // Time passes in steps of 0.02 s. The loop ends at 0.001 and not at 0, so that a rest left by
  // rounding does not add a step: 0.1 s gives five of them.
  static void Pass(float seconds) {
    for (; seconds > 0.001f; seconds -= 0.02f) {
      Utils::DeltaTime = 0.02f;
      Utils::Time += 0.02f;
      World::Frame(0.02f);
    }
  }
  static std::string NameOf(const Component* area) { return area ? area->Object().name : "none"; }
  // The clock is static and outlives the test, so it goes back to 0 for the next one.
  ~SensesTest() override { Utils::Time = Utils::DeltaTime = 0; }

  // Load sets this; the tests that call LoadLevel themselves leave it null.
  EnvironmentInteraction* girl = nullptr;
};

}  // namespace

TEST_F(SensesTest, SwimsInTheWaterEnteredLastUnlessSomethingKeepsItAway) {
  Load(Area("Lake", 0, "PrototypeWaterArea") + Area("River", 7, "PrototypeWaterArea") +
       Area("Cave", 14, "IgnoreWaterArea"));
  // Lake reaches from -5 to 5, River from 2 to 12 and Cave from 9 to 19. At 3.5 she is in both
  // waters and River counts, as she came to it later; back at 0 only Lake is left. At 10.5 she is
  // still inside River, but Cave suppresses it until she returns to 7.
  const std::pair<float, std::string> way[] = {{0, "Lake"},  {3.5f, "River"}, {0, "Lake"},  {3.5f, "River"},
                                               {7, "River"}, {10.5f, "none"}, {7, "River"}, {20, "none"}};
  for (const auto& [x, water] : way) {
    GoTo(x);
    EXPECT_EQ(NameOf(girl->TriggeredWater()), water) << "at " << x;
    EXPECT_EQ(girl->IsInWater(), water != "none");
  }

  GoTo(3.5f);
  // Both waters are counted, though TriggeredWater names just one of them.
  EXPECT_EQ(girl->NumTriggeredWaters(), 2);
  // Disabling her ends the water at once, with no frame and no way out of the areas.
  girl->SetEnabled(false);
  EXPECT_FALSE(girl->IsInWater());
}

// Three winds cover the same ground from -5 to 5, and Shelter reaches from -2 to 8. So she meets
// the winds alone at -3, and with the shelter at 0.
TEST_F(SensesTest, TheFirstWindThatBlowsMovesHerUntilShelterEnds) {
  Load(Area("Calm", 0, "WindArea", R"(, "m_IsActive": false)") + Area("Breeze", 0, "WindArea") +
       Area("Storm", 0, "WindArea") +
       Area("Shelter", 3, "IgnoreWindArea", R"(, "m_HasActiveTime": true, "m_ActiveTime": 1)"));
  GoTo(-3);
  // Calm comes first in the level but is not active, so the choice falls on Breeze, the next one.
  EXPECT_EQ(NameOf(girl->TriggeredWind()), "Breeze");
  WindArea& breeze = *girl->TriggeredWind();
  EXPECT_EQ(breeze.Velocity(), Vector3(-8, 0));
  // Strength and direction change separately: 8 to the left becomes 13 to the right.
  breeze.SetIsStrong(true);
  breeze.SwitchWindDirection();
  EXPECT_EQ(breeze.Velocity(), Vector3(13, 0));
  // The wind now blows to the right and is turned by these angles. At 30 degrees it still counts
  // as horizontal, at -10 and at 90 as vertical, and it must be exactly one of the two.
  const std::pair<float, bool> horizontal[] = {{30, true}, {-10, false}, {90, false}};
  for (auto [angle, expected] : horizontal) {
    breeze.Object().SetRotation(Quaternion::AroundZ(angle));
    EXPECT_EQ(girl->IsInHorizontalWind(), expected) << angle;
    EXPECT_EQ(girl->IsInVerticalWind(), !expected) << angle;
  }
  // She has not moved, so Storm must have been remembered behind Breeze all the while.
  breeze.SetActive(false);
  EXPECT_EQ(NameOf(girl->TriggeredWind()), "Storm");

  GoTo(0);
  // She has now been in the shelter for about 0.12 s of its 1 s. The next Pass takes her beyond
  // that second, and the wind has her again although she is still inside the area.
  Pass(0.1f);
  EXPECT_FALSE(girl->IsInWind());
  EXPECT_TRUE(girl->IsOnlyInIgnoreWindWithActiveTime());
  Pass(1);
  EXPECT_TRUE(girl->IsInWind());
  // Leaving the shelter and coming back starts its time anew.
  GoTo(-3);
  GoTo(0);
  Pass(0.1f);
  EXPECT_FALSE(girl->IsInWind()) << "another second of shelter";

  girl->SetEnabled(false);   // a second exit of the areas finds nothing left
  girl->SetEnabled(true);
  EXPECT_FALSE(girl->IsInWind());
}

// Tints are held together and one of them is shown. The test adds and removes them in an order
// that tells priority, age and blending apart.
TEST_F(SensesTest, TheNewestOfTheStrongestTintsColoursHer) {
  Load("");
  // This is a reference to the colour of the sprite itself, so every later check reads what is
  // shown at that moment.
  const Color& shown = World::Find<SpriteRenderer>()->color;
  auto tint = [](int priority, Color color, float seconds) {
    auto settings = std::make_shared<TintSettings>();
    settings->Priority = priority;
    settings->Tint = color;
    settings->BlendTime = seconds;
    return settings;
  };
  // Red and blue share priority 20, so the newer wins. The one with 70 does not show even when it
  // is alone and needs no time to blend.
  auto red = tint(20, {1, 0, 0}, 1), blue = tint(20, {0, 0, 1}, 0), weak = tint(70, {0, 1, 0}, 0);
  girl->ActivateTint(weak);
  EXPECT_EQ(shown, Color::White);
  girl->ActivateTint(red);
  // Red needs a second to blend in, and no frame has passed since it was activated.
  EXPECT_EQ(girl->GetCurrentTintColor(), Color::White) << "on the way to red";
  girl->ActivateTint(blue);
  EXPECT_EQ(shown, blue->Tint) << "at once";
  // Taking away a tint that is not shown must leave the shown one alone.
  girl->DeactivateTint(weak);
  EXPECT_EQ(shown, blue->Tint);

  // Red was never deactivated, so it returns as blue goes, with its own blend of 1 s. Halfway,
  // after 0.5 s, red and blue are both at 0.5; after 1.1 s the blend is complete.
  girl->DeactivateTint(blue);
  Pass(0.5f);
  EXPECT_NEAR(shown.r, 0.5f, 0.03f);
  EXPECT_NEAR(shown.b, 0.5f, 0.03f);
  Pass(0.6f);
  EXPECT_EQ(shown, red->Tint);
  // Disabling her drops the tints that are still active, without a blend back to white.
  girl->SetEnabled(false);
  EXPECT_EQ(shown, Color::White);
}

// The external velocity is worked out by calling the state machine directly, one step for each
// case. No frames run in between, so nothing but the inputs of the case changes the result.
TEST_F(SensesTest, WindAndGravityPushHerWithinTheirLimits) {
  // The trigger mask has all 32 bits set and so leaves out no layer.
  LoadLevel(R"([{"name": "Girl", "tag": "Player", "components": [
      {"type": "EnvironmentInteraction"}, {"type": "CharacterController2D", "m_TriggerMask": 4294967295},
      {"type": "MainCharacterContextFSM"}]},
    {"name": "Wind", "components": [{"type": "WindArea", "m_LeftToRight": true}]}])");
  MainCharacterContextFSM& fsm = *World::Find<MainCharacterContextFSM>();
  CharacterControllerState& state = World::Find<CharacterController2D>()->State();
  WindArea& wind = *World::Find<WindArea>();
  // The wind blows at 8 to the right. Moving with it she can be pushed up to half of that, 4, and
  // moving against it up to the whole 8. The resistance takes 3 per second.
  ExternalVelocitySettings settings;
  settings.WindSpeedFavorable = 0.5f;
  settings.WindSpeedAgainst = 1;
  settings.Resistance = 3;

  // With steps of a tenth of a second, resistance takes 0.3 from a speed and gravity adds 1
  // downwards.
  Utils::DeltaTime = 0.1f;
  struct Case {
    const char* what;
    bool windy;
    float speed;                // with or against the wind as she moves
    bool left, right, below;    // what she touches
    Vector2 before, after;      // with a gravity of 10
  };
  // Without wind 1 becomes 0.7, while -0.2 stops at 0 and does not turn round. On the ground the
  // fall of 7 is dropped first, then gravity gives -1. The wind adds 2 in a step. At 4.1 she is
  // above the limit of 4 for moving along, so nothing is added or taken, but against the wind 4.1
  // becomes 6.1. A rise of 2 across the wind loses 0.3 to resistance and 1 to gravity, which
  // leaves 0.7.
  const Case cases[] = {
      {"resistance slows", false, 0, false, false, false, {1, 0}, {0.7f, -1}},
      {"and stops at 0", false, 0, false, false, false, {-0.2f, 0}, {0, -1}},
      {"a wall ends the push into it", false, 0, false, true, false, {4, 0}, {0, -1}},
      {"but not the one away from it", false, 0, false, true, false, {-4, 0}, {-3.7f, -1}},
      {"the ground ends the fall", false, 0, false, false, true, {0, -7}, {0, -1}},
      {"wind speeds up along itself", true, 1, false, false, false, {0, 0}, {2, -1}},
      {"up to its part", true, 1, false, false, false, {4.1f, 0}, {4.1f, -1}},
      {"against it the whole", true, -1, false, false, false, {4.1f, 0}, {6.1f, -1}},
      {"and brakes what crosses it", true, 1, false, false, false, {0, 2}, {2, 0.7f}},
  };
  for (const Case& c : cases) {
    // The wind is entered in the still cases too, but while it is inactive it does not push.
    wind.SetActive(c.windy);
    fsm.Environment().EnterWind(wind);
    // This is her own movement, which decides whether she goes with the wind or against it. What
    // the wind and gravity do to her is kept apart, in the velocity passed below.
    state.Velocity = {c.speed, 0};
    state.CollisionState.Left = c.left;
    state.CollisionState.Right = c.right;
    state.CollisionState.Below = c.below;
    Vector2 velocity = c.before;
    // The velocity goes in as the case has it before the step and is changed in place.
    fsm.UpdateExternalVelocity(velocity, 10, settings);
    EXPECT_NEAR(velocity.x, c.after.x, 1e-5f) << c.what;
    EXPECT_NEAR(velocity.y, c.after.y, 1e-5f) << c.what;
  }
}

// Both areas stand at x = 50, far from the girl at 5, so she does not enter them by herself and
// the calls below are their only effect.
TEST_F(SensesTest, GravityTurnsOnceInTheAirAndTheLineFollowsHer) {
  LoadLevel(R"([{"name": "Girl", "tag": "Player", "position": [5, 0], "components": [
      {"type": "EnvironmentInteraction"}, {"type": "CharacterController2D", "m_TriggerMask": 4294967295},
      {"type": "MainCharacterContextFSM", "enabled": false}], "children": [
        {"name": "Body", "components": [{"type": "CircleCollider"}]}]},
    {"name": "Up", "position": [50, 0], "components": [{"type": "GravityArea"}]},
    {"name": "Down", "position": [50, 0], "components": [{"type": "GravityArea", "Inverse": false}]},
    {"name": "Line", "components": [
      {"type": "GravityLine", "LeftSprite": "#l", "MiddleSprite": "#m", "RightSprite": "#r"}],
     "children": [{"id": "l"}, {"name": "Middle", "id": "m", "position": [2, 0]},
      {"name": "Right", "id": "r", "position": [9, 0]}]}])");
  Collider& body = *World::Find<CircleCollider>();
  CharacterControllerState& state = World::Find<CharacterController2D>()->State();
  Pass(0.02f);
  // The area says nothing of Inverse, and turning gravity over is what it does by default; Down
  // sets the field to false to turn it back.
  World::FindByName("Up")->GetComponent<GravityArea>()->OnTriggerEnter(body);
  EXPECT_TRUE(state.Inversed());
  World::FindByName("Down")->GetComponent<GravityArea>()->OnTriggerEnter(body);
  EXPECT_FALSE(state.Inversed()) << "the way back is open";
  // She has been through both directions without touching the ground, so the third area is
  // ignored.
  World::FindByName("Up")->GetComponent<GravityArea>()->OnTriggerEnter(body);
  EXPECT_FALSE(state.Inversed()) << "not over again before she lands";
  // The state is set directly here, past the areas and their rule of once in the air.
  state.SetInversed(true);
  Pass(0.02f);
  // Middle started at 2 and Right at 9. Both are shifted by 3 to follow her to x = 5, and the
  // distance of 7 between them is kept.
  EXPECT_EQ(World::FindByName("Middle")->Position(), Vector3(5, 0));
  EXPECT_EQ(World::FindByName("Right")->Position(), Vector3(12, 0));
  // The picture is mirrored by its height: 1 while gravity is inversed, -1 while it is not.
  EXPECT_EQ(World::FindByName("Middle")->LocalScale().y, 1);
  state.SetInversed(false);
  Pass(0.02f);
  EXPECT_EQ(World::FindByName("Middle")->LocalScale().y, -1);
}

TEST(GameplayEventHandlerTest, TheHarderTheLandingTheStrongerTheVibration) {
  using FXType = GameplayEventHandler::FXType;
  struct Case {
    FXType type;
    Vector2 landing;
    int level;
    float seconds;
  };
  // A fall at 14 feels the same as one at 30, so a plain landing has an upper limit. Level 0 is
  // still a vibration, with a length of its own; -1 means that there is none.
  const Case cases[] = {
      {FXType::Land, {0, -7}, 0, 0.2f},
      {FXType::Land, {0, -14}, 2, 0.35f},
      {FXType::Land, {0, -30}, 2, 0.35f},
      {FXType::Heavy_Stomp, {9, -10}, 3, 0.2f},
      {FXType::Heavy_Stomp, {0, -25}, 6, 0.35f},
      {FXType::Heavy_Step, {0, -25}, 4, 0.1f},
      {FXType::Slide, {}, 2, 0},
      {FXType::Swim_Stroke, {}, -1, 0},
  };
  for (const Case& c : cases) {
    RumbleSettings rumble = GameplayEventHandler::GetRumble(c.type, c.landing);
    EXPECT_EQ(rumble.Intensity, c.level) << NameOf(c.type) << " at " << c.landing.y;
    // Where there is no vibration its duration has no meaning and is not compared.
    if (c.level >= 0) { EXPECT_NEAR(rumble.Duration, c.seconds, 1e-5f) << NameOf(c.type) << " at " << c.landing.y; }
  }
}

TEST(CharacterParticlesTest, LandingsStirUpTheGroundWhereSheLands) {
  // The slope runs through the origin at 45 degrees, so every point on it has equal x and y. The
  // girl starts inactive, 2 above it, so that her effects can be attached before anything in her
  // starts.
  LoadLevel(R"([{"name": "Slope", "components": [{"type": "CustomEdgeCollider", "m_Points": [
      {"Position": [-5, -5], "Material": "Sand"}, {"Position": [5, 5], "Material": "Sand"}]}]},
    {"name": "Girl", "active": false, "position": [1, 3], "components": [
      {"type": "CharacterController2D", "m_TriggerMask": 4294967295}]}])");
  // The roots come in the order of the level: the slope is 0, the girl 1.
  SceneObject& root = *Scenes::Active()->Roots()[1];
  SceneObject& girl = World::Instantiate(World::LoadTemplate("templates/GirlEffects.json"), &root);
  girl.AddComponent<SpriteRenderer>();
  root.SetActive(true);
  World::Frame(0.02f);
  CharacterControllerState& state = root.GetComponent<CharacterController2D>()->State();
  CharacterParticles& particles = *girl.GetComponent<CharacterParticles>();
  auto ground = World::Find<CustomEdgeCollider>();
  // She has not landed, so the test fills in the ground that the effects are placed on: edge 0,
  // the only one between the two points.
  state.LastValidCustomGroundObject = ground;
  state.LastValidGroundEdgeIndex = 0;
  ground->GetEdgeInformationAtIndex(0, state.LastValidGroundEdgeInfo);

  // A frame runs first so that the animators reach the state just asked for. Then the names are
  // collected from all effects; an effect in none of these states adds nothing.
  auto playing = [] {
    World::Frame(0.02f);
    std::vector<std::string> states;
    for (ParticleAnimations* effect : World::FindAll<ParticleAnimations>()) {
      AnimatorStateInfo info = effect->GetComponent<Animator>()->CurrentState();
      for (const char* name : {"Land", "LandMoving", "WaterStomp"})
        if (info.IsName(name)) states.push_back(name);
    }
    return states;
  };
  particles.PlayLandFX(CustomMaterial::Concrete_NoParticles);
  EXPECT_THAT(playing(), ElementsAre());
  // 1.25 is still a landing on the spot and 1.26 is one in motion, to the left as well, so it is
  // the size of the speed that counts.
  state.Velocity = {1.25f, 0};
  particles.PlayLandFX(CustomMaterial::Sand);
  EXPECT_THAT(playing(), ElementsAre("Land"));
  state.Velocity = {-1.26f, 0};
  particles.PlayLandFX(CustomMaterial::Sand);
  // The first effect is still playing when the second begins, so each landing has an effect of its
  // own.
  EXPECT_THAT(playing(), ElementsAre("Land", "LandMoving"));

  const ParticleAnimations& effect = *World::FindAll<ParticleAnimations>()[1];   // the first is used last
  EXPECT_NEAR(effect.Position().x, effect.Position().y, 1e-4f) << "on the slope";
  EXPECT_NEAR(effect.Object().Rotation().AngleZ(), 45, 0.01f);
  const Vector3 before = effect.Position();
  // The ground moves after the effect has begun, and the effect has to keep its place on it.
  ground->Object().Translate({2, 1});
  World::Frame(0.02f);
  EXPECT_NEAR(Distance(effect.Position(), before + Vector3(2, 1)), 0, 1e-4f) << "goes with the ground";
}

class CharacterAudioTest : public RecordedSound {
 protected:
  // The handler is added to the child named Audio, which is why each recorded call ends in "on
  // Audio".
  GameplayEventHandler& events = World::Instantiate(World::LoadTemplate("templates/GirlEffects.json"))
                                     .Child("Audio")->AddComponent<GameplayEventHandler>();
};

TEST_F(CharacterAudioTest, HerStepsSoundLikeTheGround) {
  using FXType = GameplayEventHandler::FXType;
  struct Case {
    FXType type;
    CustomMaterial material;
    std::vector<std::string> heard;
  };
  const std::string surface = "SetSwitch F_FOOTSTEPS_SURFACES F_FOOTSTEPS_SURFACES_", on = " on Audio";
  // The order of the calls is compared too: the surface is chosen before the sound is posted, and
  // a slide stops its old sounds before it starts new ones. Rock_Sand sounds like sand, and a
  // stroke in the water chooses WATER though the material given is sand. Undefined and NoSound
  // stay silent.
  const Case cases[] = {
      {FXType::Run_Step, CustomMaterial::Undefined, {}},
      {FXType::Run_Step, CustomMaterial::NoSound, {}},
      {FXType::Run_Step, CustomMaterial::Sand, {surface + "SAND" + on, "Post PLAY_F_FOOTSTEPS_RUN" + on}},
      {FXType::Land, CustomMaterial::Sand, {"Post PLAY_F_FOOTSTEPS_LAND" + on}},
      {FXType::Heavy_Stomp,
       CustomMaterial::Water,
       {surface + "WATER" + on, "Post PLAY_F_FOOTSTEPS_HEAVY_STOMP_WATER" + on}},
      {FXType::Heavy_Stomp, CustomMaterial::Rock, {surface + "ROCK" + on, "Post PLAY_F_FOOTSTEPS_HEAVY_STOMP" + on}},
      {FXType::Slide,
       CustomMaterial::Rock_Sand,
       {"Post STOP_F_FOOTSTEPS_SLIDE" + on, "Post STOP_F_NAV_CLOTH_SLIDE" + on, surface + "SAND" + on,
        "Post PLAY_F_FOOTSTEPS_SLIDE" + on, "Post PLAY_F_NAV_CLOTH_SLIDE" + on}},
      {FXType::Swim_Stroke, CustomMaterial::Sand, {surface + "WATER" + on, "Post PLAY_F_SWIM" + on}},
      {FXType::Idle, CustomMaterial::Grass, {}},
  };
  // All cases share one handler. Landing on sand comes right after a step on sand and posts its
  // sound without setting the surface again.
  for (const Case& c : cases) {
    events.TriggerSoundFX(c.type, c.material);
    // Heard has to return only what came since the last call, or the calls of earlier cases would
    // turn up here.
    EXPECT_EQ(Heard(), c.heard) << NameOf(c.type) << " on " << NameOf(c.material);
  }
}
