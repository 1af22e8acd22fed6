/*
 * Holds the one object through which the rest of the game reaches its managers. OnCreate claims
 * the single instance, keeps it across level loads and fills the manager fields, taking a
 * component that already exists or adding one to its own object. The static accessors read those
 * fields through Held and give null when there is nothing to return, so callers have to check.
 * Each frame OnUpdate copies the clock into Utils, where other code reads the time.
 */
#include "core/MainManager.h"

#include "audio/AudioManager.h"
#include "audio/MusicManager.h"
#include "character/SingManager.h"
#include "core/ChapterManager.h"
#include "core/ConfigurationManager.h"
#include "core/Utils.h"
#include "core/WorldManager.h"
#include "input/CustomInputManager.h"
#include "input/GUIMobileButtonHandler.h"
#include "platform/Clock.h"
#include "save/ColorManager.h"
#include "save/PlayerProgressionManager.h"
#include "save/SaveGameManager.h"
#include "ui/GUIButtonPopupHandler.h"
#include "ui/VideoClipResolver.h"
#include "world/EnvironmentManager.h"

namespace Talvo {

FIELDS(MainManager, m_CharacterPrefab, m_CameraPrefab, m_GUICameraPrefab, m_PauseMenuPrefab, m_ScreenshotMenuPrefab,
       m_InputChild);

namespace {

Ref<MainManager> _instance;
}  // namespace

// --- accessors ---------------------------------------------------------------------------------------------------

template <class T>
T* MainManager::Held(Ref<T> MainManager::*field) {
  // Both steps may come up empty: there is no instance before the first OnCreate, and a field
  // stays null until it is filled. Either way the caller gets null.
  MainManager* instance = _instance;
  return instance ? (instance->*field).Get() : nullptr;
}

MainManager* MainManager::Instance() { return _instance; }
::Talvo::SaveGameManager* MainManager::SaveGameManager() { return Held(&MainManager::m_SaveGameManager); }
::Talvo::WorldManager* MainManager::WorldManager() { return Held(&MainManager::m_WorldManager); }
::Talvo::ConfigurationManager* MainManager::ConfigurationManager() { return Held(&MainManager::m_ConfigurationManager); }
CustomInputManager* MainManager::InputManager() { return Held(&MainManager::m_InputManager); }
::Talvo::SingManager* MainManager::SingManager() { return Held(&MainManager::m_SingManager); }
VideoClipResolver* MainManager::VideoClipsManager() { return Held(&MainManager::m_VideoClipsManager); }
CharacterComponent* MainManager::MainCharacter() { return Held(&MainManager::m_MainCharacter); }
CameraController* MainManager::MainCamera() { return Held(&MainManager::m_Camera); }
::Talvo::PostFX* MainManager::PostFX() { return Held(&MainManager::m_PostFX); }
::Talvo::AudioManager* MainManager::AudioManager() { return Held(&MainManager::m_AudioManager); }
::Talvo::MusicManager* MainManager::MusicManager() { return Held(&MainManager::m_MusicManager); }
::Talvo::GUICamera* MainManager::GUICamera() { return Held(&MainManager::m_GUICamera); }
::Talvo::GUIButtonPopupHandler* MainManager::GUIButtonPopupHandler() {
  return Held(&MainManager::m_GUIButtonPopupHandler);
}
::Talvo::GUIMobileButtonHandler* MainManager::GUIMobileButtonHandler() {
  return Held(&MainManager::m_GUIMobileButtonHandler);
}
::Talvo::ColorManager* MainManager::ColorManager() { return Held(&MainManager::m_ColorManager); }
::Talvo::EnvironmentManager* MainManager::EnvironmentManager() { return Held(&MainManager::m_WeatherManager); }
PlayerProgressionManager* MainManager::PlayerProgression() { return Held(&MainManager::m_PlayerProgression); }
::Talvo::ChapterManager* MainManager::ChapterManager() { return Held(&MainManager::m_ChapterManager); }
::Talvo::AchievementManager* MainManager::AchievementManager() {
  return Held(&MainManager::m_AchievementManager);
}

// --- start-up ----------------------------------------------------------------------------------------------------

template <class T>
void MainManager::FindOrAdd(Ref<T>& field, std::string_view typeName) {
  // The class is found by its name as text, so renaming a manager means changing its string in the
  // calls below too; an unknown name just leaves the field null.
  const TypeInfo* type = FindType(typeName);
  if (!type) return;   // its source is not part of the program
  Component* found = nullptr;
  // The visit goes on after a match, but the first component found is kept.
  platform::detail::VisitComponents(type, nullptr, [&](Component& c) { found = found ? found : &c; });
  // The cast checks nothing, so typeName has to name the very class that the field points to.
  field = reinterpret_cast<T*>(found ? found : &Object().AddComponent(*type));
}

void MainManager::OnCreate() {
  // A second MainManager, such as one in a level loaded later, removes its whole object and leaves
  // the first one and its fields untouched.
  if (_instance) return World::Destroy(Object());
  // Set before the managers are gathered, so that code they run while being added can already use
  // the accessors. Those accessors still give null for managers further down the list.
  _instance = this;
  World::KeepAcrossLoads(Object());
  GetEngineComponents();
  GetGameComponents();
}

void MainManager::GetEngineComponents() {
  FindOrAdd(m_SaveGameManager, "SaveGameManager");
  FindOrAdd(m_WorldManager, "WorldManager");
  FindOrAdd(m_ConfigurationManager, "ConfigurationManager");
  // The child is switched on first, so it is active by the time the input manager is looked for or
  // added.
  if (m_InputChild) m_InputChild->SetActive(true);
  FindOrAdd(m_InputManager, "CustomInputManager");
  FindOrAdd(m_SingManager, "SingManager");
  FindOrAdd(m_VideoClipsManager, "VideoClipResolver");
}

void MainManager::GetGameComponents() {
  FindOrAdd(m_ColorManager, "ColorManager");
  // The string follows the class, not the field; the accessor for this field is
  // EnvironmentManager.
  FindOrAdd(m_WeatherManager, "EnvironmentManager");
  FindOrAdd(m_PlayerProgression, "PlayerProgressionManager");
  FindOrAdd(m_ChapterManager, "ChapterManager");
}

// --- the frame ---------------------------------------------------------------------------------------------------

void MainManager::OnUpdate() {
  UpdateCacheProperties();
}

void MainManager::UpdateCacheProperties() {
  // All four are copied together, so readers of Utils see values of the same frame. Code that runs
  // earlier in the frame than this still reads the previous copy.
  Utils::Time = Clock::Time();
  Utils::UnscaledTime = Clock::UnscaledTime();
  Utils::DeltaTime = Clock::Delta();
  Utils::UnscaledDeltaTime = Clock::UnscaledDelta();
}

}  // namespace Talvo
