// The bird boss: its body alone, and the fight on its island, played by touches.

#include <set>

#include "../core/GameTest.h"
#include "LoadLevel.h"
#include "character/EnvironmentInteraction.h"
#include "character/MainCharacterContextFSM.h"
#include "creatures/birdboss/BirdBossComponent.h"
#include "input/CustomInputManager.h"
#include "input/Pad.h"
#include "platform/system/Clock.h"
#include "save/SaveGameManager.h"

using namespace Talvo;

namespace {

using Contexts = BirdBossCharacterStates;
using Animation = BirdBossCharacterAnimation;
using Situation = BirdBossComponent::SituationState;

// --- the body ----------------------------------------------------------------------------------------------------

struct BirdBody : testing::Test {
  // The level with the MainManager has to be there before the bird is made from its template. The
  // frame at the end lets the bird start, so that a test finds it running.
  BirdBody() {
    LoadLevel(R"([{"components": [{"type": "MainManager"}]}])");
    bird = World::Instantiate(World::LoadTemplate("templates/creatures/birdboss/BirdBoss.json"))
               .GetInChildren<BirdBossContextFSM>();
    World::Frame(1 / 60.0f);
  }
  // The world is shared by all tests, so the bird and its level have to go before the next one
  // begins.
  ~BirdBody() override { World::Reset(); }

  // Gives up after 600 frames, 10 seconds of game time. The condition is asked once more at the
  // end, so it has to bear being called repeatedly.
  bool Until(const std::function<bool()>& done) {
    for (int i = 0; i < 600 && !done(); ++i) World::Frame(1 / 60.0f);
    return done();
  }
  // Brings the bird into a stance by way of its disappearance, so that each case begins alike,
  // whatever the last one left behind. The wish is set back to Idle first, or an earlier scream
  // would start again as soon as it appears.
  bool Settle(Contexts stance) {
    bird->DesiredBirdAction = BirdAction::Idle;
    bird->NextState = Contexts::Invisible;
    if (!Until([&] { return bird->IsInvisible(); })) return false;
    bird->NextState = stance;
    return Until([&] { return bird->IsInIdle(); });
  }
  // Which animation it shows, and at which frame, as the action begins.
  std::pair<std::string, int> Begins(BirdAction action) {
    bird->DesiredBirdAction = action;
    // A bird that does not act in time gives a name that matches no animation, so the comparison
    // fails with a readable text.
    if (!Until([&] { return bird->BirdCurrentAction == action; })) return {"never", 0};
    return {NameOf(bird->GetCurrentAnimation()), bird->GetCurrentFrameNumber()};
  }
  // Belongs to the world and is gone after its reset.
  BirdBossContextFSM* bird = nullptr;
};

}  // namespace

TEST_F(BirdBody, AScreamCountsFromTheFrameAtWhichItIsHeard) {
  // The action begins later than its animation: a flying bird is already at frame 18 of the
  // transition when Scream becomes the current action. From its crouch it gives the same values as
  // from Landed, since it gets up first.
  const struct {
    Contexts stance;
    BirdAction action;
    std::string animation;
    int frame;
  } cases[] = {
      {Contexts::Fly, BirdAction::Scream, "BirdBoss_Fly_Tr_Scream", 18},
      {Contexts::Fly, BirdAction::SuperScream, "BirdBoss_Fly_SuperScream", 10},
      {Contexts::Landed, BirdAction::Scream, "BirdBoss_Landed_Tr_Scream", 20},
      {Contexts::LandedLow, BirdAction::Scream, "BirdBoss_Landed_Tr_Scream", 20},
      {Contexts::FlyUp, BirdAction::SuperScream, "BirdBoss_FlyUp_Scream", 1},
  };
  for (const auto& c : cases) {
    SCOPED_TRACE(NameOf(c.stance) + " " + NameOf(c.action));
    ASSERT_TRUE(Settle(c.stance));
    EXPECT_EQ(Begins(c.action), std::pair(c.animation, c.frame));
    // Asked for while the scream is still running, which must not hold the bird back.
    bird->NextState = Contexts::Invisible;
    EXPECT_TRUE(Until([&] { return bird->IsInvisible(); })) << "it disappears in the middle of a scream";
  }
}

TEST_F(BirdBody, WithItsWingsDownItRaisesThemFirst) {
  // Two moments of the same idle animation: at frame 3 the wings are still up, at frame 10 they
  // are down.
  for (int frame : {3, 10}) {
    ASSERT_TRUE(Settle(Contexts::Fly));
    // Waits for this very frame, because the way into the scream is chosen by the frame at which
    // the wish arrives.
    ASSERT_TRUE(Until([&] {
      return bird->IsPlayingAnimation(Animation::BirdBoss_Fly_Idle) && bird->GetCurrentFrameNumber() == frame;
    }));
    bird->DesiredBirdAction = BirdAction::Scream;
    World::Frame(1 / 60.0f);
    EXPECT_EQ(bird->IsPlayingAnimation(Animation::BirdBoss_Fly_LowIdle_Tr_Scream), frame == 10);
    ASSERT_TRUE(Until([&] { return bird->IsPlayingAnimation(Animation::BirdBoss_Fly_Tr_Scream); }));
    // From frame 3 the transition is played from its beginning. From frame 10 another animation
    // has raised the wings first, so it is joined at frame 12.
    EXPECT_EQ(bird->GetCurrentFrameNumber(), frame == 10 ? 12 : 1);
  }
}

TEST_F(BirdBody, RisesFromItsCrouchAndKeepsItsSizeThroughScriptedScenes) {
  ASSERT_TRUE(Settle(Contexts::LandedLow));
  // The crouch is shown mirrored. As soon as the scream begins the bird has to be turned back and
  // stand at its normal height of 1.
  EXPECT_EQ(bird->Object().LocalScale().x, -1);
  Begins(BirdAction::Scream);
  EXPECT_EQ(bird->Object().LocalScale().x, 1);
  EXPECT_EQ(bird->Position().y, 1);

  // Zero is the harder value: a size multiplied by it cannot be got back by dividing.
  for (float scale : {2.0f, 0.0f}) {
    auto act = std::make_shared<CharacterActingParameters>();
    act->ScaleMultiplier = scale;
    bird->SetActingContextParameters(act);
    bird->GoToContextIdx(bird->GetActingStateInt(), false);
    EXPECT_EQ(bird->Pivot().LocalScale().y, scale);
    // The parameters are exchanged while the bird still has the size of the old ones. Leaving the
    // scene therefore has to restore the size without reading the multiplier that is now set.
    bird->SetActingContextParameters(std::make_shared<CharacterActingParameters>());   // of the next scene
    bird->GoToContext(Contexts::Landed, true);
    EXPECT_EQ(bird->Pivot().LocalScale(), Vector3(1, 1, 1));
    EXPECT_EQ(bird->GetCurrentCustomStateName(), "Tr_Scream");
  }
}

// --- the flock ---------------------------------------------------------------------------------------------------

namespace {

// Places 10 and 20 to the right, each with its own way there from the left and below.
struct BirdFlock : BirdBody {
  // The base has already made the bird when this runs. Place 0 goes to x = 10 and place 1 to x =
  // 20, taken from the index of the reference in the array.
  BirdFlock() {
    fight = BirdBossComponent::Instance();
    for (BirdBossSituation*& place : places) {
      const Vector3 position(10 * static_cast<float>(&place - places + 1), 0);
      place = World::Instantiate(World::LoadTemplate("templates/creatures/birdboss/BirdSituation.json"), position)
                  .GetComponent<BirdBossSituation>();
    }
    boids = World::FindByName("Flock")->GetAllInChildren<ButterflyBoid>(true);
  }
  // Boids that are not on their way are switched off, so the active ones are those still flying.
  int Shown() const {
    return static_cast<int>(
        std::count_if(boids.begin(), boids.end(), [](auto* b) { return b->Object().ActiveSelf(); }));
  }
  // Asks the fight, not the boids: the bird can have settled while the last of them are still in
  // the air.
  bool Arrives() {
    return Until([] { return BirdBossComponent::GetCurrentSituationState() == Situation::SituationIdle; });
  }

  BirdBossComponent* fight = nullptr;
  BirdBossSituation* places[2] = {};
  std::vector<ButterflyBoid*> boids;
};

}  // namespace

TEST_F(BirdFlock, ComesOutOfTheDissolvingBirdAndBecomesItAgain) {
  BirdBossComponent::SetSituation(places[0]);
  ASSERT_TRUE(Arrives());
  EXPECT_EQ(bird->Position().x, 10);
  EXPECT_TRUE(bird->IsLookingLeft());
  // The bird appears once enough boids have come, without waiting for the rest; those have to
  // arrive and vanish afterwards.
  EXPECT_GE(fight->NumFinishedBoids(), places[0]->NumArrivedBoidsToAppear);
  ASSERT_TRUE(Until([&] { return Shown() == 0; })) << "all have come";

  places[1]->NumBoidsToUse = 30;
  BirdBossComponent::SetSituation(places[1]);
  ASSERT_TRUE(Until([&] { return Shown() > 0; }));
  // The first boid must not be seen before the bird is dissolving, and not before that animation
  // has reached the progress set by the new place.
  EXPECT_TRUE(bird->IsInDissappearAnimation());
  EXPECT_GE(bird->GetCurrentNormalizedTime(), places[1]->SpawnBoidOnProgress);
  // All 30 have to be in the air at the same moment, so none may arrive before the last has set
  // out.
  ASSERT_TRUE(Until([&] { return Shown() == 30; }));

  // While the clock is held, frames still run but the boids must not move. It has to be released
  // again, or the wait for the arrival would run out.
  Clock::Hold pause;
  pause.Take();
  const Vector3 there = boids[0]->Position();
  World::Frame(1 / 60.0f);
  World::Frame(1 / 60.0f);
  EXPECT_EQ(boids[0]->Position(), there);
  pause.Release();
  ASSERT_TRUE(Arrives());
  EXPECT_EQ(bird->Position().x, 20);
}

TEST_F(BirdFlock, CalledElsewhereOnItsWayItGoesThere) {
  BirdBossComponent::SetSituation(places[0]);
  // Some boids are already on their way to the first place when the second one is called.
  ASSERT_TRUE(Until([&] { return Shown() > 5; }));
  BirdBossComponent::SetSituation(places[1]);
  ASSERT_TRUE(Arrives());
  // Each boid that still follows a path has to be on one below the second place. One left on an
  // old path would show that it was not sent on.
  for (ButterflyBoid* boid : boids) {
    const auto* path = dynamic_cast<BoidPath*>(boid->TargetPath());   // none: it has arrived
    EXPECT_TRUE(!path || path->Object().Parent() == &places[1]->Object());
  }
}

TEST_F(BirdFlock, GoesOnComingWhenItsSceneHasBroughtTheBird) {
  auto& way = World::Create("Way").AddComponent<BoidPathCollection>();
  // Borrows the ways of the first place, so that the scene and the fight lead the boids to the
  // same spot.
  way.Paths = places[0]->BoidsArrivalPaths;
  fight->SendBoidsToIntroCinematic(way, 60, 1, 3, nullptr, 0);
  ASSERT_TRUE(Until([&] { return Shown() > 5; }));
  BirdBossComponent::SetSituation(places[0], true);
  // The boids vanish as they arrive, so they are not all seen in one frame. The set gathers them
  // over time and the wait ends when each has been active at least once.
  std::set<const ButterflyBoid*> came;
  EXPECT_TRUE(Until([&] {
    for (const ButterflyBoid* boid : boids)
      if (boid->Object().ActiveSelf()) came.insert(boid);
    return came.size() == boids.size();
  }));
}

TEST_F(BirdFlock, WithoutAWayTheBirdWaitsForNobody) {
  places[0]->BoidsArrivalPaths.clear();
  BirdBossComponent::SetSituation(places[0]);
  // Waits the full 600 frames. Without paths no boid can arrive, and this place still asks for
  // some before the bird appears.
  EXPECT_FALSE(Arrives()) << "nobody comes";
  places[1]->BoidsArrivalPaths.clear();
  // Nobody is needed here, so the empty flock is already enough and the bird appears alone.
  places[1]->NumArrivedBoidsToAppear = 0;
  BirdBossComponent::SetSituation(places[1]);
  EXPECT_TRUE(Arrives());
  EXPECT_EQ(Shown(), 0);

  // The bird is sitting at this place. It has to let go of it and disappear instead of going on
  // with an object that is gone.
  World::Destroy(places[1]->Object());
  EXPECT_TRUE(Until([&] { return bird->IsInvisible(); })) << "its place is gone";
}

// --- the fight ---------------------------------------------------------------------------------------------------

namespace {

// Plays the real level at the frame rate given as the parameter. Waiting is reckoned in seconds
// times fps, so the fight gets the same time at 30 and at 60 frames. The pad is connected only to
// read the rumble; she is moved by touches and teleports.
struct BirdFight : GameTest, testing::WithParamInterface<int> {
  void SetUp() override {
    fps = GetParam();
    Begin("Bird");
    InputPlayer::Get().Connect(pad);
    island = In("AdditiveMainHub_FinalBoss", {}).x;
  }
  // The input player outlives the test, so the pad is taken out before the base class clears the
  // rest.
  void TearDown() override {
    InputPlayer::Get().Disconnect(*pad);
    GameTest::TearDown();
  }
  // 15 seconds are 450 frames at a rate of 30 and 900 at 60. It ends early as soon as the
  // condition holds.
  bool Until(float seconds, const std::function<bool()>& done) {
    for (int i = 0; i < static_cast<int>(seconds * static_cast<float>(fps)) && !done(); ++i) Frames(1);
    return done();
  }
  // Puts a finger down and draws it 90 to the right, which counts as held until it is lifted at
  // the same point. A test that stops walking has to call this with false, or she goes on after a
  // teleport.
  void Walk(bool walks) {
    if (!walks) return Input::TouchUp(0, {290, 200});
    Input::TouchDown(0, {200, 200});
    Input::TouchMove(0, {290, 200});
  }
  float X() const { return girl->Position().x - island; }
  static bool IsIn(Situation state) { return BirdBossComponent::GetCurrentSituationState() == state; }
  bool IsBlown() const { return girl->Environment()->IsInWind(); }
  bool IsSheltered() const { return girl->Environment()->IsInIgnoreWind(); }

  std::shared_ptr<Pad> pad = std::make_shared<Pad>();
  float island = 0;
};
INSTANTIATE_TEST_SUITE_P(Rates, BirdFight, testing::Values(30, 60));

}  // namespace

TEST_P(BirdFight, ThrowsBackWhoeverOnlyPushesOn) {
  Walk(true);
  ASSERT_TRUE(Until(15, [&] { return IsIn(Situation::SituationScream); }));
  // The scream has just begun; the wind and the shelter reach her in the frames after it.
  Frames(2);
  EXPECT_TRUE(IsSheltered()) << "the first stone has stopped her";
  EXPECT_EQ(pad->LeftMotorLevel(), 0);
  girl->Teleport(Vector3(In("AdditiveMainHub_FinalBoss", {24, 1.5f})));   // beyond the second one
  // A fifth of a second, 6 or 12 frames, for the wind to take hold.
  Frames(fps / 5);
  EXPECT_TRUE(IsBlown());
  EXPECT_GT(pad->LeftMotorLevel(), 0);
  // The finger is still held to the right. She may walk against the wind for a moment, but within
  // 2 seconds she has to stand in it without getting on.
  EXPECT_TRUE(Until(2, [&] { return girl->ContextFSM()->IsInGroundWind() && !girl->ContextFSM()->IsInGroundWindWalk(); }))
      << "nobody walks long against it";
  ASSERT_TRUE(Until(5, [&] { return !IsIn(Situation::SituationScream); }));

  Frames(fps / 5);
  EXPECT_FALSE(IsBlown());
  // The end of the scream must also end the rumble, not merely leave her out of the wind.
  EXPECT_FALSE(pad->IsEndless());
  Walk(false);
  girl->Teleport(Vector3(In("AdditiveMainHub_FinalBoss", {7.5f, 1.2f})));
  Frames(2 * fps);
  EXPECT_TRUE(BirdBossComponent::IsCurrentSituation(nullptr)) << "out of the fight";
  EXPECT_TRUE(BirdBossComponent::GetContextFSM()->IsInvisible());
}

TEST_P(BirdFight, IsWonByLuringItUnderTheBell) {
  // Reads girl at each call, so it goes on working after Continue below.
  const auto put = [&](Vector2 at) { girl->Teleport(Vector3(In("AdditiveMainHub_FinalBoss", at))); };
  put({56, 1.5f});
  ASSERT_TRUE(Until(15, [&] { return IsIn(Situation::SituationScream); }));
  // Beyond the bell but low, at 1.8. In 8 seconds the fight must not count as won by passing it.
  put({63, 1.8f});
  Frames(8 * fps);
  EXPECT_FALSE(BirdBossComponent::IsCurrentSituation(nullptr)) << "past it is not over it";

  // Nearly the same stretch but high up, at 5, which brings on the super scream that ends the
  // fight.
  put({57.9f, 5});
  ASSERT_TRUE(Until(10, [&] { return IsIn(Situation::SituationSuperScream); }));
  Frames(8 * fps);
  EXPECT_TRUE(BirdBossComponent::GetContextFSM()->IsInvisible()) << "the bell has driven it away";
  EXPECT_FALSE(IsBlown());
  // Back to a part of the island where the bird would fight her, to see that the victory lasts.
  // The same is tried once more after the game is gone on with.
  put({34, 1.5f});
  Frames(5 * fps);
  EXPECT_TRUE(BirdBossComponent::GetContextFSM()->IsInvisible()) << "it should not come back";

  Continue();
  put({34, 1.5f});
  Frames(5 * fps);
  EXPECT_TRUE(BirdBossComponent::GetContextFSM()->IsInvisible()) << "nor in the game that is gone on with";
}

TEST_P(BirdFight, IsWonWithTheFirstTollOfTheBell) {
  girl->Teleport(Vector3(In("AdditiveMainHub_FinalBoss", {57.9f, 5})));
  ASSERT_TRUE(Until(10, [&] { return IsIn(Situation::SituationSuperScream); }));
  // Saves just after the super scream has begun, long before the bird is gone. The victory has to
  // count from this moment, or a game continued from here would have no way up.
  Frames(fps / 5);
  MainManager::SaveGameManager()->SaveGameProgression();
  Continue();
  EXPECT_TRUE(World::FindByName("Way up")) << "the game could not be finished";
}

TEST_P(BirdFight, LeftInTheMiddleOfAScreamLeavesNeitherWindNorRumble) {
  girl->Teleport(Vector3(In("AdditiveMainHub_FinalBoss", {12, 1.2f})));
  Frames(fps / 5);
  girl->Teleport(Vector3(In("AdditiveMainHub_FinalBoss", {24, 1.5f})));
  ASSERT_TRUE(Until(15, [&] { return IsIn(Situation::SituationScream); }));
  Frames(2);
  // Needed as a proof that there is wind and that the checks below are not true from the start.
  ASSERT_TRUE(IsBlown());
  // With the fight destroyed in the middle of the scream, its later steps can no longer stop
  // anything. The wind and the rumble have to be ended by its going.
  World::Destroy(BirdBossComponent::Instance()->Object());
  Frames(2);
  EXPECT_FALSE(IsBlown());
  EXPECT_EQ(pad->LeftMotorLevel(), 0);
}
