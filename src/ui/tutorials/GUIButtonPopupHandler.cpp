/*
 * Takes one tutorial at a time from ShowTutorial through Select and ShowPopup to the animator, and
 * OnUpdate then follows it frame by frame. The Lessons table says for each id which gesture to
 * show, when it may be seen and what ends it. Hide puts the popup out of sight but keeps its id,
 * so it comes back once MayShow holds again; EndCurrentTutorial drops the id, after which the
 * object switches itself off. ShowPopup requests the hints for fingers by flags, which OnUpdate
 * uses up.
 */
#include "ui/tutorials/GUIButtonPopupHandler.h"

#include "character/CharacterComponent.h"
#include "character/EnvironmentInteraction.h"
#include "character/MainCharacterContextFSM.h"
#include "character/controller/CharacterController2D.h"
#include "core/boot/MainManager.h"
#include "core/scenes/ChapterManager.h"
#include "save/progress/PlayerProgressionManager.h"
#include "ui/touch/GUIMobileButtonHandler.h"

namespace Talvo {

constexpr float TAP_INITIAL_ALPHA = 0.6f;
// The slow interval is DotInterval / SlowSwipe, 0.03 / 0.25 = 0.12, so change the three together.
constexpr float DotInterval = 0.03f, SlowDotInterval = 0.12f;   // seconds from dot to dot
constexpr float SlowSwipe = 0.25f;
constexpr float DotScale = 0.7f;
constexpr Color LightPaper{0.94f, 0.91f, 0.85f, 0.85f}, DarkPaper{0.13f, 0.16f, 0.2f, 0.6f};

FIELDS(GUIButtonPopupHandler, m_Animator, m_CanvasToHideOnPause, m_Popups, rightTapGraphic);

// --- what there is to learn ------------------------------------------------------------------------------------------

namespace {

using InputAction = CustomInputManager::InputAction;
using Test = bool (*)(CharacterComponent&);

// What a PopupId stands for. mayShow decides whether the popup comes up and stays; ends is asked
// only in the state Showing. The action picks the key or button that the popup names.
struct Lesson {
  PopupType gesture;
  InputAction action;
  Test mayShow, ends;
};

bool Always(CharacterComponent&) { return true; }
bool Never(CharacterComponent&) { return false; }        // ended by whoever asked for it
bool Stands(CharacterComponent& girl) { return girl.Controller()->IsGrounded(); }
bool IsInAir(CharacterComponent& girl) { return !Stands(girl); }
bool IsAmongButterflies(CharacterComponent& girl) { return girl.Environment()->IsInLightnessFlap(); }
bool Dives(CharacterComponent& girl) { return girl.ContextFSM()->IsInDive(); }
bool IsNoStone(CharacterComponent& girl) { return !girl.ContextFSM()->IsInHeavyGround(); }
bool IsHeavy(CharacterComponent& girl) { return !IsNoStone(girl) || girl.ContextFSM()->IsInHeavyInAir(); }
bool Glides(CharacterComponent& girl) { return girl.ContextFSM()->IsInLightnessGlide(); }
bool Flaps(CharacterComponent& girl) { return girl.ContextFSM()->IsInLightnessFlap(); }
bool Boosts(CharacterComponent& girl) { return girl.ContextFSM()->IsInDiveBoost(); }
bool Sings(CharacterComponent& girl) { return girl.ContextFSM()->IsInSing(); }

// Indexed by PopupId, so the rows must stand in the order of that enum; the assertion below checks
// only their number.
constexpr Lesson Lessons[] = {
    /* Heavy */ {PopupType::MobileSwipeDown, InputAction::Heavy, IsNoStone, IsHeavy},
    /* Glide */ {PopupType::MobileTap, InputAction::Lightness, IsInAir, Glides},
    /* Flap */ {PopupType::MobileTap, InputAction::Lightness, IsAmongButterflies, Flaps},
    /* Dive */ {PopupType::MobileTap, InputAction::DiveBoost, Dives, Boosts},
    /* Sing */ {PopupType::MobileSwipeUp, InputAction::Sing, Stands, Sings},
    /* SingPlanets */ {PopupType::MobileSwipeUp, InputAction::Sing, Stands, Sings},
    /* SingRebuildHand */ {PopupType::MobileSwipeUp, InputAction::Sing, Always, Never},
    /* HeavyTotem */ {PopupType::MobileSwipeDown, InputAction::Heavy, IsInAir, IsHeavy},
    /* SingColossus */ {PopupType::MobileSwipeUp, InputAction::Sing, Always, Never},
    /* FlapAgain */ {PopupType::MobileTap, InputAction::Lightness, IsAmongButterflies, Flaps},
    /* Movement */ {PopupType::MobileMovement, InputAction::Lightness, Always, Never},
    /* Jump */ {PopupType::MobileTap, InputAction::Lightness, Always, Never}};
static_assert(std::size(Lessons) == static_cast<std::size_t>(PopupId::Count));

const Lesson& LessonOf(PopupId id) { return Lessons[static_cast<std::size_t>(id)]; }

}  // namespace

// --- asked for -------------------------------------------------------------------------------------------------------

bool GUIButtonPopupHandler::UsesController() const { return MainManager::InputManager()->HasControllerConnected(); }

// Without a controller the type asked for gives only the colour, and the lesson's gesture picks
// the popup: Sing in White becomes the MobileSwipeUp popup with white words. With a controller the
// type itself picks the popup.
void GUIButtonPopupHandler::ShowTutorial(PopupType type, PopupId popupId) {
  if (!m_Animator || popupId == PopupId::Count || MainManager::PlayerProgression()->IsTutorialCompleted(popupId)) return;
  if (UsesController()) {
    if (popupId == PopupId::Movement || popupId == PopupId::Jump) return;
  } else {
    IsPopupBlack = type != PopupType::White;
    type = LessonOf(popupId).gesture;
  }
  // OnUpdate may have switched the object off after the last tutorial.
  Object().SetActive(true);
  m_DelayTimer.Stop();
  m_CurrentPopupId = popupId;
  Select(type);
  ShowPopup();
}

// The pointer leads into m_Popups, so that vector must not grow or shrink while it is held. If no
// popup has the type it stays null, and ShowPopup then does nothing.
void GUIButtonPopupHandler::Select(PopupType type) {
  m_CurrentShowingPopup = nullptr;
  for (PopupConfig& popup : m_Popups) {
    if (popup.Object) popup.Object->SetActive(popup.Type == type);
    if (popup.Type == type) m_CurrentShowingPopup = &popup;
  }
}

void GUIButtonPopupHandler::ShowPopup() {
  if (!m_CurrentShowingPopup) return;
  rightTapDetected |= m_CurrentShowingPopup->Type == PopupType::MobileTap;
  swipeRequested |= IsSwipe();
  if (!UsesController()) ColorPopup();
  m_CurrentShowingPopup->SetupPopup(LessonOf(m_CurrentPopupId).action, m_CurrentPopupId);
  // Not the moment yet: the id stays, and OnUpdate calls this method again once MayShow holds.
  if (!MayShow()) return Hide();
  m_State = State::Show;
  m_Animator->SetBool("Show", true);
}

void GUIButtonPopupHandler::EndCurrentTutorial() {
  m_CurrentShowingPopup = nullptr;
  m_CurrentPopupId = PopupId::Count;
  rightTapDetected = false;
  Hide();
}

void GUIButtonPopupHandler::Hide() {
  m_State = State::Hidden;
  if (m_Animator) m_Animator->SetBool("Show", false);
}

// --- the frame -------------------------------------------------------------------------------------------------------

bool GUIButtonPopupHandler::MayShow() const {
  CharacterComponent* girl = MainManager::MainCharacter();
  // The id is tested first, for LessonOf(Count) would read past the table.
  return m_CurrentPopupId != PopupId::Count && girl && LessonOf(m_CurrentPopupId).mayShow(*girl) &&
         !MainManager::ChapterManager()->IsLoadingChapter();
}

void GUIButtonPopupHandler::OnUpdate() {
  if (!m_Animator) return;
  const AnimatorStateInfo shown = m_Animator->CurrentState();
  if (m_State == State::Hidden) {
    if (MayShow()) ShowPopup();
    else if (m_CurrentPopupId == PopupId::Count && shown.IsName("Hidden")) return Object().SetActive(false);
  } else if (m_State == State::Show) {
    // Until the animator has arrived at "Showing", neither the end of the lesson nor MayShow is
    // looked at, so a popup that has begun to appear does so fully before it can be hidden from
    // here.
    if (shown.IsName("Showing")) m_State = State::Showing;
  } else if (m_State == State::Showing) {
    CharacterComponent* girl = MainManager::MainCharacter();
    // Tested before MayShow, because doing the thing can end the condition for showing it: once
    // IsInHeavyGround holds, IsHeavy is true and IsNoStone false, and a mere Hide would not mark
    // Heavy as completed.
    if (girl && m_CurrentPopupId != PopupId::Count && LessonOf(m_CurrentPopupId).ends(*girl)) {
      // Marked first, since EndCurrentTutorial resets the id to Count.
      MainManager::PlayerProgression()->MarkTutorialAsComplete(m_CurrentPopupId);
      EndCurrentTutorial();
    } else if (!MayShow()) {
      Hide();
    }
  }
  UpdateTapHint();
  UpdateSwipe();
}

void GUIButtonPopupHandler::OnDisable() { StopSwipe(); }

void GUIButtonPopupHandler::OnEnablePauseMenu() {
  // Only the alpha changes, so m_State and the current lesson are left as they are.
  if (m_CanvasToHideOnPause) m_CanvasToHideOnPause->alpha = 0;
}
void GUIButtonPopupHandler::OnDisablePauseMenu() {
  if (m_CanvasToHideOnPause) m_CanvasToHideOnPause->alpha = 1;
}

// --- hints -----------------------------------------------------------------------------------------------------------

void GUIButtonPopupHandler::ColorPopup() {
  // Needs a selected popup; ShowPopup has tested for one before it calls.
  const PopupConfig& popup = *m_CurrentShowingPopup;
  const Color color = PopupColor();
  for (SceneObject* words : {popup.HoldSwipeText.Get(), popup.PressSwipeText.Get()})
    if (Text* text = words ? words->GetComponent<Text>() : nullptr) text->color = color;
  if (popup.Text) popup.Text->color = color;
  if (popup.Paper) popup.Paper->color = IsPopupBlack ? LightPaper : DarkPaper;
}

void GUIButtonPopupHandler::UpdateTapHint() {
  if (!std::exchange(rightTapDetected, false) || UsesController()) return;
  if (rightTapGraphic) rightTapGraphic->color = PopupColor().WithAlpha(TAP_INITIAL_ALPHA);
}

bool GUIButtonPopupHandler::IsSwipe() const {
  // Leans on the order of PopupType: MobileSwipeDown and the values after it count as swipes.
  return m_CurrentShowingPopup && m_CurrentShowingPopup->Type >= PopupType::MobileSwipeDown;
}

void GUIButtonPopupHandler::StopSwipe() {
  mainSwipeRoutine.Stop();
  // The dots run in routines of their own, which have to be stopped one by one.
  for (RoutineHandle& dot : individualSwipeRoutines) dot.Stop();
}

void GUIButtonPopupHandler::UpdateSwipe() {
  if (!std::exchange(swipeRequested, false)) return;
  StopSwipe();
  DotsArray* dots = IsSwipe() && m_CurrentShowingPopup->Object ? m_CurrentShowingPopup->Object->GetComponent<DotsArray>() : nullptr;
  if (!dots || UsesController()) return;
  // A dot stopped halfway would keep its alpha, so the new round starts with them unseen.
  for (Image* dot : dots->swipeDotImages) dot->color = PopupColor().WithAlpha(0);
  mainSwipeRoutine = StartRoutine(*this, Swipe(dots, m_CurrentPopupId == PopupId::Movement ? SlowSwipe : 1));
}

// The dots light up one after the other, and rest as long.
Routine GUIButtonPopupHandler::Swipe(Ref<DotsArray> dots, float speed) {
  const std::size_t count = dots->Count();
  // With 5 dots i runs from 0 to 9: 0 to 4 light a dot each, 5 to 9 only wait, about 0.15 s for
  // each half at 0.03 s a step. The loop ends by itself when the selected popup is no swipe or
  // there is none.
  for (std::size_t i = 0; IsSwipe() && count > 0; i = (i + 1) % (2 * count)) {
    if (i < count) {
      // The dot may still be busy from the last round, and two routines would then work on it at
      // once.
      individualSwipeRoutines[i].Stop();
      individualSwipeRoutines[i] =
          StartRoutine(*this, GUIMobileButtonHandler::SwipeDot(dots->swipeDotImages[i], PopupColor(), DotScale, speed));
    }
    co_await Seconds(speed < 1 ? SlowDotInterval : DotInterval);
  }
}

}  // namespace Talvo
