/*
 * Turns presses on a developer menu into state that other code can poll. Button handlers set
 * static flags, OnLateUpdate ends the short-lived ones, and OnUpdate opens and closes the menu by
 * the corners that MorvDebugTouchController reports. Other buttons act at once: they call the
 * publisher's session, unlock progress, or change input and jump settings and show the new value.
 * The flags and those settings are static, so they belong to no single menu object and outlast it.
 */
#include "debug/MorvDebugMobileMenu.h"

#include "core/Needed.h"
#include "core/boot/MainManager.h"
#include "core/device/MorvSettings.h"
#include "input/CustomInputManager.h"
#include "input/MorvDebugTouchController.h"
#include "platform/system/Clock.h"
#include "publisher/services/MorvOstrelManager.h"
#include "save/progress/PlayerProgressionManager.h"
#include "ui/FrameRate.h"

namespace Talvo {

// One press moves a setting by one step, down with direction -1 and up with 1.
constexpr float SwipeDurationStep = 0.05f;   // seconds
constexpr float SwipeLengthStep = 1;         // pixels
constexpr float JumpBoostStep = 0.1f;

// touchController is not listed, since OnStart fetches it from the same object.
FIELDS(MorvDebugMobileMenu, fullMenu, swipeDurationText, swipeLengthText, invertText, jumpBoostText, m_StudioPage);
FIELDS(MorvDebugSettings);
OPERATIONS(MorvDebugMobileMenu, PauseDown, PauseUp, ResumeDown, ResumeUp, SlowDown, SlowUp, FastDown, FastUp,
           CameraZoomInDown, CameraZoomInUp, CameraZoomOutDown, CameraZoomOutUp, CameraResetDown, CameraResetUp,
           GhostDown, GhostUp, ChapterLessDown, ChapterMoreDown, ChapterGoDown, ChapterGoUp, PowerDown, ColorDown,
           SwipeDurationLessDown, SwipeDurationMoreDown, SwipeLengthLessDown, SwipeLengthMoreDown, JumpBoostLessDown,
           JumpBoostMoreDown, InvertDown);

static void Show(platform::Text* label, float value) {
  char text[32];
  // %g drops trailing zeros, so 0.50 reads 0.5, and rounds to six significant digits, which hides
  // the small errors of repeated float steps.
  std::snprintf(text, sizeof text, "%g", static_cast<double>(value));
  if (label) label->text = text;
}

void MorvDebugMobileMenu::OnCreate() {
  // The menu starts hidden to agree with menuEnabled, which starts false.
  if (!MainManager::DebugOptions()) World::Destroy(static_cast<Component&>(*this));
  else SetActive(fullMenu, false);
}

void MorvDebugMobileMenu::OnStart() { touchController = GetComponent<MorvDebugTouchController>(); }

void MorvDebugMobileMenu::OnUpdate() {
  const MorvDebugTouchController* corners = touchController;
  if (!corners) return;
  // togglePressed marks the gesture as taken until both corners are free. Lifting one finger and
  // putting it back does not toggle again. Without this the menu would flip on every frame of the
  // touch.
  if (togglePressed) {
    togglePressed = corners->IsBottomLeft() || corners->IsBottomRight();
  } else if (corners->IsBottomLeft() && corners->IsBottomRight()) {
    togglePressed = true;
    menuEnabled = !menuEnabled;
    UpdateMenuVisibility();
  }
}

void MorvDebugMobileMenu::UpdateMenuVisibility() {
  SetActive(fullMenu, menuEnabled);
  if (MorvFPSActivator* fps = MorvFPSActivator::Instance()) fps->ToggleCounter(menuEnabled);
}

void MorvDebugMobileMenu::OnLateUpdate() {
  // Ends justPressed with the frame; pressed stays true until the button's Release.
  for (FlagState& flag : s_Flags) flag.justPressed = false;
  // A ghost flag survives the late update of the frame that set it and falls in the next one. Set
  // in frame 10, it is kept at the end of 10 and cleared at the end of 11, so code that ran before
  // the button in frame 10 still sees it in 11.
  ghostJustPressed &= frameGhostPressed == Clock::FrameCount();
  ghostJustReleased &= frameGhostReleased == Clock::FrameCount();
}

void MorvDebugMobileMenu::GhostDown() {
  ghostJustPressed = true;
  frameGhostPressed = Clock::FrameCount();
  // Works as a latch. The first press turns ghostEnabled on, and GhostUp ignores its release; the
  // second press turns it off, and its release is reported. A reader thus sees press, press,
  // release.
  ghostEnabled = !ghostEnabled;
}
void MorvDebugMobileMenu::GhostUp() {
  if (ghostEnabled) return;
  ghostJustReleased = true;
  frameGhostReleased = Clock::FrameCount();
}

// --- the publisher -----------------------------------------------------------------------------------------------

void MorvDebugMobileMenu::ChapterLessDown() {
  if (MorvOstrelManager* session = MorvOstrelManager::Instance())
    session->KEVA_ShowPopup("Title - KEVA_ShowPopup", "Message - KEVA_ShowPopup");
}
void MorvDebugMobileMenu::ChapterMoreDown() {
  if (MorvOstrelManager* session = MorvOstrelManager::Instance())
    session->KEVA_ShowPopupAndForceLogout("Title - KEVA_ShowPopupAndForceLogout",
                                          "Message - KEVA_ShowPopupAndForceLogout");
}
void MorvDebugMobileMenu::ChapterGoDown() {
  MorvOstrelManager* session = MorvOstrelManager::Instance();
  if (session && !m_StudioPage.empty()) session->KEVA_ShowUrl(m_StudioPage);
}

// --- progress, tuning --------------------------------------------------------------------------------------------

void MorvDebugMobileMenu::PowerDown() {
  for (CharacterPower power : PlayerProgressionManager::Powers)
    if (power != CharacterPower::Dive) MainManager::PlayerProgression()->UnlockPower(power, false);
}

void MorvDebugMobileMenu::ColorDown() {
  for (ColorManager::ColorType color : ColorManager::StoryOrder) MainManager::ColorManager()->QuickUnlockColor(color);
}

void MorvDebugMobileMenu::TuneSwipeDuration(float direction) {
  float& threshold = CustomInputManager::GAMEPLAY_SWIPE_DURATION_THRESHOLD;
  // threshold is a reference, so this writes the setting itself. It stops at 0: from 0.03 a step
  // down gives -0.02, which becomes 0.
  threshold = Max(threshold + direction * SwipeDurationStep, 0.0f);
  Show(swipeDurationText, threshold);
}
void MorvDebugMobileMenu::TuneSwipeLength(float direction) {
  float& threshold = CustomInputManager::SWIPE_LENGTH_THRESHOLD;
  threshold = Max(threshold + direction * SwipeLengthStep, 0.0f);
  Show(swipeLengthText, threshold);
}
void MorvDebugMobileMenu::TuneJumpBoost(float direction) {
  // Has no lower limit, unlike the two thresholds, so enough steps down make it negative.
  MorvSettings::JUMP_BOOST += direction * JumpBoostStep;
  Show(jumpBoostText, MorvSettings::JUMP_BOOST);
}
void MorvDebugMobileMenu::InvertDown() {
  MorvSettings::disableInvert = !MorvSettings::disableInvert;
  // "!I" shows while inversion is disabled. The setting changes even when there is no label.
  if (invertText) invertText->text = MorvSettings::disableInvert ? "!I" : "I";
}

}  // namespace Talvo
