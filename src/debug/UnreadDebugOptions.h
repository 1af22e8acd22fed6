/*
 * Declares plain records of switches and numbers for the girl, physics, camera, game, engine and
 * saves. They hold data only: the member initialisers give the defaults, and RECORD goes with a
 * list of the members in the .cpp. Some records contain others by value, so PhysicsDebugOptions,
 * CameraDebugOptions and GameplayDebugOptions have to stand below the types they hold, which C++
 * needs complete at that point.
 */
#pragma once
// Switches of the developers that have no tool. Nothing reads these.

#include "core/Game.h"

namespace Talvo {

// --- the girl, physics, camera -----------------------------------------------------------------------------------

struct CharacterContextDebugOptions {
  bool ShowFSM = false, ShowCurrentAnimation = false, LogFSMChanges = false, ShowLocalAxis = false;
  bool ShowSpriteCenter = false;
  RECORD(CharacterContextDebugOptions);
};

struct CustomEdgeColliderDebugOptions {
  bool Show = false, ShowNormals = false, ShowCurrentInformation = false, ShowAllInformation = false;
  int ShowInformationFontSize = 10;
  RECORD(CustomEdgeColliderDebugOptions);
};
struct PhysicsDebugOptions {
  bool ShowInfo = false, ShowCharacterCollider = false;
  // Held by value, so a copy of the outer record carries its own copy of these switches.
  CustomEdgeColliderDebugOptions CustomEdgeCollider;
  RECORD(PhysicsDebugOptions);
};

struct CameraGuidesDebugOptions {
  bool ShowCenterGuide = false, ShowHorizontalGuide = false;
  int HorizontalGuidePercentage = 10;
  bool ShowVerticalGuide = false;
  // Like the horizontal one, a whole number that starts at 10. The type does not limit it to 0 to
  // 100.
  int VerticalGuidePercentage = 10;
  RECORD(CameraGuidesDebugOptions);
};
struct CameraDebugOptions {
  bool ShowCameraInfo = false, ShowGuides = false, ShowCameraSafeZone = false, CameraShakeInfo = false;
  // Starts at -1, so a default record is not the same as a zeroed one.
  int DebugCamera = -1;
  bool ShowVelocityX = false, ShowVelocityY = false, ShowVelocityZ = false;
  bool ShowPlayerArea = false, ShowLockArea = false, ResetCamera = false;
  CameraGuidesDebugOptions Guides;
  RECORD(CameraDebugOptions);
};

// --- the game ----------------------------------------------------------------------------------------------------

struct PlayerProgressionDebugOptions {
  bool UnlockAgility = false, UnlockHeavy = false, UnlockLightness = false, UnlockDive = false, UnlockSing = false;
  bool UnlockColorRed = false, UnlockColorGreen = false, UnlockColorBlue = false, UnlockColorYellow = false;
  // Black has a switch here, while TeleportUnlocks leaves it out. The unlocks here start false,
  // where those of TeleportUnlocks start true.
  bool UnlockColorLilac = false, UnlockColorBlack = false;
  bool GameCompleted = false, UnlockAllCollectibles = false;
  RECORD(PlayerProgressionDebugOptions);
};
struct ChapterSelectionDebugOption {
  int Chapter = 0;
  // Separate from Chapter, so a number can be chosen without asking for the load.
  bool Load = false;
  RECORD(ChapterSelectionDebugOption);
};
struct BoidDebugOptions {
  int NumFireflies = 0, NumConstellationFireflies = 0;
  bool ShowState = false, ShowMovement = false, ShowNextNeededFireflies = false;
  RECORD(BoidDebugOptions);
};
struct WeatherDebugOptions {
  bool Raining = false;
  RECORD(WeatherDebugOptions);
};
struct EnvironmentDebugOptions {
  bool ShowWindAreas = false, ShowIgnoreWindAreas = false, ShowWaterInfo = false, ShowTintInfo = false;
  bool ShowLampsInfo = false;
  RECORD(EnvironmentDebugOptions);
};
struct AchievementsDebugOption {
  bool ShowInfo = false, UnlockAllAchievements = false;
  RECORD(AchievementsDebugOption);
};
struct MusicManagerDebugOption {
  bool ShowInfo = false;
  int SelectedMusicState = 0;
  RECORD(MusicManagerDebugOption);
};
struct GameplayDebugOptions {
  // The seven parts are whole records, so their defaults come from their own declarations and a
  // change there shows up here.
  PlayerProgressionDebugOptions PlayerProgression;
  ChapterSelectionDebugOption ChapterSelection;
  BoidDebugOptions Boids;
  WeatherDebugOptions Weather;
  EnvironmentDebugOptions Environment;
  AchievementsDebugOption Achievements;
  MusicManagerDebugOption MusicManager;
  RECORD(GameplayDebugOptions);
};

// --- the engine --------------------------------------------------------------------------------------------------

struct LoadedTexturesDebug {
  // On from the start, unlike the Show switches of the other records. This type has no RECORD, so
  // it has no member list in the .cpp.
  bool Show = true;
  int TextSize = 11;
  float initalX = 13.3f, initalY = 1;
  float verticalOffset = 1.1f, horizontalOffset = 20;
};
struct WorldManagerDebugOptions {
  bool ShowCurrentlyLoadedScenes = false, ActivateAllPendingScenes = false;
  RECORD(WorldManagerDebugOptions);
};
struct AudioDebugOptions {
  // Separate from the volumes, so turning it on or off leaves their values as they were.
  bool MuteAll = false;
  float MasterVolume = 1, MusicVolume = 1, AmbienceVolume = 1, SFXVolume = 1;
  bool ShowLoadedBanks = false, HackDebug = false;
  RECORD(AudioDebugOptions);
};
struct VideoDebugOptions {
  bool ShowVideoPlayer = false, ShowVideoClips = false;
  RECORD(VideoDebugOptions);
};
struct SwitchRumbleEntries {
  // From Intensity3 on, a value is 0.9 times its number: 3 gives 2.7 and 10 gives 9. The first
  // three lie above that line, as Intensity2 is 2.1 and not 1.8. 1.3000001f is the float next to
  // 1.3f, so shortening it would change the value.
  float Intensity0 = 0.25f, Intensity1 = 1.3000001f, Intensity2 = 2.1f, Intensity3 = 2.7f, Intensity4 = 3.6f;
  float Intensity5 = 4.5f, Intensity6 = 5.4f, Intensity7 = 6.3f, Intensity8 = 7.2f, Intensity9 = 8.1f, Intensity10 = 9;
  RECORD(SwitchRumbleEntries);
};
struct SimpleAnimatorOptions {
  bool ShowInfo = false;
  RECORD(SimpleAnimatorOptions);
};
struct LocalizationDebugOptions {
  // A plain int and not an enumeration, so the type itself does not check which values are valid.
  int Language = 0;
  RECORD(LocalizationDebugOptions);
};
struct LogDebugOptions {
  // Loading is the only one of these that starts off.
  bool Gameplay = true, Animation = true, Audio = true, Camera = true, Physics = true, Loading = false, PostFX = true;
  bool BuildSystem = true, Editor = true, AudioMiddleware = true, Graph = true, Engine = true, SaveGame = true;
  RECORD(LogDebugOptions);
};
struct BezierCurvesDebugOptions {
  bool ShowCurves = false, ShowSubdivisions = false;
  RECORD(BezierCurvesDebugOptions);
};
struct SpritesDebugOptions {
  // Of the three layers, only the character's starts on.
  bool ShowSpriteNames = false, ShowBackgroundLayer = false, ShowCharacterLayer = true, ShowForegroundLayer = false;
  bool ShowOrderInLayer = false;
  int DebugFontSize = 10;
  RECORD(SpritesDebugOptions);
};

// --- saves, captures ---------------------------------------------------------------------------------------------

struct SaveGameDebugOptions {
  // Actions such as LoadGame are plain bools beside the ShowInfo switch. The record has no code of
  // its own that turns one back after use.
  bool ShowInfo = false, LoadGame = false, ActivateLoadedGame = false, SaveGame = false, LoadPersistent = false;
  bool SavePersistent = false, ResetPersistent = false, LoadConfig = false, SaveConfig = false;
  bool DeleteSaveGameAndConfig = false;
  RECORD(SaveGameDebugOptions);
};

struct MarketingModeDebugOptions {
  bool Enabled = false;
  // 1 is the neutral factor: a speed multiplied by it stays the same.
  float DebugCameraSpeedMultiplier = 1;
  bool HideCinematicBars = false;
  RECORD(MarketingModeDebugOptions);
};

}  // namespace Talvo
