/*
 * Shows the chapter cards over the main or the pause menu and starts the chosen chapter.
 * ShowChapterSelectionMenu creates the page once, notes who opened it and lays out the cards. A
 * card only passes the choice on to the page, which finds the chapter through the event system's
 * selection and either begins it or swaps the cards for a question. The opener is reached through
 * IChapterSelectionInterface, both for its menu type and to hear of a choice or an exit.
 */
#include "ui/menus/ChapterSelectionMenu.h"

#include <algorithm>

#include "audio/AudioManager.h"
#include "audio/SoundIds.h"
#include "core/Needed.h"
#include "core/boot/MainManager.h"
#include "core/scenes/ChapterManager.h"
#include "input/CustomInputManager.h"
#include "platform/animation/Graph.h"
#include "platform/system/Log.h"
#include "save/SaveGameManager.h"
#include "save/progress/PlayerProgressionManager.h"

namespace Talvo {

constexpr Vector2 CardDistance{440, 330}, CardsMiddle{0, 5};   // units of the canvas
constexpr std::size_t CardRows = 2, LeastInRow = 3;

FIELDS(ChapterCard, m_Chapter);
OPERATIONS(ChapterCard, Choose);
FIELDS(ChapterSelectionMenu, ChapterEntries, Cards, Question, SelectionPlanet, BackButton, BackButtonPause,
       BackgroundObject, ExtraObjectsToHideOnMainMenu);
OPERATIONS(ChapterSelectionMenu, SelectChapter, ExitChapterSelectionMenu);

void ChapterCard::Choose() {
  if (auto* page = Object().GetInParents<ChapterSelectionMenu>()) page->ChooseChapter();
}

// --- opening and closing -----------------------------------------------------------------------------------------------

void ChapterSelectionMenu::OnLoad() {
  if (ChapterEntries.empty())
    Object().VisitChildren<ChapterCard>(true, [this](ChapterCard& card) { ChapterEntries.push_back(card.GetComponent<Button>()); });
}

void ChapterSelectionMenu::ShowChapterSelectionMenu(Ref<ChapterSelectionMenu>& page, SceneObject* prefab,
                                                    IChapterSelectionInterface& previousMenu, SceneObject* menuToHide,
                                                    SceneObject* parent, const Quaternion& planetRotation,
                                                    bool fromPauseMenu) {
  // The new page goes into the caller's reference, so later calls show the same one again.
  if (!page && prefab) page = World::Instantiate(*prefab, parent).GetComponent<ChapterSelectionMenu>();
  if (!page) return;
  if (page->BackButton) page->BackButton->Object().SetActive(!fromPauseMenu);
  if (page->BackButtonPause) page->BackButtonPause->Object().SetActive(fromPauseMenu);
  // PrepareVisibleEntries reads the opener's type, so this has to come first.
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

  // ChooseChapter may have left the question open at the last visit.
  SetActive(Question, false);
  SetActive(Cards, true);
  PlaceEntries();
  // The first card is the fallback when no card carries the last selected chapter.
  SetSelectedChapter(0);
  for (std::size_t i = 0; i < ChapterEntries.size(); ++i)
    if (ChapterOf(i) == chapters.GetLastSelectedChapter()) SetSelectedChapter(static_cast<int>(i));
}

// In rows. Cards of chapters that the game does not have leave no gap.
void ChapterSelectionMenu::PlaceEntries() {
  std::vector<RectTransform*> shown;
  for (std::size_t i = 0; i < ChapterEntries.size(); ++i) {
    const bool isThere = std::ranges::count(m_GameChapters, ChapterOf(i)) > 0;
    SetActive(ChapterEntries[i], isThere);
    if (isThere) shown.push_back(ChapterEntries[i]->GetComponent<RectTransform>());
    else if (ChapterEntries[i] && !Needed(MainManager::ChapterManager()).IsDebugChapter(ChapterOf(i)))
      Log::Error("templates/menus/Chapters.json, object \"" + ChapterEntries[i]->Object().name +
                 "\", ChapterCard, m_Chapter: there is no chapter \"" + ChapterOf(i) + "\"");
  }
  // Half of the cards, rounded up, but at least three: 7 cards give 4 in a row, while 4 cards give
  // 3 and leave one for the second row.
  const std::size_t inRow = std::max((shown.size() + CardRows - 1) / CardRows, LeastInRow);
  // Centres the block on CardsMiddle. With 3 in a row the first card is at x = 0 - 440 * 1 and y =
  // 5 + 330 / 2, so at (-440, 170), and the second row lies at y = -160.
  const Vector2 first = CardsMiddle - Scale(CardDistance, {static_cast<float>(inRow - 1) / 2, -static_cast<float>(CardRows - 1) / 2});
  for (std::size_t i = 0; i < shown.size(); ++i)
    shown[i]->anchoredPosition = first + Scale(CardDistance, {static_cast<float>(i % inRow), -static_cast<float>(i / inRow)});
}

// --- the choice ----------------------------------------------------------------------------------------------------------

const std::string& ChapterSelectionMenu::ChapterOf(std::size_t entry) const {
  // Outlives the call, as the result is a reference.
  static const std::string None;
  const auto* card = entry < ChapterEntries.size() && ChapterEntries[entry] ? ChapterEntries[entry]->GetComponent<ChapterCard>() : nullptr;
  return card ? card->Chapter() : None;
}

int ChapterSelectionMenu::GetSelectedChapter() const {
  for (std::size_t i = 0; i < ChapterEntries.size(); ++i)
    if (ChapterEntries[i] && &ChapterEntries[i]->Object() == EventSystem::Selected()) return static_cast<int>(i);
  return 0;
}

void ChapterSelectionMenu::SetSelectedChapter(int idx) {
  // With no entries the upper bound of the clamp would be -1.
  if (ChapterEntries.empty()) return;
  if (Button* entry = ChapterEntries[static_cast<std::size_t>(Clamp(idx, 0, static_cast<int>(ChapterEntries.size()) - 1))]) entry->Select();
}

void ChapterSelectionMenu::ChooseChapter() {
  // Kept now, since the selection may leave the cards once the question is shown, and
  // GetSelectedChapter would then fall back to 0.
  m_ChosenChapter = ChapterOf(static_cast<std::size_t>(GetSelectedChapter()));
  std::optional<Json> game = Needed(MainManager::SaveGameManager()).SavedSection(SectionType::Progress);
  if (m_PreviousMenu && m_PreviousMenu->GetMenuType() == MenuType::Pause) {   // it has gone on since it was saved
    if (!game) game = Json::Object();
    // Puts the running progress into this local section, so the test below judges the game as it
    // is now.
    Needed(MainManager::PlayerProgression()).SerializeSection(SectionType::Progress, *game);
  }
  // Without a saved game, and outside the pause menu, there is nothing to lose and no question.
  if (!game || Needed(MainManager::ChapterManager()).ReplacesWithoutLoss(m_ChosenChapter, *game)) return SelectChapter();
  AudioManager::Post(SoundIds::EVENTS::PLAY_HUD_POSITIVE);
  SetActive(Cards, false);
  SetActive(Question, true);
}

// ChooseChapter must have run first, as this takes the name it stored and not the present
// selection.
void ChapterSelectionMenu::SelectChapter() {
  AudioManager::Post(SoundIds::EVENTS::PLAY_HUD_POSITIVE);
  Needed(MainManager::InputManager()).SetActiveInputMap(CustomInputManager::InputMaps::None);
  Needed(MainManager::ChapterManager()).SelectChapter(m_ChosenChapter);
  if (m_PreviousMenu) m_PreviousMenu->SendEventToFSM();
}

void ChapterSelectionMenu::ExitChapterSelectionMenu() {
  // The page does not close itself here but asks the opener, handing over the planet's rotation,
  // or a default one when there is no planet.
  if (m_PreviousMenu) m_PreviousMenu->HideChapterSelectionMenu(SelectionPlanet ? SelectionPlanet->Rotation() : Quaternion());
}

void ChapterSelectionMenu::SendEventToFSM(Graph& fsm) { fsm.SendEvent("CHAPTER SELECTED"); }

}  // namespace Talvo
