// Actions, forced input, maps, keys and rumble of the input manager.

#include "debug/DebugOptions.h"
#include "input/InputTest.h"
#include "input/Pad.h"
#include "input/RumbleComponents.h"
#include "platform/physics/Collider.h"

namespace {

struct InputManager : InputTest {};

}  // namespace

TEST_F(InputManager, ForcedInputReachesTheGameWhileItsOwnIsDisabled) {
  using Direction = CustomInputManager::InputJoystick;
  input->IsGameplayInputEnabled = false;
  input->OverrideInputAction(InputAction::Heavy);
  // Left and Right contradict each other and the later one wins, which gives x = 1. Down gives y =
  // -1.
  for (Direction d : {Direction::Left, Direction::Right, Direction::Down}) input->OverrideJoystickInput(d);
  Frame();
  EXPECT_EQ(State(InputAction::Heavy), InputState::JustPressed);
  EXPECT_EQ(input->GetInput(), Vector2(1, -1));
  EXPECT_TRUE(input->IsInputDown(2, false));
  EXPECT_FALSE(input->IsInputDown(1, false));
  input->IsGameplayInputEnabled = true;
  input->OverrideInputAction(InputAction::Jump);
  input->OverrideInputAction(InputAction::Walk);
  Frame();
  // The forced stick lasts for one frame and has to be given again to go on.
  EXPECT_EQ(input->GetInput(), Vector2());
  Frame();
  EXPECT_EQ(State(InputAction::Jump), InputState::Released);
  EXPECT_EQ(State(InputAction::Walk), InputState::JustPressed);   // nothing else ever changes it
  EXPECT_TRUE(input->IsAnyButtonPressed());
  // Walk would still count as pressed, but disabling the input clears that by the next frame.
  input->IsGameplayInputEnabled = false;
  Frame();
  EXPECT_FALSE(input->IsAnyButtonPressed());
}

TEST_F(InputManager, InputEnabledDuringATapDoesNotCountAsAPress) {
  input->IsGameplayInputEnabled = false;
  Input::TouchDown(1, {900, 300});
  // Long enough for the resting finger to become a tap, so its press passes while the input is
  // disabled.
  Wait(0.3f);
  EXPECT_EQ(State(InputAction::Jump), InputState::NotPressed);
  input->IsGameplayInputEnabled = true;
  Frame();
  // The finger is already down when the input comes back, so the action is held but has no new
  // press.
  EXPECT_EQ(State(InputAction::Jump), InputState::Pressed);
}

TEST_F(InputManager, MapsAreRememberedWhileAPopupHoldsTheInput) {
  // Tells the active map by the flags it leaves behind, after a frame in which they can settle.
  // Neither flag means None.
  auto map = [&] {
    Frame();
    return input->IsMobileGameplay ? InputMaps::InGame : input->canShowScreenShotIcon ? InputMaps::Menu : InputMaps::None;
  };
  input->DisableInputMapButStoreChanges();
  InputPlayer::Get().Connect(std::make_shared<Pad>());
  // A pad that connects under the popup does not bring the input back.
  EXPECT_EQ(map(), InputMaps::None);
  input->DisableInputMapButStoreChanges();   // a second popup over the first
  // One revert undoes both calls, so they are not counted. The second call must not store the None
  // of the first, or play would not return here.
  input->RevertInputMap();
  EXPECT_EQ(map(), InputMaps::InGame);
  input->DisableInputMapButStoreChanges();
  // A map that is set under a popup applies at once.
  input->SetActiveInputMap(InputMaps::Menu);
  EXPECT_EQ(map(), InputMaps::Menu);
  input->SetActiveInputMap(InputMaps::None);
  input->RevertInputMap();
  // The revert goes to the map set last under the popup and not to the InGame from before it.
  EXPECT_EQ(map(), InputMaps::None);

  Clock::Hold pause;
  // Stops the game's clock, to show that the delay runs on during a pause.
  pause.Take();
  input->SetActiveInputMapDelayed(InputMaps::InGame, 0.4f);
  Wait(0.3f);
  // About 0.33 seconds have passed with the frame of map(), less than the delay of 0.4. The next
  // wait goes beyond it.
  EXPECT_EQ(map(), InputMaps::None);
  Wait(0.2f);
  EXPECT_EQ(map(), InputMaps::InGame);
  InputPlayer::Get().isReady = false;
  input->SetActiveInputMap(InputMaps::Menu);
  // While the player's input is not ready a change of map is ignored, and the old one stays.
  EXPECT_EQ(map(), InputMaps::InGame);
}

TEST_F(InputManager, PressesOfTouchButtonsLastOneFrame) {
  input->SetPausePress(true);
  input->SetCancelPress(true);
  input->SetScreenShotPress(true);
  // A press given by a touch button is not seen at once but from the next frame on, and is gone in
  // the one after.
  EXPECT_FALSE(input->WantsToEnterPauseMenu());
  Frame();
  EXPECT_TRUE(input->WantsToEnterPauseMenu() && input->IsButtonJustReleased(CustomInputManager::UICancel));
  Frame();
  EXPECT_FALSE(input->WantsToEnterPauseMenu() || input->IsButtonJustReleased(CustomInputManager::UICancel));
  // The screenshot press does not run out like the other two: it still stands two frames later.
  EXPECT_TRUE(input->WantsToScreenShotMenu());

  // Escape asks for the pause menu only during play. The key goes up between the maps, so each
  // gets a press of its own.
  for (InputMaps map : {InputMaps::Menu, InputMaps::InGame}) {
    input->SetActiveInputMap(map);
    Input::SetKey(Key::Escape, true);
    Frame();
    EXPECT_EQ(input->WantsToEnterPauseMenu(), map == InputMaps::InGame);
    Input::SetKey(Key::Escape, false);
    Frame();
  }
}

TEST_F(InputManager, KeysOfTheSettings) {
  auto key = [](char c) { return static_cast<Key>(c); };
  EXPECT_EQ(input->GetCurrentAssignedKey(CustomInputManager::MoveVertical, AxisSign::Negative), key('s'));
  EXPECT_EQ(input->GetCurrentAssignedKey(2, AxisSign::Positive), Key::Space);
  // An id that no action has gives no key instead of failing.
  EXPECT_EQ(input->GetCurrentAssignedKey(99, AxisSign::Positive), Key::None);
  input->AssingKeyToAction(2, AxisSign::Positive, key('x'));
  input->AssingKeyToAction(2, AxisSign::Negative, key('y'));
  // The two signs keep separate keys, so the y given to the negative side has not replaced the x.
  EXPECT_EQ(input->GetCurrentAssignedKey(2, AxisSign::Positive), key('x'));
  // The keys assigned just above appear in none of these texts.
  EXPECT_EQ(input->GetInputTextForAction(InputAction::DiveBoost), "SPACE");
  EXPECT_EQ(input->GetInputTextForAction(InputAction::Heavy), "K");
  EXPECT_EQ(input->GetInputTextForAction(InputAction::Jump), "A");

  // Menus know the arrows and the player's keys, however often they are set up.
  input->SetupUIKeys();
  // The exact number shows that setting up again adds no second copy of a binding.
  EXPECT_EQ(InputPlayer::Get().FindKeyboardMap(2)->bindings.size(), 11u);
  input->SetActiveInputMap(InputMaps::Menu);
  for (Key down : {key('s'), Key::DownArrow}) {
    Input::SetKey(down, true);
    Frame();
    EXPECT_TRUE(input->IsNegativeButtonJustPressed(CustomInputManager::UIVertical));
    EXPECT_TRUE(input->HasInput());
    Input::SetKey(down, false);
    Frame();
  }
}

TEST_F(InputManager, AKeyThatIsHeldAsAMenuOpensDoesNotChooseThere) {
  // The first round presses the key a frame before the menu opens, the second just after.
  for (bool before : {true, false}) {
    if (before) Input::SetKey(Key::RightArrow, true);
    Frame();
    input->SetActiveInputMap(InputMaps::Menu);
    if (!before) Input::SetKey(Key::RightArrow, true);
    int steps = 0;
    // One second of frames, in which a key pressed in the menu repeats several times.
    for (int i = 0; i < framesPerSecond; ++i) {
      Frame();
      steps += input->IsButtonRepeated(CustomInputManager::UIHorizontal);
    }
    // More than two steps are expected just for the key pressed in the open menu. The held one has
    // to stay at two or fewer.
    EXPECT_EQ(steps > 2, !before);
    Input::SetKey(Key::RightArrow, false);
    input->SetActiveInputMap(InputMaps::InGame);
    Frame();
  }
}

TEST_F(InputManager, SwitchesOfTheDevelopersPlayByThemselves) {
  EXPECT_EQ(MainManager::DebugOptions(), nullptr);
  // The options do not exist until this call makes them.
  MainManager::GetDebugComponents();
  auto& options = MainManager::DebugOptions()->Engine.Input;
  options.AutoLeft = options.AutoSing = options.AutoHeavy = true;
  input->OverrideDebugJoystick();
  EXPECT_EQ(input->GetInput(), Vector2(-1, 0));
  // No frame runs in here: the calls themselves switch the action between pressed and released.
  // That is how a held switch makes press after press.
  for (InputState expected : {InputState::JustPressed, InputState::Released, InputState::JustPressed}) {
    for (InputAction action : {InputAction::Jump, InputAction::Sing, InputAction::Heavy}) input->OverrideDebugInput(action);
    EXPECT_EQ(State(InputAction::Sing), expected);
    EXPECT_EQ(State(InputAction::Heavy), InputState::NotPressed);   // only the first switch counts
  }
}

TEST_F(InputManager, StrongerRumblesAreNotInterrupted) {
  using Priority = RumblePriority;
  EXPECT_EQ(input->GetRumbleIntensity(), -1);
  auto pad = std::make_shared<Pad>();
  InputPlayer::Get().Connect(pad);
  // The same priority may replace a rumble that is running, and each level has to be stronger than
  // the one before. Level 0 already moves the motor.
  for (int level = 0; level <= 10; ++level) {
    float weaker = pad->level;
    input->StartRumble(level, 1, Priority::Low);
    EXPECT_GT(pad->level, weaker);
  }
  // A higher priority replaces even a stronger rumble: level 1 takes over from level 10, and the 2
  // seconds seen below are its own.
  input->StartRumble(1, 2, Priority::High);
  float strong = pad->level;
  EXPECT_GT(strong, 0);
  // Neither of these two calls may reach the pad: the first has too low a priority, the second
  // fails on its level in spite of a high one.
  input->StartRumble(0, 5, Priority::Medium);
  input->StartRumble(1000, 5, Priority::High);   // no such level
  EXPECT_EQ(pad->level, strong);
  EXPECT_EQ(pad->seconds, 2);
  // Stopping also frees the priority, so the Medium that was refused above now starts.
  input->StopRumble();
  input->StartRumble(0, 5, Priority::Medium);
  EXPECT_EQ(pad->seconds, 5);

  input->StopRumble();
  // Even a delay of 0 does not start the motor within the call, only in the frames after it.
  input->StartRumbleWithDelay(0, 1, Priority::Low);
  EXPECT_EQ(pad->level, 0);
  Frame(2);
  EXPECT_GT(pad->level, 0);

  auto unknown = std::make_shared<Pad>();
  unknown->hardwareTypeId = "";
  InputPlayer::Get().Connect(unknown);
  EXPECT_EQ(InputPlayer::Get().joysticks.size(), 1u);
}

TEST_F(InputManager, ATriggerRumblesOnceSomeTimeAfterTheLastEntry) {
  // Replaces the empty level of SetUp. The trigger knows the girl by the tag of her object.
  Load(R"([{"name": "Girl", "tag": "PlayerCollider", "components": [{"type": "BoxCollider"}]},
           {"name": "Area", "components": [{"type": "RumbleActionTrigger", "Intensity": 1, "HasDelay": true}]}])");
  auto pad = std::make_shared<Pad>();
  InputPlayer::Get().Connect(pad);
  auto& area = *World::Find<RumbleActionTrigger>();
  auto& girl = *World::FindByName("Girl")->GetComponent<Collider>();
  // The test calls the entry itself, so no body has to move through the area.
  area.OnTriggerEnter(girl);
  Wait(0.7f);
  area.OnTriggerEnter(girl);
  Wait(0.7f);
  // 1.4 seconds after the first entry but only 0.7 after the second, which started the delay
  // again. At 1.1 seconds after the second it rumbles.
  EXPECT_EQ(pad->level, 0);
  Wait(0.4f);
  EXPECT_GT(pad->level, 0);
  // Brings the level back to 0, so that another rumble would show. The third entry starts none,
  // because the trigger has done its work.
  input->StopRumble();
  area.OnTriggerEnter(girl);
  Wait(1.5f);
  EXPECT_EQ(pad->level, 0);
}
