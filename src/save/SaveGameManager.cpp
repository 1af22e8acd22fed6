#include "save/SaveGameManager.h"

#include "core/boot/MainManager.h"
#include "platform/data/Base64.h"
#include "platform/data/Files.h"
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
  ForListeners(section, [&](ISaveGameListener& l) { all = all && (l.*question)(section.Type, arguments...); });
  return all;
}

void ReadSection(Section& section) {
  ForListeners(section, [&](ISaveGameListener& l) { l.DeserializeSection(section.Type, *section.SerializedObject); });
}

// Sections say when they were saved, so that the newer one is known wherever copies meet: after a crash, after a flight,
// on a second phone. Time never goes back, whatever the clock does.
constexpr const char* SavedAt = "SavedAt";   // milliseconds

double SavingTime(const Json& section) {
  const Json* time = section.Find(SavedAt);
  return time ? time->ToDouble() : 0;
}
void StampNow(Json& section, double before) {
  using namespace std::chrono;
  const auto now = duration_cast<milliseconds>(system_clock::now().time_since_epoch()).count();
  section.Set(SavedAt, std::max(static_cast<double>(now), before + 1));
}

bool Clears(SaveGameAction operation) {
  return operation == SaveGameAction::Delete || operation == SaveGameAction::Reset;
}
bool Loads(SaveGameAction operation) {
  return operation == SaveGameAction::Load || operation == SaveGameAction::LoadAndActivate;
}

}  // namespace

// --- life ----------------------------------------------------------------------------------------------------------

void SaveGameManager::OnCreate() {
  if (World::Find<SaveGameManager>() != this) return World::Destroy(Object());
  for (std::size_t i = 0; i < m_Sections.size(); ++i) m_Sections[i].Type = static_cast<SectionType>(i);
  m_SaveGameProcessor = std::make_unique<SaveGameProcessor_Android>();
  Log::Info("========SaveGameManager=======m_SaveGameProcessor.Initialise()================");
  m_SaveGameProcessor->Initialise(true);
}

SaveGameManager::~SaveGameManager() {
  if (!m_SaveGameProcessor) return;
  bool isFirstUnderWay = m_SaveGameProcessor->GetActionState() != SaveGameActionState::Idle;
  m_SaveGameProcessor->Terminate();
  // What the player was told is saved must not wait for another run.
  if (isFirstUnderWay) m_Requests.pop_front();
  for (const SaveGameRequest& request : m_Requests) {
    if (request.Operation == SaveGameAction::Delete) Files::Remove(request.File->Path);
    if (request.Operation == SaveGameAction::Save && Files::CreateFolders(request.File->Folder()))
      Files::Write(request.File->Path, Base64::Decode(request.SerializedSection).value());
  }
}

void SaveGameManager::OnUpdate() {
  if (!m_SaveGameProcessor) return;
  m_SaveGameProcessor->Update();
  if (!m_WaitingCloudData.empty()) UpdateWithCloudData(std::exchange(m_WaitingCloudData, {}));
  if (!m_Requests.empty()) {
    if (m_SaveGameProcessor->GetActionState() == SaveGameActionState::Idle) ProcessRequest(m_Requests.front());
    if (IsRequestDone(m_Requests.front())) CompleteRequest();
  }
  ActivateSections();
}

// --- listeners -----------------------------------------------------------------------------------------------------

void SaveGameManager::RegisterSaveGameListener(SectionType sectionType, ISaveGameListener& saveGameListener, bool load) {
  Section& section = Get(sectionType);
  section.Listeners.Add(&saveGameListener);
  if (load && section.SerializedObject) saveGameListener.DeserializeSection(sectionType, *section.SerializedObject);
}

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
  m_Requests.push_back({type, operation, std::move(serializedSection), m_SaveGameProcessor->FileOf(type)});
}

void SaveGameManager::SaveSection(SectionType sectionType) {
  // What is about to be cleared must not come back.
  for (const SaveGameRequest& request : m_Requests)
    if (request.SectionType == sectionType && Clears(request.Operation)) return;
  Section& section = Get(sectionType);
  if (section.IsOfOtherAccount) return;
  if (!section.SerializedObject) section.SerializedObject = Json::Object();
  ForListeners(section, [&](ISaveGameListener& l) { l.SerializeSection(sectionType, *section.SerializedObject); });
  StampNow(*section.SerializedObject, SavingTime(*section.SerializedObject));
  Queue(sectionType, SaveGameAction::Save, CloudCopy::Encode(*section.SerializedObject));
}

void SaveGameManager::LoadSection(SectionType sectionType, bool autoActivate) {
  Get(sectionType).Activation = ActivationState::Pending;
  Queue(sectionType, autoActivate ? SaveGameAction::LoadAndActivate : SaveGameAction::Load);
}

void SaveGameManager::ActivateLoadedGameProgress() { Prepare(Get(SectionType::Progress)); }
void SaveGameManager::DeleteSection(SectionType sectionType) { Queue(sectionType, SaveGameAction::Delete); }
void SaveGameManager::ResetSection(SectionType sectionType) { Queue(sectionType, SaveGameAction::Reset); }

void SaveGameManager::DeleteSaveGameAndConfig() {
  ResetConfiguration();
  ResetPersistentInfo();
  DeleteGameProgress();
}

void SaveGameManager::NewGame() {
  for (SectionType type : {SectionType::Persistent, SectionType::Progress})
    Queue(type, m_SaveGameProcessor->FileOf(type)->Exists() ? SaveGameAction::Delete : SaveGameAction::Reset);
  newGameAndNotSavedYet = true;
}

bool SaveGameManager::IsOfThisAccount(const SaveGameRequest& request) const {
  return request.File->Path == m_SaveGameProcessor->FileOf(request.SectionType)->Path;
}

void SaveGameManager::ProcessRequest(const SaveGameRequest& request) {
  Section& section = Get(request.SectionType);
  std::vector<std::uint8_t> content;
  if (request.Operation == SaveGameAction::Save) {
    if (IsOfThisAccount(request)) {
      CachedText(request.SectionType) = request.SerializedSection;
      content = section.SerializedObject.value_or(Json::Object()).WriteBinary();
    } else {
      // The section may hold the state of the next account already.
      content = Base64::Decode(request.SerializedSection).value();
    }
  }
  if (Clears(request.Operation)) {
    ForListeners(section, [&](ISaveGameListener& l) { l.ResetSection(section.Type); });
    section.Activation = ActivationState::Active;
  }
  m_SaveGameProcessor->ProcessAction(request.Operation, request.File, std::move(content));
}

bool SaveGameManager::IsRequestDone(const SaveGameRequest& request) {
  if (Clears(request.Operation) && !AllListeners(Get(request.SectionType), &ISaveGameListener::IsSectionReset))
    return false;
  SaveGameActionState state = m_SaveGameProcessor->GetActionState();
  bool isSave = request.Operation == SaveGameAction::Save;
  if (isSave || state == SaveGameActionState::Success) {
    Log::Info("=============IsRequestDone=== request.Operation: " + NameOf(request.Operation));
    Log::Info("=============IsRequestDone=== m_SaveGameProcessor.GetActionState(): " + NameOf(state));
  }
  if (!isSave || state != SaveGameActionState::Success) return state != SaveGameActionState::Processing;
  newGameAndNotSavedYet = false;
  return !IsOfThisAccount(request) || IsCloudDone();
}

bool SaveGameManager::IsCloudDone() {
  auto now = std::chrono::steady_clock::now();
  if (!waitingForSaveToCloud) {
    waitingForSaveToCloud = true;
    saveToCloudEnded = false;
    m_CloudStart = now;
    SaveToCloud();
    return false;
  }
  if (!saveToCloudEnded) {
    if (now - m_CloudStart < CloudPatience) return false;
    Log::Info("The cloud copy of the save game was not answered in time");
    saveToCloudEnded = true;
  }
  waitingForSaveToCloud = false;
  return true;
}

void SaveGameManager::SaveToCloud() { MorvOstrelManager::SaveDataToRemote(CloudText()); }

void SaveGameManager::CompleteRequest() {
  SaveGameRequest request = std::move(m_Requests.front());
  m_Requests.pop_front();
  bool success = m_SaveGameProcessor->GetActionState() == SaveGameActionState::Success;
  std::optional<Json> loaded = m_SaveGameProcessor->TakeLoaded();
  m_SaveGameProcessor->ResetAction();

  Section& section = Get(request.SectionType);
  if (Clears(request.Operation)) {
    const double before = section.SerializedObject ? SavingTime(*section.SerializedObject) : 0;
    section.SerializedObject = Json::Object();
    StampNow(*section.SerializedObject, before);   // no older copy may replace what was begun anew
    section.IsOfOtherAccount = false;
    ForListeners(section, [&](ISaveGameListener& l) { l.OnFullSectionReset(section.Type); });
  } else if (Loads(request.Operation) && IsOfThisAccount(request)) {
    if (std::exchange(section.IsOfOtherAccount, false)) section.SerializedObject = Json::Object();   // there may be no file
    if (!success || !loaded) return;
    if (!AllListeners<const Json&>(section, &ISaveGameListener::AcceptsSection, *loaded))
      return request.File->SetAside("it cannot be gone on with");
    section.SerializedObject = std::move(loaded);
    CachedText(section.Type) = CloudCopy::Encode(*section.SerializedObject);
    ReadSection(section);
    if (request.Operation == SaveGameAction::LoadAndActivate) Prepare(section);
    if (section.Type == SectionType::Progress) MainMenu::refresh_extras = true;
  }
}

// --- activation ----------------------------------------------------------------------------------------------------

void SaveGameManager::Prepare(Section& section) {
  section.Activation = ActivationState::Activating;
  ForListeners(section, [&](ISaveGameListener& l) { l.PrepareSection(section.Type); });
}

void SaveGameManager::ActivateSections() {
  for (Section& section : m_Sections) {
    if (section.Activation != ActivationState::Activating) continue;
    if (!AllListeners(section, &ISaveGameListener::IsSectionReady)) continue;
    ForListeners(section, [&](ISaveGameListener& l) { l.OnSectionActive(section.Type); });
    section.Activation = ActivationState::Active;
  }
}

// --- state ---------------------------------------------------------------------------------------------------------

bool SaveGameManager::IsSaving() const {
  return !m_Requests.empty() && m_Requests.front().Operation == SaveGameAction::Save;
}

bool SaveGameManager::IsClearing() {
  const SaveGameManager* saves = MainManager::SaveGameManager();
  return saves && std::any_of(saves->m_Requests.begin(), saves->m_Requests.end(), [](const SaveGameRequest& r) { return Clears(r.Operation); });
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
  std::shared_ptr<SaveFile> before = m_SaveGameProcessor->FileOf(SectionType::Config);
  m_SaveGameProcessor->Initialise(false);
  MainMenu::refresh_entries = true;
  if (m_SaveGameProcessor->FileOf(SectionType::Config)->Path == before->Path) return false;
  const bool isGameUnderWay = Get(SectionType::Progress).SerializedObject.has_value();
  LeaveOtherAccount();
  return isGameUnderWay;
}

// The settings are the device's, and stay unless the account has its own. A game is loaded or begun by the player.
void SaveGameManager::LeaveOtherAccount() {
  ForgetCloudCopy();
  m_WaitingCloudData.clear();
  Get(SectionType::Progress).IsOfOtherAccount = true;
  if (HasValidConfiguration()) LoadConfiguration();
  Section& persistent = Get(SectionType::Persistent);
  persistent.IsOfOtherAccount = HasValidPersitent();
  if (HasValidPersitent()) return LoadPersistentInfo();
  persistent.SerializedObject = Json::Object();
  ForListeners(persistent, [&](ISaveGameListener& l) { l.ResetSection(persistent.Type); });
  ForListeners(persistent, [&](ISaveGameListener& l) { l.OnFullSectionReset(persistent.Type); });
}

std::optional<Json> SaveGameManager::ReadFile(const Section& section) const {
  const auto bytes = Files::ReadBytes(m_SaveGameProcessor->FileOf(section.Type)->Path);
  return bytes ? CloudCopy::Decode(Base64::Encode(*bytes)) : std::nullopt;
}

std::string SaveGameManager::CloudText() {
  for (const Section& section : m_Sections) {
    if (!CachedText(section.Type).empty()) continue;
    if (const auto stored = ReadFile(section)) CachedText(section.Type) = CloudCopy::Encode(*stored);
  }
  return CloudCopy::Join(m_CachedSerializedSections);
}

void SaveGameManager::ForgetCloudCopy() { m_CachedSerializedSections = {}; }

void SaveGameManager::UpdateWithCloudData(std::string_view data) {
  if (m_SaveGameProcessor->GetActionState() == SaveGameActionState::Processing) {
    m_WaitingCloudData = data;
    return;
  }
  const bool applied = ApplyCloudData(data);
  // A load that has read the old file begins anew.
  if (!m_Requests.empty() && Loads(m_Requests.front().Operation)) m_SaveGameProcessor->ResetAction();
  if (!applied) {
    std::string folder = m_SaveGameProcessor->GetSaveFolderPath();
    Log::Info("The refused cloud copy is kept in " + folder);
    if (Files::CreateFolders(folder)) Files::Write(folder + "/Cloud.damaged", data);
    return;
  }
  if (PlayerProgressionManager* progression = MainManager::PlayerProgression()) progression->RefreshSaveGame();
  RefreshFileInfos();
  MainMenu::refresh_entries = true;
  if (CloudText() != data) SaveToCloud();   // something here was newer
}

bool SaveGameManager::ApplyCloudData(std::string_view data) {
  std::optional<CloudCopy::Parts> parts = CloudCopy::Split(data);
  if (!parts) return false;
  for (Section& section : m_Sections) {
    int length = parts->Lengths[static_cast<std::size_t>(section.Type)];
    if (length == 0) continue;
    if (!ApplyCloudSection(section, parts->TakeText(length))) return false;
    // A game under way keeps its own progress until it is loaded. All else would be lost with the next save.
    if (section.Type != SectionType::Progress) ReadSection(section);
  }
  return true;
}

bool SaveGameManager::ApplyCloudSection(Section& section, std::string_view text) {
  std::optional<Json> sent = CloudCopy::Decode(text);
  if (!sent) {
    Log::Info("===========UpdateWithCloudData=== " + NameOf(section.Type) + " is damaged");
    return false;
  }
  const std::optional<Json> own = section.SerializedObject && !section.IsOfOtherAccount ? section.SerializedObject : ReadFile(section);
  if (own && SavingTime(*sent) > 0 && SavingTime(*own) > SavingTime(*sent)) {
    Log::Info("The cloud copy of " + NameOf(section.Type) + " is older than the save game");
    return true;
  }
  // The next save sends all sections: those that it does not save must go up as they came.
  section.SerializedObject = std::move(sent);
  CachedText(section.Type) = text;

  const std::string& path = m_SaveGameProcessor->FileOf(section.Type)->Path;
  std::vector<std::uint8_t> content = section.SerializedObject->WriteBinary();
  std::optional<std::vector<std::uint8_t>> old = Files::ReadBytes(path);
  if (old == content) return true;
  // Nobody can tell which of the two is newer, so that the replaced one is kept.
  if (old) Files::Write(path + ".replaced", *old);
  if (!Files::CreateFolders(m_SaveGameProcessor->GetSaveFolderPath())) {
    Log::Info("===========UpdateWithCloudData=== no folder for the save game");
    return false;
  }
  if (!Files::Write(path, content)) {
    Log::Info("===========UpdateWithCloudData===m_Sections[i].SerializedObject===== Fail!!!");
    return false;
  }
  return true;
}

}  // namespace Talvo
