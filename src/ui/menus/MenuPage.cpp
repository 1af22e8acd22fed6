/*
 * Takes input, time and sound when a page opens and returns them when it closes, and keeps the
 * page from settling into view until its first entry is selected. A page must pair TakeOver with
 * GiveBack, because the hold on time lasts from one to the other. UpdateInitialEntry is called
 * each frame but works only while m_SetInitialEntry is set.
 */
#include "ui/menus/MenuPage.h"

#include "audio/AudioManager.h"
#include "core/Needed.h"
#include "core/boot/MainManager.h"
#include "core/scenes/ChapterManager.h"
#include "input/CustomInputManager.h"
#include "platform/system/Memory.h"
#include "ui/touch/GUIMobileButtonHandler.h"
#include "ui/tutorials/GUIButtonPopupHandler.h"

namespace Talvo {

constexpr float InputDelay = 0.4f;   // seconds; the touch that closes the page must not make her jump

FIELDS(MenuPage, InitiallySelectedButton, m_MainCanvas);

bool ForceSelection(Button* button) {
  // A null button counts as chosen, or a page without one would never be shown. A fresh selection
  // returns false and is confirmed by a later call.
  if (!button || EventSystem::Selected() == &button->Object()) return true;
  button->Select();
  return false;
}

void MenuPage::TakeOver() {
  Needed(MainManager::InputManager()).SetActiveInputMap(CustomInputManager::InputMaps::Menu);
  m_Time.Take();
  if (AudioManager* audio = MainManager::AudioManager()) audio->Pause();
  if (auto* popups = MainManager::GUIButtonPopupHandler()) popups->OnEnablePauseMenu();
  if (auto* hud = MainManager::GUIMobileButtonHandler()) hud->OnEnablePauseMenu();
  Memory::ReleaseUnused();
  m_SetInitialEntry = true;
}

void MenuPage::GiveBack() {
  CustomInputManager* input = MainManager::InputManager();
  const ChapterManager* chapters = MainManager::ChapterManager();
  // During a chapter load the input map stays untouched; otherwise it is None at once, and InGame
  // follows only if the game goes on.
  if (input && !(chapters && chapters->IsLoadingChapter())) {
    input->SetActiveInputMap(CustomInputManager::InputMaps::None);
    if (!MainManager::IsLeavingGame()) input->SetActiveInputMapDelayed(CustomInputManager::InputMaps::InGame, InputDelay);
  }
  m_Time.Release();
  if (AudioManager* audio = MainManager::AudioManager()) audio->Resume();
  if (auto* popups = MainManager::GUIButtonPopupHandler()) popups->OnDisablePauseMenu();
  if (auto* hud = MainManager::GUIMobileButtonHandler()) hud->OnDisablePauseMenu();
  Memory::ReleaseUnused();
}

void MenuPage::UpdateInitialEntry(float settleTime) {
  if (!m_SetInitialEntry) return;
  if (InitiallySelectedButton && !InitiallySelectedButton->Object().ActiveInHierarchy()) return;   // another page lies above
  if (!ForceSelection(InitiallySelectedButton)) return;
  // Nothing here stops the timer again, so a page that is to fade in anew must stop it on closing,
  // as PauseMenu::OnDisable does.
  if (!m_SetInitialTimer.IsStarted()) m_SetInitialTimer.Start(settleTime);
  if (!m_SetInitialTimer.IsElapsed()) return Show(m_SetInitialTimer.GetProgressRatio());
  Show(1);
  m_SetInitialEntry = false;
}

}  // namespace Talvo
