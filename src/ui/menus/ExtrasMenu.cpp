/*
 * Runs the picture gallery and the jukebox of the main menu on top of the shared row of entries.
 * The base class calls OnEntryUpdate after a choice, which swaps the picture or the song's texts.
 * The jukebox also silences the menu music while it is open and plays a song only after a stretch
 * without input.
 */
#include "ui/menus/ExtrasMenu.h"

#include "audio/AudioManager.h"
#include "audio/SoundIds.h"
#include "core/Needed.h"
#include "core/boot/MainManager.h"
#include "input/CustomInputManager.h"

namespace Talvo {

using SoundIds::EVENTS;

constexpr float QuietTime = 0.5f;   // seconds without a held button until a song begins

using MusicEntry = MusicMenu::MusicEntry;
FIELDS(ExtrasMenu, BackButton);
FIELDS(GalleryMenu, m_ImageToChange, m_Sprites);
FIELDS(MusicEntry, AudioEvent, SongName, AlbumName);
FIELDS(MusicMenu, m_SongPlayEvents, SongText, AlbumText);

void ExtrasMenu::PrepareVisibleMenuEntries() {
  if (BackButton) BackButton->PrepareVisibleEntries();
}

// --- pictures --------------------------------------------------------------------------------------------------------

void GalleryMenu::PrepareVisibleEntries() {
  m_SelectPreviousEntries = false;
  m_SelectedEntry = 1;
}

void GalleryMenu::OnEnable() {
  // Comes before the base class, which reads the entry and colours the row from these two values.
  PrepareVisibleEntries();
  MainMenuHorizontalEntries::OnEnable();
}

void GalleryMenu::OnEntryUpdate() {
  // Entries count from 1; an entry of 0 turns into a huge index and fails the size check.
  const auto i = static_cast<std::size_t>(m_SelectedEntry - 1);
  if (m_ImageToChange && i < m_Sprites.size()) m_ImageToChange->sprite = m_Sprites[i];
}

// --- music -----------------------------------------------------------------------------------------------------------

void MusicMenu::PrepareVisibleEntries() {
  m_SelectedEntry = 1;
  m_SelectPreviousEntries = false;
  AudioManager::Post(EVENTS::STOP_M_MENU);
}

void MusicMenu::OnEnable() {
  PrepareVisibleEntries();
  MainMenuHorizontalEntries::OnEnable();
}

void MusicMenu::OnDisable() {
  StopAllSongs();
  AudioManager::Post(EVENTS::PLAY_M_MENU);
}

const MusicEntry* MusicMenu::Selected() const {
  const auto i = static_cast<std::size_t>(m_SelectedEntry - 1);
  return i < m_SongPlayEvents.size() ? &m_SongPlayEvents[i] : nullptr;
}

void MusicMenu::OnEntryUpdate() {
  const MusicEntry* song = Selected();
  if (!song) return;
  if (SongText) SongText->text = song->SongName;
  if (AlbumText) AlbumText->text = song->AlbumName;
  // The new song waits for a quiet time of its own, as StopAllSongs also stops the timer.
  if (m_IsMusicPlaying) StopAllSongs();
}

void MusicMenu::StopAllSongs() {
  AudioManager::Post("STOP_M_GALLERY");
  m_IsMusicPlaying = false;
  m_NoInputTimer.Stop();
}

void MusicMenu::OnUpdate() {
  if (!m_IsMusicPlaying) {
    // Input takes the count back to nothing, so the half second has to pass in one piece.
    if (Needed(MainManager::InputManager()).HasInput()) m_NoInputTimer.Stop();
    else if (!m_NoInputTimer.IsStarted()) m_NoInputTimer.Start(QuietTime);
    if (const MusicEntry* song = m_NoInputTimer.IsElapsed() ? Selected() : nullptr) {
      AudioManager::Post(song->AudioEvent);
      m_NoInputTimer.Stop();
      m_IsMusicPlaying = true;
    }
  }
  // Last, so a swipe that changes the entry also stops a song begun just above.
  MainMenuHorizontalEntries::OnUpdate();
}

}  // namespace Talvo
