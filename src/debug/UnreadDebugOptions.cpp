/*
 * Names the members of each debug record that the header declares with RECORD, in the order of
 * their declaration. There is no logic here: a line ties one type to its list, and a record inside
 * another counts as one member. When a member is added, renamed or moved in the header, its line
 * here has to follow. LoadedTexturesDebug has no RECORD and therefore no line.
 */
#include "debug/UnreadDebugOptions.h"

namespace Talvo {

FIELDS(CharacterContextDebugOptions, ShowFSM, ShowCurrentAnimation, LogFSMChanges, ShowLocalAxis, ShowSpriteCenter);
FIELDS(CustomEdgeColliderDebugOptions, Show, ShowNormals, ShowCurrentInformation, ShowAllInformation,
       ShowInformationFontSize);
// CustomEdgeCollider is a record itself; its own members are named in the entry above.
FIELDS(PhysicsDebugOptions, ShowInfo, ShowCharacterCollider, CustomEdgeCollider);
FIELDS(CameraGuidesDebugOptions, ShowCenterGuide, ShowHorizontalGuide, HorizontalGuidePercentage, ShowVerticalGuide,
       VerticalGuidePercentage);
FIELDS(CameraDebugOptions, ShowCameraInfo, ShowGuides, ShowCameraSafeZone, CameraShakeInfo, DebugCamera,
       ShowVelocityX, ShowVelocityY, ShowVelocityZ, ShowPlayerArea, ShowLockArea, ResetCamera, Guides);
FIELDS(PlayerProgressionDebugOptions, UnlockAgility, UnlockHeavy, UnlockLightness, UnlockDive, UnlockSing,
       UnlockColorRed, UnlockColorGreen, UnlockColorBlue, UnlockColorYellow, UnlockColorLilac, UnlockColorBlack,
       GameCompleted, UnlockAllCollectibles);
FIELDS(ChapterSelectionDebugOption, Chapter, Load);
FIELDS(BoidDebugOptions, NumFireflies, NumConstellationFireflies, ShowState, ShowMovement, ShowNextNeededFireflies);
FIELDS(WeatherDebugOptions, Raining);
FIELDS(EnvironmentDebugOptions, ShowWindAreas, ShowIgnoreWindAreas, ShowWaterInfo, ShowTintInfo, ShowLampsInfo);
FIELDS(AchievementsDebugOption, ShowInfo, UnlockAllAchievements);
FIELDS(MusicManagerDebugOption, ShowInfo, SelectedMusicState);
// These seven members are all records listed before this one. A switch such as Raining is reached
// through Weather and is not repeated here.
FIELDS(GameplayDebugOptions, PlayerProgression, ChapterSelection, Boids, Weather, Environment, Achievements,
       MusicManager);
FIELDS(WorldManagerDebugOptions, ShowCurrentlyLoadedScenes, ActivateAllPendingScenes);
FIELDS(AudioDebugOptions, MuteAll, MasterVolume, MusicVolume, AmbienceVolume, SFXVolume, ShowLoadedBanks, HackDebug);
FIELDS(VideoDebugOptions, ShowVideoPlayer, ShowVideoClips);
// The entries are separate members and not an array, so each one needs its own name here.
FIELDS(SwitchRumbleEntries, Intensity0, Intensity1, Intensity2, Intensity3, Intensity4, Intensity5, Intensity6,
       Intensity7, Intensity8, Intensity9, Intensity10);
FIELDS(SimpleAnimatorOptions, ShowInfo);
FIELDS(LocalizationDebugOptions, Language);
FIELDS(LogDebugOptions, Gameplay, Animation, Audio, Camera, Physics, Loading, PostFX, BuildSystem, Editor,
       AudioMiddleware, Graph, Engine, SaveGame);
FIELDS(BezierCurvesDebugOptions, ShowCurves, ShowSubdivisions);
FIELDS(SpritesDebugOptions, ShowSpriteNames, ShowBackgroundLayer, ShowCharacterLayer, ShowForegroundLayer,
       ShowOrderInLayer, DebugFontSize);
FIELDS(SaveGameDebugOptions, ShowInfo, LoadGame, ActivateLoadedGame, SaveGame, LoadPersistent, SavePersistent,
       ResetPersistent, LoadConfig, SaveConfig, DeleteSaveGameAndConfig);
FIELDS(MarketingModeDebugOptions, Enabled, DebugCameraSpeedMultiplier, HideCinematicBars);

}  // namespace Talvo
