#include "ui/menus/ChapterSelectionMenu.h"

#include <algorithm>

#include "audio/AudioManager.h"
#include "audio/SoundIds.h"
#include "core/Needed.h"
#include "core/boot/MainManager.h"
#include "core/scenes/ChapterManager.h"
#include "input/CustomInputManager.h"
#include "platform/animation/Graph.h"

namespace Talvo {

FIELDS(ChapterSelectionMenu, ChapterEntries, SelectionPlanet, BackButton, BackButtonPause, BackgroundObject,
       ExtraObjectsToHideOnMainMenu);
OPERATIONS(ChapterSelectionMenu, SelectChapter, ExitChapterSelectionMenu);

void ChapterSelectionMenu::ShowChapterSelectionMenu(Ref<ChapterSelectionMenu>& page, SceneObject* prefab,
                                                    IChapterSelectionInterface& previousMenu, SceneObject* menuToHide,
                                                    SceneObject* parent, const Quaternion& planetRotation,
                                                    bool fromPauseMenu) {
  if (!page && prefab) page = World::Instantiate(*prefab, parent).GetComponent<ChapterSelectionMenu>();
  if (!page) return;
  if (page->BackButton) page->BackButton->Object().SetActive(!fromPauseMenu);
  if (page->BackButtonPause) page->BackButtonPause->Object().SetActive(fromPauseMenu);
  page->SetPreviousMenu(previousMenu);
  page->Object().SetActive(true);        // an entry can be chosen once it is there
  page->PrepareVisibleEntries();
  if (page->SelectionPlanet) page->SelectionPlanet->SetRotation(planetRotation);
  SetActive(menuToHide, false);
}

void ChapterSelectionMenu::HideChapterSelectionMenu(SceneObject* menuToShow, Button* buttonToSelect) {
  SetActive(menuToShow, true);
  Object().SetActive(false);
  if (buttonToSelect) buttonToSelect->Select();
}

void ChapterSelectionMenu::PrepareVisibleEntries() {
  for (::Talvo::BackButton* button : {BackButton.Get(), BackButtonPause.Get()})
    if (button) button->PrepareVisibleEntries();
  const ChapterManager& chapters = Needed(MainManager::ChapterManager());
  m_GameChapters = chapters.GetGameChapters();

  const bool isPause = m_PreviousMenu && m_PreviousMenu->GetMenuType() == MenuType::Pause;
  SetActive(BackgroundObject, isPause);
  for (const Ref<SceneObject>& object : ExtraObjectsToHideOnMainMenu)
    SetActive(object, isPause);

  const auto last = std::ranges::find(m_GameChapters, chapters.GetLastSelectedChapter());
  SetSelectedChapter(last == m_GameChapters.end() ? 0 : static_cast<int>(last - m_GameChapters.begin()));
}

int ChapterSelectionMenu::GetSelectedChapter() const {
  for (std::size_t i = 0; i < ChapterEntries.size(); ++i)
    if (ChapterEntries[i] && &ChapterEntries[i]->Object() == EventSystem::Selected()) return static_cast<int>(i);
  return 0;
}

void ChapterSelectionMenu::SetSelectedChapter(int idx) {
  if (ChapterEntries.empty()) return;
  if (Button* entry = ChapterEntries[static_cast<std::size_t>(Clamp(idx, 0, static_cast<int>(ChapterEntries.size()) - 1))]) entry->Select();
}

void ChapterSelectionMenu::SelectChapter() {
  const auto chosen = static_cast<std::size_t>(GetSelectedChapter());
  if (chosen >= m_GameChapters.size()) return;
  AudioManager::Post(SoundIds::EVENTS::PLAY_HUD_POSITIVE);
  Needed(MainManager::InputManager()).SetActiveInputMap(CustomInputManager::InputMaps::None);
  Needed(MainManager::ChapterManager()).SelectChapter(m_GameChapters[chosen]);
  if (m_PreviousMenu) m_PreviousMenu->SendEventToFSM();
}

void ChapterSelectionMenu::ExitChapterSelectionMenu() {
  if (m_PreviousMenu) m_PreviousMenu->HideChapterSelectionMenu(SelectionPlanet ? SelectionPlanet->Rotation() : Quaternion());
}

void ChapterSelectionMenu::SendEventToFSM(Graph& fsm) { fsm.SendEvent("CHAPTER SELECTED"); }

}  // namespace Talvo
