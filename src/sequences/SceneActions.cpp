// Graph actions that bring scenes and take them away.

#include "core/scenes/WorldManager.h"
#include "platform/system/Memory.h"
#include "sequences/Actions.h"

namespace Talvo {

using SceneID = WorldManager::SceneID;
using SceneState = WorldManager::SceneState;

static WorldManager& Scenery() { return Needed(MainManager::WorldManager()); }

class SceneAction : public LastingAction {
  VARIANT(SceneAction, LastingAction);

 protected:
  // When off, the derived actions end within OnEnter; when on, their OnUpdate decides, except for
  // a synchronous load, which ends at once either way.
  bool m_WaitForCompletion = false;
};
FIELDS(SceneAction, m_WaitForCompletion);

class LoadSceneAction : public SceneAction {
  VARIANT(LoadSceneAction, SceneAction);

 public:
  NESTED_ENUM_TABLE(LoadingMode, Single = 0, Additive = 1);
  NESTED_ENUM_TABLE(LoadingType, Async = 0, Sync = 1);

  void OnEnter() override {
    // With no scene chosen it ends even if it was told to wait.
    if (m_SceneID == SceneID::Invalid) return End();
    const Scenes::Mode mode = m_LoadingMode == LoadingMode::Single ? Scenes::Mode::Single : Scenes::Mode::Additive;
    if (m_LoadingType == LoadingType::Sync) {
      Scenery().LoadScene(m_SceneID, mode);
    } else {
      Scenery().LoadAsyncScene(m_SceneID, m_Activate, mode);
      // The only path that leaves the action running for OnUpdate. m_Activate is passed on only
      // with an asynchronous load.
      if (m_WaitForCompletion) return;
    }
    End();
  }
  void OnUpdate() override {
    const SceneState state = Scenery().GetSceneState(m_SceneID);
    // Loaded is the last step to wait for only when m_Activate is off; otherwise the wait goes on
    // to Activated. Invalid ends it too, or the graph would wait for a scene that has no valid
    // state.
    if (state == SceneState::Activated || state == SceneState::Invalid || (state == SceneState::Loaded && !m_Activate)) End();
  }

 private:
  SceneID m_SceneID = SceneID::Invalid;
  LoadingMode m_LoadingMode = LoadingMode::Additive;
  LoadingType m_LoadingType = LoadingType::Async;
  bool m_Activate = false;
};
FIELDS(LoadSceneAction, m_SceneID, m_LoadingMode, m_LoadingType, m_Activate);

class UnloadSceneAction : public SceneAction {
  VARIANT(UnloadSceneAction, SceneAction);

 public:
  void OnEnter() override {
    if (m_SceneID != SceneID::Invalid) Scenery().UnloadSceneAsync(m_SceneID);
    if (m_UnloadUnusedResources) Memory::ReleaseUnused();
    if (!m_WaitForCompletion) End();
  }
  void OnUpdate() override {
    // The question names no scene, so an unload begun by another action can prolong this wait.
    if (!Scenery().IsUnloading()) End();
  }

 private:
  SceneID m_SceneID = SceneID::Invalid;
  bool m_UnloadUnusedResources = false;
};
FIELDS(UnloadSceneAction, m_SceneID, m_UnloadUnusedResources);

class UnloadAllScenesAction : public SceneAction {
  VARIANT(UnloadAllScenesAction, SceneAction);

 public:
  void OnEnter() override {
    // The boot scene is spared whatever m_KeepScene says. Each other scene gets its own
    // asynchronous request, and the single IsUnloading question in OnUpdate covers them together.
    for (const WorldManager::SceneInfo& scene : WorldManager::AllScenes())
      if (scene.ID != WorldManager::BootSceneID && scene.ID != m_KeepScene) Scenery().UnloadSceneAsync(scene.ID);
    if (!m_WaitForCompletion) End();
  }
  void OnUpdate() override {
    if (!Scenery().IsUnloading()) End();
  }

 private:
  SceneID m_KeepScene = SceneID::Invalid;
};
FIELDS(UnloadAllScenesAction, m_KeepScene);

}  // namespace Talvo
