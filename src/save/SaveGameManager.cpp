/*
 * Keeps the sections of the save game in memory and moves them between listeners, files and the
 * cloud. Saves, loads, deletions and resets wait in one queue, whose first request OnUpdate moves
 * on each frame: ProcessRequest starts it, GoOnWith waits for disk, listeners and cloud,
 * CompleteRequest takes it out and applies the result. Saves that the disk refused wait in
 * m_Unwritten for another try. Newer cloud copies are written to the files directly, past the
 * queue. IsLeft marks a section whose state in memory must not be saved any more.
 */
#include "save/SaveGameManager.h"

#include "core/boot/MainManager.h"
#include "platform/data/Base64.h"
#include "platform/data/Files.h"
#include "platform/system/Clock.h"
#include "platform/system/Log.h"
#include "publisher/services/MorvOstrelManager.h"
#include "save/files/SaveGameProcessor_Android.h"
#include "save/progress/PlayerProgressionManager.h"
#include "ui/menus/MainMenu.h"

namespace Talvo {

FIELDS(SaveGameManager);

namespace {

using ActivationState = Section::ActivationState;

// A listener that fails must not cost the others their state.
template <class Call>
void ForListeners(Section& section, Call&& call) {
  section.Listeners.ForEach([&](const Ref<ISaveGameListener>& listener) {
    try {
      if (listener) call(*listener);
    } catch (const std::exception& e) {
      Log::Error("A listener of the section " + NameOf(section.Type) + " failed: " + e.what());
    }
  });
}

template <class... Arguments>
bool AllListeners(Section& section, bool (ISaveGameListener::*question)(SectionType, Arguments...),
                  Arguments... arguments) {
  bool all = true;
  // After the first no, the others are not asked. A listener that throws leaves the answer as it
  // was, and so counts as a yes; with no listeners the answer is true. Neither can hold up the
  // queue.
  ForListeners(section, [&](ISaveGameListener& l) { all = all && (l.*question)(section.Type, arguments...); });
  return all;
}

void ReadSection(Section& section) {
  ForListeners(section, [&](ISaveGameListener& l) { l.DeserializeSection(section.Type, *section.SerializedObject); });
}

constexpr const char* NewOwner = ".owner";   // beside a game that moves to an account as soon as that plays
constexpr SectionType GameSections[] = {SectionType::Persistent, SectionType::Progress};

constexpr float CloudPatience = 10;      // seconds of real time; then the queue goes on without it
constexpr float PauseAfterRefusal = 5;   // by the disk

bool Clears(SaveGameAction operation) {
  return operation == SaveGameAction::Delete || operation == SaveGameAction::Reset;
}
bool ChangesFile(SaveGameAction operation) {
  return operation == SaveGameAction::Save || operation == SaveGameAction::Delete;
}
bool Loads(SaveGameAction operation) {
  return operation == SaveGameAction::Load || operation == SaveGameAction::LoadAndActivate;
}
constexpr auto IsSave = [](const auto& request) { return request.Operation == SaveGameAction::Save; };

}  // namespace

// --- life ----------------------------------------------------------------------------------------------------------

void SaveGameManager::OnCreate() {
  // A second manager goes away before it has a processor; OnUpdate and the destructor check for
  // that.
  if (World::Find<SaveGameManager>() != this) return World::Destroy(Object());
  for (std::size_t i = 0; i < m_Sections.size(); ++i) m_Sections[i].Type = static_cast<SectionType>(i);
  m_SaveGameProcessor = std::make_unique<SaveGameProcessor_Android>();
  m_Cloud.emplace(*m_SaveGameProcessor);
  Log::Info("========SaveGameManager=======m_SaveGameProcessor.Initialise()================");
  m_SaveGameProcessor->Initialise(true);
}

SaveGameManager::~SaveGameManager() {
  if (!m_SaveGameProcessor) return;
  m_SaveGameProcessor->Terminate();
  // What the player was told is saved must not wait for another run.
  if (m_SaveGameProcessor->GetActionState() == SaveGameActionState::Success) {
    // The first request is done on disk but was not completed. It is taken out so that it is not
    // written again, along with refused saves of its file that it outdates. If it was waiting for
    // the cloud, those were forgotten before, and any there now are newer.
    const SaveGameRequest& done = m_Requests.front();
    if (ChangesFile(done.Operation) && !waitingForSaveToCloud) ForgetUnwritten(done.File->Path);
    m_Requests.pop_front();
  }
  // Refused saves go in front because they are older: with save 4 refused and save 5 queued, the
  // file ends with 5.
  m_Requests.insert(m_Requests.begin(), m_Unwritten.begin(), m_Unwritten.end());
  for (const SaveGameRequest& request : m_Requests) {
    if (request.Operation == SaveGameAction::Delete) request.File->Remove();
    if (request.Operation == SaveGameAction::Save) request.Write();
  }
}

void SaveGameManager::OnUpdate() {
  if (!m_SaveGameProcessor) return;
  m_SaveGameProcessor->Update();
  // Emptied before the call, which may put the data back to wait for another frame.
  if (!m_WaitingCloudData.empty()) UpdateWithCloudData(std::exchange(m_WaitingCloudData, {}));
  // Only copies go into the queue: the refused saves stay in m_Unwritten until ForgetUnwritten
  // drops them.
  if (m_Requests.empty() && Clock::UnscaledTime() - m_LastRefusal > PauseAfterRefusal)
    m_Requests.assign(m_Unwritten.begin(), m_Unwritten.end());
  if (!m_Requests.empty()) GoOnWith(m_Requests.front());
  ActivateSections();
  if (m_IsEndingGame) FinishEnd();
}

// --- listeners -----------------------------------------------------------------------------------------------------

void SaveGameManager::RegisterSaveGameListener(SectionType sectionType, ISaveGameListener& saveGameListener,
                                               bool load) {
  Section& section = Get(sectionType);
  section.Listeners.Add(&saveGameListener);
  // One that registers late gets what was loaded before, but hears nothing of an activation that
  // is already over.
  if (load && section.SerializedObject) saveGameListener.DeserializeSection(sectionType, *section.SerializedObject);
}

// With save, the listener's state goes into the section in memory, where the next save finds it;
// nothing is written to disk here. If nothing was loaded, the state is thrown away, since a
// section that has an object counts as loaded.
void SaveGameManager::UnregisterSaveGameListener(SectionType sectionType, ISaveGameListener& saveGameListener,
                                                 bool save) {
  Section& section = Get(sectionType);
  section.Listeners.Remove(&saveGameListener);
  if (!save) return;
  Json nobodyKeepsThis = Json::Object();
  saveGameListener.SerializeSection(sectionType,
                                    section.SerializedObject ? *section.SerializedObject : nobodyKeepsThis);
}

// --- requests ------------------------------------------------------------------------------------------------------

void SaveGameManager::Queue(SectionType type, SaveGameAction operation, std::string serializedSection) {
  // The file is settled now, so the request keeps to the account it was made for even if another
  // signs in before its turn.
  m_Requests.push_back({type, operation, std::move(serializedSection), m_SaveGameProcessor->FileOf(type)});
}

// Writes at once, past the processor. The text has to be Base64: value() throws on anything else.
bool SaveGameManager::SaveGameRequest::Write() const { return File->Write(Base64::Decode(SerializedSection).value()); }

void SaveGameManager::SaveSection(SectionType sectionType) {
  // What is about to be cleared must not come back, nor what a load will replace take the place of its file.
  const auto endsThisState = [&](const SaveGameRequest& r) {
    // A load without a file brings nothing, and one for another account's file is ignored when it
    // completes, so neither stops a save.
    const bool brings = Loads(r.Operation) && IsOfThisAccount(r) && HasFile(sectionType);
    return r.SectionType == sectionType && (Clears(r.Operation) || brings);
  };
  if (std::ranges::any_of(m_Requests, endsThisState)) return;
  Section& section = Get(sectionType);
  if (section.IsLeft) return;
  if (!section.SerializedObject) section.SerializedObject = Json::Object();
  // Listeners write into the object that is there, so values whose listener is gone can stay in
  // the save.
  ForListeners(section, [&](ISaveGameListener& l) { l.SerializeSection(sectionType, *section.SerializedObject); });
  // The encoded text is a snapshot: what happens to the section before the request's turn does not
  // get into it.
  Queue(sectionType, SaveGameAction::Save, m_Cloud->Save(sectionType, *section.SerializedObject));
}

void SaveGameManager::LoadSection(SectionType sectionType, bool autoActivate) {
  Get(sectionType).Activation = ActivationState::Pending;
  Queue(sectionType, autoActivate ? SaveGameAction::LoadAndActivate : SaveGameAction::Load);
}

void SaveGameManager::ActivateLoadedGameProgress() { Prepare(Get(SectionType::Progress)); }
void SaveGameManager::ResetSection(SectionType sectionType) { Queue(sectionType, SaveGameAction::Reset); }

void SaveGameManager::DeleteSection(SectionType sectionType) {
  const CloudMerge::Ending ending = m_Cloud->End(sectionType);
  const SaveGameRequest mark{sectionType, SaveGameAction::Save, ending.Content, ending.File};
  // The mark carries the version of the ended game. It is written before the deletion is queued,
  // so that NewestVersion still finds a version once the file is gone.
  const bool isMarked = mark.Write();
  Queue(sectionType, SaveGameAction::Delete);
  if (!isMarked) m_Requests.push_back(mark);   // a full disk has room once the game is gone
}

void SaveGameManager::DeleteSaveGameAndConfig() {
  ResetConfiguration();
  ResetPersistentInfo();
  DeleteGameProgress();
}

void SaveGameManager::NewGame() {
  for (SectionType type : GameSections) {
    if (HasFile(type)) DeleteSection(type);
    else ResetSection(type);
    m_Notices.OnReplaced(type);
  }
  // Has to be set first: GiveNewGameTo touches the mark of the owner only for a new game.
  m_IsNewGame = true;
  GiveNewGameTo(m_NewOwner);
  newGameAndNotSavedYet = true;
}

void SaveGameManager::EndGame() {
  const auto isLoad = [](const SaveGameRequest& r) { return Loads(r.Operation) && r.SectionType != SectionType::Config; };
  // The processor may already be at work on the first request. Its result has to go with it, or
  // the next request would be taken for done.
  if (!m_Requests.empty() && isLoad(m_Requests.front())) {
    m_SaveGameProcessor->FinishJob();
    m_SaveGameProcessor->ResetAction();
  }
  std::erase_if(m_Requests, isLoad);
  Section& game = Get(SectionType::Progress);
  game.IsLeft = true;
  game.Activation = ActivationState::Active;
  ForListeners(game, [&](ISaveGameListener& l) { l.ResetSection(game.Type); });
  m_IsEndingGame = true;
}

// Another one that is being cleared comes first: that ends scenes too.
void SaveGameManager::FinishEnd() {
  Section& game = Get(SectionType::Progress);
  if (IsClearing() || !AllListeners(game, &ISaveGameListener::IsSectionReset)) return;
  // Set again because a Delete or Reset that completed since EndGame has lifted it. Without an
  // object, the section no longer counts as a game under way.
  game.IsLeft = true;
  game.SerializedObject.reset();
  newGameAndNotSavedYet = false;
  ForListeners(game, [&](ISaveGameListener& l) { l.OnFullSectionReset(game.Type); });
  m_IsEndingGame = false;
}

// Also false for the mark of an ended game, whose path differs from that of the section's file.
bool SaveGameManager::IsOfThisAccount(const SaveGameRequest& request) const {
  return request.File->Path == m_SaveGameProcessor->FileOf(request.SectionType)->Path;
}

void SaveGameManager::ProcessRequest(const SaveGameRequest& request) {
  Section& section = Get(request.SectionType);
  std::vector<std::uint8_t> content;
  // The section itself may have gone on since, or hold another game.
  if (request.Operation == SaveGameAction::Save) content = Base64::Decode(request.SerializedSection).value();
  if (Clears(request.Operation)) {
    ForListeners(section, [&](ISaveGameListener& l) { l.ResetSection(section.Type); });
    section.Activation = ActivationState::Active;
  }
  m_SaveGameProcessor->ProcessAction(request.Operation, request.File, std::move(content));
}

// One step: to the disk, from there to the cloud, and out of the queue.
void SaveGameManager::GoOnWith(const SaveGameRequest& request) {
  if (m_SaveGameProcessor->GetActionState() == SaveGameActionState::Idle) ProcessRequest(request);
  if (Clears(request.Operation) && !AllListeners(Get(request.SectionType), &ISaveGameListener::IsSectionReset)) return;
  const SaveGameActionState state = m_SaveGameProcessor->GetActionState();
  const bool isSave = request.Operation == SaveGameAction::Save;
  if (isSave || state == SaveGameActionState::Success) {
    Log::Info("=============IsRequestDone=== request.Operation: " + NameOf(request.Operation));
    Log::Info("=============IsRequestDone=== m_SaveGameProcessor.GetActionState(): " + NameOf(state));
  }
  if (state == SaveGameActionState::Processing) return;
  if (isSave && state == SaveGameActionState::Success) {
    if (!waitingForSaveToCloud) ForgetUnwritten(request.File->Path);   // later ones may come while it waits
    const bool goesUp = IsOfThisAccount(request);   // unlike the mark of an ended game
    // The first pass after a successful write starts the upload and returns; later frames come
    // here with waitingForSaveToCloud set, and wait.
    if (goesUp && !waitingForSaveToCloud) return SaveToCloud();
    // Who only needs the disk does not wait for the line; the copy goes up meanwhile.
    const bool isDiskNeeded = !std::ranges::all_of(m_Requests, IsSave);
    // The wait ends when saveToCloudEnded is set, when anything but a save is queued, or after 10
    // seconds: begun at 100, it is given up in the first frame from 110 on. The save counts as
    // successful in each case.
    if (goesUp && !saveToCloudEnded && !isDiskNeeded) {
      if (Clock::UnscaledTime() - m_CloudStart < CloudPatience) return;
      Log::Info("The cloud copy of the save game was not answered in time");
      saveToCloudEnded = true;
    }
  }
  // The parameter refers to the front of the queue, which this call removes, so nothing may use it
  // afterwards.
  CompleteRequest();
}

void SaveGameManager::SaveToCloud() {
  newGameAndNotSavedYet = false;
  waitingForSaveToCloud = true;
  saveToCloudEnded = false;
  m_CloudStart = Clock::UnscaledTime();
  MorvOstrelManager::UpdateRemoteData();
}

void SaveGameManager::CompleteRequest() {
  // Request, result and loaded data are taken out before anything is applied, which frees queue
  // and processor: the listeners called below may ask for new requests.
  SaveGameRequest request = std::move(m_Requests.front());
  m_Requests.pop_front();
  bool success = m_SaveGameProcessor->GetActionState() == SaveGameActionState::Success;
  std::optional<Json> loaded = m_SaveGameProcessor->TakeLoaded();
  m_SaveGameProcessor->ResetAction();
  waitingForSaveToCloud = false;   // it may have ended early, when another account signed in

  Section& section = Get(request.SectionType);
  if (request.Operation == SaveGameAction::Save) {
    if (!success) return TryAgainLater(std::move(request));
    m_Notices.OnWritten();
    if (request.File->TakeSetAside()) m_Notices.OnSetAside(section.Type);
    if (section.Type == SectionType::Progress) m_Notices.OnGameBegins();
  } else if (Clears(request.Operation)) {
    if (request.Operation == SaveGameAction::Delete) {
      // Otherwise a refused save would be tried again later and bring the deleted game back.
      ForgetUnwritten(request.File->Path);
      request.File->Refresh();
      if (IsOfThisAccount(request)) m_Cloud->Forget(section.Type);
    }
    // An empty object and not none: the section is now that of a new game, and may be saved again.
    section.SerializedObject = Json::Object();
    section.IsLeft = false;
    ForListeners(section, [&](ISaveGameListener& l) { l.OnFullSectionReset(section.Type); });
  } else if (Loads(request.Operation) && IsOfThisAccount(request)) {
    // A refused save is newer than the file that was just read, so it wins.
    const SaveGameRequest* newer = FindUnwritten(request.File->Path);
    if (newer) loaded = CloudCopy::Decode(newer->SerializedSection);
    // One listener that refuses is enough: the file is set aside, and the section is treated as if
    // there had been none.
    if (loaded && !AllListeners<const Json&>(section, &ISaveGameListener::AcceptsSection, *loaded)) {
      request.File->SetAside("it cannot be gone on with");
      loaded.reset();
    }
    if (request.File->TakeSetAside() && !loaded) m_Notices.OnSetAside(section.Type);
    if (!loaded) {   // then the game that was left must not go on as this one
      // Goes to the front, so that the listeners are cleared before any other request runs.
      if (section.IsLeft) m_Requests.push_front({section.Type, SaveGameAction::Reset, {}, request.File});
      return;
    }
    section.IsLeft = false;
    section.SerializedObject = std::move(loaded);
    m_Cloud->Load(section.Type, *section.SerializedObject);
    // Listeners read their values before Prepare tells them that the section is to become active.
    ReadSection(section);
    if (request.Operation == SaveGameAction::LoadAndActivate) Prepare(section);
    if (section.Type == SectionType::Progress) MainMenu::refresh_extras = true;
  }
}

// A later save of the section comes first; else this one goes on trying.
void SaveGameManager::TryAgainLater(SaveGameRequest request) {
  // Keeps at most one refused save for each file, the latest. The next try comes when the queue is
  // empty and more than 5 seconds have passed.
  ForgetUnwritten(request.File->Path);
  m_Unwritten.push_back(std::move(request));
  m_LastRefusal = Clock::UnscaledTime();
  m_Notices.OnRefused();
}

void SaveGameManager::ForgetUnwritten(const std::string& path) {
  std::erase_if(m_Unwritten, [&](const SaveGameRequest& request) { return request.File->Path == path; });
}

const SaveGameManager::SaveGameRequest* SaveGameManager::FindUnwritten(const std::string& path) const {
  const auto found = std::ranges::find(m_Unwritten, path, [](const auto& request) { return request.File->Path; });
  return found == m_Unwritten.end() ? nullptr : &*found;
}

// --- activation ----------------------------------------------------------------------------------------------------

void SaveGameManager::Prepare(Section& section) {
  section.Activation = ActivationState::Activating;
  ForListeners(section, [&](ISaveGameListener& l) { l.PrepareSection(section.Type); });
}

void SaveGameManager::ActivateSections() {
  for (Section& section : m_Sections) {
    if (section.Activation != ActivationState::Activating) continue;
    // Asked each frame until everybody is ready. The state changes after OnSectionActive, so
    // IsLoading is still true while the listeners hear it.
    if (!AllListeners(section, &ISaveGameListener::IsSectionReady)) continue;
    ForListeners(section, [&](ISaveGameListener& l) { l.OnSectionActive(section.Type); });
    section.Activation = ActivationState::Active;
    if (section.Type == SectionType::Progress) m_Notices.OnGameBegins();
  }
}

// --- state ---------------------------------------------------------------------------------------------------------

bool SaveGameManager::HasFile(SectionType sectionType) const {
  const std::shared_ptr<SaveFile> file = m_SaveGameProcessor->FileOf(sectionType);
  const auto changes = [&](const SaveGameRequest& r) { return ChangesFile(r.Operation) && r.File->Path == file->Path; };
  // The last queued change of this file decides. After a Delete there will be none, though the
  // disk may still have it; else the file on disk counts, or a refused save that is yet to be
  // written.
  const auto last = std::find_if(m_Requests.rbegin(), m_Requests.rend(), changes);
  if (last != m_Requests.rend() && last->Operation == SaveGameAction::Delete) return false;
  return file->Exists() || FindUnwritten(file->Path);
}

bool SaveGameManager::IsSaving() const {
  return !m_Requests.empty() && m_Requests.front().Operation == SaveGameAction::Save;
}

// Looks through the whole queue, unlike IsSaving: a clearing further back already makes the
// present state outdated.
bool SaveGameManager::IsClearing() const {
  return std::any_of(m_Requests.begin(), m_Requests.end(), [](const auto& r) { return Clears(r.Operation); });
}

bool SaveGameManager::IsLoading() const {
  for (const Section& section : m_Sections)
    if (section.Activation == ActivationState::Activating) return true;
  return !m_Requests.empty() && Loads(m_Requests.front().Operation);
}

bool SaveGameManager::IsLoadedGameProgressActive() const {
  return Get(SectionType::Progress).Activation == ActivationState::Active;
}

void SaveGameManager::RefreshFileInfos() { m_SaveGameProcessor->RefreshFileInfos(); }

// --- the publisher session -----------------------------------------------------------------------------------------

bool SaveGameManager::InitialiseSaveGame() {
  const std::shared_ptr<SaveFile> before = m_SaveGameProcessor->FileOf(SectionType::Progress);
  std::vector<Given> given;
  // A game moves along only if the mark beside it names the account that is signed in now. It has
  // to be read before Initialise, after which FileOf may give the files of another account.
  if (Files::ReadText(before->Path + NewOwner) == MorvOstrelManager::GetVornOpenId())
    for (SectionType type : GameSections)
      if (auto saved = SavedSection(type)) given.push_back({type, std::move(*saved), m_SaveGameProcessor->FileOf(type)});
  m_SaveGameProcessor->Initialise(false);
  MainMenu::refresh_entries = true;
  const bool isSame = m_SaveGameProcessor->FileOf(SectionType::Progress)->Path == before->Path;
  if (!isSame) {
    // The cached texts are of the old account, and have to go before TakeGame puts in new ones.
    ForgetCloudCopy();
    TakeGame(given);
  }
  m_IsNewGame = !HasValidProgress() && !HasValidPersitent();
  GiveNewGameTo("");   // the mark of one that never began would take the next
  if (isSame) return false;
  ++m_GamesToChooseFrom;
  const auto isOfGame = [](const SaveGameRequest& r) { return r.SectionType == SectionType::Progress; };
  const bool isGameUnderWay = Get(SectionType::Progress).SerializedObject.has_value() ||
                              std::any_of(m_Requests.begin(), m_Requests.end(), isOfGame);
  LeaveOtherAccount();
  return isGameUnderWay;
}

// An older game keeps the mark that it has.
void SaveGameManager::GiveNewGameTo(const std::string& account) {
  // Remembered even when there is no new game yet, as NewGame passes it on.
  m_NewOwner = account;
  if (!m_IsNewGame) return;
  const std::string mark = m_SaveGameProcessor->FileOf(SectionType::Progress)->Path + NewOwner;
  if (account.empty()) Files::Remove(mark);
  else if (Files::CreateFolders(m_SaveGameProcessor->GetSaveFolderPath())) Files::Write(mark, account);
}

// The account's own game counts, and this one is kept as one that was replaced. The progress moves last: without it, what
// the account has is the first half of a move that was cut short.
void SaveGameManager::TakeGame(std::span<const Given> game) {
  if (game.empty()) return;
  // The processor may still be at work on one of the files that are about to be removed.
  m_SaveGameProcessor->FinishJob();
  const bool hasOwn = HasValidProgress();
  for (const Given& section : game) {
    SaveFile& own = *m_SaveGameProcessor->FileOf(section.SectionType);
    // A queued save would bring the old file back after its removal.
    ForgetSaves(section.File->Path);
    if (hasOwn) own.KeepFirst(section.Content.WriteBinary());
    else ReplaceFile(section.SectionType, m_Cloud->Inherit(section.SectionType, section.Content));
    // The old file goes only when its content is held elsewhere: kept beside the account's own
    // game, or written as its game. If that write was refused, FindUnwritten finds it and the old
    // file stays.
    if (hasOwn ? own.Keep() : !FindUnwritten(own.Path)) section.File->Remove();
    section.File->Refresh();
  }
}

// The settings are the device's, and stay unless the account has its own. A game is loaded or begun by the player.
void SaveGameManager::LeaveOtherAccount() {
  // Refused saves from an earlier time with this account are newer than its files.
  for (const SaveGameRequest& newer : m_Unwritten)
    if (IsOfThisAccount(newer)) m_Cloud->Load(newer.SectionType, CloudCopy::Decode(newer.SerializedSection).value());
  m_WaitingCloudData.clear();
  m_Notices = {};
  // The game in memory is the other account's, and must not be saved into this one's file.
  Get(SectionType::Progress).IsLeft = true;
  Get(SectionType::Config).SerializedObject.reset();
  if (HasValidConfiguration()) LoadConfiguration();
  Section& persistent = Get(SectionType::Persistent);
  // With a file, the old state must not be saved until the load has replaced it; without one, the
  // section is reset right here and may be saved at once.
  persistent.IsLeft = HasValidPersitent();
  if (HasValidPersitent()) return LoadPersistentInfo();
  persistent.SerializedObject = Json::Object();
  ForListeners(persistent, [&](ISaveGameListener& l) { l.ResetSection(persistent.Type); });
  ForListeners(persistent, [&](ISaveGameListener& l) { l.OnFullSectionReset(persistent.Type); });
}

std::optional<Json> SaveGameManager::SavedSection(SectionType type) { return m_Cloud->SavedSection(type); }
std::string SaveGameManager::CloudText() { return m_Cloud->CloudText(); }
void SaveGameManager::ForgetCloudCopy() { m_Cloud->ForgetAll(); }

void SaveGameManager::DeleteKeptCopies() {
  m_SaveGameProcessor->FinishJob();
  m_Cloud->DeleteKeptCopies();
}

void SaveGameManager::UpdateWithCloudData(std::string_view data) {
  const SaveGameActionState state = m_SaveGameProcessor->GetActionState();
  // A save that was just refused must first be known: else it would come again, over what is newer.
  const bool isUnheard = state != SaveGameActionState::Idle && IsSaving() && !waitingForSaveToCloud;
  if (state == SaveGameActionState::Processing || isUnheard || IsClearing()) {
    // Tried again in the next frame; newer data take the place of those that wait.
    m_WaitingCloudData = data;
    saveToCloudEnded = true;   // nobody waits meanwhile
    return;
  }
  const bool wasLeft = Get(SectionType::Progress).IsLeft;
  // Take already puts the newer texts and versions into its own cache; Replace then brings files
  // and sections in line.
  CloudMerge::Sent sent = m_Cloud->Take(data);
  for (Section& section : m_Sections)
    if (auto& newer = sent.Newer[static_cast<std::size_t>(section.Type)]) Replace(section, std::move(*newer));
  // A damaged copy in the cloud is not overwritten the first time, but only when the same data
  // come again.
  const bool isReplaceable = sent.IsWhole || m_Cloud->IsDamagedForGood(data);
  // A load that has read the old file begins anew.
  const bool isLoading = !m_Requests.empty() && Loads(m_Requests.front().Operation);
  // The request stays first in the queue, and with the processor idle again GoOnWith starts it
  // anew.
  if (isLoading) m_SaveGameProcessor->ResetAction();
  if (PlayerProgressionManager* progression = MainManager::PlayerProgression()) progression->RefreshSaveGame();
  RefreshFileInfos();
  MainMenu::refresh_entries = true;
  const std::string newest = m_Cloud->MergedText(data);
  MorvOstrelManager::SaveDataToRemote(isReplaceable && newest != data ? newest : "");   // "" ends it
  // The player goes on with the newer game from the menu.
  const bool isLeft = !wasLeft && Get(SectionType::Progress).IsLeft && !isLoading;
  if (isLeft) MorvOstrelManager::BackToMainMenu();
}

void SaveGameManager::Replace(Section& section, Json newer) {
  ReplaceFile(section.Type, CloudCopy::Encode(newer));
  // Clears the note that the file was set aside, as a new one has taken its place.
  m_SaveGameProcessor->FileOf(section.Type)->TakeSetAside();
  m_Notices.OnReplaced(section.Type);
  m_GamesToChooseFrom += section.Type != SectionType::Config;
  // Nothing of a game under way may mix with another. All else goes on with what came.
  if (section.Type == SectionType::Progress) {
    // A game in memory may no longer be saved, or it would overwrite the newer file; with none
    // loaded there is nothing to leave.
    section.IsLeft = section.IsLeft || section.SerializedObject.has_value();
  } else {
    section.SerializedObject = std::move(newer);
    section.IsLeft = false;
    ReadSection(section);
  }
}

void SaveGameManager::ReplaceFile(SectionType type, const std::string& text) {
  const std::shared_ptr<SaveFile> file = m_SaveGameProcessor->FileOf(type);
  // Queued saves hold the older state and would overwrite the file again.
  ForgetSaves(file->Path);
  const SaveGameRequest request{type, SaveGameAction::Save, text, file};
  // Written at once and not through the queue, so that the caller can go on with the new file; a
  // refused write is tried again like other saves.
  if (request.Write()) return;
  Log::Info("===========UpdateWithCloudData===m_Sections[i].SerializedObject===== Fail!!!");
  Log::Warning("The cloud copy of the save game could not be written to " + file->Path);
  TryAgainLater(request);
}

void SaveGameManager::ForgetSaves(const std::string& path) {
  const bool isFirstUnderWay = m_SaveGameProcessor->GetActionState() != SaveGameActionState::Idle;
  const auto isThere = [&](const SaveGameRequest& r) { return IsSave(r) && r.File->Path == path; };
  // The first request is spared while the processor has it, as CompleteRequest will take it from
  // the front. The bool moves the start by 0 or 1: with a save of this file under way, another one
  // queued and then a load, the first save and the load remain.
  m_Requests.erase(std::remove_if(m_Requests.begin() + isFirstUnderWay, m_Requests.end(), isThere), m_Requests.end());
  ForgetUnwritten(path);
}

}  // namespace Talvo
