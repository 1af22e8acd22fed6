#pragma once
// Boots the game and is the way to everything that exists once: the managers, the girl, the cameras and the menus.
//
// Each accessor gives what start-up found, or none: before start-up, and once that object is gone.

#include "core/Game.h"
#include "core/Timer.h"

namespace Talvo {

class AchievementManager;
class AudioManager;
class CameraController;
class ChapterManager;
class CharacterComponent;
class ColorManager;
class ConfigurationManager;
class CustomInputManager;
class EnvironmentManager;
class GUIButtonPopupHandler;
class GUICamera;
class GUIMobileButtonHandler;
class MusicManager;
class PauseMenu;
class PlayerProgressionManager;
class PostFX;
class SaveGameManager;
class ScreenShotMenu;
class SingManager;
class VideoClipResolver;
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

  static void SetPauseMenuEnabled(bool isEnabled);   // while off it neither opens nor is hidden
  static void ForceHidePauseMenu();                  // kept until the menu is open
  static void ForceHideScreenShotMenu();
  void ScreenshotsListener(const std::string& picturePath);   // the phone took a picture of its screen

  void OnCreate() override;
  void OnUpdate() override;

 private:
  template <class T>
  static T* Held(Ref<T> MainManager::*field);
  template <class T>
  void FindOrAdd(Ref<T>& field, std::string_view typeName);
  template <class T>
  void FindOrInstantiate(Ref<T>& field, SceneObject* prefab, bool keep);

  void GetEngineComponents();
  void InstatiateMainObjects();
  void GetGameComponents();

  void UpdateCacheProperties();
  void UpdatePauseMenu();
  void UpdateScreenshotMenu();
  void UpdateCameraColor();
  void ApplyBackgroundColor();
  bool IsCinematic() const;

  Ref<SceneObject> m_CharacterPrefab, m_CameraPrefab, m_GUICameraPrefab;
  Ref<SceneObject> m_PauseMenuPrefab, m_ScreenshotMenuPrefab;   // may be none
  Ref<SceneObject> m_InputChild;                                // switched on before the input manager is looked for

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
  Ref<PauseMenu> m_PauseMenu;
  Ref<ScreenShotMenu> m_screenshotMenu;

  BlendColor m_BackgroundColorBlender;
  bool m_PauseMenuEnabled = true;
  bool doHidePauseMenu = false;
  bool doHideScreenShotMenu = false;
};

}  // namespace Talvo
