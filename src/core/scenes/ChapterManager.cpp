/*
 * Brings the game to a chosen starting point and remembers whether it still stands there.
 * Selecting copies the chapter into m_LoadingChapter; loading moves the girl far away, asks for
 * the scenes and starts a watch over them. When the right spawn point reports itself, the girl,
 * her powers, the camera, the picture and the music are put into the chapter's state, the game is
 * saved and m_LoadingChapter is emptied. The same chapter data also decides whether a saved game
 * may be replaced and which fireflies count as found.
 */
#include "core/scenes/ChapterManager.h"

#include <algorithm>

#include "character/CharacterComponent.h"
#include "core/TransformExtensions.h"
#include "core/boot/MainManager.h"
#include "core/scenes/SceneTable.h"
#include "platform/drawing/Renderer.h"
#include "platform/system/Log.h"
#include "presentation/PostFX.h"
#include "presentation/camera/CameraController.h"
#include "save/SaveGameManager.h"
#include "save/progress/PlayerProgressionManager.h"
#include "world/fireflies/FirefliesController.h"
#include "world/navigation/ChapterSpawnPoint.h"
#include "world/weather/EnvironmentManager.h"

namespace Talvo {

using ChapterCheckpoint = ChapterManager::ChapterCheckpoint;

FIELDS(ChapterCheckpoint, m_Name, m_Debug, m_SpawnPointID, m_LookingRight, m_Red, m_Green, m_Blue, m_Yellow, m_Lilac,
       m_Black, m_Agility, m_Heavy, m_Lightness, m_Dive, m_Sing, m_IsRaining, m_BackgroundColor, m_FilterColor,
       m_NumFireflies, m_NumConstellationFireflies, m_NextNeededFireflies, m_MusicState, m_LoadedScenes);
FIELDS(ChapterManager, m_Checkpoints, m_Fireflies);

namespace {

struct ColorFlag {
  ColorManager::ColorType color;
  bool ChapterCheckpoint::*isOwned;
};
// Read both when a chapter sets the colours and when it is weighed against a saved game; a colour
// missing here would be passed over in both.
constexpr ColorFlag Colors[] = {
    {ColorManager::ColorType::Red, &ChapterCheckpoint::m_Red},
    {ColorManager::ColorType::Green, &ChapterCheckpoint::m_Green},
    {ColorManager::ColorType::Blue, &ChapterCheckpoint::m_Blue},
    {ColorManager::ColorType::Yellow, &ChapterCheckpoint::m_Yellow},
    {ColorManager::ColorType::Lilac, &ChapterCheckpoint::m_Lilac},
    {ColorManager::ColorType::Black, &ChapterCheckpoint::m_Black},
};

constexpr Vector3 OutOfTheWorld{0, 10000};
constexpr float BeginningReach = 3;   // from the spawn point; she has not gone on yet

struct PowerFlag {
  PlayerProgressionManager::CharacterPower power;
  bool ChapterCheckpoint::*isOwned;
};
constexpr PowerFlag Powers[] = {
    {PlayerProgressionManager::CharacterPower::Agility, &ChapterCheckpoint::m_Agility},
    {PlayerProgressionManager::CharacterPower::Heavy, &ChapterCheckpoint::m_Heavy},
    {PlayerProgressionManager::CharacterPower::Lightness, &ChapterCheckpoint::m_Lightness},
    {PlayerProgressionManager::CharacterPower::Dive, &ChapterCheckpoint::m_Dive},
    {PlayerProgressionManager::CharacterPower::Sing, &ChapterCheckpoint::m_Sing},
};

}  // namespace

// The pointer leads into m_Checkpoints. Of two chapters with the same name the first is found.
const ChapterCheckpoint* ChapterManager::Find(const std::string& name) const {
  auto it = std::find_if(m_Checkpoints.begin(), m_Checkpoints.end(), [&](auto& c) { return c.m_Name == name; });
  return it == m_Checkpoints.end() ? nullptr : &*it;
}

std::vector<std::string> ChapterManager::GetGameChapters() const {
  std::vector<std::string> names;
  for (const ChapterCheckpoint& chapter : m_Checkpoints)
    if (!chapter.m_Debug) names.push_back(chapter.m_Name);
  return names;
}

void ChapterManager::CheckFirstChapter() const {
  if (g_FirstChapter.empty() || Find(g_FirstChapter)) return;
  std::string names;
  for (const ChapterCheckpoint& chapter : m_Checkpoints) names += " " + chapter.m_Name;
  throw DataError("There is no chapter \"" + g_FirstChapter + "\". There are:" + names);
}

bool ChapterManager::IsDebugChapter(const std::string& name) const {
  const ChapterCheckpoint* chapter = Find(name);
  return chapter && chapter->m_Debug;
}

void ChapterManager::SelectChapter(const std::string& name) {
  const ChapterCheckpoint* chapter = Find(name);
  if (!chapter) return Log::Error("There is no chapter \"" + name + "\"");
  // A copy, so the scenes filled in below do not change the chapter in the list.
  m_LoadingChapter = *chapter;
  std::vector<WorldManager::SceneID>& scenes = m_LoadingChapter->m_LoadedScenes;
  if (scenes.empty()) scenes = SceneTable::Get().ScenesAround(chapter->m_SpawnPointID);
  m_LastSelectedChapter = name;
}

void ChapterManager::StartLoadingSelectedChapter() {
  if (!m_LoadingChapter) return;
  if (PlayerProgressionManager* progression = MainManager::PlayerProgression())
    progression->NumConstellationFireflies = m_LoadingChapter->m_NumConstellationFireflies;
  // The new load areas must not find her at the old place.
  if (CharacterComponent* girl = MainManager::MainCharacter()) girl->Teleport(OutOfTheWorld);
  if (WorldManager* world = MainManager::WorldManager())
    for (WorldManager::SceneID scene : m_LoadingChapter->m_LoadedScenes) world->LoadAsyncScene(scene, true);
  StartRoutine(*this, WatchArrival(m_LoadingChapter->m_Name));
}

const ChapterCheckpoint* ChapterManager::FindLastChapter() const {
  // This points into m_LoadingChapter and must not be used after that is reset; the results below
  // point into m_Checkpoints.
  if (m_LoadingChapter) return &*m_LoadingChapter;
  if (const ChapterCheckpoint* last = Find(m_LastSelectedChapter)) return last;
  if (const ChapterCheckpoint* chosen = Find(g_FirstChapter)) return chosen;
  auto first = std::ranges::find(m_Checkpoints, false, &ChapterCheckpoint::m_Debug);
  return first == m_Checkpoints.end() ? nullptr : &*first;
}

// Who has left it does not come back to it.
void ChapterManager::OnUpdate() {
  const CharacterComponent* girl = MainManager::MainCharacter();
  // Squares are compared: an offset of (2, 2) gives 8, not over 9, and she is still at the
  // beginning; (3, 1) gives 10 and ends it.
  if (girl && LengthSquared(girl->Position() - m_BeginningPlace) > BeginningReach * BeginningReach) m_Beginning.clear();
}

void ChapterManager::SetBeginning(const std::string& name, const Vector3& place) {
  m_Beginning = name;
  m_BeginningPlace = place;
}

bool ChapterManager::ReplacesWithoutLoss(const std::string& name, const Json& progress) const {
  const Json* saved = progress.Find("AtBeginningOf");
  const ChapterCheckpoint *chapter = Find(name), *beginning = saved ? Find(saved->ToString()) : nullptr;
  // Places are compared by spawn point, not by name, so a menu chapter can lead back to a debug
  // one that starts at the same point.
  const auto leadsBack = [&](const ChapterCheckpoint& c) { return !c.m_Debug && c.m_SpawnPointID == beginning->m_SpawnPointID; };
  // leadsBack reads beginning, so that must be tested before the search runs.
  if (!chapter || !beginning || std::ranges::none_of(m_Checkpoints, leadsBack)) return false;
  // Nothing is lost if the chapter grants the power or the saved game lacks it. With UnlockDive
  // true in the save and m_Dive false in the chapter, Dive would be lost and the answer is false.
  const auto keeps = [&](const std::string& won, bool isOwned) {
    const Json* had = progress.Find("Unlock" + won);
    return isOwned || !had || !had->ToBool();
  };
  return std::ranges::all_of(Colors, [&](const ColorFlag& f) { return keeps(NameOf(f.color), chapter->*f.isOwned); }) &&
         std::ranges::all_of(Powers, [&](const PowerFlag& f) { return keeps(NameOf(f.power), chapter->*f.isOwned); });
}

bool ChapterManager::BeginsWithFirefly(const std::string& place) const {
  const ChapterCheckpoint* chapter = FindLastChapter();
  const auto firefly = std::ranges::find(m_Fireflies, place);
  // With 3 fireflies and 2 of constellations, the first five places, indices 0 to 4, count as
  // found; the sixth and an unlisted place do not.
  return chapter && firefly != m_Fireflies.end() &&
         firefly - m_Fireflies.begin() < chapter->m_NumFireflies + chapter->m_NumConstellationFireflies;
}

std::vector<WorldManager::SceneID> ChapterManager::StartLastChapter() {
  const ChapterCheckpoint* chapter = FindLastChapter();
  if (!chapter) return {};
  // A chapter already selected is kept. Otherwise the name comes from m_Checkpoints, so
  // SelectChapter finds it and the last line has a chapter to read.
  if (!m_LoadingChapter) SelectChapter(chapter->m_Name);
  StartLoadingSelectedChapter();
  return m_LoadingChapter->m_LoadedScenes;
}

// A level may switch its object on later.
static bool HasSpawnPoint(const std::string& id) {
  bool hasIt = false;
  for (int i = 0; i < Scenes::Count(); ++i)
    for (SceneObject* root : Scenes::At(i).Roots())
      root->VisitChildren<ChapterSpawnPoint>(true, [&](ChapterSpawnPoint& point) { hasIt |= point.ComponentID == id; });
  return hasIt;
}

// Without its spawn point a chapter would go on loading for ever, and nobody would know why.
Routine ChapterManager::WatchArrival(std::string chapter) {
  auto isComing = [](WorldManager::SceneID scene) {
    return MainManager::WorldManager()->GetSceneState(scene) == WorldManager::SceneState::Unloaded;
  };
  do {
    co_await NextFrame();
    // The name is empty once the chapter is reached, and another once a different one is chosen;
    // both end the watch. The test must follow each wait, since the code after it reads
    // m_LoadingChapter.
    if (GetLoadingChapterName() != chapter) co_return;
  } while (std::any_of(m_LoadingChapter->m_LoadedScenes.begin(), m_LoadingChapter->m_LoadedScenes.end(), isComing));
  co_await NextFrame();
  // A spawn point that is there but has not reported is enough to end the watch without an error.
  if (GetLoadingChapterName() != chapter || HasSpawnPoint(m_LoadingChapter->m_SpawnPointID)) co_return;
  Log::Error("Chapter \"" + chapter + "\" has no spawn point \"" + m_LoadingChapter->m_SpawnPointID + "\" in its scenes");
  Utils::Quit();   // she would fall for ever
}

void ChapterManager::ChapterSpawnPointStarted(ChapterSpawnPoint& spawnPoint) {
  // Spawn points that start while nothing is loading, or that belong to other chapters, are passed
  // over.
  if (m_LoadingChapter && spawnPoint.ComponentID == m_LoadingChapter->m_SpawnPointID) FinishLoadingChapter(spawnPoint);
}

void ChapterManager::FinishLoadingChapter(ChapterSpawnPoint& spawnPoint) {
  const ChapterCheckpoint chapter = *m_LoadingChapter;
  m_LastSelectedChapter = chapter.m_Name;
  const Vector3 position = spawnPoint.Position();
  PlayerProgressionManager* progression = MainManager::PlayerProgression();
  if (progression) {
    // Flags that are false are set too, which takes away what an earlier game had won.
    for (const ColorFlag& flag : Colors) progression->SetColor(flag.color, chapter.*flag.isOwned);
    for (const PowerFlag& flag : Powers) progression->SetPower(flag.power, chapter.*flag.isOwned);
  }

  CharacterComponent* girl = MainManager::MainCharacter();
  if (girl) {
    girl->Teleport(position);
    if (SpriteRenderer* sprite = girl->Sprite()) {
      // The scale may already be negative from looking left. From -0.8 the absolute value gives
      // 0.8 for right and -0.8 for left; without it, right would stay mirrored.
      const float size = std::abs(sprite->Object().LocalScale().x);
      SetLocalScaleX(sprite->Object(), chapter.m_LookingRight ? size : -size);
    }
  }
  if (CameraController* camera = MainManager::MainCamera())
    camera->ResetCamera(CameraController::GetCameraSettingsInPosition(position));
  SetBeginning(chapter.m_Name, position);
  MainManager::SetBackgroundColor(chapter.m_BackgroundColor, 0);
  if (PostFX* picture = MainManager::PostFX()) picture->FadeColorFilter(chapter.m_FilterColor, 0);
  if (EnvironmentManager* weather = MainManager::EnvironmentManager(); weather && chapter.m_IsRaining)
    weather->StartRaining(true);

  if (girl && girl->Fireflies()) girl->Fireflies()->SetNumFireflies(chapter.m_NumFireflies, false);
  if (progression) progression->NextNeededFireflies = chapter.m_NextNeededFireflies;
  if (MusicManager* music = MainManager::MusicManager()) music->SetMusicState(chapter.m_MusicState);
  spawnPoint.OnChapterLoaded();
  // Saving waits until the chapter's values have been handed out, so that it does not record the
  // state from before.
  if (SaveGameManager* save = MainManager::SaveGameManager()) {
    save->SaveGameProgression();
    save->SavePersistentInfo();
  }
  // Stays set up to here, so IsLoadingChapter holds during the calls above. Afterwards
  // WatchArrival finds an empty name and ends.
  m_LoadingChapter.reset();
}

}  // namespace Talvo
