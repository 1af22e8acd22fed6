#include "ui/menus/MainMenu.h"

#include "audio/AudioManager.h"
#include "audio/SoundIds.h"
#include "core/Needed.h"
#include "core/Utils.h"
#include "core/boot/MainManager.h"
#include "platform/animation/Graph.h"
#include "save/SaveGameManager.h"
#include "ui/menus/MenuPage.h"
#include "ui/menus/MenuSelectionPlanet.h"

namespace Talvo {

FIELDS(MainMenu, NewGameButton, ContinueButton, m_ChapterSelectionEntry, m_ContinueEntry, m_TALVOLogo, m_QuitEntry,
       OptionsPanel, m_ChapterSelectionPrefab, m_ParentChapterSelection, m_MenuToHideOnChapterSelection,
       m_ChapterSelectionButton, m_FSMToSendEvent, MenuSelectionPlanet);
OPERATIONS(MainMenu, ShowFirstPage, OpenChapterSelection, Quit, PlaySubmitInputSound);
FIELDS(NewGameCallbackContainer, m_NoSaveGameEvent);

void MainMenu::OnEnable() {
  m_SetInitialEntry = true;
  PrepareVisibleEntries();
  PrepareExtras();
}

void MainMenu::PrepareVisibleEntries() {
  refresh_entries = false;
  bool hasSave = Needed(MainManager::SaveGameManager()).HasValidProgress();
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
  if (m_SetInitialEntry && ForceSelection(InitiallySelectedButton)) m_SetInitialEntry = false;
  if (IsCancelInputJustPressed() && !(OptionsPanel && OptionsPanel->ActiveInHierarchy())) AudioManager::Post(SoundIds::EVENTS::PLAY_HUD_NEGATIVE);
  if (refresh_entries) PrepareVisibleEntries();
  if (refresh_extras) PrepareExtras();
}

void MainMenu::ShowFirstPage() {
  if (!m_ParentChapterSelection) return;
  for (SceneObject* page : m_ParentChapterSelection->Children()) page->SetActive(page == m_MenuToHideOnChapterSelection);
}

void MainMenu::OpenChapterSelection() {
  const Quaternion rotation = MenuSelectionPlanet ? MenuSelectionPlanet->GetAnimatedRotation() : Quaternion();
  ChapterSelectionMenu::ShowChapterSelectionMenu(m_ChapterSelectionComponent, m_ChapterSelectionPrefab, *this,
                                                 m_MenuToHideOnChapterSelection, m_ParentChapterSelection, rotation, false);
}

void MainMenu::HideChapterSelectionMenu(const Quaternion& planetRotation) {
  if (m_ChapterSelectionComponent) m_ChapterSelectionComponent->HideChapterSelectionMenu(m_MenuToHideOnChapterSelection, m_ChapterSelectionButton);
  if (MenuSelectionPlanet) MenuSelectionPlanet->SetAnimatedRotation(planetRotation);
}

void MainMenu::Quit() { Utils::Quit(); }
void MainMenu::PlaySubmitInputSound() { AudioManager::Post(SoundIds::EVENTS::PLAY_HUD_POSITIVE); }
bool MainMenu::IsSubmitInputJustPressed() { return Needed(MainManager::InputManager()).IsButtonJustPressed(CustomInputManager::UISubmit); }
bool MainMenu::IsCancelInputJustPressed() { return Needed(MainManager::InputManager()).IsButtonJustReleased(CustomInputManager::UICancel); }

void NewGameCallbackContainer::InvokeEvent() {
  const SaveGameManager& saves = Needed(MainManager::SaveGameManager());
  if (saves.HasValidProgress() || saves.HasValidPersitent()) CallbackContainer::InvokeEvent();
  else m_NoSaveGameEvent.Invoke();
}

}  // namespace Talvo
