// The companion, with the girl.

#include "../character/GirlTest.h"
#include "../core/GameTest.h"
#include "creatures/companion/Apples.h"
#include "creatures/companion/KodamaContextFSM.h"
#include "creatures/companion/KodamaManager.h"
#include "creatures/companion/MimicCharacterContext.h"

using namespace Talvo;

namespace {

using Contexts = KodamaCharacterStates;

// The parameter is the frame rate, so time limits are given in seconds and not in frames. mind and
// kodama stay null until Start has placed the companion.
class CompanionTest : public GirlTest, public testing::WithParamInterface<int> {
 protected:
  // lines is JSON for the ground, without the outer brackets. The girl's level comes first, as the
  // companion is placed into it; the wait at the end lets both drop the 0.1 to the ground before a
  // test measures anything.
  void Start(const std::string& lines, float x, float companionX) {
    GirlTest::Start(lines + R"(, {"components": [{"type": "KodamaManager"}]})", {x, 0.1f}, GetParam());
    MainManager::PlayerProgression()->UnlockPower(CharacterPower::Heavy, false);
    SceneObject& object = World::Instantiate(World::LoadTemplate("templates/creatures/companion/Companion.json"),
                                             Vector3(companionX, 0.1f));
    mind = object.GetComponent<KodamaAIComponent>();
    kodama = mind->ContextFSM();
    Wait(0.3f);
  }
  float Away() const { return kodama->Position().x - girl->Position().x; }
  // Asks before stepping, so a condition that already holds costs no frame. A caller that waits
  // for something to end must first make sure that it has begun.
  bool Until(float seconds, const std::function<bool()>& done) {
    for (float t = 0; t < seconds; t += 1 / static_cast<float>(framesPerSecond)) {
      if (done()) return true;
      Frame();
    }
    return false;
  }

  KodamaAIComponent* mind = nullptr;
  KodamaContextFSM* kodama = nullptr;
};
INSTANTIATE_TEST_SUITE_P(Rates, CompanionTest, testing::Values(30, 120));

const std::string Flat = GirlTest::Line({{-50, 0}, {50, 0}});
// Heavy for a second and a half.
const std::string Stomp = "6 1 down 950 400\n8 1 move 950 250\n96 1 up 950 250\n";

}  // namespace

TEST_P(CompanionTest, FollowsHerAndCopiesHerJumpsAndHerWeight) {
  Start(GirlTest::Line({{-50, 0}, {5, 0}, {12, 2}, {50, 2}}), 0, -1);
  // Makes it follow her at once; without this it would hide from her until it has had its apples.
  mind->SetCurrentSettings(KodamaAIComponent::DefaultFollowPlayerSettings);
  girl->Teleport({14, 2.1f});
  EXPECT_TRUE(Until(10, [&] { return std::fabs(Away()) < 0.75f; })) << kodama->Position().x;
  Wait(1);
  EXPECT_GT(std::fabs(Away()), 0.1f);
  EXPECT_NEAR(kodama->Position().y, 2, 0.05f);
  EXPECT_TRUE(kodama->IsInContext(Contexts::Ground));

  float highest = 0;
  Play("0 1 down 950 300\n20 1 up 950 300", 1.2f, [&] { highest = Max(highest, kodama->Position().y); });
  EXPECT_NEAR(highest, 2.65f, 0.1f);

  // Both states may be over before Play returns, so they are gathered frame by frame.
  bool stomped = false, broke = false;
  Play(Stomp, 2, [&] {
    stomped |= kodama->IsInHeavyLanding();
    broke |= kodama->Controller().State().Breaking;
  });
  EXPECT_TRUE(stomped && broke);
  EXPECT_TRUE(Until(4, [&] { return kodama->IsInContext(Contexts::Ground); }));
  EXPECT_FALSE(kodama->Controller().State().Breaking);

  girl->Teleport({-10, 0.1f});
  EXPECT_TRUE(Until(14, [&] { return std::fabs(Away()) < 0.75f; })) << "left behind, it finds her again";
}

TEST_P(CompanionTest, HidesFromHerUntilItHasEatenHerApples) {
  Start(Flat, 6, 9);
  World::Instantiate(World::LoadTemplate("templates/creatures/companion/Apples.json"), Vector3(6, 0));
  // At 3 units away she does not bother it; from 8 she is 1 unit away and it hides.
  EXPECT_FALSE(mind->ShouldHideFromPlayer());
  girl->Teleport({8, 0.1f});
  Wait(1);
  EXPECT_EQ(kodama->GetCurrentCustomStateName(), "Hidden_Idle");
  girl->Teleport({5, 0.1f});
  Play(Stomp, 2.5f);
  // Without a target here, the later wait for there to be none would succeed at once.
  ASSERT_TRUE(mind->GetTargetApple());
  girl->Teleport({-4, 0.1f});
  EXPECT_TRUE(Until(10, [&] { return kodama->IsInContext(Contexts::PickupApple); }));
  EXPECT_TRUE(Until(25, [&] { return !mind->GetTargetApple(); })) << "one after the other";
  EXPECT_TRUE(Until(10, [&] { return std::fabs(Away()) < 0.75f; })) << "now it is her friend: " << kodama->Position().x;

  girl->Teleport({6, 0.1f});
  Play(Stomp, 2.5f);
  EXPECT_FALSE(mind->GetTargetApple()) << "the tree is empty";
}

TEST_P(CompanionTest, ASceneMayInterruptItsMeal) {
  Start(Flat, 20, 5);
  SceneObject& tree = World::Instantiate(World::LoadTemplate("templates/creatures/companion/Apples.json"), Vector3(6, 0));
  AppleObject& apple = *tree.GetInChildren<AppleObject>();
  apple.IsAchivementApple = true;
  apple.AppleReadyToPickup();
  // Offered twice, the apple must be queued once: after the pickup there is no target left.
  apple.AppleReadyToPickup();
  EXPECT_TRUE(Until(5, [&] { return kodama->GetCurrentCustomStateName() == "Pickup"; }));
  EXPECT_FALSE(mind->GetTargetApple()) << "it lay there once";
  auto parameters = std::make_shared<CharacterActingParameters>();
  parameters->AnimationName = "Kodama_Agility_NoticeMe";
  parameters->HorizontalFlipOnStart = parameters->HorizontalFlipOnExit = true;
  kodama->SetActingContextParameters(parameters);
  const bool left = kodama->IsLookingLeft();
  // The parameters have to be set before this call, since the acting context starts with them. The
  // apple it was eating vanishes at once instead of staying behind.
  kodama->GoToContextIdx(kodama->GetActingStateInt(), false);
  EXPECT_FALSE(apple.Object().ActiveSelf());
  const float x = kodama->Position().x;
  Wait(1);
  EXPECT_TRUE(kodama->IsPlayingAnimation("Kodama_Agility_NoticeMe"));
  EXPECT_NE(kodama->IsLookingLeft(), left);
  EXPECT_EQ(kodama->Position().x, x) << "the scene moves it";
  // Gives the companion back to its own mind after the scene, and it sets out for her at 20.
  mind->Reset();
  EXPECT_TRUE(Until(10, [&] { return std::fabs(Away()) < 0.75f; })) << "such an apple makes a friend";
}

TEST_P(CompanionTest, SlidesLiesFlatAndGetsUpForHer) {
  // An upper floor ends at x = -4, a slide falls from there to the right, and a lower floor lies
  // at y = -4. With her below at 20, the way to her leads over the slide.
  Start(GirlTest::Line({{-50, 0}, {-4, 0}}) + "," + GirlTest::Line({{-4, 0}, {0, -3}}, R"("Slide": "Gameplay")") + "," +
            GirlTest::Line({{-50, -4}, {50, -4}}), -20, -8);
  mind->SetCurrentSettings(KodamaAIComponent::DefaultFollowPlayerSettings);
  girl->Teleport({20, -3.9f});
  EXPECT_TRUE(Until(5, [&] { return kodama->IsInContext(Contexts::Slide); }));
  // It slides to the right, so it goes down backwards.
  EXPECT_TRUE(kodama->IsLookingLeft());
  EXPECT_TRUE(Until(5, [&] { return kodama->GetCurrentCustomStateName() == "Flat_Loop"; }));
  const float x = kodama->Position().x;
  // She is still far off, so it keeps lying there; 1.5 units away is near enough to get it up.
  Wait(1);
  EXPECT_EQ(kodama->Position().x, x);
  girl->Teleport({x + 1.5f, -3.9f});
  EXPECT_TRUE(Until(5, [&] { return std::fabs(Away()) < 0.75f; }));
}

TEST_P(CompanionTest, IsSavedWhereItIsAndWithWhatItAte) {
  Start(Flat, 0, 3);
  Json saved = Json::Object(), empty = Json::Object();
  mind->SerializeObject(saved);
  EXPECT_NEAR(saved.Find("Kodama_Position_X")->ToDouble(), 3, 0.01);
  saved.Set("Kodama_ApplesEaten", 99);   // more than there are settings for
  saved.Set("Kodama_Position_X", -5);
  mind->DeserializeObject(saved);
  EXPECT_EQ(kodama->Position().x, -5);
  EXPECT_TRUE(Until(5, [&] { return std::fabs(Away()) < 0.75f; })) << "a friend";
  mind->DeserializeObject(empty);
  EXPECT_NEAR(Away(), 0, 0.75f) << "it should stay where it is";
  // saved still holds -5, so loading puts it back there, 5 units to her left, and this time it
  // does not come to her.
  saved.Set("Kodama_Ended", true);
  mind->DeserializeObject(saved);
  Wait(2);
  EXPECT_NEAR(kodama->Position().x, -5, 0.5f) << "it only looks after her";
  EXPECT_FALSE(kodama->IsLookingLeft());
}

TEST_P(CompanionTest, AMimicDoesAsSheDoes) {
  // Calls the girl's own Start, as no companion is wanted here; mind and kodama stay null.
  GirlTest::Start(Flat + R"(, {"position": [-8, 0], "name": "Elsewhere"})", {20, 0.1f}, GetParam());
  MainManager::PlayerProgression()->UnlockPower(CharacterPower::Heavy, false);
  SceneObject& object = World::Instantiate(World::LoadTemplate("templates/creatures/companion/Mimic.json"), Vector3(0, 0.1f));
  MimicCharacterContext& mimic = *object.GetComponent<MimicCharacterContext>();
  using State = MimicCharacterContext::AnimalState;
  const std::string jump = "0 1 down 950 300\n20 1 up 950 300";
  float highest = 0;
  auto watch = [&] { highest = Max(highest, object.Position().y); };
  Play(jump, 1, watch);
  EXPECT_LT(highest, 0.11f) << "it does not know her yet";
  EXPECT_LE(std::fabs(object.Position().x), 1);

  // A fifth of a second beside it is enough for the mimic to know her, and it then follows her to
  // 10.
  girl->Teleport({1, 0.1f});
  Wait(0.2f);
  girl->Teleport({10, 0.1f});
  EXPECT_TRUE(Until(10, [&] { return std::fabs(object.Position().x - 10) < 1.1f; }));
  Play(jump, 1, watch);
  EXPECT_NEAR(highest, 0.8f, 0.12f);
  bool heavy = false;
  // 4 seconds outlast the touch, which ends at 1.6, so the mimic is out of Heavy again when Play
  // returns.
  Play(Stomp, 4, [&] { heavy |= mimic.State() == State::Heavy; });
  EXPECT_TRUE(heavy);
  EXPECT_NE(mimic.State(), State::Heavy);

  mimic.SetTarget(World::FindByName("Elsewhere"));
  EXPECT_TRUE(Until(20, [&] { return std::fabs(object.Position().x + 8) < 1.1f; }));
  // Without a target it stays about where it is, instead of returning to 0 where it began or going
  // to her.
  mimic.SetTarget(nullptr);
  Wait(5);
  EXPECT_NEAR(object.Position().x, -8, 2.2f) << "its home is here now";
}

// In its clearing, of which it knows the ends.
struct CompanionInTheForest : GameTest, testing::WithParamInterface<int> {};
INSTANTIATE_TEST_SUITE_P(Rates, CompanionInTheForest, testing::Values(30, 120));

TEST_P(CompanionInTheForest, GoesWithHerWhereverSheGoes) {
  fps = GetParam();
  Begin("Kodama");
  KodamaAIComponent* kodama = KodamaManager::GetKodamaComponent();
  ASSERT_TRUE(kodama);
  kodama->SetCurrentSettings(KodamaAIComponent::DefaultFollowPlayerSettings);
  Put(In("Forest_Kodama", {64, 5}));   // who has been up here finds the trunk broken
  Put(In("Forest_Kodama", {40, 2.5f}));
  const float there = In("Forest_Kodama", {64, 1}).x, back = In("Forest_Kodama", {4, 1}).x;
  for (const auto& [x, push] : {std::pair(there, 260), {back, 140}}) {
    Input::TouchDown(0, {200, 200});
    Input::TouchMove(0, {static_cast<float>(push), 200});
    // The product is positive while she is still short of x in the direction of the push, which is
    // 60 on the way right and -60 on the way back. After 40 seconds the loop gives up.
    for (int i = 0; i < 40 * fps && (x - girl->Position().x) * static_cast<float>(push - 200) > 0; ++i) Frames(1);
    Input::TouchUp(0, {200, 200});
    Frames(6 * fps);
    EXPECT_NEAR(girl->Position().x, x, 2);
    EXPECT_LT(std::fabs(kodama->Position().x - girl->Position().x), 1.5f) << kodama->Position().x - back + 4;
    EXPECT_NEAR(kodama->Position().y, girl->Position().y, 0.5f);
  }
}

TEST_P(CompanionTest, TogetherTheyBreakWhatWithstandsHer) {
  Start(Flat, -1, 1);
  SceneObject& arc = World::Instantiate(World::LoadTemplate("templates/machines/RootArc.json"));
  auto stands = [&] { return arc.FindInHierarchy("Arc")->ActiveSelf(); };
  mind->SetCurrentSettings(KodamaAIComponent::DefaultFollowPlayerSettings);
  // Alone first and then together, from the same height and with the same touches, so that the
  // companion makes the difference.
  kodama->Object().SetActive(false);
  girl->Teleport({0, 4});
  Play(Stomp, 3);
  EXPECT_TRUE(stands());
  kodama->Object().SetActive(true);
  girl->Teleport({0, 4});
  Play(Stomp, 3);
  EXPECT_FALSE(stands());
}
