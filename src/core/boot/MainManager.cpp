/*
 * Keeps the one manager that outlives the levels, and hands out the other managers, the character
 * and the cameras through static accessors. OnCreate finds or builds them in a fixed order. After
 * that OnUpdate runs once a frame: it copies the clock into Utils, opens and closes the pause and
 * screenshot menus, and blends the background colour. Requests to hide a menu only raise a flag
 * for it, while a new background colour is announced to the registered handlers.
 */
#include "core/boot/MainManager.h"

#include <filesystem>
#include <memory>
#include <mutex>

#include "audio/AudioManager.h"
#include "audio/MusicManager.h"
#include "character/CharacterComponent.h"
#include "character/sing/SingManager.h"
#include "core/PerformanceUtils.h"
#include "core/Utils.h"
#include "core/boot/ConfigurationManager.h"
#include "core/device/MorvDebugConsole.h"
#include "core/scenes/ChapterManager.h"
#include "core/scenes/WorldManager.h"
#include "debug/DebugOptions.h"
#include "input/CustomInputManager.h"
#include "platform/drawing/Screen.h"
#include "platform/system/Clock.h"
#include "presentation/PostFX.h"
#include "presentation/camera/CameraController.h"
#include "save/SaveGameManager.h"
#include "save/progress/AchievementManager.h"
#include "save/progress/ColorManager.h"
#include "save/progress/PlayerProgressionManager.h"
#include "ui/GUICamera.h"
#include "ui/ScreenShotMenu.h"
#include "ui/ScreenShotUtil.h"
#include "ui/menus/PauseMenu.h"
#include "ui/touch/GUIMobileButtonHandler.h"
#include "ui/tutorials/GUIButtonPopupHandler.h"
#include "ui/video/VideoClipResolver.h"
#include "world/flaps/FlapArea.h"
#include "world/water/WaterArea.h"
#include "world/weather/EnvironmentManager.h"

namespace Talvo {

FIELDS(MainManager, m_CharacterPrefab, m_CameraPrefab, m_GUICameraPrefab, m_PauseMenuPrefab, m_ScreenshotMenuPrefab,
       m_FireflyPrefab, m_InputChild, m_WaterSmallSplashPrefab, m_WaterLargeSplashPrefab, m_WaterLargeSplashDownPrefab,
       m_RedFlapBurstPrefab, m_YellowFlapBurstPrefab, m_PreallocatedFireflies);
OPERATIONS(MainManager, ScreenshotsListener);

namespace {

Ref<MainManager> _instance;
const int ms_BackgroundColorID = PropertyId("_BackgroundColor");

// Replaced as a whole, so that a change never waits for the handlers that are being called.
using ColorHandlers = std::vector<Ref<MainManager::ChangedColorHandler>>;
// Guards the pointer and not the list behind it. A list that has been put in place is not changed
// any more, so a reader needs the lock just long enough to copy the pointer.
std::mutex s_HandlersMutex;
std::shared_ptr<const ColorHandlers> s_BackgroundColorChanged = std::make_shared<ColorHandlers>();

}  // namespace

// --- accessors ---------------------------------------------------------------------------------------------------

template <class T>
T* MainManager::Held(Ref<T> MainManager::*field) {
  // Gives null both when there is no manager and when its field is empty, so callers have a single
  // check to make.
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
  // During OnCreate this can be asked for before GetGameComponents has run. Fetching the
  // components early does no harm, since FindOrAdd takes whatever already exists when the regular
  // call follows.
  if (_instance && !_instance->m_AchievementManager) _instance->GetGameComponents();
  return Held(&MainManager::m_AchievementManager);
}

::Talvo::DebugOptions* MainManager::DebugOptions() { return Held(&MainManager::m_DebugOptions); }

// --- start-up ----------------------------------------------------------------------------------------------------

template <class T>
void MainManager::FindOrAdd(Ref<T>& field) {
  // A component that is already in the world wins. Otherwise it is added to this object, which is
  // kept across loads, and lives as long as the manager does.
  T* found = World::Find<T>();
  field = found ? found : &Object().AddComponent<T>();
}

// Without a find and without a prefab the field stays null, so whoever uses it has to check. Only
// a copy made here can be kept across loads; an object that was found is left as it is.
template <class T>
void MainManager::FindOrInstantiate(Ref<T>& field, SceneObject* prefab, bool keep) {
  field = World::Find<T>();
  if (field || !prefab) return;
  SceneObject& copy = World::Instantiate(*prefab);
  field = copy.GetComponent<T>();
  if (keep) World::KeepAcrossLoads(copy);
}

void MainManager::OnCreate() {
  // A further manager, for instance one in a scene loaded later, removes its own object and leaves
  // the first in charge.
  if (_instance) return World::Destroy(Object());
  // Must come before the building below, because the accessors give null until it is set.
  _instance = this;
  ForgetCommonObjects();   // of an earlier world
  World::KeepAcrossLoads(Object());
  // Saving, input and the other engine components come first, so that the character, the cameras
  // and the menus made next can already reach them through the accessors.
  GetEngineComponents();
  InstatiateMainObjects();
  GetGameComponents();
}

void MainManager::GetEngineComponents() {
  FindOrAdd(m_SaveGameManager);
  FindOrAdd(m_WorldManager);
  FindOrAdd(m_ConfigurationManager);
  if (m_InputChild) m_InputChild->SetActive(true);
  FindOrAdd(m_InputManager);
  FindOrAdd(m_SingManager);
  FindOrAdd(m_VideoClipsManager);
}

// OnCreate does not call this, so start-up alone adds no debug options.
void MainManager::GetDebugComponents() {
  if (_instance) _instance->FindOrAdd(_instance->m_DebugOptions);
}

void MainManager::UpdateCursor() { Screen::g_ShowsCursor = false; }

void MainManager::GetGameComponents() {
  FindOrAdd(m_ColorManager);
  FindOrAdd(m_WeatherManager);
  FindOrAdd(m_PlayerProgression);
  FindOrAdd(m_ChapterManager);
  FindOrAdd(m_AchievementManager);
}

void MainManager::InstatiateMainObjects() {
  constexpr int PreallocatedBlocks = 1024;
  s_MaterialPropertyBlocks.Grow(PreallocatedBlocks);
  WaterArea::InitPool(DynamicObjectContainer(), m_WaterSmallSplashPrefab, m_WaterLargeSplashPrefab,
                      m_WaterLargeSplashDownPrefab);
  FlapArea::InitPool(DynamicObjectContainer(), m_RedFlapBurstPrefab, m_YellowFlapBurstPrefab);

  // Whoever stands in the scene belongs to it; copies made here stay for good.
  if (SceneObject* player = World::FindByTag(Utils::PlayerTag)) m_MainCharacter = player->GetComponent<CharacterComponent>();
  if (!m_MainCharacter && m_CharacterPrefab) {
    SceneObject& copy = World::Instantiate(*m_CharacterPrefab);
    // Parked out of the world, so that the copy does not stand in view before something places it.
    copy.SetPosition(Utils::OutOfWorldPosition);
    World::KeepAcrossLoads(copy);
    m_MainCharacter = copy.GetComponent<CharacterComponent>();
  }

  if (Camera* camera = Camera::Main()) m_Camera = camera->GetComponent<CameraController>();
  if (!m_Camera && m_CameraPrefab) {
    SceneObject& copy = World::Instantiate(*m_CameraPrefab);
    World::KeepAcrossLoads(copy);
    m_Camera = copy.GetComponent<CameraController>();
  }
  // Picture, sound and music are looked up on the camera's object and its children. Without a
  // camera those three accessors give null, which is why their callers check.
  if (m_Camera) {
    SceneObject& rig = m_Camera->Object();
    m_PostFX = rig.GetInChildren<::Talvo::PostFX>();
    m_AudioManager = rig.GetInChildren<::Talvo::AudioManager>();
    m_MusicManager = rig.GetInChildren<::Talvo::MusicManager>();
    if (Camera* camera = rig.GetComponent<Camera>()) camera->eventMask = 0;
  }

  FindOrInstantiate(m_GUICamera, m_GUICameraPrefab, true);
  if (m_GUICamera) {
    SceneObject& gui = m_GUICamera->Object();
    m_GUIButtonPopupHandler = gui.GetInChildren<::Talvo::GUIButtonPopupHandler>(true);
    m_GUIMobileButtonHandler = gui.GetInChildren<::Talvo::GUIMobileButtonHandler>(true);
    if (Camera* camera = m_GUICamera->CameraComponent) camera->eventMask = 0;
  }

  FindOrInstantiate(m_PauseMenu, m_PauseMenuPrefab, false);
  FindOrInstantiate(m_screenshotMenu, m_ScreenshotMenuPrefab, false);

  for (int i = 0; i < m_PreallocatedFireflies; ++i) AddFirefly();
}

void MainManager::OnStart() {
  if (m_GUIButtonPopupHandler) m_GUIButtonPopupHandler->Object().SetActive(false);   // until a tutorial is asked for
}

// --- the frame ---------------------------------------------------------------------------------------------------

void MainManager::OnUpdate() {
  UpdateCacheProperties();
  if (m_IsLeavingGame) {
    // LeaveGame has set the input map to None, and leaving lasts until somebody sets another one.
    // Until then neither menu is updated, so none can open. Without an input manager it ends with
    // the next update.
    m_IsLeavingGame = m_InputManager && m_InputManager->ActiveInputMap() == CustomInputManager::InputMaps::None;
  } else {
    UpdatePauseMenu();
    UpdateScreenshotMenu();
  }
  UpdateCameraColor();
}

// Copied once a frame, so that whoever reads Utils between two updates sees the same time and
// position. Without a character the last known position stays.
void MainManager::UpdateCacheProperties() {
  Utils::Time = Clock::Time();
  Utils::UnscaledTime = Clock::UnscaledTime();
  Utils::DeltaTime = Clock::Delta();
  Utils::UnscaledDeltaTime = Clock::UnscaledDelta();
  if (m_MainCharacter) Utils::MainCharacterPosition = m_MainCharacter->Position();
}

// The transition counts as well, so no menu opens while the cinematic picture is still coming or
// going. Without a PostFX nothing is cinematic.
bool MainManager::IsCinematic() {
  const Talvo::PostFX* picture = PostFX();
  return picture && (picture->IsCinematicModeEnabled() || picture->IsCinematicModeInTransition());
}

void MainManager::UpdatePauseMenu() {
  if (!m_PauseMenuEnabled || !m_PauseMenu) return;
  SceneObject& menu = m_PauseMenu->Object();
  if (m_InputManager && m_InputManager->WantsToEnterPauseMenu() && !menu.ActiveSelf() && !IsCinematic()) {
    m_InputManager->StopRumble();
    // The entries are prepared while the menu is still off, so that it appears with the right
    // ones.
    m_PauseMenu->PrepareVisibleEntries();
    menu.SetActive(true);
  }
  if (doHidePauseMenu && menu.ActiveSelf()) {
    doHidePauseMenu = false;
    menu.SetActive(false);
    MorvDebugConsole::Log("Hide Pause Menu");
  }
}

void MainManager::UpdateScreenshotMenu() {
  if (!m_screenshotMenu) return;
  SceneObject& menu = m_screenshotMenu->Object();
  if (m_InputManager && m_InputManager->WantsToScreenShotMenu() && !menu.ActiveSelf() && !IsCinematic() && !Utils::IsPauseMenuActive) {
    // The shot is asked for before the menu is switched on, as the picture is meant to show the
    // game. An open pause menu keeps this one from opening.
    ScreenShotUtil::Shot();
    m_InputManager->StopRumble();
    m_screenshotMenu->PrepareVisibleEntries();
    menu.SetActive(true);
  }
  if (doHideScreenShotMenu && menu.ActiveSelf()) {
    doHideScreenShotMenu = false;
    menu.SetActive(false);
    MorvDebugConsole::Log("Hide ScreenShot Menu");
  }
}

void MainManager::SetPauseMenuEnabled(bool isEnabled) {
  if (_instance) _instance->m_PauseMenuEnabled = isEnabled;
}
// Only raises the flag. The menu is switched off in UpdatePauseMenu, during the manager's own
// update and not in the middle of the caller's work.
void MainManager::ForceHidePauseMenu() {
  if (_instance) _instance->doHidePauseMenu = true;
}
void MainManager::ForceHideScreenShotMenu() {
  if (_instance) _instance->doHideScreenShotMenu = true;
}

bool MainManager::IsLeavingGame() { return _instance && _instance->m_IsLeavingGame; }
// The flag and the input map belong together: OnUpdate takes any map other than None as the sign
// that leaving is over.
void MainManager::LeaveGame() {
  if (!_instance) return;
  _instance->m_IsLeavingGame = true;
  if (_instance->m_InputManager) _instance->m_InputManager->SetActiveInputMap(CustomInputManager::InputMaps::None);
}
// Works at once, unlike the two methods that raise flags. It also clears those flags, since a
// request left over would shut the next menu as soon as it opened.
void MainManager::CloseMenus() {
  if (!_instance) return;
  if (_instance->m_PauseMenu) _instance->m_PauseMenu->Object().SetActive(false);
  if (_instance->m_screenshotMenu) _instance->m_screenshotMenu->Object().SetActive(false);
  _instance->doHidePauseMenu = _instance->doHideScreenShotMenu = false;
  _instance->m_PauseMenuEnabled = true;   // whatever a story has asked for
}

void MainManager::ScreenshotsListener(const std::string& picturePath) {
  // With an error code the check does not throw; a path that cannot be examined counts as no file.
  std::error_code error;
  if (!std::filesystem::is_regular_file(picturePath, error)) {
    MorvDebugConsole::Log("There is no screenshot at " + picturePath);
    return;
  }
  ScreenShotUtil::ShotByPhone(picturePath);
  if (m_InputManager) m_InputManager->SetScreenShotPress(true);
}

// --- the background colour ---------------------------------------------------------------------------------------

Color MainManager::GetBackgroundColor() {
  CameraController* camera = MainCamera();
  return camera ? camera->Camera().backgroundColor : Color();
}

void MainManager::SetBackgroundColor(const Color& targetColor, float blendDuration) {
  if (!_instance) return;
  // Starts from the colour on show now, so a call in the middle of another blend goes on from
  // there without a jump.
  _instance->m_BackgroundColorBlender.Start(GetBackgroundColor(), targetColor, blendDuration);
  // A duration of zero does not wait for the next update: the camera, the shaders and the handlers
  // have the colour before this returns.
  if (blendDuration == 0) _instance->ApplyBackgroundColor();
}

void MainManager::UpdateCameraColor() {
  if (m_BackgroundColorBlender.Update()) ApplyBackgroundColor();
}

void MainManager::ApplyBackgroundColor() {
  const Color color = m_BackgroundColorBlender.CurrentColor();
  if (m_Camera) m_Camera->Camera().backgroundColor = color;
  ShaderGlobals().SetColor(ms_BackgroundColorID, color);
  // The handlers are called after the lock is released. A handler may therefore add or remove
  // handlers, itself included, where a held lock would block it for good. This copy of the pointer
  // keeps the list alive for the whole round, even if another list replaces it meanwhile.
  std::shared_ptr<const ColorHandlers> handlers;
  {
    std::lock_guard lock(s_HandlersMutex);
    handlers = s_BackgroundColorChanged;
  }
  for (const auto& handler : *handlers)
    if (handler) handler->OnBackgroundColorChanged(color);
}

// Builds a new list from the old one and leaves out entries that have become empty. Duplicates are
// not looked for: a handler added twice is called twice for each change.
void MainManager::AddBackgroundColorChanged(ChangedColorHandler& handler) {
  std::lock_guard lock(s_HandlersMutex);
  auto handlers = std::make_shared<ColorHandlers>();
  for (const auto& h : *s_BackgroundColorChanged)
    if (h) handlers->push_back(h);
  handlers->push_back(&handler);
  s_BackgroundColorChanged = std::move(handlers);
}

// Takes effect with the next change of colour. A round already under way keeps its old list and
// may still call the handler once more.
void MainManager::RemoveBackgroundColorChanged(ChangedColorHandler& handler) {
  std::lock_guard lock(s_HandlersMutex);
  auto handlers = std::make_shared<ColorHandlers>(*s_BackgroundColorChanged);
  PerformanceUtils::RemoveElement(*handlers, &handler);
  s_BackgroundColorChanged = std::move(handlers);
}

}  // namespace Talvo
