// Where the girl's contexts hand her over, how she acts, how she is turned, and what is remembered in between.

#include <gmock/gmock.h>

#include "character/EnvironmentInteraction.h"
#include "character/GirlTest.h"
#include "character/MainCharacterStateSelection.h"
#include "character/contexts/CharacterContextSettings.h"
#include "platform/data/Files.h"
#include "platform/drawing/Renderer.h"
#include "save/SaveGameManager.h"

using namespace Talvo;
using Action = CustomInputManager::InputAction;
using Contexts = CharacterStates;

namespace {

// Stands in for a context that the test only wants to reach.
template <Contexts Id>
struct Elsewhere : PlainMainCharacterContext<Id> {
  using PlainMainCharacterContext<Id>::PlainMainCharacterContext;
};

class MainCharacterContexts : public GirlTest {
 protected:
  void Start(const std::string& world, Vector2 position = {}) {
    GirlTest::Start(world, position);
    Replace<Contexts::SadGround, Contexts::AgilitySlide, Contexts::AgilitySlideInAir, Contexts::AgilitySwim,
            Contexts::AgilityGroundWind, Contexts::AgilityExitWind, Contexts::HeavyGround, Contexts::HeavyInAir,
            Contexts::LightnessGlide, Contexts::LightnessLanding, Contexts::DiveSwim, Contexts::DiveSwimInAir,
            Contexts::SingGround>();
  }
  // Adds one Elsewhere for each id, from left to right. Adding a context under an id that is
  // already taken puts the new one in its place; the Swim of a later test relies on this too.
  template <Contexts... Ids>
  void Replace() { (fsm->Machine().Add<Elsewhere<Ids>>(), ...); }

  static void Unlock(CharacterPower power) { MainManager::PlayerProgression()->UnlockPower(power, false); }
  static void Press(Action action) { MainManager::InputManager()->OverrideInputAction(action); }
  std::string Context() const { return NameOf(fsm->GetCurrentState()); }
  // Reads the sprite's rotation, not that of the girl's own object. Angles above 180 are brought
  // below zero: 350 becomes -10.
  float Tilt() const {   // degrees, positive counter-clockwise
    float angle = girl->Sprite()->Object().Rotation().AngleZ();
    return angle > 180 ? angle - 360 : angle;
  }
};

// Writes down which sections are saved, in the order in which they are saved. It stores and loads
// nothing itself.
class SaveEar : public Component, public ISaveGameListener {
  COMPONENT(SaveEar, Component);

 public:
  void OnCreate() override {
    for (SectionType section : {SectionType::Progress, SectionType::Persistent})
      MainManager::SaveGameManager()->RegisterSaveGameListener(section, *this, false);
  }
  void DeserializeSection(SectionType, Json&) override {}
  void SerializeSection(SectionType section, Json&) override { saved.push_back(NameOf(section)); }
  std::vector<std::string> saved;
};
FIELDS(SaveEar);

const std::string Floor = GirlTest::Line({{-50, 0}, {50, 0}});
// The trigger has no position of its own and lies around the origin, reaching 15 to each side. A
// girl at height 10 therefore starts inside it, and one at 20 falls into it from above.
std::string Area(const std::string& component) {
  return Floor + R"(,{"components": [{"type": "BoxCollider", "m_IsTrigger": true, "m_Size": [30, 30]}, )" + component +
         "]}";
}

}  // namespace

// Each row gets a fresh world. The change is made after Start, then the time passes, and only the
// context at the end is compared.
TEST_F(MainCharacterContexts, HandHerOver) {
  struct Case {
    const char* what;
    std::string world;
    float height;
    std::function<void()> change;
    // 0.02 is just over one frame of 1/60 s, for changes that must come at once. The rows with
    // 0.15 and 0.25 lie on both sides of the delay before a slide takes her, and 0 looks at what
    // Start has left.
    float seconds;
    std::string to;
  };
  // A "Gameplay" slide takes her only after a short while on the ground, a "Cinematic" one at
  // once. Falling onto a slide from the air leads straight to AgilitySlide.
  const std::string slide = Line({{-50, 0}, {50, 0}}, R"("Slide": "Gameplay")");
  const Case cases[] = {
      {"standing", Floor, 0, [] {}, 1, "AgilityGround"},
      {"without the power", Floor, 0, [] {
         // Heavy is pressed as well, to show that the missing power decides before the input does.
         MainManager::PlayerProgression()->LockPower(CharacterPower::Agility);
         Press(Action::Heavy);
       }, 0.02f, "SadGround"},
      {"heavy", Floor, 0, [] { Press(Action::Heavy); }, 0.02f, "HeavyGround"},
      {"sing without the power", Floor, 0, [] { Press(Action::Sing); }, 0.02f, "AgilityGround"},
      {"sing", Floor, 0, [] { Unlock(CharacterPower::Sing); Press(Action::Sing); }, 0.02f, "SingGround"},
      {"shortly on a slide", slide, 0, [] {}, 0.15f, "AgilityGround"},
      {"longer on a slide", slide, 0, [] {}, 0.25f, "AgilitySlide"},
      {"a slide of a scene", Line({{-50, 0}, {50, 0}}, R"("Slide": "Cinematic")"), 0, [] {}, 0.02f, "AgilitySlide"},
      {"wind", Area(R"({"type": "WindArea"})"), 0, [] {}, 0.02f, "AgilityGroundWind"},
      {"falling", Floor, 30, [] {}, 0, "AgilityInAir"},
      {"heavy in the air", Floor, 30, [] { Press(Action::Heavy); }, 0.02f, "HeavyInAir"},
      {"glide", Floor, 30, [] { Press(Action::Lightness); }, 0.02f, "LightnessGlide"},
      {"water", Area(R"({"type": "PrototypeWaterArea"})"), 10, [] {}, 0.02f, "AgilitySwim"},
      {"water with the power to dive", Area(R"({"type": "PrototypeWaterArea"})"), 20,
       [] { Unlock(CharacterPower::Dive); }, 0.6f, "DiveSwim"},
      {"onto a slide", slide, 2, [] {}, 0.5f, "AgilitySlide"},
      {"a short fall", Floor, 8, [] {}, 1.2f, "AgilityGround"},
      {"a long fall", Floor, 30, [] {}, 3, "LightnessLanding"},
  };
  for (const Case& c : cases) {
    SCOPED_TRACE(c.what);
    Start(c.world, {0, c.height});
    c.change();
    Wait(c.seconds);
    EXPECT_EQ(Context(), c.to);
  }
}

// A context chooses its first state by the one before it. With true, GoToContext switches within
// the call, so State() can be read with no frame in between, before any animation has moved on.
TEST_F(MainCharacterContexts, BeginByWhereSheComesFrom) {
  struct Case {
    Contexts from, to;
    std::string state;
  };
  const Case cases[] = {
      {Contexts::AgilitySlide, Contexts::AgilityGround, "Run"},
      {Contexts::SingGround, Contexts::AgilityGround, "Sing_Tr_Idle"},
      {Contexts::HeavyGround, Contexts::AgilityGround, "Run_Tr_Idle"},
      {Contexts::AgilityGroundWind, Contexts::AgilityGround, "WindWalk_Tr_Run"},
      {Contexts::SadGround, Contexts::AgilityGround, "Idle"},
      {Contexts::SingGround, Contexts::AgilityInAir, "Tr_From_Sing"},
      {Contexts::HeavyInAir, Contexts::AgilityInAir, "Tr_From_Heavy"},
      {Contexts::DiveSwimInAir, Contexts::AgilityInAir, "Fall_Loop"},
      {Contexts::LightnessGlide, Contexts::AgilityInAir, "Tr_Fall"},
  };
  Start(Floor);
  for (const Case& c : cases) {
    fsm->GoToContext(c.from, true);
    fsm->GoToContext(c.to, true);
    EXPECT_EQ(State(), c.state) << "from " << NameOf(c.from);
  }
  fsm->GoToContext(Contexts::AgilityGround, true);
  fsm->GoToContext(Contexts::Acting, true);
  // Acting is left as soon as she is disabled, with no frame needed.
  girl->Enable(false);
  EXPECT_EQ(Context(), "AgilityGround") << "switched off she acts no more";
}

TEST_F(MainCharacterContexts, AreConditionsOfLevelData) {
  // If waits is false the condition is met whatever she does. Otherwise the context must be hers;
  // a subState of 0 does not hold it up, and neither does 11. Only 10, the state she is in, leaves
  // it unmet.
  struct { bool waits; Contexts context; int subState; bool met; } cases[] = {
      {false, Contexts::Acting, 0, true},        {true, Contexts::Acting, 0, false},
      {true, Contexts::AgilityGround, 0, true},  {true, Contexts::AgilityGround, 11, true},
      {true, Contexts::AgilityGround, 10, false}};
  Start(Floor);
  Wait(1);
  // The rows with 10 and 11 mean something only while she is in this state, so the test stops here
  // if she is not.
  ASSERT_EQ(State(), "Idle");   // 10
  for (const auto& c : cases) {
    MainCharacterStateSelection selection{c.waits, c.context, c.subState};
    EXPECT_EQ(selection.IsValidated(), c.met) << c.waits << " " << NameOf(c.context) << " " << c.subState;
  }
}

TEST_F(MainCharacterContexts, ActAsTheSceneAsks) {
  Start(Floor);
  // The parameters are set before the context is asked for, so that it starts with them. Each call
  // makes its own copy, so no step shares parameters with the one before. With false the change is
  // looked at only after a frame.
  auto act = [&](CharacterActingParameters parameters) {
    fsm->SetActingContextParameters(std::make_shared<CharacterActingParameters>(parameters));
    fsm->GoToContext(Contexts::Acting, false);
  };
  // Moves the object directly, past the physics body, and lets one frame see the new place.
  auto carry = [&](Vector2 way) {   // whatever moves her
    girl->Object().Translate(way);
    Frame();
  };

  act({.AnimationName = "Girl_Sing_Idle", .HorizontalFlipOnStart = true, .HorizontalFlipOnExit = true});
  Frame();
  EXPECT_TRUE(fsm->IsPlayingAnimation("Girl_Sing_Idle"));
  EXPECT_TRUE(fsm->IsLookingLeft());
  carry({0, 1});
  // Without UpdateVelocity the movement from outside leaves the body's velocity at zero.
  EXPECT_EQ(body->Velocity(), Vector2());
  Wait(0.5f);
  EXPECT_NEAR(girl->Position().y, 1, 1e-4f) << "nothing pulls her down";

  act({.ChangeAnimation = false, .PauseCurrentAnimation = true, .UpdateVelocity = true});
  carry({0.1f, 0.05f});
  // The velocity is the way of one frame times 60 frames a second: 0.1 * 60 = 6, and 0.05 * 60 = 3
  // upward.
  EXPECT_NEAR(body->Velocity().x, 6, 1e-3f);
  EXPECT_NEAR(body->Velocity().y, 3, 1e-3f);
  float time = fsm->GetCurrentNonClampedNormalizedTime();
  Wait(0.2f);
  // Compared exactly, because a paused animation does not advance at all.
  EXPECT_EQ(fsm->GetCurrentNonClampedNormalizedTime(), time) << "the pose is held";
  // Leaving Acting must also end the pause, or the held pose would stay on the ground.
  fsm->GoToContext(Contexts::AgilityGround, true);
  Wait(0.2f);
  EXPECT_FALSE(fsm->IsPlayingAnimation("Girl_Sing_Idle"));

  // Two orders without a frame between them: the pause of the first must not stick to the
  // animation of the second.
  act({.ChangeAnimation = false, .PauseCurrentAnimation = true});
  act({.AnimationName = "Girl_Sing_Idle"});
  Frame();
  EXPECT_TRUE(fsm->IsPlayingAnimation("Girl_Sing_Idle")) << "the next step plays again";
}

TEST_F(MainCharacterContexts, KnowTheWaterThatSheIsPutInto) {
  // Leaves for the air in the first frame in which the environment knows of no water. It takes the
  // place of the plain AgilitySwim that Start added.
  struct Swim : PlainMainCharacterContext<Contexts::AgilitySwim> {
    using PlainMainCharacterContext::PlainMainCharacterContext;
    void TestTransitions() override {
      if (!Owner.Environment().IsInWater()) GoTo(Contexts::AgilityInAir);
    }
  };
  Start(Floor + R"(,{"position": [40, 20], "components": [
                     {"type": "BoxCollider", "m_IsTrigger": true, "m_Size": [9, 9]}, {"type": "PrototypeWaterArea"}]})");
  fsm->Machine().Add<Swim>();
  // At this rate a frame can pass after the teleport before physics has reported the trigger. The
  // water must be known by then all the same, or Swim would give her up at once.
  framesPerSecond = 120;   // not every frame has a physics step
  Wait(0.1f);
  girl->Teleport({40, 20});
  fsm->GoToContext(Contexts::AgilitySwim, true);
  // Twelve frames are 0.1 s, enough to take in frames with a physics step and frames without.
  for (int i = 0; i < 12; ++i) {
    Frame();
    ASSERT_EQ(Context(), "AgilitySwim") << i;
  }
}

TEST_F(MainCharacterContexts, ActWhatWasRecorded) {
  Start(Floor + R"(,{"components": [{"type": "Timeline", "playOnStart": true, "tracks": [{"type": "MainCharacterEventTrack",
      "clips": [{"type": "MainCharacterRecordedAnimationClip", "start": 0.5, "duration": 0.5}]}]}]})");
  // The clip runs from 0.5 to 1 s, yet she acts after a wait of 0.4, since Start has itself played
  // some of the time. The next 0.2 s stay inside the clip and the 0.5 s after them go beyond its
  // end.
  Wait(0.4f);
  ASSERT_EQ(Context(), "Acting");
  // The controller is given while the clip is running. When the clip ends it must be taken away
  // again, which the last line checks.
  girl->RecordedAnimator()->SetController(AnimatorController::Load("animations/Orbit.json"));
  Wait(0.2f);
  EXPECT_NE(girl->Object().Rotation().AngleZ(), 0) << "the recording turns her";
  Wait(0.5f);
  EXPECT_EQ(Context(), "AgilityGround");
  EXPECT_FALSE(girl->RecordedAnimator()->Controller());
}

// --- how she is turned -------------------------------------------------------------------------------------------

TEST_F(MainCharacterContexts, LeanWithTheSlopeSmoothly) {
  // 0.57735 is the tangent of 30 degrees, so the line climbs at 30 through the origin.
  Start(Line({{-50, -50 * 0.57735f}, {50, 50 * 0.57735f}}), {0, 0.1f});
  EXPECT_NEAR(Tilt(), 0, 0.01f) << "standing she is upright";
  Input::TouchDown(0, {200, 200});
  Input::TouchMove(0, {260, 200});
  // The first tenth gets her out of standing. The lean is then measured as a difference over the
  // next tenth: 45 * 0.1 = 4.5.
  Wait(0.1f);
  float before = Tilt();
  Wait(0.1f);
  EXPECT_NEAR(Tilt() - before, 4.5f, 0.1f) << "45 degrees a second";
  Wait(1);
  EXPECT_NEAR(Tilt(), 16.5f, 0.1f) << "the slope of 30 through the curve";
  Input::TouchUp(0, {260, 200});
  Wait(0.1f);
  before = Tilt();
  // 85 * 0.05 = 4.25. Both waits together take at most 85 * 0.15 = 12.75 from the 16.5, so she is
  // not yet upright and the measure is not cut short.
  Wait(0.05f);
  EXPECT_NEAR(before - Tilt(), 4.25f, 0.1f) << "upright again at 85 degrees a second";
}

TEST_F(MainCharacterContexts, PointAlongTheMovement) {
  // With an empty world there is no ground, and nothing but the movement can turn her.
  Start("");
  girl->ContextSettings()->Acting.SpriteRotation.Mode = SpriteRotationMode::MovementBased;
  fsm->SetActingContextParameters(
      std::make_shared<CharacterActingParameters>(CharacterActingParameters{.UpdateVelocity = true}));
  fsm->GoToContext(Contexts::Acting, false);
  // Facing left she is mirrored, so the angle counts from the left: down and to the left is 45
  // counter-clockwise, up and to the left is -45.
  struct { bool left; Vector2 way; float angle; } cases[] = {
      {false, {0.1f, 0.1f}, 45}, {false, {0.1f, -0.1f}, -45}, {true, {-0.1f, -0.1f}, 45}, {true, {-0.1f, 0.1f}, -45}};
  for (const auto& c : cases) {
    if (fsm->IsLookingLeft() != c.left) fsm->SwitchSpriteHorizontalOrientation();
    // Two seconds of the same movement, so that the turn has reached its end before it is
    // compared.
    for (int i = 0; i < 120; ++i) {
      girl->Object().Translate(c.way);
      Frame();
    }
    EXPECT_NEAR(Tilt(), c.angle, 0.1f) << (c.left ? "left " : "right ") << c.way.y;
    // The way is 0.1414 long, so a product above 0.14 leaves her forward direction only a few
    // degrees off it. This also catches a sprite that has the right angle but faces backwards.
    EXPECT_GT(Dot(Vector2(fsm->Forward()), c.way), 0.14f);
    Wait(0.5f);
    EXPECT_NEAR(Tilt(), c.angle, 0.1f) << "held";
  }
}

TEST_F(MainCharacterContexts, TurnOverWithGravity) {
  Start(Line({{-50, 20}, {50, 20}}), {0, 5});
  // In Acting nothing pulls her, so a change of height can come only from the turning over.
  fsm->GoToContext(Contexts::Acting, true);
  float y = girl->Position().y;
  for (bool inversed : {true, false}) {
    body->State().SetInversed(inversed);
    Wait(0.1f);
    EXPECT_EQ(girl->Object().LocalScale().y, inversed ? -1 : 1);
    // She is mirrored about her own position, which therefore moves up by 1.1854025 and must come
    // back to y on the way back. Otherwise repeated turns would shift her.
    EXPECT_NEAR(girl->Position().y, inversed ? y + 1.1854025f : y, 1e-4f);
  }
  fsm->GoToContext(Contexts::DiveSwim, true);
  body->State().SetInversed(true);
  Frame();
  EXPECT_EQ(girl->Object().LocalScale().y, 1) << "not while she dives";
  // Gravity is still inversed from the dive, so now she falls upward to the line at 20.
  fsm->GoToContext(Contexts::AgilityInAir, true);
  Wait(3);
  EXPECT_NEAR(girl->Position().y, 20, 0.01f) << "she lands on the ceiling";
  EXPECT_EQ(Context(), "AgilityGround");
}

TEST_F(MainCharacterContexts, LeadTheCameraToTheMiddleOfHerPicture) {
  // About 1.7, so the middle of her picture lies 0.35 * 1.7 = 0.595 above her position.
  constexpr float Side = 144 / 84.706f;   // of the sprite's square
  Start(Floor);
  auto centre = [&] { return fsm->SpriteCenter - girl->Position(); };
  EXPECT_NEAR(centre().y, 0.35f * Side, 1e-3f);
  // No frame follows the teleport: the centre must already have come along when it returns.
  girl->Teleport({30, 7});
  EXPECT_NEAR(centre().y, 0.35f * Side, 1e-3f) << "at once";

  girl->Teleport({0, 0});
  Wait(0.1f);
  fsm->FlipCameraPivot();   // of one frame: it drifts back
  Wait(0.1f);
  const float step = 10 / 60.0f;
  // What is left after six frames of drifting back. One frame keeps (1 - exp(-1/6)) / (1/6) =
  // 0.921, six keep 0.611, and 0.595 * 0.611 = 0.363. That much is still to the side, and the
  // height has regained the rest, 0.595 - 0.363 = 0.232.
  const float rest = 0.35f * Side * std::pow((1 - std::exp(-step)) / step, 6.0f);
  EXPECT_NEAR(centre().x, rest, 1e-3f);
  EXPECT_NEAR(centre().y, 0.35f * Side - rest, 1e-3f);
}

// --- what is remembered ------------------------------------------------------------------------------------------

TEST_F(MainCharacterContexts, ForgetAndRememberInTheAir) {
  Start(Floor, {0, 5});
  std::vector<std::string>& saved = World::Create("Ear").AddComponent<SaveEar>().saved;

  CharacterContextHelper& helper = fsm->CharacterContextHelper();
  // In the air a save is only noted. It is carried out after the landing, and Persistent comes
  // first although it is asked for second.
  helper.SafeSaveGame(CharacterContextHelper::Progression);
  helper.SafeSaveGame(CharacterContextHelper::Persistent);
  helper.DecreaseDoubleJump();
  helper.IncreaseFlap();
  helper.TriggerGravityChange();
  // She is still falling, so nothing may be saved yet, and what she has used up in this stay in
  // the air must not have come back.
  Wait(0.2f);
  EXPECT_THAT(saved, testing::IsEmpty());
  EXPECT_FALSE(helper.CanDoubleJump() || helper.IsFirstFlap() || helper.CanChangeGravity());
  Wait(1);
  // ElementsAre checks the number as well as the order: each section is saved exactly once.
  EXPECT_THAT(saved, testing::ElementsAre("Persistent", "Progress"));
  EXPECT_TRUE(helper.CanDoubleJump() && helper.IsFirstFlap() && helper.CanChangeGravity());
}

TEST_F(MainCharacterContexts, AreThereOnce) {
  Start(Floor, {0, 20});
  int errors = 0;
  int listener = Log::AddListener([&](Log::Level level, std::string_view) { errors += level == Log::Level::Error; });
  SceneObject& second = World::Instantiate(World::LoadTemplate("templates/Girl.json"));
  // The Ref turns false when its object is destroyed. The plain reference must not be used after
  // the wait, for the second girl is gone by then.
  Ref<SceneObject> twin = &second;
  Wait(0.1f);
  EXPECT_FALSE(twin);
  EXPECT_EQ(MainManager::MainCharacter(), girl);
  World::Destroy(girl->Object());   // in the middle of a fall
  Wait(0.1f);
  EXPECT_EQ(errors, 0);
  // The listener refers to a local variable, so it has to go before the test returns.
  Log::RemoveListener(listener);
}
