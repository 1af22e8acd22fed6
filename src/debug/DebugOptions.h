#pragma once
// The switches of the developers. A scene that holds them has the developers' tools; no level of the game does. The
// tools ask MainManager::DebugOptions, which is none there.

#include <memory>

#include "debug/UnreadDebugOptions.h"

namespace Talvo {

struct ApplicationAndStatsDebugOptions {
  bool DebugGraphics = true;
  // Nothing reads these.
  bool ShowFPS = false;
  int vSyncCount = 1, TargetFPS = 60;
  bool ShowBuildVersion = true, CleanConsole = false;
  bool ShowPools = false, ShowParticles = false, ShowNumberOfVisibleObjects = false, PrintVisibleObjects = false;
  bool UnloadUnusedAssets = false;
  LoadedTexturesDebug LoadedTextures;   // not in level data
  RECORD(ApplicationAndStatsDebugOptions);
};
struct InputDebugOptions {
  // For CustomInputManager's debug overrides, which the game never calls.
  bool AutoLeft = false, AutoRight = false, AutoDown = false, AutoUp = false;
  bool AutoJump = false, AutoSing = false, AutoHeavy = false, AutoLight = false, AutoWalk = false;
  // Nothing reads these.
  bool EnableGameplayInput = true;
  bool ShowSticksInput = false, ShowMapsStatus = false;
  bool RumbleEnabled = true;
  float RumbleMultiplier = 10;
  bool DisplayRumbleInfo = false;
  SwitchRumbleEntries SwitchRumble;
  float SwitchRumbleDelay = 0.1f;
  RECORD(InputDebugOptions);
};
struct EngineDebugOptions {
  ApplicationAndStatsDebugOptions ApplicationAndStats;
  InputDebugOptions Input;
  // Nothing reads these.
  WorldManagerDebugOptions WorldManager;
  AudioDebugOptions Audio;
  VideoDebugOptions Video;
  SimpleAnimatorOptions SimpleAnimator;
  LocalizationDebugOptions Localization;
  LogDebugOptions Log;
  BezierCurvesDebugOptions BezierCurves;
  SpritesDebugOptions Sprite;
  RECORD(EngineDebugOptions);
};

// --- groups that other code adds while the game runs ---------------------------------------------------------------

class DynamicDebugEntry {
 public:
  int RefCount = 1;
  virtual ~DynamicDebugEntry() = default;
};

// One entry of each class, kept until as many have removed it as have added it.
class DynamicDebugOptions {
 public:
  template <class T>
  T* GetEntry() const {   // of exactly that class; none when there is none
    for (const auto& entry : m_Entries)
      if (typeid(*entry) == typeid(T)) return static_cast<T*>(entry.get());
    return nullptr;
  }
  template <class T>
  bool AddEntry() {       // whether it is a new one
    if (T* entry = GetEntry<T>()) return ++entry->RefCount, false;
    m_Entries.push_back(std::make_unique<T>());
    return true;
  }
  template <class T>
  bool RemoveEntry() {    // whether it is gone now
    T* entry = GetEntry<T>();
    if (!entry || --entry->RefCount > 0) return false;
    std::erase_if(m_Entries, [&](const auto& e) { return e.get() == entry; });
    return true;
  }

 private:
  std::vector<std::unique_ptr<DynamicDebugEntry>> m_Entries;
};

class DebugOptions : public Component {
  COMPONENT(DebugOptions, Component);

 public:
  static constexpr int StepOrder = -900;   // there before the tools of its scene

  void OnCreate() override;
  void OnStart() override;                 // the main camera shows what the tools draw

  EngineDebugOptions Engine;
  // Nothing reads these.
  CharacterContextDebugOptions CharacterContext;
  PhysicsDebugOptions Physics;
  CameraDebugOptions Camera;
  GameplayDebugOptions Gameplay;
  SaveGameDebugOptions SaveGame;
  MarketingModeDebugOptions Marketing;
  DynamicDebugOptions Dynamic;
};

}  // namespace Talvo
