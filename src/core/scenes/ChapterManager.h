#pragma once
// The starting points of the story. A chapter is chosen by its name; its scenes are streamed in, and when its spawn point
// wakes up in one of them the girl and the world are put into the chapter's state.

#include <optional>
#include <string>
#include <vector>

#include "audio/MusicManager.h"
#include "core/boot/IGameListener.h"
#include "core/scenes/WorldManager.h"

namespace Talvo {

class ChapterSpawnPoint;

class ChapterManager : public Component, public IGameListener {
  COMPONENT(ChapterManager, Component);

 public:
  struct ChapterCheckpoint {
    std::string m_Name;
    bool m_Debug = false;                  // for developers, not in the menu
    std::string m_SpawnPointID;            // the ComponentID of its spawn point
    bool m_LookingRight = true;
    bool m_Red = false, m_Green = false, m_Blue = false, m_Yellow = false, m_Lilac = false, m_Black = false;
    bool m_Agility = false, m_Heavy = false, m_Lightness = false, m_Dive = false, m_Sing = false;
    bool m_IsRaining = false;
    Color m_BackgroundColor = Color::White;
    Color m_FilterColor{1, 1, 1, 0};
    int m_NumFireflies = 0;
    int m_NumConstellationFireflies = 0;
    int m_NextNeededFireflies = -1;
    MusicManager::MusicState m_MusicState = MusicManager::MusicState::Silence;
    std::vector<WorldManager::SceneID> m_LoadedScenes;   // none: those whose load areas hold its spawn point
    RECORD(ChapterCheckpoint);
  };

  static inline std::string g_FirstChapter;                // of a new game; none: the first of the menu
  void CheckFirstChapter() const;                          // throws DataError for an unknown one, with all names

  std::vector<std::string> GetGameChapters() const;        // those of the menu
  bool IsDebugChapter(const std::string& name) const;

  void SelectChapter(const std::string& name);             // an unknown name changes nothing
  void StartLoadingSelectedChapter();
  const ChapterCheckpoint* FindLastChapter() const;        // the one that the player has chosen, else that of the saved
                                                           // game, or the first; none without any
  std::vector<WorldManager::SceneID> StartLastChapter();   // its scenes
  bool IsLoadingChapter() const { return m_LoadingChapter.has_value(); }   // selected and not reached
  std::string GetLoadingChapterName() const { return m_LoadingChapter ? m_LoadingChapter->m_Name : ""; }
  void ResetLoadingChapter() { m_LoadingChapter.reset(); }

  // The chapter at whose beginning the game still stands; "" once it has gone on.
  const std::string& GetBeginning() const { return m_Beginning; }
  void SetBeginning(const std::string& name, const Vector3& place);

  // Whether a saved game loses nothing when the chapter begins in its place: that has all its powers and colours, and a
  // chapter of the menu leads back to where it stands.
  bool ReplacesWithoutLoss(const std::string& name, const Json& progress) const;

  const std::string& GetLastSelectedChapter() const { return m_LastSelectedChapter; }
  void SetLastSelectedChapter(const std::string& name) { m_LastSelectedChapter = name; }

  // Whether the last selected chapter begins after those at this place were found; by its ComponentID.
  bool BeginsWithFirefly(const std::string& place) const;

  void ChapterSpawnPointStarted(ChapterSpawnPoint& spawnPoint);

  void OnUpdate() override;
  void OnGameEnded() override { m_Beginning.clear(); }

 private:
  Routine WatchArrival(std::string chapter);
  const ChapterCheckpoint* Find(const std::string& name) const;
  void FinishLoadingChapter(ChapterSpawnPoint& spawnPoint);

  std::vector<ChapterCheckpoint> m_Checkpoints;
  std::optional<ChapterCheckpoint> m_LoadingChapter;       // the chosen one, whatever saved game is read meanwhile
  std::vector<std::string> m_Fireflies;                    // the place of each, in the order of the story
  std::string m_LastSelectedChapter;
  std::string m_Beginning;
  Vector3 m_BeginningPlace;
};

}  // namespace Talvo
