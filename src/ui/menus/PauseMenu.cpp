/*
 * Runs the menu over an interrupted game, from taking input, sound and time to giving them back.
 * OnEnable closes leftover chapters and takes over, OnUpdate fades the menu in and plays the
 * sounds of its pages, and OnDisable gives back and resets the pages for the next opening.
 * Settings pages mark changes with SetDirty, and SaveIfNeeded writes them together. Quit leaves a
 * flag that OnDisable reads to decide what becomes of the screenshot button.
 */
#include "ui/menus/PauseMenu.h"

#include "audio/AudioManager.h"
#include "audio/SoundIds.h"
#include "core/Needed.h"
#include "core/boot/MainManager.h"
#include "input/CustomInputManager.h"
#include "platform/animation/Graph.h"
#include "save/SaveGameManager.h"
#include "save/progress/AchievementManager.h"
#include "ui/GUICamera.h"
#include "ui/menus/AchievementViews.h"
#include "ui/touch/PollingScreenShotButton.h"

namespace Talvo {

using SoundIds::EVENTS;

// Seconds over which the menu fades in once its entry is selected: after 0.05 its alpha is 0.5.
constexpr float SettleTime = 0.1f;

FIELDS(MainPauseMenu, PauseMenu, AchievementButton);
FIELDS(PauseMenu, ActivatedColor, DeactivatedColor, Options, ExitConfirmation, PauseMenuPanel, SettingsMenu, PadMenu,
       MainPauseMenu, m_AchievementMenuPrefab, Resolution, Brightness, Volume, FullScreen, ResetDefaults, GraphicsMenu,
       KeyboardMenu);
OPERATIONS(PauseMenu, BackToMainMenu, Quit, ShowAchievements);

// --- the first page --------------------------------------------------------------------------------------------------

void MainPauseMenu::PrepareVisibleEntries() {
  SetActive(AchievementButton, AchievementManager::UseIngameAchievements());
}

void MainPauseMenu::OnUpdate() {
  // Polled by the first page itself, so the shortcut does not work while another page has replaced
  // it.
  if (PauseMenu && Needed(MainManager::InputManager()).IsButtonJustPressed(CustomInputManager::UIAchievements)) PauseMenu->ShowAchievements();
}

// --- opening and closing ---------------------------------------------------------------------------------------------

void PauseMenu::OnCreate() {
  if (AchievementManager::UseIngameAchievements() && !AchievementsMenu && m_AchievementMenuPrefab) {
    // Made once under the panel and told who owns it; without the prefab the member stays null,
    // which OnDisable allows for.
    AchievementsMenu = World::Instantiate(*m_AchievementMenuPrefab, PauseMenuPanel).GetComponent<::Talvo::AchievementsMenu>();
    if (AchievementsMenu) AchievementsMenu->MainPauseMenu = this;
  }
  if (MainPauseMenu) MainPauseMenu->PrepareVisibleEntries();
}

void PauseMenu::OnEnable() {
  // OnDisable clears this only when there is a screenshot button, so an old quit could otherwise
  // carry over to this opening.
  isQiut = false;
  HideChapterSelectionMenu({});
  if (InitiallySelectedButton) InitiallySelectedButton->Select();
  TakeOver();
  Utils::IsPauseMenuActive = true;
  if (auto* button = GUICamera::ScreenShotButton(); button && button->IsActiveAndEnabled()) button->HideOnMenuOpen();
}

void PauseMenu::OnUpdate() {
  UpdateInitialEntry(SettleTime);
  // The first page is hidden while another is open, so these sounds belong to the other pages
  // only.
  const bool isOnAPage = MainPauseMenu && !MainPauseMenu->Object().ActiveInHierarchy();
  if (isOnAPage && IsSubmitInputJustPressed()) PlaySubmitInputSound();
  // Swallows the cancel press that may have opened the menu: the frame that sees the button up
  // only sets the flag, and sounds can follow from the next frame on.
  if (!m_CancelInputWasReleased) m_CancelInputWasReleased = !Needed(MainManager::InputManager()).IsButtonPressed(CustomInputManager::UICancel);
  else if (isOnAPage && IsCancelInputJustPressed()) AudioManager::Post(EVENTS::PLAY_HUD_NEGATIVE);
}

void PauseMenu::OnDisable() {
  Utils::IsPauseMenuActive = false;
  m_CancelInputWasReleased = false;
  GiveBack();
  // 180 is the angle of the planet's left entry.
  if (MenuSelectionPlanet) MenuSelectionPlanet->SetSelectionPlanetRotationImmediate(180);
  // Pages are reset on closing, so the next opening starts on the first page and not on the one
  // left open.
  for (SceneObject* shown : {PauseMenuPanel.Get(), Options.Get()}) SetActive(shown, true);
  SetActive(MainPauseMenu, true);
  for (SceneObject* hidden : {ExitConfirmation.Get(), PadMenu.Get(), SettingsMenu.Get()}) SetActive(hidden, false);
  if (InitiallySelectedButton) InitiallySelectedButton->Select();
  Show(0);
  // Without this the elapsed timer would show the menu at full alpha next time instead of fading
  // it in.
  m_SetInitialTimer.Stop();
  SetActive(AchievementsMenu, false);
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
  // The flag is cleared as it is read, so several changes cost one save and a call without changes
  // costs none.
  if (std::exchange(IsDirty, false)) Needed(MainManager::SaveGameManager()).SaveSection(SectionType::Config);
}

void PauseMenu::BackToMainMenu() {
  // Brings back only the planet and the first page; the page being left is not switched off here.
  if (MenuSelectionPlanet) MenuSelectionPlanet->ShowSelectionPlanet();
  SetActive(MainPauseMenu, true);
}

void PauseMenu::Quit() {
  // Set before the event is sent, because OnDisable must find it if the fade closes this menu.
  isQiut = true;
  PollingButton::PauseTouchButtons();
  if (m_FSMToSendEvent) m_FSMToSendEvent->SendEvent("FADE TO MAIN MENU");
}

void PauseMenu::ShowAchievements() {
  PlaySubmitInputSound();   // no platform account is signed in, so there is no view to open
}

}  // namespace Talvo
