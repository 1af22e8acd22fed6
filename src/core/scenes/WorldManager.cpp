/*
 * Loads and unloads scenes, sets them side by side and keeps them in the save game. A path moves
 * from m_PreloadingScenes to m_LoadingScenes to m_LoadedScenes; one that is to go waits in
 * m_ScenesToUnload if its load still runs, then in m_UnloadingScenes. Requests start operations,
 * and OnUpdate moves the paths on when these are done. Sound banks are asked for with the load and
 * released after the unload. A save game is opened in two steps: DeserializeSection loads its
 * scenes held back, and PrepareSection lets them activate.
 */
#include "core/scenes/WorldManager.h"

#include <algorithm>
#include <cstdio>

#include "audio/AudioManager.h"
#include "character/CharacterComponent.h"
#include "core/boot/MainManager.h"
#include "core/scenes/ChapterManager.h"
#include "core/scenes/MorvSceneLoadManager.h"
#include "core/scenes/SceneRoot.h"
#include "core/scenes/SceneTable.h"
#include "platform/system/Log.h"
#include "save/SaveGameManager.h"

namespace Talvo {

FIELDS(WorldManager);

// --- the scenes of the game --------------------------------------------------------------------------------------

namespace {

const WorldManager::SceneInfo* FindByPath(const std::string& path) {
  for (const auto& info : WorldManager::AllScenes())
    if (info.ScenePath == path) return &info;
  return nullptr;
}

bool IsLoaded(const std::string& path) {
  // Scenes may know a scene that is still on its way, so finding it is not enough.
  Scene* scene = Scenes::ByPath(path);
  return scene && scene->IsLoaded();
}

bool SamePath(const auto& entry, const std::string& path) { return entry.path == path; }

constexpr float LeastGap = 0.01f;   // between two links that should meet; less is how places are rounded

void WarnOfGap(const std::string& scene, const std::string& neighbour, const Vector3& gap) {
  char way[64];
  std::snprintf(way, sizeof way, "%.2f, %.2f", gap.x, gap.y);
  Log::Warning("The links between \"" + scene + "\" and \"" + neighbour + "\" do not meet: \"" + scene +
               "\" moves by " + way);
}

// Paths that belong to no scene are kept, so that AcceptsSection can refuse them and
// DeserializeSection can report them.
std::vector<std::string> SavedScenes(const Json& sectionJSON) {
  std::vector<std::string> scenes;
  for (const char* key : {"LoadedScenes", "LoadingScenes"})
    if (const Json* paths = sectionJSON.Find(key); paths && paths->IsArray())
      for (const Json& path : paths->Items()) scenes.push_back(path.ToString());
  std::erase_if(scenes, [](const std::string& path) {   // saved while the player left the game
    const WorldManager::SceneInfo* info = FindByPath(path);
    return info && WorldManager::IsMenuScene(info->ID);
  });
  return scenes;
}

}  // namespace

const std::vector<WorldManager::SceneInfo>& WorldManager::AllScenes() { return SceneTable::Get().scenes; }

WorldManager::SceneID WorldManager::FindSceneID(const Scene& scene) {
  for (const SceneInfo& info : AllScenes())
    if (info.ScenePath.ends_with("/" + scene.Name() + ".oskel")) return info.ID;
  return SceneID::Invalid;
}

const WorldManager::SceneInfo* WorldManager::FindInfo(SceneID scene) {
  for (const SceneInfo& info : AllScenes())
    if (info.ID == scene) return &info;
  return nullptr;
}

void WorldManager::WithPath(SceneID scene, const std::function<void(const std::string&)>& call) {
  if (const SceneInfo* info = FindInfo(scene)) call(info->ScenePath);
  else Log::Error("There is no scene for the id " + std::to_string(static_cast<int>(scene)) + " " + NameOf(scene));
}

const std::string& WorldManager::GetAssociatedBank(const std::string& path) {
  // The result is a reference, so an unknown path needs a string that outlives the call.
  static const std::string none;
  const SceneInfo* info = FindByPath(path);
  return info ? info->BankName : none;
}

// --- loading and unloading ---------------------------------------------------------------------------------------

void WorldManager::OnCreate() {
  World::KeepAcrossLoads(Object());
  // The callback may be called after the manager has gone, so it holds a Ref and tests it.
  Scenes::OnUnloaded([self = Ref<WorldManager>(this)](Scene& scene) {
    if (self) self->OnSceneGone(scene.Path());
  });
}

void WorldManager::LoadScene(const std::string& path, Scenes::Mode mode) {
  CharacterComponent* girl = MainManager::MainCharacter();
  if (girl) girl->Enable(false);
  try {
    Scenes::Load(path, mode, true);
  } catch (const DataError& e) {
    Log::Error(e.what());
    if (girl) girl->Enable(true);   // nobody is going to arrive anywhere
    return;
  }
  // Asked for only after the load went through, so that a refused one brings no bank.
  if (AudioManager* audio = MainManager::AudioManager()) audio->LoadBank(GetAssociatedBank(path));
}

void WorldManager::LoadAsyncScene(const std::string& path, bool activate, Scenes::Mode mode) {
  StartRoutine(*this, LoadRoutine(path, activate, mode));
}

// The path is a copy, because the routine goes on after the caller's string may have ended.
Routine WorldManager::LoadRoutine(std::string path, bool activate, Scenes::Mode mode) {
  // Back before it had gone: it stays.
  auto leaving = std::find_if(m_ScenesToUnload.begin(), m_ScenesToUnload.end(), [&](auto& l) { return SamePath(l, path); });
  if (leaving != m_ScenesToUnload.end()) {
    // The running operation is taken back instead of starting a second one. UnloadSceneAsync has
    // allowed its activation already, so the scene activates even if this request would hold it
    // back.
    m_LoadingScenes.push_back(std::move(*leaving));
    m_ScenesToUnload.erase(leaving);
    co_return;
  }
  if (IsLoaded(path)) co_return;

  MorvSceneLoadManager* assets = MorvSceneLoadManager::Instance();
  if (assets && assets->SceneShouldPreloadAssets(path)) {
    // The number tells two requests for one path apart. If 0 is cancelled and 1 follows, routine 0
    // finds its entry missing and ends, while that of 1 stays.
    const int id = m_NextPreload++;
    m_PreloadingScenes.push_back({id, path});
    co_await assets->PreloadAssetsForScene(path);
    if (std::erase_if(m_PreloadingScenes, [id](const Preloading& p) { return p.id == id; }) == 0) {
      // An unload was asked for meanwhile.
      if (GetSceneState(path) == SceneState::Invalid) assets->UnloadAssetsIfNecessary(path);
      co_return;
    }
    // Another request may have finished while this one waited.
    if (IsLoaded(path)) co_return;
  }

  // One load for each path. A later request can allow activation, but not take it back: true
  // followed by false stays true.
  if (Loading* pending = FindLoading(path)) {
    if (!pending->operation->allowActivation) pending->operation->allowActivation = activate;
    co_return;
  }

  std::shared_ptr<SceneLoad> operation = Scenes::LoadAsync(path, mode);
  if (!operation) {
    std::erase(m_DeserializedLoadedScenes, path);   // the game does not wait for a scene that it has not
    // The preload has entered the path with its bundle, and no unload will follow to strike it
    // out.
    if (assets) assets->UnloadAssetsIfNecessary(path);
    co_return;
  }
  operation->allowActivation = activate;
  // From here on OnUpdate watches the operation. With activation held back it waits in this list
  // until ActivateScene or another request allows it.
  m_LoadingScenes.push_back({path, std::move(operation)});
  if (AudioManager* audio = MainManager::AudioManager()) audio->LoadBankAsync(GetAssociatedBank(path));
}

WorldManager::Loading* WorldManager::FindLoading(const std::string& path) {
  // The pointer leads into m_LoadingScenes and is good only until that list changes.
  auto it = std::find_if(m_LoadingScenes.begin(), m_LoadingScenes.end(), [&](auto& l) { return SamePath(l, path); });
  return it == m_LoadingScenes.end() ? nullptr : &*it;
}

void WorldManager::ActivateScene(const std::string& path) {
  if (Loading* pending = FindLoading(path)) pending->operation->allowActivation = true;
}

void WorldManager::UnloadSceneAsync(const std::string& path) {
  // A routine that is still preloading learns from its missing entry that it has to stop.
  std::erase_if(m_PreloadingScenes, [&](auto& p) { return SamePath(p, path); });
  std::erase(m_DeserializedLoadedScenes, path);   // the save game being opened waits for it no longer
  Loading* pending = FindLoading(path);
  // A scene can be loaded while its entry still waits for the next OnUpdate. So the last line
  // strikes it from the loading list in this case too, or it would be listed as loaded while it
  // goes.
  if (IsLoaded(path)) {
    std::erase(m_LoadedScenes, path);
    StartUnload(path);
  } else if (pending) {
    pending->operation->allowActivation = true;   // only what is loaded can be unloaded
    // The entry is copied before it is struck out below; both share the operation.
    m_ScenesToUnload.push_back(*pending);
  } else {
    return;
  }
  std::erase_if(m_LoadingScenes, [&](auto& l) { return SamePath(l, path); });
}

void WorldManager::StartUnload(const std::string& path) {
  Scene* scene = Scenes::ByPath(path);
  // Without a scene or an operation nothing is entered, as OnUpdate would have nothing to wait
  // for.
  if (std::shared_ptr<AsyncOperation> operation = scene ? Scenes::UnloadAsync(*scene) : nullptr)
    m_UnloadingScenes.push_back({path, std::move(operation)});
}

void WorldManager::OnUpdate() {
  // Runs backwards, since erasing moves the later entries down: after 1 of 0, 1, 2 is erased, the
  // old 2 stands at 1 and has been seen already.
  for (std::size_t i = m_LoadingScenes.size(); i-- > 0;) {
    if (!m_LoadingScenes[i].operation->IsDone()) continue;
    m_LoadedScenes.push_back(m_LoadingScenes[i].path);
    m_LoadingScenes.erase(m_LoadingScenes.begin() + static_cast<std::ptrdiff_t>(i));
  }
  for (std::size_t i = m_ScenesToUnload.size(); i-- > 0;) {
    // Only a finished load can be unloaded. This comes before the loop over the unloads, which
    // thus sees the new one in the same frame.
    if (!m_ScenesToUnload[i].operation->IsDone()) continue;
    StartUnload(m_ScenesToUnload[i].path);
    m_ScenesToUnload.erase(m_ScenesToUnload.begin() + static_cast<std::ptrdiff_t>(i));
  }
  for (std::size_t i = m_UnloadingScenes.size(); i-- > 0;) {
    if (!m_UnloadingScenes[i].operation->IsDone()) continue;
    // The bank stays until the unload is done. The path is needed for it, so the entry is erased
    // afterwards.
    if (AudioManager* audio = MainManager::AudioManager()) audio->UnloadBank(GetAssociatedBank(m_UnloadingScenes[i].path));
    m_UnloadingScenes.erase(m_UnloadingScenes.begin() + static_cast<std::ptrdiff_t>(i));
  }
}

// Scenes that end otherwise than through this manager: another one was loaded in their place.
void WorldManager::OnSceneGone(const std::string& path) {
  // Does nothing if a new copy is loaded under the path, or if UnloadSceneAsync has struck it out;
  // then OnUpdate releases the bank, and it must not go twice.
  if (IsLoaded(path) || std::erase(m_LoadedScenes, path) == 0) return;
  if (AudioManager* audio = MainManager::AudioManager()) audio->UnloadBank(GetAssociatedBank(path));
}

WorldManager::SceneState WorldManager::GetSceneState(SceneID scene) const {
  const SceneInfo* info = FindInfo(scene);
  return info ? GetSceneState(info->ScenePath) : SceneState::Invalid;
}

// Activated is in use, and Loaded is ready but held back. Unloaded means on its way: known to
// Scenes or still preloading. Invalid is none of these.
WorldManager::SceneState WorldManager::GetSceneState(const std::string& path) const {
  auto isSame = [&](const auto& entry) { return entry.path == path; };
  Scene* scene = Scenes::ByPath(path);
  if (scene && scene->IsLoaded()) return SceneState::Activated;
  auto pending = std::find_if(m_LoadingScenes.begin(), m_LoadingScenes.end(), isSame);
  // Held back at a progress of 0.9 or more counts as Loaded; at 0.8 the lines below decide.
  if (pending != m_LoadingScenes.end() && !pending->operation->allowActivation && pending->operation->Progress() >= 0.9f)
    return SceneState::Loaded;
  bool isComing = std::any_of(m_PreloadingScenes.begin(), m_PreloadingScenes.end(), isSame);
  return scene || isComing ? SceneState::Unloaded : SceneState::Invalid;
}

bool WorldManager::IsLoading() const {
  // Scenes that are held back do not count, since they do not activate until somebody allows it.
  // Those still preloading are not in this list.
  return std::any_of(m_LoadingScenes.begin(), m_LoadingScenes.end(),
                     [](const Loading& l) { return l.operation->allowActivation; });
}

// --- neighbours --------------------------------------------------------------------------------------------------

void WorldManager::SceneRootLoaded(SceneRoot& root) {
  // This makes an empty entry, which stays so if one of the checks below returns. That is why
  // other places test the Ref as well as the entry.
  Ref<SceneRoot>& place = m_SceneRoots[root.Scene];
  if (place) return Log::Error("Two scene roots are called \"" + root.Scene + "\"; the second one is left out");
  for (std::size_t i = 0; i < root.Links.size(); ++i)
    if (root.Links[i] && root.GetLinkFor(root.Links[i]->Scene) != root.Links[i])
      return Log::Error("Scene root \"" + root.Scene + "\" has two links to \"" + root.Links[i]->Scene + "\"");

  for (const Ref<SceneLink>& link : root.Links) {
    auto neighbour = link ? m_SceneRoots.find(link->Scene) : m_SceneRoots.end();
    // A neighbour that is not there says nothing about the place, so the next link is tried.
    if (neighbour == m_SceneRoots.end() || !neighbour->second) continue;
    if (SceneLink* linkBack = neighbour->second->GetLinkFor(root.Scene)) {
      // With the neighbour's link at 100, 5 and this one at 98, 5 the gap is 2, 0, and moving the
      // whole root by it lays one on the other. The warning does not prevent the move.
      const Vector3 gap = linkBack->Position() - link->Position();
      if (Length(gap) > LeastGap) WarnOfGap(root.Scene, link->Scene, gap);
      root.Object().Translate(gap);
    } else
      Log::Error("Scene root \"" + link->Scene + "\" has no link to \"" + root.Scene + "\", which stays where it is");
    // One neighbour settles the place; moving to a second would pull the scene away from the
    // first.
    break;
  }
  for (const auto& [scene, neighbour] : m_SceneRoots)   // the same mistake, when the other one came first
    if (neighbour && neighbour->GetLinkFor(root.Scene) && !root.GetLinkFor(scene))
      Log::Error("Scene root \"" + root.Scene + "\" has no link to \"" + scene + "\", which has one to it");
  // Set last, so that the loops above pass over this root's own entry, which is still empty.
  place = &root;
}

void WorldManager::SceneRootUnloaded(SceneRoot& root) {
  auto it = m_SceneRoots.find(root.Scene);
  // A second root of the same name was left out, and must not take the entry of the first with it
  // when it goes. Empty entries are cleared away.
  if (it != m_SceneRoots.end() && (it->second == &root || !it->second)) m_SceneRoots.erase(it);
}

// --- the save game -----------------------------------------------------------------------------------------------

void WorldManager::OnEnable() {
  // OnDisable takes this back, so the section is served only while the component is enabled.
  if (SaveGameManager* save = MainManager::SaveGameManager())
    save->RegisterSaveGameListener(SectionType::Progress, *this, false);
}

void WorldManager::OnDisable() {
  if (SaveGameManager* save = MainManager::SaveGameManager())
    save->UnregisterSaveGameListener(SectionType::Progress, *this, false);
}

void WorldManager::SerializeSection(SectionType, Json& sectionJSON) {
  Json loaded = Json::Array(), heldBack = Json::Array();
  for (const std::string& path : m_LoadedScenes) loaded.Add(path);
  // What is allowed to activate is saved as if it were loaded. With A loaded, B on its way and C
  // held back, LoadedScenes is A, B and LoadingScenes is C. Scenes that are leaving are in
  // neither.
  for (const Loading& pending : m_LoadingScenes) (pending.operation->allowActivation ? loaded : heldBack).Add(pending.path);
  sectionJSON.Set("LoadedScenes", std::move(loaded));
  // Removed, so that a list from an earlier save does not stay in the section.
  if (m_LoadingScenes.empty()) sectionJSON.Remove("LoadingScenes");
  else sectionJSON.Set("LoadingScenes", std::move(heldBack));
}

// Without its scenes the girl would fall for ever. Only a chapter is a better place to begin.
bool WorldManager::AcceptsSection(SectionType, const Json& sectionJSON) {
  const std::vector<std::string> scenes = SavedScenes(sectionJSON);
  auto canOpen = [](const std::string& path) { return FindByPath(path) && Scenes::Exists(path); };
  const ChapterManager* chapters = MainManager::ChapterManager();
  // With no chapter to fall back on, any section is accepted. Otherwise one scene that cannot be
  // opened refuses it, and so does an empty list, which all_of alone would let pass.
  return !chapters || !chapters->FindLastChapter() || (!scenes.empty() && std::ranges::all_of(scenes, canOpen));
}

void WorldManager::DeserializeSection(SectionType, Json& sectionJSON) {
  m_DeserializedLoadedScenes.clear();
  for (const std::string& path : SavedScenes(sectionJSON)) {
    if (!FindByPath(path)) {
      Log::Error("The save game names a scene that does not exist: " + path);
      continue;
    }
    // Entered before the load is asked for, since LoadRoutine strikes out a path that is refused.
    m_DeserializedLoadedScenes.push_back(path);
    LoadAsyncScene(path, false);
  }
}

void WorldManager::PrepareSection(SectionType) {
  ChapterManager* chapters = MainManager::ChapterManager();
  // StartLastChapter is called only if the save game left no scene to open.
  if (m_DeserializedLoadedScenes.empty() && chapters)   // no saved game: its chapter begins anew
    for (SceneID scene : chapters->StartLastChapter())
      if (const SceneInfo* info = FindInfo(scene)) m_DeserializedLoadedScenes.push_back(info->ScenePath);
  const std::vector<std::string> paths = m_DeserializedLoadedScenes;   // a refused load leaves the list
  // For saved scenes this is the second request: it finds the load that is held back and lets it
  // activate. Those of a chapter are loaded from the start here.
  for (const std::string& path : paths) LoadAsyncScene(path, true);
}

bool WorldManager::IsSectionReady(SectionType) {
  // An empty list is ready at once. Refused and unloaded scenes are struck from it, so they are
  // not waited for.
  return std::all_of(m_DeserializedLoadedScenes.begin(), m_DeserializedLoadedScenes.end(), IsLoaded);
}

void WorldManager::OnSectionActive(SectionType) { m_DeserializedLoadedScenes.clear(); }

void WorldManager::ResetSection(SectionType) {
  // Routines that are still preloading find their entries gone, and end without loading.
  m_PreloadingScenes.clear();
  m_DeserializedLoadedScenes.clear();
  // The paths are collected first, because unloading may change the list that Scenes counts. The
  // boot scene stays.
  std::vector<std::string> paths;
  for (int i = 0; i < Scenes::Count(); ++i)
    if (Scenes::At(i).Name() != NameOf(BootSceneID)) paths.push_back(Scenes::At(i).Path());
  for (const std::string& path : paths) UnloadSceneAsync(path);
}

bool WorldManager::IsSectionReset(SectionType) { return !IsUnloading(); }

}  // namespace Talvo
