/*
 * Readies a scene for the developers' tools: creation asks MainManager for its debug components,
 * and the start gives the main camera a DebugGraphics, so that what the tools queue has something
 * to draw it.
 */
#include "debug/DebugOptions.h"

#include "core/boot/MainManager.h"
#include "debug/DebugGraphics.h"
#include "presentation/camera/CameraController.h"

namespace Talvo {

FIELDS(ApplicationAndStatsDebugOptions, ShowFPS, vSyncCount, TargetFPS, ShowBuildVersion, CleanConsole, DebugGraphics,
       ShowPools, ShowParticles, ShowNumberOfVisibleObjects, PrintVisibleObjects, UnloadUnusedAssets);
FIELDS(InputDebugOptions, EnableGameplayInput, ShowSticksInput, ShowMapsStatus, RumbleEnabled, RumbleMultiplier,
       DisplayRumbleInfo, SwitchRumble, SwitchRumbleDelay, AutoLeft, AutoRight, AutoDown, AutoUp, AutoJump, AutoSing,
       AutoHeavy, AutoLight, AutoWalk);
FIELDS(EngineDebugOptions, ApplicationAndStats, WorldManager, Audio, Video, Input, SimpleAnimator, Localization, Log,
       BezierCurves, Sprite);
FIELDS(DebugOptions, CharacterContext, Physics, Camera, Gameplay, Engine, SaveGame, Marketing);

void DebugOptions::OnCreate() { MainManager::GetDebugComponents(); }

void DebugOptions::OnStart() {
  // A camera that already carries a DebugGraphics keeps it, since a second one would draw from the
  // same static queues.
  if (CameraController* camera = MainManager::MainCamera(); camera && !camera->GetComponent<DebugGraphics>())
    camera->Object().AddComponent<DebugGraphics>();
}

}  // namespace Talvo
