/*
 * Chooses the entries of the first page by whether there is valid progress to continue, and runs a
 * new game's usual event or the one for no saved game. The two static flags ask for the entries or
 * extras to be prepared again; OnUpdate answers them and the prepare methods clear them. Preparing
 * only names the button to start on, and UpdateInitialEntry selects it while m_SetInitialEntry is
 * set.
 */
#include "ui/menus/MainMenu.h"

#include "audio/AudioManager.h"
#include "audio/SoundIds.h"
#include "core/Needed.h"
#include "core/Utils.h"
#include "core/boot/MainManager.h"
#include "save/SaveGameManager.h"

namespace Talvo {

FIELDS(MainMenu, NewGameButton, ContinueButton, m_ChapterSelectionEntry, m_ContinueEntry, m_TALVOLogo, OptionsPanel,
       m_QuitEntry);
OPERATIONS(MainMenu, ShowFirstPage, Quit);
FIELDS(NewGameCallbackContainer, m_NoSaveGameEvent);

void MainMenu::OnEnable() {
  m_SetInitialEntry = true;
  PrepareVisibleEntries();
  PrepareExtras();
}

void MainMenu::PrepareVisibleEntries() {
  refresh_entries = false;
  bool hasSave = Needed(MainManager::SaveGameManager()).HasValidProgress();
  // The flag counts once: the exchange clears it, so this call treats even valid progress as none
  // and the next goes by the save alone.
  if (std::exchange(SaveGameManager::newGameAndNotSavedYet, false)) hasSave = false;
  for (SceneObject* object : {m_TALVOLogo.Get(), m_ContinueEntry.Get()})
    SetActive(object, hasSave);
  InitiallySelectedButton = hasSave ? ContinueButton : NewGameButton;
}

void MainMenu::PrepareExtras() {
  refresh_extras = false;
  SetActive(m_ChapterSelectionEntry, true);
}

void MainMenu::OnUpdate() {
  UpdateInitialEntry(0);
  if (IsCancelInputJustPressed() && !(OptionsPanel && OptionsPanel->ActiveInHierarchy())) AudioManager::Post(SoundIds::EVENTS::PLAY_HUD_NEGATIVE);
  if (refresh_entries) PrepareVisibleEntries();
  if (refresh_extras) PrepareExtras();
}

void MainMenu::ShowFirstPage() {
  if (!m_ParentChapterSelection) return;
  m_SetInitialEntry = true;
  for (SceneObject* page : m_ParentChapterSelection->Children()) page->SetActive(page == m_MenuToHideOnChapterSelection);
}

void MainMenu::Quit() { Utils::Quit(); }

void NewGameCallbackContainer::InvokeEvent() {
  const SaveGameManager& saves = Needed(MainManager::SaveGameManager());
  // Valid persistent data is enough for the base event, even without progress.
  if (saves.HasValidProgress() || saves.HasValidPersitent()) CallbackContainer::InvokeEvent();
  else m_NoSaveGameEvent.Invoke();
}

}  // namespace Talvo
