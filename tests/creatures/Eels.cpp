// The great eel and its hunt, and the eels beside it.

#include "../world/VisitorTest.h"
#include "character/GirlTest.h"
#include "character/contexts/dive/DiveSwimChaseCharacterContext.h"
#include "character/controller/ChaseCharacterController.h"
#include "core/GameTest.h"
#include "creatures/eels/EelBossComponent.h"
#include "platform/math/Random.h"
#include "save/progress/AchievementManager.h"

using namespace Talvo;

namespace {

using Eel = EelBossComponent;
using Context = Eel::AnimationContext;

// Two straight curves as JSON objects to be joined to a level: Path runs from (0, 0) to (200, 0),
// Other from (0, 10) to (100, 10), as its points count from its own position.
constexpr const char* Path = R"({"name": "Path", "id": "path", "components": [{"type": "BezierCurve"}], "children": [
    {"components": [{"type": "BezierPoint"}]}, {"position": [200, 0], "components": [{"type": "BezierPoint"}]}]},
  {"name": "Other", "id": "other", "position": [0, 10], "components": [{"type": "BezierCurve"}], "children": [
    {"components": [{"type": "BezierPoint"}]}, {"position": [100, 0], "components": [{"type": "BezierPoint"}]}]})";

// The great eel of the game on a straight path, the girl before it.
struct GreatEel : GirlTest {
  // May be called again within a test: it loads a new level and replaces both pointers. girlAt is
  // her x on the path, where Hunt starts the eel at 0, so 12 leaves her 12 units ahead.
  void Begin(float girlAt) {
    Start(Line({{-50, -20}, {300, -20}}) + "," + Path, {girlAt, 0});
    MainManager::PlayerProgression()->UnlockPower(CharacterPower::Dive, false);
    path = World::FindByName("Path")->GetComponent<BezierCurve>();
    eel = World::Instantiate(World::LoadTemplate("templates/creatures/eels/GreatEel.json")).GetComponent<Eel>();
  }
  void Chase(float speed = 7) {
    fsm->GoWith<DiveSwimChaseCharacterContext>({.Path = path, .PathWidth = 1, .Speed = speed});
  }
  void Hunt(Eel::Action action) {
    eel->StartChase(path, 0, 6, Eel::MovementType::CatchUp, false);
    eel->SetNextAction(action);
  }
  bool Reaches(Context context, float seconds = 12) {
    // Returns at once if the context is already the wanted one, and looks once more after the last
    // frame. The count of seconds takes 60 frames for each.
    for (float time = 0; time < seconds && eel->CurrentContext() != context; time += 1 / 60.0f) Frame();
    return eel->CurrentContext() == context;
  }
  bool IsGirlFree() const {
    const ChaseCharacterController& chase = body->ChaseCharacterController();
    return chase.VerticalOffsetEnabled && chase.BoostEnabled;
  }
  BezierCurve* path = nullptr;
  Eel* eel = nullptr;
};

}  // namespace

TEST_F(GreatEel, AStrongBiteStunsHerUnlessSheBoostsAsItDrawsBack) {
  for (bool boosts : {false, true}) {
    SCOPED_TRACE(boosts);
    Begin(12);
    Chase();
    Hunt(Eel::Action::StrongBite);
    ASSERT_TRUE(Reaches(Context::Threat));
    EXPECT_TRUE(eel->IsPursuer());
    EXPECT_FALSE(IsGirlFree());
    ASSERT_TRUE(Reaches(Context::PrepareForBite));
    EXPECT_TRUE(body->ChaseCharacterController().BoostEnabled);
    Wait(0.1f);
    if (boosts) Input::TouchDown(1, {950, 300});
    bool stunned = false;
    // 180 frames are 3 seconds at 60 a second. A stun may come and go within them, so it is
    // gathered along the way; the comma puts the frame before the look at her state.
    for (int i = 0; i < 180; ++i) Frame(), stunned |= State() == "Stunt" || State() == "Tr_Stunt";
    EXPECT_EQ(stunned, !boosts);
    EXPECT_EQ(eel->CurrentContext(), Context::Idle);
    EXPECT_TRUE(IsGirlFree());
  }
}

TEST_F(GreatEel, ABiteThatWasCutShortDoesNotSpareHerTheNext) {
  Begin(12);
  Chase();
  for (int bite = 0; bite < 2; ++bite) {
    eel->Object().SetActive(true);
    // The start is a fraction of the path: with her at 52 on a length of 200 it is 40 / 200 = 0.2,
    // so the eel begins 12 units behind her in both rounds.
    eel->StartChase(path, (girl->Position().x - 12) / path->Length(), 6, Eel::MovementType::CatchUp, false);
    eel->SetNextAction(Eel::Action::StrongBite);
    ASSERT_TRUE(Reaches(Context::StrongBite));
    Wait(0.1f);
    EXPECT_THAT(State(), testing::HasSubstr("Stunt"));
    // Switches the eel off in the middle of the bite, so that the bite does not run to its end.
    // The next round fails if what is left of it spares her.
    eel->Object().SetActive(false);
    Wait(2);
  }
}

TEST_F(GreatEel, WhateverEndsItsThreatSheIsFreeAgain) {
  for (bool destroyed : {false, true}) {
    Begin(12);
    Chase();
    Hunt(Eel::Action::StrongBite);
    ASSERT_TRUE(Reaches(Context::Threat));
    if (destroyed) World::Destroy(eel->Object());
    else eel->Object().SetActive(false);
    Frame();
    EXPECT_TRUE(IsGirlFree());
    EXPECT_FALSE(Eel::PlayerPursuer);
  }
}

TEST_F(GreatEel, WhoIsNotAfterHerBitesAtNothing) {
  Begin(12);
  Hunt(Eel::Action::StrongBite);
  // She is not in a chase, so a tenth of a second later the eel is already in the missed bite.
  Wait(0.1f);
  EXPECT_EQ(eel->CurrentContext(), Context::MissedStrongBite);
  EXPECT_TRUE(Reaches(Context::Idle, 3));
}

TEST_F(GreatEel, OnceItIsToDieItOnlyObeysTheCommandToDisappear) {
  Begin(12);
  Chase();
  Hunt(Eel::Action::None);
  Wait(0.5f);
  eel->PrepareToDie();
  // Must have no effect: after PrepareToDie the eel goes into Die in spite of the twist, and stays
  // there until Disappear.
  eel->SetNextAction(Eel::Action::Twist);
  ASSERT_TRUE(Reaches(Context::Die));
  Wait(2.5f);
  EXPECT_TRUE(IsGirlFree());
  EXPECT_EQ(eel->CurrentContext(), Context::Die);
  EXPECT_EQ(eel->CurrentAction(), Eel::Action::Die);
  eel->SetNextAction(Eel::Action::Disappear);
  EXPECT_TRUE(Reaches(Context::Deactivated, 20));
}

TEST_F(GreatEel, TheBodyFollowsTheWayOfTheHead) {
  Begin(100);
  eel->StartChase(path, 0, 10, Eel::MovementType::Default, false);
  const auto& bones = eel->Object().Child("Bones")->Children();
  Frame();
  // The bones still sit at the origin, where the path starts, since the head has left hardly any
  // way to follow yet.
  for (std::size_t i = 1; i < bones.size(); ++i) EXPECT_EQ(bones[i]->Position(), Vector3()) << i;
  Wait(4);
  for (std::size_t i = 2; i < bones.size(); ++i)
    EXPECT_NEAR(Distance(bones[i - 1]->Position(), bones[i]->Position()), 1.2f, 0.2f) << i;

  const float speed = eel->CurrentSpeed();
  BezierCurve* other = World::FindByName("Other")->GetComponent<BezierCurve>();
  // Changing the curve keeps the speed but takes the head across within one frame, from y = 0 to
  // 10.
  eel->SetMovementParameters(other, 10, 0, Eel::MovementType::Default);
  EXPECT_NEAR(eel->CurrentSpeed(), speed, 0.1f);
  Frame();
  EXPECT_NEAR(eel->Head()->Position().y, 10, 0.5f);
  Wait(10);
  EXPECT_EQ(eel->CurrentSpeed(), 0) << "at the end of the path";
}

TEST_F(GreatEel, CanBeSentOutAgainInASplitAndAfterIt) {
  Begin(100);
  // One eel serves both rounds. The second round meets it deactivated, with its component
  // disabled, so being sent out has to bring it back.
  for (Context then : {Context::Split, Context::Deactivated}) {
    SCOPED_TRACE(platform::NameOf(then));
    Hunt(Eel::Action::Split);
    ASSERT_TRUE(Reaches(then));
    EXPECT_EQ(eel->Enabled(), then == Context::Split);
    Hunt(Eel::Action::Twist);
    Wait(0.2f);
    EXPECT_EQ(eel->CurrentContext(), Context::Twist);
    EXPECT_TRUE(Reaches(Context::Idle, 3));
  }
}

TEST_F(GameTest, TheHuntInTheNarrowsIsWonByBoostsAndCanBeTriedAgain) {
  for (bool boosts : {false, true}) {
    SCOPED_TRACE(boosts);
    ASSERT_NO_FATAL_FAILURE(Begin("Eel"));
    if (boosts) {   // the player gives up in the middle and comes back to the last checkpoint
      Input::TouchDown(0, {200, 200});
      Input::TouchMove(0, {260, 200});
      for (int i = 0; i < 40 * fps && !Eel::PlayerPursuer; ++i) Frames(1);
      ASSERT_TRUE(Eel::PlayerPursuer);
      Frames(fps);
      ChapterManager::g_FirstChapter.clear();
      ASSERT_NO_FATAL_FAILURE(Continue());
      Frames(fps);
      EXPECT_LT(girl->Position().x, In("Cave_EelChase", {20, 0}).x);
    }
    Input::TouchDown(0, {200, 200});
    Input::TouchMove(0, {260, 200});
    const float end = In("Cave_EelChase", {109.5f, 0}).x;
    int bites = 0, stuns = 0;
    Context before = Context::Idle;
    std::string last;
    bool turtle = false;
    std::string splits;   // who did, in this order
    for (int i = 0; i < 40 * fps && girl->Position().x < end; ++i) {
      Frames(1);
      // In the scene this is x from 14.5 to 21.5. The touch then points down as well as right and
      // stays so, as nothing in the loop moves it back.
      if (girl->Position().x > end - 95 && girl->Position().x < end - 88) Input::TouchMove(0, {245, 160});
      const std::string state = girl->ContextFSM()->GetCurrentCustomStateName();
      // exchange stores the new state and returns the old one, so a stun of many frames counts
      // once, on the frame it begins.
      stuns += std::exchange(last, state) != state && state == "Tr_Stunt";
      const Eel* eel = Eel::PlayerPursuer;
      const Context now = eel ? eel->CurrentContext() : Context::Idle;
      if (std::exchange(before, now) != now && now == Context::PrepareForBite) {
        ++bites;
        if (boosts) Input::TouchDown(1, {950, 300});
      } else if (now != Context::PrepareForBite) {
        // Keeps the boost held for as long as the eel draws back and lets go in other contexts, so
        // that a further bite would be a new press.
        Input::TouchUp(1, {950, 300});
      }
      turtle |= now == Context::Die;
      // A name is added when it is not already the last one, so a split of many frames gives one
      // entry. If the great eel split again after the small one, its name would appear a second
      // time.
      for (const Eel* any : World::FindAll<Eel>())
        if (any->CurrentContext() == Context::Split && !splits.ends_with(any->Object().name)) splits += any->Object().name;
    }
    EXPECT_GE(girl->Position().x, end);
    EXPECT_EQ(bites, 1);
    EXPECT_EQ(stuns, boosts ? 0 : 1);
    EXPECT_EQ(splits, "Great eelSmall eel") << "and they become one again";
    EXPECT_TRUE(turtle);
    Frames(2 * fps);
    EXPECT_TRUE(girl->ContextFSM()->IsInDive());
    EXPECT_FALSE(MainManager::InputManager()->IsPlayingRumble());
  }
}

TEST_F(GameTest, NoBoostLeapsOverABeginningOfTheHunt) {
  // Frames of a tenth of a second make long steps: at a speed of 12 she covers 1.2 units between
  // two of them, the hard case for whatever starts at a certain place.
  fps = 10;
  ASSERT_NO_FATAL_FAILURE(Begin("Eel"));
  Input::TouchDown(0, {200, 200});
  Input::TouchMove(0, {260, 200});
  const auto swimTo = [&](float x) {
    const float there = In("Cave_EelChase", {x, 0}).x;
    for (int i = 0; i < 20 * fps && girl->Position().x < there; ++i) Frames(1);
    ASSERT_GE(girl->Position().x, there);
  };
  swimTo(24);
  Input::TouchDown(1, {950, 300});
  swimTo(31);
  EXPECT_LT(Length(girl->Controller()->Velocity()), 12) << "her boosts are shorter from here on";
}

// --- the others --------------------------------------------------------------------------------------------------

namespace {
struct OtherEels : VisitorTest {};
}  // namespace

TEST_F(OtherEels, AllLittleEelsAreSetFreeAndFade) {
  const std::string little = R"("active": false, "components": [{"type": "SpriteRenderer"},
      {"type": "LittleEel", "m_Speed": 2, "m_LifeDuration": 1, "m_FadeOutDuration": 1}]})";
  Start(R"({"name": "All", "components": [{"type": "LittleEelsController", "m_SpawnDuration": 1, "m_NumEels": 5, "m_Eels": ["#a", "#b"]}]},
      {"name": "A", "id": "a", )" + little + R"(, {"name": "B", "id": "b", )" + little);
  World::Find<LittleEelsController>()->Play();
  Wait(1.05f);
  ASSERT_TRUE(Named("A") && Named("B"));
  EXPECT_GT(Named("A")->Position().x, 0.5f);
  // A start within the first second, 1 second of life and 1 of fading are over by 3; this wait
  // ends at 3.55.
  Wait(2.5f);
  EXPECT_FALSE(Named("A") || Named("B"));
}

TEST_F(OtherEels, ATrainOfThemIsOneShorterThanItsNumber) {
  for (int number : {1, 2, 5}) {
    Start(std::string(Path) + R"(, {"name": "Head", "id": "head"}, {"name": "Body", "id": "body"}, {"components": [
        {"type": "EelFollowBezier", "m_Bezier": "#path", "Head": "#head", "Body": "#body", "TimeSpacing": 0.1, "NumBodies": )" +
          std::to_string(number) + "}]}");
    Wait(1);
    EXPECT_EQ(Named("Head(Clone)") != nullptr, number > 1);
    // Named finds active objects, so switching off a clone once it is counted brings up the next
    // one and lets the loop end.
    int bodies = 0;
    while (SceneObject* body = Named("Body(Clone)")) ++bodies, body->SetActive(false);
    // The head takes one place: 5 gives a head and 3 bodies, 2 a head alone and 1 nothing at all,
    // where Max turns the -1 into 0.
    EXPECT_EQ(bodies, Max(number - 2, 0));
  }
}

TEST_F(OtherEels, EveryKindOfBodyStaysTogether) {
  for (const char* type : {"Snake", "Bezier", "SnakeBezier"}) {
    SCOPED_TRACE(type);
    Random::Shared().Seed(2);
    Start(std::string(Path) + R"(, {"name": "Eel", "components": [{"type": "Eel3DComponent", "m_Type": ")" + type +
          R"(", "m_Path": "#path", "m_Head": "#head", "m_RootBone": "#bones", "m_BoneSpeed": 0.5, "m_BonePathOffset": 0.01}], "children": [
            {"name": "Head", "id": "head", "components": [{"type": "Animator"}]},
            {"name": "Bones", "id": "bones", "children": [{}, {}, {"name": "Tail"}]}]})");
    Wait(5);
    EXPECT_NEAR(Named("Head")->Position().x, 46, 2);
    const float length = Named("Head")->Position().x - Named("Tail")->Position().x;
    // The tail must trail behind the head without being left behind: one still at the start of the
    // path would make this about 46.
    EXPECT_GT(length, 0.1f);
    EXPECT_LT(length, 8);
  }
}
