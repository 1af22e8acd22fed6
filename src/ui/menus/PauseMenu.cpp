#include "ui/menus/PauseMenu.h"

#include "audio/AudioManager.h"
#include "audio/SoundIds.h"
#include "core/Needed.h"
#include "core/boot/MainManager.h"
#include "input/CustomInputManager.h"
#include "platform/animation/Graph.h"
#include "platform/system/Clock.h"
#include "save/SaveGameManager.h"
#include "save/progress/AchievementManager.h"
#include "ui/GUICamera.h"
#include "ui/menus/AchievementViews.h"
#include "ui/touch/GUIMobileButtonHandler.h"
#include "ui/touch/PollingScreenShotButton.h"
#include "ui/tutorials/GUIButtonPopupHandler.h"

namespace Talvo {

using SoundIds::EVENTS;

constexpr float SettleTime = 0.1f;

FIELDS(MainPauseMenu, PauseMenu, AchievementButton);
FIELDS(PauseMenu, MenuSelectionPlanet, ActivatedColor, DeactivatedColor, Resolution, Brightness, Volume, FullScreen,
       Options, ExitConfirmation, ResetDefaults, PauseMenuPanel, SettingsMenu, GraphicsMenu, PadMenu, KeyboardMenu,
       MainPauseMenu, m_AchievementMenuPrefab, m_MenuToHideOnChapterSelection, m_ChapterSelectionButton,
       m_ChapterSelectionPrefab, m_FSMToSendEvent);
OPERATIONS(PauseMenu, BackToMainMenu, Quit, ShowAchievements, OpenChapterSelection, PlaySubmitInputSound);

// --- the first page --------------------------------------------------------------------------------------------------

void MainPauseMenu::PrepareVisibleEntries() {
  SetActive(AchievementButton, AchievementManager::UseIngameAchievements());
}

void MainPauseMenu::OnUpdate() {
  if (PauseMenu && Needed(MainManager::InputManager()).IsButtonJustPressed(CustomInputManager::UIAchievements)) PauseMenu->ShowAchievements();
}

// --- opening and closing ---------------------------------------------------------------------------------------------

void PauseMenu::OnCreate() {
  if (AchievementManager::UseIngameAchievements() && !AchievementsMenu && m_AchievementMenuPrefab) {
    AchievementsMenu = World::Instantiate(*m_AchievementMenuPrefab, PauseMenuPanel).GetComponent<::Talvo::AchievementsMenu>();
    if (AchievementsMenu) AchievementsMenu->MainPauseMenu = this;
  }
  if (MainPauseMenu) MainPauseMenu->PrepareVisibleEntries();
}

void PauseMenu::OnEnable() {
  isQiut = false;
  HideChapterSelectionMenu({});
  TakeOver();
  m_PreviousTimeScale = Clock::TimeScale();
  Clock::SetTimeScale(0);
  if (auto* popups = MainManager::GUIButtonPopupHandler()) popups->OnEnablePauseMenu();
  if (auto* hud = MainManager::GUIMobileButtonHandler()) hud->OnEnablePauseMenu();
  Utils::IsPauseMenuActive = true;
  if (auto* button = GUICamera::ScreenShotButton(); button && button->IsActiveAndEnabled()) button->HideOnMenuOpen();
}

void PauseMenu::OnUpdate() {
  UpdateInitialEntry(SettleTime);
  const bool isOnAPage = MainPauseMenu && !MainPauseMenu->Object().ActiveInHierarchy();
  if (isOnAPage && IsSubmitInputJustPressed()) PlaySubmitInputSound();
  if (!m_CancelInputWasReleased) m_CancelInputWasReleased = !Needed(MainManager::InputManager()).IsButtonPressed(CustomInputManager::UICancel);
  else if (isOnAPage && IsCancelInputJustPressed()) AudioManager::Post(EVENTS::PLAY_HUD_NEGATIVE);
}

void PauseMenu::OnDisable() {
  Utils::IsPauseMenuActive = false;
  m_CancelInputWasReleased = false;
  GiveBack();
  Clock::SetTimeScale(m_PreviousTimeScale);
  if (MenuSelectionPlanet) MenuSelectionPlanet->SetSelectionPlanetRotationImmediate(180);
  for (SceneObject* shown : {PauseMenuPanel.Get(), Options.Get()}) SetActive(shown, true);
  SetActive(MainPauseMenu, true);
  for (SceneObject* hidden : {ExitConfirmation.Get(), PadMenu.Get(), SettingsMenu.Get()}) SetActive(hidden, false);
  if (InitiallySelectedButton) InitiallySelectedButton->Select();
  Show(0);
  m_SetInitialTimer.Stop();
  SetActive(AchievementsMenu, false);
  if (auto* popups = MainManager::GUIButtonPopupHandler()) popups->OnDisablePauseMenu();
  if (auto* hud = MainManager::GUIMobileButtonHandler()) hud->OnDisablePauseMenu();
  if (auto* button = GUICamera::ScreenShotButton()) {
    if (std::exchange(isQiut, false)) button->Hide();
    else button->checkStateByClose();
  }
}

// --- what its pages ask for ------------------------------------------------------------------------------------------

void PauseMenu::SetEntryColor(Graphic* entry, bool isActive) const {
  if (entry) entry->color = isActive ? ActivatedColor : DeactivatedColor;
}

void PauseMenu::SaveIfNeeded() {
  if (std::exchange(IsDirty, false)) Needed(MainManager::SaveGameManager()).SaveSection(SectionType::Config);
}

void PauseMenu::BackToMainMenu() {
  if (MenuSelectionPlanet) MenuSelectionPlanet->ShowSelectionPlanet();
  SetActive(MainPauseMenu, true);
}

void PauseMenu::Quit() {
  isQiut = true;
  PollingButton::PauseTouchButtons();
  if (m_FSMToSendEvent) m_FSMToSendEvent->SendEvent("FADE TO MAIN MENU");
}

void PauseMenu::ShowAchievements() {
  PlaySubmitInputSound();   // no platform account is signed in, so there is no view to open
}

// --- chapters --------------------------------------------------------------------------------------------------------

void PauseMenu::OpenChapterSelection() {
  const Quaternion rotation = MenuSelectionPlanet ? MenuSelectionPlanet->GetAnimatedRotation() : Quaternion();
  ChapterSelectionMenu::ShowChapterSelectionMenu(m_ChapterSelectionComponent, m_ChapterSelectionPrefab, *this,
                                                 m_MenuToHideOnChapterSelection, PauseMenuPanel, rotation, true);
}

void PauseMenu::HideChapterSelectionMenu(const Quaternion& planetRotation) {
  if (m_ChapterSelectionComponent) m_ChapterSelectionComponent->HideChapterSelectionMenu(m_MenuToHideOnChapterSelection, m_ChapterSelectionButton);
  if (MenuSelectionPlanet) MenuSelectionPlanet->SetAnimatedRotation(planetRotation);
}

void PauseMenu::SendEventToFSM() {
  if (m_FSMToSendEvent) ChapterSelectionMenu::SendEventToFSM(*m_FSMToSendEvent);
}

// --- input -----------------------------------------------------------------------------------------------------------

bool PauseMenu::IsSubmitInputJustPressed() { return Needed(MainManager::InputManager()).IsButtonJustPressed(CustomInputManager::UISubmit); }
bool PauseMenu::IsCancelInputJustPressed() { return Needed(MainManager::InputManager()).IsButtonJustReleased(CustomInputManager::UICancel); }
void PauseMenu::PlaySubmitInputSound() { AudioManager::Post(EVENTS::PLAY_HUD_POSITIVE); }

}  // namespace Talvo
