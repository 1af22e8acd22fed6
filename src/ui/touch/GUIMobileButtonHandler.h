#pragma once
// The touch controls on the screen: a stick where the left thumb came down, a ripple under each new touch, dots along a
// swipe, a hint after a long rest, and the pause and picture buttons. It only shows what the input manager decided.

#include <array>
#include <vector>

#include "core/Game.h"
#include "platform/animation/Animator.h"
#include "ui/touch/PollingPauseButton.h"
#include "ui/touch/PollingScreenShotButton.h"

namespace Talvo {

class MorvDebugTouchController;

// Grows while its finger is down, then fades.
struct TapRipple {
  Ref<Image> graphic;
  RECORD(TapRipple);

  enum class Phase { Idle, ScaleIn, FadeOut } phase = Phase::Idle;
  bool detected = false;              // a touch began in this frame
  bool pressing = false;              // its finger is still down
  int fingerId = 0;
  float duration = 0;                 // seconds in the phase
  Vector2 position;                   // canvas units
  float scale = 0, intermediateScale = 0;
};

class GUIMobileButtonHandler : public Component {
  COMPONENT(GUIMobileButtonHandler, Component);

 public:
  static constexpr int StepOrder = 10;   // after its buttons have taken their taps: a tap that none took hides them

  NESTED_ENUM_TABLE(State, Hidden = 0, Show = 1, Showing = 2);   // of the animator

  // Positions are pixels.
  void UpdateJoystickCenter(Vector2 position) { joystickCenter = ToCanvas(position); }
  void UpdateLeftPartTouchPosition(Vector2 position) { joystickTouchPosition = ToCanvas(position); }
  void DoTriggerSwipeAnimation(Vector2 beginPosition, bool isDown, float speed);
  static Routine SwipeDot(Ref<Image> dot, Color color, float scale, float speed);   // lights up and fades

  void OnEnablePauseMenu();
  void OnDisablePauseMenu();

  void OnCreate() override;
  void OnStart() override;
  void OnUpdate() override;
  void OnDisable() override;

 private:
  static constexpr int MostDots = 12;

  Vector2 ToCanvas(Vector2 pixels) const;
  bool CanShow2() const;              // the game runs and listens to fingers
  bool CanShow() const { return joystickMarkerVisible && CanShow2(); }
  bool CanShowOtherElements() const;
  void CheckIfShouldHide(const Scene& scene);

  void UpdateButtons();
  void UpdateVisibility();
  void UpdateIdleTime();
  void Show();
  void Hide();
  void ShowBreatheEffect(bool show);
  void HideJoystickMarker();

  void UpdateJoystick();
  void UpdateTapRipples();
  void UpdateSwipeDots();
  void ResetSwipeDots();
  Routine SwipeDots(float speed);

  Ref<Animator> m_Animator;
  Ref<PollingPauseButton> m_pauseButton;
  Ref<PollingScreenShotButton> m_screenShotButton;
  Ref<SceneObject> BreatheEffect;
  Ref<CanvasGroup> m_CanvasToHideOnPause;
  Ref<MorvDebugTouchController> controller;
  State m_State = State::Hidden;
  bool m_ShouldHide = false;          // the scene is none to play in
  bool canShowTapAndSwipes = false;

  Ref<RectTransform> joystickRect, joystickMarkerRect;
  Ref<Image> joystickGraphic, joystickCircleGraphic, joystickMarker;
  Vector2 joystickCenter, joystickTouchPosition;   // canvas units
  bool joystickMarkerVisible = false;
  bool markerAlphaWasShowThisTap = false;          // the marker was fully shown during this touch

  float TIME_TO_HIDE = 5;             // seconds without a touch
  float noPlayerInputCounter = 0;
  float noInputWhileInputable = 0;

  TapRipple leftTap, rightTap;
  Color initialTapColor;

  Ref<RectTransform> swipeDotParentRectTransform;
  std::vector<Ref<Image>> swipeDotImages;          // one a dot
  bool swipeRequested = false;
  bool isSwipeDown = false;
  float currentSwipeSpeed = 1;
  Vector2 swipeAnimationPosition;
  RoutineHandle mainSwipeRoutine;
  std::array<RoutineHandle, MostDots> individualSwipeRoutineArray;
};

}  // namespace Talvo
