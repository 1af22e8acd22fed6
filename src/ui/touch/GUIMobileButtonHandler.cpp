/*
 * Draws the answer to the player's fingers: a stick, two tap ripples and a trail of swipe dots,
 * and decides when these and the buttons may be seen. OnUpdate runs the parts in a set order; the
 * stick goes before the ripples because it sets joystickMarkerVisible, which ends the growth of
 * the left ripple. That flag also feeds CanShow, so the animator reacts to it one frame later.
 * Touches come in as pixels and are kept in canvas units. A swipe is only noted when it is
 * triggered and is drawn by routines started from the next OnUpdate.
 */
#include "ui/touch/GUIMobileButtonHandler.h"

#include <algorithm>

#include "core/boot/MainManager.h"
#include "core/scenes/ChapterManager.h"
#include "core/scenes/WorldManager.h"
#include "core/time/Easing.h"
#include "input/CustomInputManager.h"
#include "input/MorvDebugTouchController.h"
#include "platform/drawing/Screen.h"
#include "platform/scene/Scene.h"
#include "platform/system/Clock.h"

namespace Talvo {

constexpr float TIME_TO_SHOW = 30;            // seconds without a touch until the breathe hint shows

constexpr float JOYSTICK_RANGE = 80;          // canvas units
constexpr float JOY_INITIAL_SCALE = 1.4f, JOY_FINAL_SCALE = 0.8f;

constexpr float TAP_SCALE_DURATION = 0.3f;    // seconds
constexpr float TAP_INITIAL_SCALE = 0.25f, TAP_FINAL_SCALE = 1.4f;
constexpr float TAP_DELTA_SCALE = 0.4f;       // growth during the fade
constexpr float TAP_INITIAL_ALPHA = 0.6f;
constexpr float TAP_FADE_OUT_DURATION = 0.2f;

constexpr float SWIPE_DOT_INTERVAL = 0.03f;   // seconds from dot to dot
constexpr float SWIPE_IN_TIME = 0.09f, SWIPE_OUT_TIME = 1;   // at speed 1
constexpr float SWIPE_ALPHA = 0.9f;
constexpr float SlowestSwipe = 0.8f, FastestSwipe = 3;

constexpr std::size_t TouchesShown = 2;
constexpr Color clearWhite{1, 1, 1, 0};

FIELDS(TapRipple, graphic);
FIELDS(GUIMobileButtonHandler, m_Animator, m_pauseButton, m_screenShotButton, BreatheEffect, m_CanvasToHideOnPause,
       joystickRect, joystickMarkerRect, joystickGraphic, joystickCircleGraphic, joystickMarker, TIME_TO_HIDE, leftTap,
       rightTap, swipeDotParentRectTransform, swipeDotImages);

namespace {

std::span<const Touch> ShownTouches() {
  std::span<const Touch> touches = Input::Touches();
  return touches.first(std::min(touches.size(), TouchesShown));
}
// Takes pixels, so it is asked before ToCanvas. The exact middle counts as right.
bool InLeftHalf(Vector2 position) { return position.x < static_cast<float>(Screen::Width()) / 2; }

void SetScale(const Component& part, float scale) { part.Object().SetLocalScale({scale, scale, 1}); }

}  // namespace

// --- life ------------------------------------------------------------------------------------------------------

void GUIMobileButtonHandler::OnCreate() {
  // The callback can outlast this component, so it holds a Ref and tests it before use.
  Scenes::OnLoaded([self = Ref<GUIMobileButtonHandler>(this)](Scene& scene) {
    if (self && self->IsActiveAndEnabled()) self->CheckIfShouldHide(scene);
  });
}

void GUIMobileButtonHandler::CheckIfShouldHide(const Scene& scene) {
  using SceneID = WorldManager::SceneID;
  SceneID id = WorldManager::FindSceneID(scene);
  if (id == SceneID::Common_Gameplay) return;   // it comes with all others and says nothing
  m_ShouldHide = WorldManager::IsMenuScene(id);
}

void GUIMobileButtonHandler::OnStart() {
  joystickMarker->color = joystickGraphic->color = joystickCircleGraphic->color = clearWhite;
  // Read before the first ripple update, which sets the alpha of an idle ripple to 0. Both ripples
  // take their colour from this one.
  initialTapColor = leftTap.graphic->color;
  ResetSwipeDots();
  controller = GetComponent<MorvDebugTouchController>();
  ShowBreatheEffect(false);
}

void GUIMobileButtonHandler::OnDisable() { ShowBreatheEffect(false); }

void GUIMobileButtonHandler::OnUpdate() {
  UpdateButtons();
  UpdateVisibility();
  UpdateIdleTime();
  UpdateJoystick();
  canShowTapAndSwipes = CanShowOtherElements();
  UpdateTapRipples();
  UpdateSwipeDots();
}

// --- what may be shown -----------------------------------------------------------------------------------------

Vector2 GUIMobileButtonHandler::ToCanvas(Vector2 pixels) const {
  const auto* canvas = Object().GetInParents<Canvas>();
  // At a scale factor of 2, 300 pixels become 150 units; without a canvas pixels are used as they
  // are.
  return canvas ? pixels / canvas->ScaleFactor() : pixels;
}

bool GUIMobileButtonHandler::CanShow2() const {
  const CustomInputManager* input = MainManager::InputManager();
  const ChapterManager* chapters = MainManager::ChapterManager();
  return !m_ShouldHide && input && input->IsGameplayInputEnabled && !input->HasControllerConnected() &&
         !(chapters && chapters->IsLoadingChapter()) && !MainManager::IsCinematic();
}
bool GUIMobileButtonHandler::CanShowOtherElements() const {
  // CanShow2 has to come first: it is what proves that the input manager exists.
  return CanShow2() && MainManager::InputManager()->IsMobileGameplay;
}

// The touch that made the pause button appear must not hide it as it ends.
static bool InTopCorner(Vector2 position) {
  return MorvDebugTouchController::CheckTopLeft(position) || MorvDebugTouchController::CheckTopRight(position);
}

void GUIMobileButtonHandler::UpdateButtons() {
  const CustomInputManager* input = MainManager::InputManager();
  // True only if there is an input manager, so the later branches for the pause button can use
  // input without a test.
  bool canShow = CanShowOtherElements();
  if (m_pauseButton) {
    if (!canShow) {
      if (m_pauseButton->IsActiveAndEnabled()) m_pauseButton->FastHide();
    } else if (controller && (controller->IsTopLeft() || controller->IsTopRight())) {
      m_pauseButton->Show();
    } else if (input->uiTouch.moveTypeDetectedThisFrame && !InTopCorner(input->uiTouch.pos)) {
      m_pauseButton->Hide();
    }
  }
  if (m_screenShotButton && m_screenShotButton->IsActiveAndEnabled()) {
    if (!canShow && input && input->WantsToScreenShotMenu()) m_screenShotButton->HideOnMenuOpen();
    if (m_ShouldHide) m_screenShotButton->Hide();
  }
}

void GUIMobileButtonHandler::UpdateVisibility() {
  // Hidden goes to Show, and to Showing once the animator has arrived there. During Show a lost
  // CanShow is not acted on here; only the idle time can hide it then.
  if (m_State == State::Showing && !CanShow()) {
    Hide();
  } else if (m_State == State::Show && m_Animator->CurrentState().IsName("Showing")) {
    m_State = State::Showing;
  } else if (m_State == State::Hidden && CanShow()) {
    Show();
  }
}

void GUIMobileButtonHandler::UpdateIdleTime() {
  if (!Input::Touches().empty()) {
    noPlayerInputCounter = noInputWhileInputable = 0;
  } else {
    noPlayerInputCounter += Clock::Delta();
    // Stands still in menu scenes, so time spent there does not bring the hint nearer.
    if (!m_ShouldHide) noInputWhileInputable += Clock::Delta();
  }
  if (noPlayerInputCounter > TIME_TO_HIDE) {
    if (m_State != State::Hidden) Hide();
  } else if (m_State == State::Hidden && CanShow()) {
    Show();
  }
  // Comes after Hide, which turns the hint off. It asks CanShow2 since CanShow needs a stick in
  // view, and after a long rest there is none.
  ShowBreatheEffect(noInputWhileInputable > TIME_TO_SHOW && CanShow2());
}

void GUIMobileButtonHandler::Show() {
  m_State = State::Show;
  m_Animator->SetBool("Show", true);
}
void GUIMobileButtonHandler::Hide() {
  ShowBreatheEffect(false);
  m_State = State::Hidden;
  m_Animator->SetBool("Show", false);
}
void GUIMobileButtonHandler::ShowBreatheEffect(bool show) {
  if (BreatheEffect) BreatheEffect->SetActive(show);
}

void GUIMobileButtonHandler::OnEnablePauseMenu() {
  ShowBreatheEffect(false);
  if (m_CanvasToHideOnPause) m_CanvasToHideOnPause->alpha = 0;
}
void GUIMobileButtonHandler::OnDisablePauseMenu() {
  if (m_CanvasToHideOnPause) m_CanvasToHideOnPause->alpha = 1;
}

// --- the stick -------------------------------------------------------------------------------------------------

void GUIMobileButtonHandler::HideJoystickMarker() {
  joystickMarkerVisible = false;
  joystickMarker->color.a = joystickGraphic->color.a = 0;
}

void GUIMobileButtonHandler::UpdateJoystick() {
  for (const Touch& touch : ShownTouches()) {
    if (!InLeftHalf(touch.position)) continue;
    joystickTouchPosition = ToCanvas(touch.position);
    if (touch.phase == TouchPhase::Began) joystickCenter = joystickTouchPosition;
  }
  joystickRect->anchoredPosition = joystickCenter;

  if (!CustomInputManager::touchingStick || !CanShow2()) {
    HideJoystickMarker();
    markerAlphaWasShowThisTap = false;
    joystickMarkerRect->Object().SetLocalRotation(Quaternion::AroundZ(90));
    SetScale(*joystickRect, 0);
    return;
  }
  Vector2 way = joystickTouchPosition - joystickCenter;
  // atan2(x, y) is measured from straight up; 90 minus it is measured from the right. A pull to
  // the right gives 90 - 90 = 0, a pull upward 90 - 0 = 90, the same angle as at rest.
  joystickMarkerRect->Object().SetLocalRotation(Quaternion::AroundZ(90 - std::atan2(way.x, way.y) * RadToDeg));
  bool pastDeadZone = CustomInputManager::stickPastDeadZone;
  // Once past the dead zone the marker stays noted until HideJoystickMarker, even if the finger
  // comes back to the centre.
  joystickMarkerVisible |= pastDeadZone;

  // 0 up to 80 units, 0.5 at 120 and 1 from 160 on. At 120 the stick has shrunk from 1.4 to 1.1.
  float pastRange = Clamp01((Length(way) - JOYSTICK_RANGE) / JOYSTICK_RANGE);
  SetScale(*joystickRect, Lerp(JOY_INITIAL_SCALE, JOY_FINAL_SCALE, pastRange));
  float marker = pastDeadZone ? pastRange : 0;
  joystickMarker->color.a = marker;
  // Holds for the rest of the touch once the pull has passed 156 units, 80 + 0.95 * 80; until then
  // joystickGraphic stays clear.
  markerAlphaWasShowThisTap |= marker > 0.95f;
  joystickGraphic->color.a = markerAlphaWasShowThisTap ? MorvEasing::MoveRamp(0, 0.1f, 1, 0, marker) : 0;
}

// --- ripples ---------------------------------------------------------------------------------------------------

void GUIMobileButtonHandler::UpdateTapRipples() {
  leftTap.detected = rightTap.detected = false;
  for (const Touch& touch : ShownTouches()) {
    if (touch.phase == TouchPhase::Began) {
      TapRipple& tap = InLeftHalf(touch.position) ? leftTap : rightTap;
      tap.detected = tap.pressing = true;
      tap.fingerId = touch.fingerId;
      tap.position = ToCanvas(touch.position);
    } else if (touch.phase == TouchPhase::Ended || touch.phase == TouchPhase::Canceled) {
      // A lift is matched by finger, not by side, since a finger may cross the middle. pressing is
      // tested because an old fingerId stays behind after a lift and the number may come again.
      TapRipple& tap = leftTap.pressing && leftTap.fingerId == touch.fingerId ? leftTap : rightTap;
      if (tap.fingerId == touch.fingerId) tap.pressing = false;
    }
  }
  // Without this a marker left from before would end the growth of the new left ripple in its
  // first frame.
  if (canShowTapAndSwipes && leftTap.detected) HideJoystickMarker();

  for (TapRipple* tap : {&leftTap, &rightTap}) {
    Color& color = tap->graphic->color;
    if (!canShowTapAndSwipes) {
      // Idle leads to the last branch below, which clears alpha and scale in this same frame.
      tap->phase = TapRipple::Phase::Idle;
    } else if (tap->detected) {
      tap->phase = TapRipple::Phase::ScaleIn;
      tap->duration = 0;
      color = initialTapColor.WithAlpha(TAP_INITIAL_ALPHA);
      tap->graphic->GetComponent<RectTransform>()->anchoredPosition = tap->position;
    }
    tap->duration += Clock::Delta();
    if (tap->phase == TapRipple::Phase::ScaleIn) {
      tap->scale = Lerp(TAP_INITIAL_SCALE, TAP_FINAL_SCALE, tap->duration / TAP_SCALE_DURATION);
      bool becomesStick = tap == &leftTap && joystickMarkerVisible;
      if (tap->duration > TAP_SCALE_DURATION || !tap->pressing || becomesStick) {
        tap->phase = TapRipple::Phase::FadeOut;
        tap->duration = 0;
        // The fade goes on from the size reached: let go at 0.15 seconds, the ripple is at 0.825
        // and grows to 1.225.
        tap->intermediateScale = tap->scale;
      }
    } else if (tap->phase == TapRipple::Phase::FadeOut) {
      float progress = MorvEasing::SineEaseOut(tap->duration / TAP_FADE_OUT_DURATION);
      color.a = Lerp(initialTapColor.a, 0.0f, progress);
      tap->scale = tap->intermediateScale + TAP_DELTA_SCALE * progress;
      if (tap->duration > TAP_FADE_OUT_DURATION) tap->phase = TapRipple::Phase::Idle;
    } else {
      color.a = tap->scale = 0;
    }
    SetScale(*tap->graphic, tap->scale);
  }
}

// --- swipes ----------------------------------------------------------------------------------------------------

void GUIMobileButtonHandler::DoTriggerSwipeAnimation(Vector2 beginPosition, bool isDown, float speed) {
  // Only noted here; a second request before the next OnUpdate replaces the first.
  swipeRequested = true;
  isSwipeDown = isDown;
  swipeAnimationPosition = ToCanvas(beginPosition);
  // The lower limit also keeps SwipeDot from dividing by zero. At 0.8 a dot takes 1.25 seconds to
  // fade out, at 3 a third of a second.
  currentSwipeSpeed = Clamp(speed, SlowestSwipe, FastestSwipe);
}

void GUIMobileButtonHandler::UpdateSwipeDots() {
  // While nothing may be shown this goes on to the end in each frame: running dots are stopped and
  // a request is dropped, not kept for later.
  if (!swipeRequested && canShowTapAndSwipes) return;
  swipeRequested = false;
  swipeDotParentRectTransform->anchoredPosition = swipeAnimationPosition;
  swipeDotParentRectTransform->Object().SetLocalRotation(Quaternion::AroundZ(isSwipeDown ? 180.0f : 0.0f));
  // The dots run as routines of their own, so stopping the main one is not enough. They are
  // cleared after that, or a running dot would paint itself again.
  mainSwipeRoutine.Stop();
  for (RoutineHandle& dot : individualSwipeRoutineArray) dot.Stop();
  ResetSwipeDots();
  if (canShowTapAndSwipes) mainSwipeRoutine = StartRoutine(*this, SwipeDots(currentSwipeSpeed));
}

void GUIMobileButtonHandler::ResetSwipeDots() {
  for (const Ref<Image>& dot : swipeDotImages) {
    dot->color = clearWhite;
    SetScale(*dot, 0);
  }
}

Routine GUIMobileButtonHandler::SwipeDots(float speed) {
  // No more than MostDots, the size of the array of handles. Speed does not touch the gap between
  // dots: the twelfth starts about 0.33 seconds after the first.
  for (std::size_t i = 0; i < std::min<std::size_t>(swipeDotImages.size(), MostDots); ++i) {
    individualSwipeRoutineArray[i] = StartRoutine(*this, SwipeDot(swipeDotImages[i], Color::White, 1, speed));
    co_await Seconds(SWIPE_DOT_INTERVAL);
  }
}

Routine GUIMobileButtonHandler::SwipeDot(Ref<Image> dot, Color color, float scale, float speed) {
  SetScale(*dot, scale);
  float from = 0;
  struct Fade { float seconds, alpha; };
  for (Fade fade : {Fade{SWIPE_IN_TIME / speed, SWIPE_ALPHA}, Fade{SWIPE_OUT_TIME / speed, 0}}) {
    for (float time = 0; time < fade.seconds; time += Clock::Delta()) {
      dot->color = color.WithAlpha(Lerp(from, fade.alpha, MorvEasing::QuadraticEaseOut(time / fade.seconds)));
      co_await NextFrame();
    }
    // The rise can end short of SWIPE_ALPHA, so the fall starts from the alpha last drawn and does
    // not jump.
    from = dot->color.a;
  }
  // The last step of the loop lies short of the end and can leave a little alpha behind.
  dot->color = color.WithAlpha(0);
}

}  // namespace Talvo
