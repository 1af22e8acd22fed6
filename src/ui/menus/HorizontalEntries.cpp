/*
 * Moves a choice along a row of entries and lets the derived class decide what it means. Each step
 * goes through Select, which handles the ends, plays a sound on a change, recolours the row and
 * has OnEntryUpdate called. Settings tell the pause menu on closing if their entry differs; the
 * extras also react to swipes and to a tap on the back button.
 */
#include "ui/menus/HorizontalEntries.h"

#include "audio/AudioManager.h"
#include "audio/SoundIds.h"
#include "core/Needed.h"
#include "core/boot/MainManager.h"
#include "input/CustomInputManager.h"
#include "ui/menus/PauseMenu.h"
#include "ui/touch/PollingButton.h"

namespace Talvo {

FIELDS(HorizontalEntries, Entries, m_SelectPreviousEntries);
OPERATIONS(HorizontalEntries, IncreaseEntry, DecreaseEntry);
FIELDS(HorizontalEntriesMenu, MainPauseMenu);
FIELDS(MainMenuHorizontalEntries, fake_button, back_button, back_pollingButton, ActivatedColor, DeactivatedColor);

// Entries count from 1. With five of them, 6 becomes 5 in a setting, which is no change and so
// makes no sound, and 1 in an extra.
void HorizontalEntries::Select(int entry) {
  if (entry < 1 || entry > Count()) entry = BeyondTheEnd(entry);
  if (std::exchange(m_SelectedEntry, entry) != entry) AudioManager::Post(SoundIds::EVENTS::PLAY_HUD_MOVEMENT_BUTTON);
  UpdateEntries();
}

void HorizontalEntries::UpdateEntries() {
  if (Entries.empty()) return;
  // With entry 3 chosen, the gauge lights indices 0 to 2, the other kind only index 2.
  for (int i = 0; i < Count(); ++i)
    if (Graphic* entry = Entries[static_cast<std::size_t>(i)])
      ColorEntry(*entry, m_SelectPreviousEntries ? i < m_SelectedEntry : i == m_SelectedEntry - 1);
  OnEntryUpdate();
}

void HorizontalEntries::OnEnable() {
  // The upper bound is at least 1, so an empty row still gives entry 1.
  m_SelectedEntry = Clamp(GetSelectedEntry(), 1, Max(Count(), 1));
  UpdateEntries();
  m_PreviousSelectedEntry = m_SelectedEntry;
}

// --- settings --------------------------------------------------------------------------------------------------------

void HorizontalEntriesMenu::OnLoad() {
  if (!MainPauseMenu) MainPauseMenu = Object().GetInParents<PauseMenu>();
}

void HorizontalEntriesMenu::OnDisable() {
  // Compares with the entry at opening, so going away and back counts as unchanged.
  if (MainPauseMenu && HasChanged()) MainPauseMenu->SetDirty();
}

void HorizontalEntriesMenu::ColorEntry(Graphic& entry, bool isActive) {
  if (MainPauseMenu) MainPauseMenu->SetEntryColor(&entry, isActive);
}

// --- extras ----------------------------------------------------------------------------------------------------------

void MainMenuHorizontalEntries::OnEnable() {
  if (back_button) back_button->PrepareVisibleEntries();
  HorizontalEntries::OnEnable();
}

void MainMenuHorizontalEntries::OnUpdate() {
  if (back_pollingButton && fake_button && back_pollingButton->TapWithinBounds()) EventSystem::SendCancel(*fake_button);
  TouchInfo& touch = Needed(MainManager::InputManager()).uiTouch;
  if (!touch.ReadAction(TouchInfo::MoveType::SWIPE)) return;
  if (touch.swipeDir == TouchInfo::SwipeDirection::LEFT) IncreaseEntry();
  else DecreaseEntry();
}

}  // namespace Talvo
