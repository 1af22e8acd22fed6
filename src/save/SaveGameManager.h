#pragma once
// Keeps the save game: three sections in memory, filled and read by their listeners, and a queue of requests that brings
// them to the disk and back, one after the other.
//
// A load that activates its section first lets the listeners read, then waits until all of them are ready. Each save is
// also sent to the player's cloud copy; other saves wait until that has ended, but nobody who needs the disk alone.
//
// A section can be in several states at once. Each of these counts for more than those below it:
//
//   Section::SerializedObject   the game under way: of this run alone until it is saved
//   CloudMerge's text           the present account's last save, load or cloud copy: what menus ask for and what goes up
//   a save in m_Requests        such a text on its way to its file, whoever plays by now; one that the disk refused waits
//                               in m_Unwritten, and a load takes it for the file
//   the file
//
// What a cloud copy replaced is no state any more: SaveFile only holds it until it lies beside the file.

#include <array>
#include <deque>
#include <memory>
#include <span>
#include <string>

#include "save/CloudMerge.h"
#include "save/SaveNotices.h"
#include "save/Section.h"

namespace Talvo {

class SaveGameManager : public Component {
  COMPONENT(SaveGameManager, Component);

 public:
  static constexpr int StepOrder = -900;   // there before any listener

  // `load`: the listener reads what the section holds at once. `save`: it writes its state into the section.
  void RegisterSaveGameListener(SectionType sectionType, ISaveGameListener& saveGameListener, bool load);
  void UnregisterSaveGameListener(SectionType sectionType, ISaveGameListener& saveGameListener, bool save);

  // --- requests: queued, done in later frames ---------------------------------------------------------------------

  void SaveSection(SectionType sectionType);   // the listeners write now
  void SaveConfiguration() { SaveSection(SectionType::Config); }
  void SaveGameProgression() { SaveSection(SectionType::Progress); }
  void SavePersistentInfo() { SaveSection(SectionType::Persistent); }

  void LoadSection(SectionType sectionType, bool autoActivate);
  void LoadConfiguration() { LoadSection(SectionType::Config, true); }
  void LoadPersistentInfo() { LoadSection(SectionType::Persistent, true); }
  void LoadGameProgress() { LoadSection(SectionType::Progress, false); }
  void ActivateLoadedGameProgress();           // at once

  void DeleteSection(SectionType sectionType);   // the file too
  void ResetConfiguration() { DeleteSection(SectionType::Config); }
  void ResetPersistentInfo() { DeleteSection(SectionType::Persistent); }
  void DeleteGameProgress() { DeleteSection(SectionType::Progress); }
  void DeleteSaveGameAndConfig();
  void ResetSection(SectionType sectionType);    // not the file
  void ResetGameProgress() { ResetSection(SectionType::Progress); }

  void NewGame();

  // The game under way is left: from now on nothing of it is saved or loaded, its levels go, and its listeners reset.
  void EndGame();
  bool IsEndingGame() const { return m_IsEndingGame; }

  // --- state ------------------------------------------------------------------------------------------------------

  bool IsProcessingRequest() const { return !m_Requests.empty(); }
  bool IsSaving() const;
  bool IsLoading() const;
  bool IsClearing() const;                       // a section is to be deleted or reset
  bool IsLoadedGameProgressActive() const;
  bool IsBusy() const { return !IsLoadedGameProgressActive() || IsProcessingRequest(); }
  bool HasFile(SectionType sectionType) const;   // or a save that only a full disk has kept from it
  bool HasValidConfiguration() const { return HasFile(SectionType::Config); }
  bool HasValidProgress() const { return HasFile(SectionType::Progress); }
  bool HasValidPersitent() const { return HasFile(SectionType::Persistent); }
  std::optional<Json> SavedSection(SectionType type);   // as it was last saved, whether it was loaded or not
  void RefreshFileInfos();                       // look at the disk again
  std::string GetDebugText() const;
  static void LogPersistentSection(const Section& section);

  inline static bool newGameAndNotSavedYet = false;

  // Another number as soon as other games are there than before: another account plays, or a newer copy has come.
  int GamesToChooseFrom() const { return m_GamesToChooseFrom; }

  // --- the publisher session --------------------------------------------------------------------------------------

  bool InitialiseSaveGame();                       // another account plays: the files are its own. True when the game of
                                                   // the one before is under way, which must be left
  void GiveNewGameTo(const std::string& account);  // when that plays, unless it has one: it was signing in meanwhile
  void UpdateWithCloudData(std::string_view data);   // of each section the newer one stays, here and in the cloud
  void ForgetCloudCopy();                          // the player's data was deleted: no save sends old state up again
  void DeleteKeptCopies();                         // what was replaced or damaged goes too
  std::string CloudText();                         // what a save sends up: all sections, also those not loaded yet
  bool saveToCloudEnded = true;                    // the session sets it when the upload was answered

  ~SaveGameManager() override;                     // finishes what was asked for
  void OnCreate() override;
  void OnUpdate() override;

 private:
  struct SaveGameRequest {
    ::Talvo::SectionType SectionType;
    SaveGameAction Operation;
    std::string SerializedSection;   // of a save: the state when it was asked for, as text
    std::shared_ptr<SaveFile> File;  // of the account that it was asked for
    bool Write() const;              // at once
  };

  struct Given {   // a section that moves to the account
    ::Talvo::SectionType SectionType;
    Json Content;
    std::shared_ptr<SaveFile> File;
  };

  Section& Get(SectionType type) { return m_Sections[static_cast<std::size_t>(type)]; }
  const Section& Get(SectionType type) const { return m_Sections[static_cast<std::size_t>(type)]; }

  void Queue(SectionType type, SaveGameAction operation, std::string serializedSection = {});
  bool IsOfThisAccount(const SaveGameRequest& request) const;
  void ProcessRequest(const SaveGameRequest& request);
  void GoOnWith(const SaveGameRequest& request);
  void SaveToCloud();
  void FinishEnd();
  void LeaveOtherAccount();
  void CompleteRequest();
  void TryAgainLater(SaveGameRequest request);
  void ForgetUnwritten(const std::string& path);
  const SaveGameRequest* FindUnwritten(const std::string& path) const;
  void Prepare(Section& section);
  void ActivateSections();
  void Replace(Section& section, Json newer);     // by what came from the cloud
  void ReplaceFile(SectionType type, const std::string& text);
  void ForgetSaves(const std::string& path);      // on their way there
  void TakeGame(std::span<const Given> game);

  std::array<Section, kNumSections> m_Sections;
  std::deque<SaveGameRequest> m_Requests;
  std::vector<SaveGameRequest> m_Unwritten;                  // saves that the disk refused
  float m_LastRefusal = 0;
  bool m_IsEndingGame = false;
  int m_GamesToChooseFrom = 0;
  bool m_IsNewGame = false;                                  // begun since it was known who plays, or none yet
  std::string m_NewOwner;                                    // who has signed in meanwhile
  SaveNotices m_Notices;
  std::unique_ptr<ISaveGameProcessor> m_SaveGameProcessor;   // none in a second manager, which ends at once
  std::optional<CloudMerge> m_Cloud;                         // as long as that
  bool waitingForSaveToCloud = false;
  float m_CloudStart = 0;
  std::string m_WaitingCloudData;                            // came while the disk was at work
};

}  // namespace Talvo
