#pragma once
// What the main menu has beside the game: pictures and music.

#include "core/time/Timer.h"
#include "ui/menus/HorizontalEntries.h"

namespace Talvo {

class ExtrasMenu : public Component {
  COMPONENT(ExtrasMenu, Component);

 public:
  void PrepareVisibleMenuEntries();
  void OnEnable() override { PrepareVisibleMenuEntries(); }

 private:
  Ref<::Talvo::BackButton> BackButton;
};

class GalleryMenu : public MainMenuHorizontalEntries {
  COMPONENT(GalleryMenu, MainMenuHorizontalEntries);

 public:
  void PrepareVisibleEntries();
  void OnEnable() override;

 protected:
  void OnEntryUpdate() override;
  int GetSelectedEntry() override { return m_SelectedEntry; }

 private:
  Ref<Image> m_ImageToChange;
  std::vector<std::shared_ptr<Sprite>> m_Sprites;   // one an entry
};

// The jukebox. A song begins when the player has kept still for a moment.
class MusicMenu : public MainMenuHorizontalEntries {
  COMPONENT(MusicMenu, MainMenuHorizontalEntries);

 public:
  struct MusicEntry {
    std::string AudioEvent, SongName, AlbumName;
    RECORD(MusicEntry);
  };

  void PrepareVisibleEntries();
  void OnEnable() override;
  void OnUpdate() override;
  void OnDisable() override;

 protected:
  void OnEntryUpdate() override;
  int GetSelectedEntry() override { return m_SelectedEntry; }

 private:
  const MusicEntry* Selected() const;
  void StopAllSongs();

  std::vector<MusicEntry> m_SongPlayEvents;
  Ref<Text> SongText, AlbumText;
  bool m_IsMusicPlaying = false;
  Timer m_NoInputTimer;
};

}  // namespace Talvo
