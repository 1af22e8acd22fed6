// A player who has read nothing learns everything from the popups: they come where the way goes no further, and go when
// the player has done it.

#include "core/GameTest.h"
#include "platform/ui/Canvas.h"
#include "presentation/camera/CameraController.h"
#include "save/progress/PlayerProgressionManager.h"
#include "ui/tutorials/GUIButtonPopupHandler.h"

using namespace Talvo;

namespace {

struct Learner : GameTest {
  GUIButtonPopupHandler& Popup() { return *MainManager::GUIButtonPopupHandler(); }
  bool Sees(PopupId id) { return Popup().IsShowingTutorial() && Popup().CurrentTutorial() == id; }
  static bool Knows(PopupId id) { return MainManager::PlayerProgression()->IsTutorialCompleted(id); }

  // Unlocking a power does not teach it: Knows is still false for the popups of these powers right
  // after this.
  void BeginWithPowers(const char* chapter) {
    ASSERT_NO_FATAL_FAILURE(Begin(chapter));
    for (auto power : PlayerProgressionManager::Powers) MainManager::PlayerProgression()->UnlockPower(power, false);
  }
  void Walk(bool right) {
    // GoesOnUntil asks for the same direction again and again, so the screen is touched only on a
    // change. m_Walks has to agree with finger 0, or the finger would be put down twice or not at
    // all.
    if (right == m_Walks) return;
    m_Walks = right;
    if (right) {
      Input::TouchDown(0, {200, 200});
      Input::TouchMove(0, {260, 200});
    } else {
      Input::TouchUp(0, {260, 200});
    }
  }
  // What the hand in the popup does, for a while.
  void Follow(PopupId id) {
    const bool down = id == PopupId::Heavy || id == PopupId::HeavyTotem, up = id == PopupId::Sing;
    Walk(!down && !up);
    Input::TouchDown(1, {950, 350});
    Frames(2);
    if (down || up) Input::TouchMove(1, {950, down ? 200.0f : 500.0f});
    // A swipe is held for three seconds, a hold popup for one, and the rest get a tap of a fifth
    // of a second.
    Frames(down || up ? 3 * fps : PopupConfig::IsHoldPopup(id) ? fps : fps / 5);
    Input::TouchUp(1, {950, 350});
    Frames(fps / 5);
  }
  // Goes right, does what a popup shows, and jumps at walls and over gaps.
  template <class F>
  bool GoesOnUntil(float seconds, F&& done) {
    // time is a rough budget: one frame per turn, plus a flat share for each Follow. A swipe that
    // takes over three seconds is counted as little more than one.
    for (float time = 0; time < seconds; time += 1 / static_cast<float>(fps)) {
      if (done()) return true;
      Walk(true);
      const PopupId shown = Popup().IsShowingTutorial() ? Popup().CurrentTutorial() : PopupId::Count;
      const bool stands = girl->Controller()->IsGrounded();
      // Counts frames on the ground with almost no speed; moving or being in the air sets it back
      // to 0. More than half a second of it is taken for a wall, and she jumps.
      m_Stuck = stands && std::abs(girl->Controller()->Velocity().x) < 0.1f ? m_Stuck + 1 : 0;
      const bool atGap = stands && !IsGroundBelow(Vector2(girl->Position()) + Vector2(0.5f, 0.5f), 3);
      // Movement is left out because Walk(true) already does what it asks. Jumping comes second,
      // so a shown popup is obeyed even at a gap.
      if (shown != PopupId::Count && shown != PopupId::Movement) Follow(shown), time += 1;
      else if (atGap || m_Stuck > fps / 2) Follow(PopupId::Jump), m_Stuck = 0, time += 0.4f;
      else Frames(1);
    }
    return false;
  }
  bool m_Walks = false;
  int m_Stuck = 0;
};

}  // namespace

TEST_F(Learner, FindsOutHowToWalkAndJump) {
  Begin("Lighthouse");
  Frames(4 * fps);
  EXPECT_FALSE(Popup().IsShowingTutorial());
  Frames(3 * fps);
  ASSERT_TRUE(Sees(PopupId::Movement));
  Walk(true);
  Frames(5);
  EXPECT_FALSE(Sees(PopupId::Movement));
  Frames(6 * fps);
  ASSERT_NEAR(girl->Position().x, 14.3f, 0.6f);   // in a hole, at its far wall
  // Reaching the wall is not enough; the hint comes only after she has stood there for some
  // seconds more.
  EXPECT_FALSE(Sees(PopupId::Jump));
  Frames(4 * fps);
  ASSERT_TRUE(Sees(PopupId::Jump));
  Follow(PopupId::Jump);
  Frames(fps);
  EXPECT_GT(girl->Position().x, 15);
  EXPECT_FALSE(Popup().IsShowingTutorial());
}

TEST_F(Learner, GetsOnWithEachPower) {
  struct { const char* chapter; const char* scene; Vector2 from; PopupId id; Vector2 beyond; } places[] = {
      {"Hollow", "Forest", {35, 3.2f}, PopupId::HeavyTotem, {41, -4}},
      {"Pinnacle", "Tower_Top", {13, 2}, PopupId::Glide, {24, -2}},
      {"Pinnacle", "Tower_Top", {47, -3}, PopupId::Flap, {48, -3}},
      {"Lake", "Cave", {20, 2}, PopupId::Dive, {31, 0}},
      {"Islands", "Sky", {31.5f, 4}, PopupId::Sing, {37.5f, 4}}};
  for (const auto& place : places) {
    SCOPED_TRACE(place.scene + std::string(" ") + std::to_string(place.from.x));
    ASSERT_NO_FATAL_FAILURE(BeginWithPowers(place.chapter));
    // The game begins anew but m_Walks does not; left true, it would make Walk(true) return
    // without putting a finger down.
    m_Walks = false;
    ASSERT_NO_FATAL_FAILURE(Put(In(place.scene, place.from)));
    EXPECT_FALSE(Knows(place.id));
    const Vector2 beyond = In(place.scene, place.beyond);
    // Where the way leads down, passing x is enough. Otherwise she has to be less than 1 below the
    // goal: Flap wants y above -4, so falling past it does not count.
    const bool down = place.beyond.y < place.from.y;
    const bool passes = GoesOnUntil(60, [&] {
      const Vector2 at(girl->Position());
      return Knows(place.id) && at.x > beyond.x && (down || at.y > beyond.y - 1);
    });
    EXPECT_TRUE(passes) << "she is at " << girl->Position().x - beyond.x + place.beyond.x << ", "
                        << girl->Position().y - beyond.y + place.beyond.y << ", and knows it: " << Knows(place.id);
    EXPECT_FALSE(Sees(place.id));
  }
}

// Quick and slow readers, on their way and out of the gap; who does nothing falls.
TEST_F(Learner, GlidesOverTheGapByHoldingOn) {
  // reaction is the time from first seeing the popup to the press; 60 seconds outlast the ten of
  // the loop, so that player does nothing.
  struct { Vector2 from; float reaction; bool passes; } tries[] = {
      {{12.5f, 2}, 0.2f, true}, {{12.5f, 2}, 1, true}, {{20, -11.5f}, 0.4f, true}, {{12.5f, 2}, 60, false}};
  for (const auto& player : tries) {
    SCOPED_TRACE(player.reaction);
    ASSERT_NO_FATAL_FAILURE(BeginWithPowers("Pinnacle"));
    ASSERT_NO_FATAL_FAILURE(Put(In("Tower_Top", player.from)));
    const Vector2 wall = In("Tower_Top", {14.4f, 0}), beyond = In("Tower_Top", {23.6f, -4});
    const auto passes = [&] { return girl->Position().x > beyond.x && girl->Position().y > beyond.y; };
    bool right = false;
    int seen = 0;   // frames
    Input::TouchDown(0, {200, 200});
    for (int i = 0; i < 10 * fps && !passes(); ++i) {
      // Stays true once set. From 12.5 she is left of 14.4 and goes right at once; from 20, down
      // in the gap, she first goes left until she is past the wall.
      right |= girl->Position().x < wall.x;
      Input::TouchMove(0, {right ? 260.0f : 140.0f, 200});
      // seen goes on counting when the popup has gone, and the == lets the finger come down just
      // once: 0.2 seconds at 60 frames a second are frame 12.
      if ((seen > 0 || Sees(PopupId::Glide)) && ++seen == RoundToInt(player.reaction * static_cast<float>(fps)))
        Input::TouchDown(1, {950, 350});
      Frames(1);
    }
    EXPECT_GT(seen, 0);
    EXPECT_EQ(passes(), player.passes);
    EXPECT_EQ(Knows(PopupId::Glide), player.passes);
  }
}

TEST_F(Learner, SeesHerBesideThePopupAtTheWall) {
  BeginWithPowers("Pinnacle");
  ASSERT_NO_FATAL_FAILURE(Put(In("Tower_Top", {46, -3})));
  Walk(true);
  Frames(5 * fps);
  EXPECT_TRUE(Sees(PopupId::Flap));
  EXPECT_LT(CameraController::Main()->Camera().WorldToViewport(girl->Position()).x, 0.65f);
}

// --- the popup itself ------------------------------------------------------------------------------------------------

TEST_F(Learner, APopupWaitsForItsMoment) {
  Begin("Lighthouse");
  Popup().ShowTutorial(PopupType::White, PopupId::Glide);
  Frames(10);
  EXPECT_FALSE(Popup().IsShowingTutorial());            // on the ground
  Follow(PopupId::Glide);
  Input::TouchDown(1, {950, 350});
  Frames(fps / 4);
  ASSERT_FALSE(girl->Controller()->IsGrounded());
  EXPECT_TRUE(Sees(PopupId::Glide));
  Popup().ShowTutorial(PopupType::Black, PopupId::Sing);   // takes its place
  // Being replaced does not count as learning, and neither does EndCurrentTutorial below.
  EXPECT_FALSE(Knows(PopupId::Glide));
  Input::TouchUp(1, {950, 350});
  Frames(2 * fps);
  EXPECT_TRUE(Sees(PopupId::Sing));
  Popup().EndCurrentTutorial();
  Frames(fps);
  EXPECT_FALSE(Popup().Object().ActiveSelf());
  EXPECT_FALSE(Knows(PopupId::Sing));

  MainManager::PlayerProgression()->MarkTutorialAsComplete(PopupId::Sing);
  // A tutorial marked as complete is not shown again; SingPlanets below is the exception.
  Popup().ShowTutorial(PopupType::Black, PopupId::Sing);
  EXPECT_FALSE(Popup().Object().ActiveSelf());
  MainManager::PlayerProgression()->MarkTutorialAsComplete(PopupId::SingPlanets);
  Popup().ShowTutorial(PopupType::Black, PopupId::SingPlanets);
  EXPECT_TRUE(Sees(PopupId::SingPlanets));              // each time
}
