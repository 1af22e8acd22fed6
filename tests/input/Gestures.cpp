// What fingers do to the girl's actions, the stick and the menus, at slow and fast frame rates.

#include <gmock/gmock.h>

#include "core/boot/ConfigurationManager.h"
#include "input/InputTest.h"
#include "platform/input/KeyboardFingers.h"

namespace {

// The tests tap and swipe at Right to get actions, and put the thumb that steers at Left.
constexpr Vector2 Right{900, 300}, Left{300, 300};

struct Gestures : InputTest, testing::WithParamInterface<int> {
  void SetUp() override {
    // The rate has to be set before the base sets up, because that already steps a frame with it.
    framesPerSecond = GetParam();
    InputTest::SetUp();
  }
  // Moves a finger that is down, over some seconds.
  void Move(Vector2 from, Vector2 to, float seconds) {
    // At least one frame, so that the finger arrives even when the time is shorter than a frame.
    // At 30 frames a second 0.05 seconds are 1.5 frames, rounded to 2; at 120 they are 6.
    int frames = Max(1, RoundToInt(seconds * static_cast<float>(framesPerSecond)));
    for (int i = 1; i <= frames; ++i) {
      // Only finger 1 moves, so the test must have put that one down. The last share is exactly 1,
      // which ends the way on the target itself.
      Input::TouchMove(1, Lerp(from, to, static_cast<float>(i) / static_cast<float>(frames)));
      Frame();
    }
  }
  // The actions that the fingers hold, powers or none.
  std::string Held() const {
    std::string held;
    // The order of this list is the order of the names in the result, and the tests compare the
    // whole string.
    for (auto action : {InputAction::Jump, InputAction::Lightness, InputAction::DiveBoost, InputAction::Heavy, InputAction::Sing})
      if (input->IsButtonPressed(CustomInputManager::GetActionBindingId(action))) held += NameOf(action) + " ";
    return held;
  }
};
// Each test of the suite runs at both rates, so a limit given in seconds has to hold for coarse
// and for fine frames.
INSTANTIATE_TEST_SUITE_P(FramesPerSecond, Gestures, testing::Values(30, 120));

// One tap holds three actions at once, and what the girl can do decides nothing here. The space at
// the end is the one that Held adds after each name.
const std::string Tapped = "Jump Lightness DiveBoost ";

}  // namespace

// Tap ends on the frame in which the finger lifts, and that is the frame of the press. The release
// and the rest follow one frame apart.
TEST_P(Gestures, ATapJumpsForOneFrame) {
  Tap(Right);
  EXPECT_EQ(State(InputAction::Jump), InputState::JustPressed);
  EXPECT_FALSE(input->jumpDetected);
  Frame();
  EXPECT_EQ(State(InputAction::Jump), InputState::Released);
  Frame();
  EXPECT_EQ(State(InputAction::Jump), InputState::NotPressed);
}

TEST_P(Gestures, AHeldFingerBecomesATapAfterATenthOfASecond) {
  Input::TouchDown(1, Right);
  Frame();
  Wait(0.05f);
  EXPECT_EQ(Held(), "");
  // Counts the time from the wait above onwards, one frame at a time, until something is held. The
  // limit of a second ends the loop if no tap ever comes.
  float waited = 0.05f;
  for (; Held().empty() && waited < 1; waited += 1.0f / static_cast<float>(framesPerSecond)) Frame();
  // The tap can only show on a whole frame, so a little more than one frame of error is allowed:
  // about 0.037 seconds at 30 frames a second and 0.009 at 120.
  EXPECT_NEAR(waited, 0.1f, 1.1f / static_cast<float>(framesPerSecond));
  // The loop stopped on the very frame in which the tap appeared, so the press is still new.
  EXPECT_EQ(State(InputAction::Jump), InputState::JustPressed);
  Wait(0.5f);
  EXPECT_EQ(Held(), Tapped);
  EXPECT_EQ(State(InputAction::Jump), InputState::Pressed);
  Input::TouchUp(1, Right);
  // Two frames, because the actions are still held in the frame in which the finger lifts and
  // count as released only in the next.
  Frame(2);
  EXPECT_EQ(State(InputAction::Jump), InputState::Released);
}

// A quick move of 66 up or down is a swipe and one of 65 is not. Once resting has made the finger
// a tap, 95 is still too short and 96 is enough, and the swipe then replaces the tap. A move of 90
// that takes 0.3 seconds becomes a tap on its way, because the tenth of a second runs out first.
TEST_P(Gestures, Swipes) {
  struct {
    const char* what;
    float rest, way, sideways, seconds;
    std::string held;
  } cases[] = {{"down", 0, -66, 0, 0.05f, "Heavy "},
               {"up", 0, 66, 0, 0.05f, "Sing "},
               {"a little too short", 0, -65, 0, 0.05f, ""},
               {"sideways", 0, 0, 300, 0.05f, ""},
               {"too slow", 0, -90, 0, 0.3f, Tapped},
               {"after a tap", 0.15f, -96, 0, 0.1f, "Heavy "},
               {"after a tap, too short", 0.15f, 95, 0, 0.1f, Tapped}};
  for (const auto& c : cases) {
    SCOPED_TRACE(c.what);
    Input::TouchDown(1, Right);
    Frame();
    // A rest of 0 steps no frame, while 0.15 seconds are long enough for the finger to become a
    // tap before it moves.
    Wait(c.rest);
    Vector2 end = Right + Vector2(c.sideways, c.way);
    Move(Right, end, c.seconds);
    EXPECT_EQ(Held(), c.held);
    Input::TouchUp(1, end);
    Frame();
    // A finger that did nothing while it was down makes a tap as it lifts, even after 300
    // sideways. What was held before stays for this one frame.
    EXPECT_EQ(Held(), c.held.empty() ? Tapped : c.held);
    Frame();
    EXPECT_EQ(Held(), "");
  }
}

TEST_P(Gestures, TheStickPointsFromWhereTheThumbCameDown) {
  // Full strength is reached at a distance of 44.5. The way (26.7, 35.6) is just that long, so it
  // gives its pure direction (0.6, 0.8). Half strength lies at 23.375 and not at 22.25, because
  // the scale begins at the edge of the dead zone, in which the 2 of the first case lies. Far
  // outside, each axis stops at 1 by itself, so a diagonal gives (1, 1).
  struct { Vector2 way, stick; } cases[] = {
      {{2, 0}, {0, 0}},        {{44.5f, 0}, {1, 0}},   {{0, -44.5f}, {0, -1}}, {{-23.375f, 0}, {-0.5f, 0}},
      {{26.7f, 35.6f}, {0.6f, 0.8f}}, {{200, 200}, {1, 1}}};
  Input::TouchDown(1, Left);
  Frame();
  for (auto& c : cases) {
    // The finger stays down through all cases, so each offset counts from where it first touched
    // and not from the case before.
    Input::TouchMove(1, Left + c.way);
    Frame();
    EXPECT_LT(Distance(input->GetInput(), c.stick), 1e-4f) << c.way.x << ", " << c.way.y;
    EXPECT_TRUE(CustomInputManager::touchingStick);
    EXPECT_EQ(CustomInputManager::stickPastDeadZone, c.stick != Vector2());
    EXPECT_EQ(input->movementDetected, c.stick != Vector2());
  }
  // It lifts at its starting point, yet the frame of the lift still reports the offset of the last
  // move.
  Input::TouchUp(1, Left);
  Frame();
  EXPECT_EQ(input->GetInput(), Vector2(1, 1));   // its last offset
  Frame();
  EXPECT_EQ(input->GetInput(), Vector2());
  EXPECT_FALSE(CustomInputManager::touchingStick);
}

TEST_P(Gestures, BothThumbsWorkTogetherAndAThirdFingerDoesNothing) {
  // The steering thumb gets number 5, since Move drives finger 1.
  Input::TouchDown(5, Left);
  Input::TouchDown(1, Right);
  Frame();
  Input::TouchMove(5, Left + Vector2(60, 0));
  Move(Right, Right + Vector2(0, 90), 0.05f);
  EXPECT_EQ(input->GetInput(), Vector2(1, 0));
  EXPECT_EQ(Held(), "Sing ");
  Input::TouchDown(7, Right);
  // Twice the time that makes a resting finger a tap, so a third finger that counted would show
  // here.
  Wait(0.2f);
  EXPECT_EQ(Held(), "Sing ");
}

TEST_P(Gestures, TheCornerOfThePauseButtonIsNotForTheGirl) {
  Input::TouchDown(1, {1025, 577});
  Frame();
  // The finger goes 277 down into the area of the actions, far and fast enough for a swipe, and
  // then rests long enough for a tap. Neither counts, because where it came down decides for its
  // whole life.
  Move({1025, 577}, {1000, 300}, 0.05f);
  Wait(0.3f);
  EXPECT_EQ(Held(), "");
}

TEST_P(Gestures, ATapStillCountsInTheFrameInWhichTheGameIsPaused) {
  Input::TouchDown(1, Right);
  Frame();
  Input::TouchUp(1, Right);
  World::Post([this] { input->SetActiveInputMap(InputMaps::Menu); });   // before the fingers are read, as the menu does
  Frame();
  EXPECT_EQ(State(InputAction::Jump), InputState::JustPressed);
  // This tap happens wholly in the menu and so reaches no action.
  Tap(Right);
  EXPECT_EQ(Held(), "");
}

TEST_P(Gestures, AFingerThatCrossesTheMiddleGoesOnAsTheOtherHalfsLastTouch) {
  // Gives the right half a touch of its own first, which has ended by the time the other finger
  // crosses over.
  Tap(Right);
  Frame(2);
  Input::TouchDown(1, Left);
  Frame();
  Move(Left, Right, 0.2f);
  EXPECT_EQ(Held(), Tapped);
  EXPECT_EQ(State(InputAction::Jump), InputState::Pressed);
  // The finger has left the stick's half, so it steers no longer although it is still down.
  EXPECT_EQ(input->GetInput(), Vector2());
}

TEST_P(Gestures, WhatIsHeldWhenTheGameGoesOnCounts) {
  KeyboardFingers keys;
  // Steps frames like Wait, but updates the keys before each one.
  const auto wait = [&](float seconds) {
    for (int i = RoundToInt(seconds * static_cast<float>(framesPerSecond)); i > 0; --i) keys.Update(), Frame();
  };
  const struct { const char* what; std::function<void()> steer, jump; } hands[] = {
      {"finger", [] { Input::TouchDown(1, Left), Input::TouchMove(1, Left + Vector2(60, 0)); },
       [] { Input::TouchDown(2, Right); }},
      {"key", [&] { keys.SetKey(LetterKey('d'), true); }, [&] { keys.SetKey(Key::Space, true); }},
      {"pad", [&] { keys.SetStick({1, 0}); }, [&] { keys.SetKey(Key::Space, true); }}};
  for (const auto& hand : hands)
    for (InputMaps begun : {InputMaps::InGame, InputMaps::Menu, InputMaps::None}) {
      SCOPED_TRACE(hand.what + (" in " + NameOf(begun)));
      for (InputMaps map : {InputMaps::InGame, InputMaps::Menu, InputMaps::None}) {   // plays, pauses, resumes
        input->SetActiveInputMap(map);
        wait(0.1f);
        if (map == begun) hand.steer();
        // No jump is pressed in the menu; a press made there is the matter of the next test.
        if (map == begun && map != InputMaps::Menu) hand.jump();
        wait(0.3f);
        // The stick moves the girl only in the map of play, and there only if the hand went down
        // in it. The condition becomes 1 or 0 for x.
        EXPECT_EQ(input->GetInput(), Vector2(map == InputMaps::InGame && map == begun, 0));
      }
      input->SetActiveInputMap(InputMaps::InGame);
      int jumps = 0;
      for (int i = 0; i < framesPerSecond / 4; ++i) {
        keys.Update(), Frame();
        jumps += State(InputAction::Jump) == InputState::JustPressed;
      }
      EXPECT_EQ(input->GetInput(), Vector2(1, 0));
      // A jump first pressed in None is new to the game and counts once. One pressed in InGame was
      // counted before the pause, and for Menu none was pressed.
      EXPECT_EQ(jumps, begun == InputMaps::None) << "one from before the pause only goes on";
      EXPECT_EQ(input->IsActionPressed(InputAction::Jump), begun != InputMaps::Menu);
      // Lets go of whatever this round held, so that the next hand starts from nothing.
      for (int finger : {1, 2}) Input::TouchUp(finger, Left);
      keys.Release();
      wait(0.1f);
    }
}

TEST_P(Gestures, WhatClosesAMenuIsNoJump) {
  KeyboardFingers keys;   // of a pad, whose A confirms and jumps
  input->SetActiveInputMap(InputMaps::Menu);
  keys.SetKey(Key::Space, true);
  Tap(Right);
  // The key is still down through both maps. Unlike a press made in None, one that began in the
  // menu stays without effect even when play resumes.
  for (InputMaps map : {InputMaps::None, InputMaps::InGame}) {
    input->SetActiveInputMap(map);
    for (int i = 0; i < framesPerSecond / 4; ++i) {
      keys.Update(), Frame();
      EXPECT_EQ(Held(), "");
    }
  }
}

TEST_P(Gestures, AThirdFingerTakesThePlaceOfOneThatLeaves) {
  Input::TouchDown(1, Left);
  Input::TouchDown(2, Right);
  // Comes down 50 to the right of the first finger and has to wait, since the stick is taken.
  Input::TouchDown(3, Left + Vector2(50, 0));
  Frame();
  Input::TouchUp(1, Left);
  Frame(3);
  // The finger that takes over starts from its own place, so it does not steer until it moves.
  // Going back 50 to Left then gives full strength to the left.
  EXPECT_EQ(input->GetInput(), Vector2());
  Input::TouchMove(3, Left);
  Frame();
  EXPECT_EQ(input->GetInput(), Vector2(-1, 0));
}

TEST_P(Gestures, MenusSeeTheFirstFingerInEveryMap) {
  struct {
    const char* what;
    float sideways, seconds;
    MoveType whileDown, after;
  } cases[] = {{"tap", 0, 0.1f, MoveType::NONE, MoveType::TAP},
               {"held", 0, 0.3f, MoveType::INVALID, MoveType::INVALID},
               {"swipe", -66, 0.1f, MoveType::SWIPE, MoveType::SWIPE},
               {"too slow", 300, 3, MoveType::INVALID, MoveType::INVALID}};
  input->SetActiveInputMap(InputMaps::Menu);
  for (auto& c : cases) {
    SCOPED_TRACE(c.what);
    Input::TouchDown(1, Right);
    Frame();
    // With no way to go, this only lets time pass while the finger rests.
    Move(Right, Right + Vector2(c.sideways, 0), c.seconds);
    EXPECT_EQ(input->uiTouch.moveType, c.whileDown);
    if (c.whileDown == MoveType::SWIPE) { EXPECT_EQ(input->uiTouch.swipeDir, TouchInfo::SwipeDirection::LEFT); }
    Input::TouchUp(1, Right);
    Frame();
    EXPECT_EQ(input->uiTouch.moveType, c.after);
    bool isTap = c.after == MoveType::TAP;
    // Reading a tap uses it up, so two readers in one frame cannot both act on it.
    EXPECT_EQ(input->uiTouch.ReadAction(MoveType::TAP), isTap);
    EXPECT_FALSE(input->uiTouch.ReadAction(MoveType::TAP));   // the first reader took it
    Frame();
    EXPECT_EQ(Held(), "");
  }
}

using KeyGestures = InputTest;
TEST_F(KeyGestures, MakeTheirSwipeInALongFrameToo) {
  // A frame now lasts 0.1 seconds, as long as a resting finger needs to become a tap. The swipe of
  // a key must still win over the jump.
  framesPerSecond = 10;
  for (const auto& [key, action] : {std::pair('k', InputAction::Heavy), {'l', InputAction::Sing}}) {
    KeyboardFingers keys;
    keys.SetKey(LetterKey(key), true);
    Frame(2);
    EXPECT_TRUE(input->IsButtonJustPressed(CustomInputManager::GetActionBindingId(action))) << key;
    EXPECT_FALSE(input->IsActionPressed(InputAction::Jump)) << key;
    keys.Release();
    Frame(2);
  }
}

TEST_P(Gestures, TheKeyboardMakesTheSameGestures) {
  KeyboardFingers keys;
  // Returns what was held just before the key went up, followed by what is held in the frame after
  // it. The two frames at the end let the gesture run out before the next press.
  auto press = [&](Key key, float seconds) {
    keys.SetKey(key, true);
    Wait(seconds);
    std::string held = Held();
    keys.SetKey(key, false);
    Frame();
    held += Held();
    Frame(2);
    return held;
  };
  // Shorter than a tenth of a second, so nothing is held until the key goes up. Held for 0.3
  // seconds, the same key shows its actions at both moments.
  EXPECT_EQ(press(Key::Space, 0.07f), Tapped);
  EXPECT_EQ(press(Key::Space, 0.3f), Tapped + Tapped);
  EXPECT_EQ(press(static_cast<Key>('k'), 0.1f), "Heavy Heavy ");
  EXPECT_EQ(press(static_cast<Key>('l'), 0.1f), "Sing Sing ");
  keys.SetKey(static_cast<Key>('a'), true);
  Wait(0.1f);
  EXPECT_EQ(input->GetInput(), Vector2(-1, 0));
  keys.SetKey(static_cast<Key>('a'), false);
  keys.SetKey(Key::Space, true);
  Wait(0.15f);
  keys.SetKey(static_cast<Key>('k'), true);   // heavy in the middle of a jump
  Wait(0.1f);
  EXPECT_EQ(Held(), "Heavy ");
  keys.Release();
  Frame(2);

  ConfigurationManager& settings = *MainManager::ConfigurationManager();   // the player sets other keys
  settings.JumpKey = static_cast<Key>('x');
  settings.LeftKey = static_cast<Key>('q');
  // Takes the changed settings over into the input. After it Space does nothing and x makes the
  // tap.
  input->UpdateKeysFromConfigurationManager();
  EXPECT_EQ(press(Key::Space, 0.1f), "");
  EXPECT_EQ(press(static_cast<Key>('x'), 0.07f), Tapped);
  keys.SetKey(static_cast<Key>('q'), true);
  Wait(0.1f);
  EXPECT_EQ(input->GetInput(), Vector2(-1, 0));
  keys.Release();
}
