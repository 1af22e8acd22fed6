#pragma once
// The one way in which the game reads input. Each frame it turns fingers into a stick (left half of the screen) and
// gestures (right half): a tap jumps, glides and boosts a dive, a swipe down is heavy, a swipe up sings.

#include <array>
#include <string>

#include "core/boot/IGameListener.h"
#include "core/time/Timer.h"
#include "input/Rumble.h"
#include "input/TouchInfo.h"
#include "platform/input/InputMapping.h"

namespace Talvo {

class CustomInputManager : public Component, public JoystickListener, public IGameListener {
  COMPONENT(CustomInputManager, Component);

 public:
  static constexpr int StepOrder = -900;   // after the frame's clock, before everybody who reads input

  NESTED_ENUM_TABLE(InputAction, None = -1, Jump = 0, Lightness = 1, Heavy = 2, DiveBoost = 3, Sing = 4, Walk = 5,
                    NOTUSED1 = 6, NOTUSED2 = 7, Ghost = 8, Count = 9);
  NESTED_ENUM_TABLE(InputState, NotPressed = 0, JustPressed = 1, Pressed = 2, Released = 3);
  NESTED_ENUM_TABLE(InputJoystick, None = -1, Left = 0, Right = 1, Up = 2, Down = 3, Count = 4);
  NESTED_ENUM_TABLE(InputMaps, InGame = 0, Menu = 1, None = 2);
  using ControllerType = ::Talvo::ControllerType;
  using RumblePriority = ::Talvo::RumblePriority;
  using TouchInfo = ::Talvo::TouchInfo;

  // --- actions and stick ---------------------------------------------------------------------------------------

  bool IsActionPressed(InputAction action) const;        // also in the frame in which it begins
  bool IsActionJustPressed(InputAction action) const { return StateOf(action) == InputState::JustPressed; }
  bool IsActionJustReleased(InputAction action) const { return StateOf(action) == InputState::Released; }
  bool IsActionNotPressed(InputAction action) const { return StateOf(action) == InputState::NotPressed; }
  bool IsAnyButtonPressed() const;                       // any action, or the stick

  Vector2 GetInput() const { return m_StickInput; }      // each component -1..1
  Vector2 GetInputNormalized() const { return Normalize(m_StickInput); }
  float GetHorizontalInput() const { return m_StickInput.x; }
  float GetVerticalInput() const { return m_StickInput.y; }
  bool HasHorizontalInput() const;
  bool HasVerticalInput() const;
  bool IsInputDown(float verticalTolerance, float horizontalAbsTolerance, bool inverted) const;
  bool IsInputDown(float horizontalAbsTolerance, bool inverted) const {
    return IsInputDown(0, horizontalAbsTolerance, inverted);
  }

  bool IsGameplayInputEnabled = true;                    // while false no action is pressed and the stick rests
  bool movementDetected = false;                         // in this frame, whether the game may use it or not
  bool jumpDetected = false;                             // Jump is being held

  // For the next frame alone; these reach the game even while its input is disabled or a power is locked.
  void OverrideInputAction(InputAction action);
  void OverrideJoystickInput(InputJoystick direction);

  // --- which part of the game has the input --------------------------------------------------------------------

  InputMaps ActiveInputMap() const { return m_CurrentInputMap; }
  void SetActiveInputMap(InputMaps map);
  void SetActiveInputMapDelayed(InputMaps map, float delay);   // seconds of real time
  void RestInputMaps();                                  // the player still chooses: an answer, or a new key
  void DisableInputMapButStoreChanges();                 // until RevertInputMap goes to the map last asked for
  void RevertInputMap();
  bool IsMobileGameplay = false;                         // the game has it
  bool canShowScreenShotIcon = false;                    // the game or a menu has it

  // --- menus: by binding id ------------------------------------------------------------------------------------

  enum Binding { MoveHorizontal = 0, MoveVertical = 1, UIVertical = 29, UIHorizontal = 30, UISubmit = 31, UICancel = 32,
                 UIPause = 33, UIAchievements = 37 };
  static int GetActionBindingId(InputAction action);     // -1 for an action that no button has
  static InputAction GetInputActionId(int bindingId);    // NOTUSED1 for an id of no action

  bool IsButtonPressed(int bindingId) const;
  bool IsButtonJustPressed(int bindingId) const;
  bool IsButtonJustReleased(int bindingId) const;        // answers for the cancel button alone
  bool IsNegativeButtonJustPressed(int bindingId) const;
  bool IsButtonRepeated(int bindingId) const;
  bool IsNegativeButtonRepeated(int bindingId) const;
  bool HasInput() const;                                 // any key of the active map is held
  float GetAxis(int bindingId) const;

  // A press that is set is read in the next frame, for one frame.
  bool PausePress() const { return pause_press; }
  void SetPausePress(bool press) { pre_pause_press = press; }
  bool CancelPress() const { return cancel_press; }
  void SetCancelPress(bool press) { pre_cancel_press = press; }
  void SetScreenShotPress(bool press) { pre_screenshot_press = press; }   // stays until it is cleared
  bool WantsToEnterPauseMenu() const;
  bool WantsToScreenShotMenu() const { return pre_screenshot_press; }

  // --- keys ----------------------------------------------------------------------------------------------------

  void UpdateKeysFromConfigurationManager();
  void AssingKeyToAction(int bindingId, AxisSign sign, Key key);
  Key GetCurrentAssignedKey(int bindingId, AxisSign sign) const;
  void SetupUIKeys();
  static std::string KeyText(Key key);                   // as menus and tutorials show it
  static constexpr int GameplayCategory = 0, MenuCategory = 2;   // of keyboard maps
  std::string GetInputTextForAction(InputAction action) const;   // the name of its key, as tutorials show it
  static std::string GetInputButtonText(InputAction action);     // that of a pad's button

  // --- fingers -------------------------------------------------------------------------------------------------

  static constexpr float MOVE_DEAD_ZONE = 2.25f;         // pixels from where the stick finger came down
  static constexpr float MOVE_RANGE_ZONE = 42.25f;       // pixels from there to full deflection
  static inline float UI_SWIPE_DURATION_THRESHOLD = 0.2f;
  static inline float GAMEPLAY_SWIPE_DURATION_THRESHOLD = 0.1f;
  static inline float SWIPE_LENGTH_THRESHOLD = 65;       // pixels
  static inline float SWIPE_AFTER_TAP_LENGTH_THRESHOLD = 95;

  static inline bool touchingStick = false;              // in this frame
  static inline bool stickPastDeadZone = false;
  TouchInfo uiTouch;                                     // the newest finger, as menus and touch buttons see it

  // As if a finger did. What gestures press lasts until their next frame.
  void SetMobileButtonState(bool held, InputAction action);
  void SetMobileButtonDownState(bool down, InputAction action);

  // --- for developers, see DebugOptions ------------------------------------------------------------------------

  void UpdateJoystickInput();                            // the stick follows the keys that move it
  void OverrideDebugJoystick();
  void OverrideDebugInput(InputAction action);
  std::string DebugDisplay() const;

  // --- game pads -----------------------------------------------------------------------------------------------

  void StartRumble(int level, float duration, RumblePriority priority);   // duration 0: until stopped
  void StartRumbleWithDelay(int level, float duration, RumblePriority priority);
  void StopRumble();
  float GetRumbleIntensity() const;                      // -1 without a pad
  bool IsPlayingRumble() const { return GetRumbleIntensity() > 0; }
  RumblePriority CurrentRumblePriority();

  ControllerType GetConnectedControllerType() const { return ControllerType::None; }
  bool HasControllerConnected() const { return false; }  // this edition is played by touch
  bool HasPS4ControllerAttached() const;
  void SetControllerLight(const Color& color);

  void OnCreate() override;
  void OnStart() override;
  void OnUpdate() override;
  void OnDestroy() override;
  void OnJoystickConnected(Joystick& joystick) override;
  void OnGameEnded() override;

 private:
  static constexpr std::size_t TouchesRead = 2;
  static constexpr int ActionCount = static_cast<int>(InputAction::Count);
  static constexpr int DirectionCount = static_cast<int>(InputJoystick::Count);
  struct RumbleData {
    int Intensity = -1;
    float Duration = 0;
    RumblePriority Priority = RumblePriority::Medium;
  };

  InputState StateOf(InputAction action) const;
  void UpdateActions();
  void LockActions();
  void ApplyForcedInput();

  void UpdateMobileInput();
  void ResetMobileInput();
  void UpdateUITouch(const Touch& touch);
  bool UpdateGameplayTouch(TouchInfo& info, const Touch& touch, bool begins);   // false: the game must not see it
  void RecognizeSwipe(TouchInfo& info);
  void PressGesture(const TouchInfo& info);
  void MoveStick(const TouchInfo& info, Vector2 position);

  void UpdateRumble();

  ::Talvo::Rumble Rumble;
  Vector2 m_StickInput;
  std::array<InputState, ActionCount> m_ActionStates{};
  bool m_HasTimePassed = true;                                // in the last frame
  std::array<bool, ActionCount> m_OverwrittenActions{};
  std::array<bool, DirectionCount> m_OverwrittenJoystick{};
  std::array<bool, ActionCount> m_MobileButtonStates{};       // held by a finger in this frame
  std::array<bool, ActionCount> m_MobileButtonDownStates{};   // since this frame
  std::array<TouchInfo, 2> gameplayTouch;                     // left and right half of the screen
  std::array<int, TouchesRead> m_Fingers{-1, -1};             // that the game saw in the last frame
  int m_UIFinger = -1;                                        // of uiTouch

  InputMaps m_CurrentInputMap = InputMaps::None;
  std::uint64_t m_LastFrameInGame = 0;                        // the pause menu opens before its fingers are read
  InputMaps revertInputMap = InputMaps::None;
  bool allowInputMapChanges = true;

  bool pause_press = false, pre_pause_press = false;
  bool cancel_press = false, pre_cancel_press = false;
  bool pre_screenshot_press = false;

  RumblePriority m_CurrentRumblePriority = RumblePriority::Low;
  Timer m_RumbleRequestTimer;
  RumbleData m_RumbleRequestData;
};

}  // namespace Talvo
