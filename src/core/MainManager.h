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
class PlayerProgressionManager;
class PostFX;
class SaveGameManager;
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
  static ::Talvo::AchievementManager* AchievementManager();
};

}  // namespace Talvo
