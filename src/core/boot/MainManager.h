#pragma once
// Boots the game and is the way to everything that exists once: the managers, the girl, the cameras and the menus.
//
// Each accessor gives what start-up found, or none: before start-up, and once that object is gone.

#include <string>
#include <vector>

#include "core/assets/MaterialPropertyBlockPool.h"
#include "core/time/Timer.h"

namespace platform {
class Animator;
class ParticleSystem;
}

namespace Talvo {

class AchievementManager;
class AudioManager;
class CameraController;
class ChapterManager;
class CharacterComponent;
class ColorManager;
class ConfigurationManager;
class CustomInputManager;
class DebugOptions;
class EnvironmentManager;
class FireflyBoid;
class GameplayManager;
class GUIButtonPopupHandler;
class GUICamera;
class GUIMobileButtonHandler;
class IBoidOwner;
class MusicManager;
class PauseMenu;
class PlayerProgressionManager;
class PostFX;
class SaveGameManager;
class ScreenShotMenu;
class SingManager;
class VideoClipResolver;
class WaterSplashDownComponent;
class WorldManager;

class MainManager : public Component {
  COMPONENT(MainManager, Component);

 public:
  static constexpr int StepOrder = -1000;   // the frame's clock is cached before anybody reads it

  static MainManager* Instance();
  static bool HasInstance() { return Instance() != nullptr; }

  static ::Talvo::SaveGameManager* SaveGameManager();
  static ::Talvo::WorldManager* WorldManager();
  static ::Talvo::ConfigurationManager* ConfigurationManager();
  static CustomInputManager* InputManager();
  static ::Talvo::SingManager* SingManager();
  static VideoClipResolver* VideoClipsManager();
  static CharacterComponent* MainCharacter();
  static CameraController* MainCamera();
  static ::Talvo::PostFX* PostFX();
  static ::Talvo::AudioManager* AudioManager();
  static ::Talvo::MusicManager* MusicManager();
  static ::Talvo::GUICamera* GUICamera();
  static ::Talvo::GUIButtonPopupHandler* GUIButtonPopupHandler();
  static ::Talvo::GUIMobileButtonHandler* GUIMobileButtonHandler();
  static ::Talvo::ColorManager* ColorManager();
  static ::Talvo::EnvironmentManager* EnvironmentManager();
  static PlayerProgressionManager* PlayerProgression();
  static ::Talvo::ChapterManager* ChapterManager();
  static ::Talvo::AchievementManager* AchievementManager();   // looked for again when it is gone
  static SceneObject* DynamicObjectContainer() { return nullptr; }   // pooled objects stand in the first scene

  static ::Talvo::DebugOptions* DebugOptions();                      // none until GetDebugComponents
  static void GetDebugComponents();
  static void UpdateCursor();                                        // a phone shows no cursor
  SceneObject* GetChildObject(std::string_view name) const { return Object().Child(name); }

  // --- the background behind all scenes ------------------------------------------------------------------------

  class ChangedColorHandler {
   public:
    virtual ~ChangedColorHandler() = default;
    virtual void OnBackgroundColorChanged(const Color& color) = 0;   // in each frame of a blend
  };
  static void SetBackgroundColor(const Color& targetColor, float blendDuration);   // in game time; 0 is at once
  static Color GetBackgroundColor();
  static void AddBackgroundColorChanged(ChangedColorHandler& handler);             // from any thread
  static void RemoveBackgroundColorChanged(ChangedColorHandler& handler);

  // --- the two menus over the game -----------------------------------------------------------------------------

  static bool IsCinematic();                         // a scene with bars: neither opens, and nothing for the thumbs shows
  static void SetPauseMenuEnabled(bool isEnabled);   // while off it neither opens nor is hidden; until the game ends
  static void ForceHidePauseMenu();                  // kept until the menu is open
  static void ForceHideScreenShotMenu();
  static void LeaveGame();                           // takes the input; none opens until a menu or a game has it again
  static bool IsLeavingGame();
  static void CloseMenus();                          // both at once
  void ScreenshotsListener(const std::string& picturePath);   // the phone took a picture of its screen

  // --- what scenes share ---------------------------------------------------------------------------------------

  // The managers of the present levels: one of each class, found by exactly that class.
  static bool RegisterGameplayManager(GameplayManager& manager);   // false: there is one already
  static void UnregisterGameplayManager(GameplayManager& manager);
  template <class T>
  static T* GetGameplayManager() { return static_cast<T*>(FindGameplayManager(T::StaticType())); }
  template <class T>
  static bool IsManagerRegistered() { return GetGameplayManager<T>() != nullptr; }
  template <class T>
  static void DestroyGameplayManager() {
    if (T* manager = GetGameplayManager<T>()) World::Destroy(manager->Object());
  }

  // The first object that comes for an id is kept until as many have gone as came.
  NESTED_ENUM_TABLE(CommonObjectId, None = -1, Lighthouse = 0, Desert = 100, Forest = 200, Tower = 250, Cave = 300,
                    Sky = 400);
  static void LoadCommonObject(CommonObjectId objectId, SceneObject* commonObject);
  static void UnloadCommonObject(CommonObjectId objectId);

  static FireflyBoid& NewFirefly(IBoidOwner& owner);   // a free one, or one more
  static void FreeFirefly(FireflyBoid& firefly);

  using PropertyBlock = MaterialPropertyBlockPool::Block;
  static PropertyBlock AcquireMaterialPropertyBlock() { return s_MaterialPropertyBlocks.Acquire(); }
  static void AcquireMaterialPropertyBlocks(std::span<PropertyBlock> blocks) { s_MaterialPropertyBlocks.Acquire(blocks); }
  static void ReleaseMaterialPropertyBlock(const PropertyBlock& block) { s_MaterialPropertyBlocks.Release(block); }
  static void ReleaseMaterialPropertyBlocks(std::span<const PropertyBlock> blocks) {
    s_MaterialPropertyBlocks.Release(blocks);
  }

  void OnCreate() override;
  void OnStart() override;
  void OnUpdate() override;

 private:
  template <class T>
  static T* Held(Ref<T> MainManager::*field);
  template <class T>
  void FindOrAdd(Ref<T>& field);
  template <class T>
  void FindOrInstantiate(Ref<T>& field, SceneObject* prefab, bool keep);

  static GameplayManager* FindGameplayManager(const TypeInfo& type);
  static void ForgetCommonObjects();
  FireflyBoid& AddFirefly();

  void GetEngineComponents();
  void InstatiateMainObjects();
  void GetGameComponents();

  void UpdateCacheProperties();
  void UpdatePauseMenu();
  void UpdateScreenshotMenu();
  void UpdateCameraColor();
  void ApplyBackgroundColor();

  Ref<SceneObject> m_CharacterPrefab, m_CameraPrefab, m_GUICameraPrefab;
  Ref<SceneObject> m_PauseMenuPrefab, m_ScreenshotMenuPrefab;   // may be none
  Ref<SceneObject> m_FireflyPrefab;
  Ref<SceneObject> m_InputChild;                                // switched on before the input manager is looked for
  Ref<ParticleSystem> m_WaterSmallSplashPrefab;
  Ref<Animator> m_WaterLargeSplashPrefab;
  Ref<WaterSplashDownComponent> m_WaterLargeSplashDownPrefab;
  Ref<ParticleSystem> m_RedFlapBurstPrefab, m_YellowFlapBurstPrefab;
  int m_PreallocatedFireflies = 6;

  Ref<::Talvo::SaveGameManager> m_SaveGameManager;
  Ref<::Talvo::WorldManager> m_WorldManager;
  Ref<::Talvo::ConfigurationManager> m_ConfigurationManager;
  Ref<CustomInputManager> m_InputManager;
  Ref<::Talvo::SingManager> m_SingManager;
  Ref<VideoClipResolver> m_VideoClipsManager;
  Ref<CharacterComponent> m_MainCharacter;
  Ref<CameraController> m_Camera;
  Ref<::Talvo::PostFX> m_PostFX;
  Ref<::Talvo::AudioManager> m_AudioManager;
  Ref<::Talvo::MusicManager> m_MusicManager;
  Ref<::Talvo::GUICamera> m_GUICamera;
  Ref<::Talvo::GUIButtonPopupHandler> m_GUIButtonPopupHandler;
  Ref<::Talvo::GUIMobileButtonHandler> m_GUIMobileButtonHandler;
  Ref<::Talvo::ColorManager> m_ColorManager;
  Ref<::Talvo::EnvironmentManager> m_WeatherManager;
  Ref<PlayerProgressionManager> m_PlayerProgression;
  Ref<::Talvo::ChapterManager> m_ChapterManager;
  Ref<::Talvo::AchievementManager> m_AchievementManager;
  Ref<::Talvo::DebugOptions> m_DebugOptions;
  Ref<PauseMenu> m_PauseMenu;
  Ref<ScreenShotMenu> m_screenshotMenu;

  std::vector<Ref<FireflyBoid>> m_FirefliesPool;
  static inline MaterialPropertyBlockPool s_MaterialPropertyBlocks;

  BlendColor m_BackgroundColorBlender;
  bool m_PauseMenuEnabled = true;
  bool m_IsLeavingGame = false;
  bool doHidePauseMenu = false;
  bool doHideScreenShotMenu = false;
};

}  // namespace Talvo
