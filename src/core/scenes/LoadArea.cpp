/*
 * Has a scene loaded and activated when the player enters the volume, and unloaded when the player
 * leaves it or, if there is one, leaves UnloadArea, whose exits arrive through the listener
 * registered here.
 */
#include "core/scenes/LoadArea.h"

#include "core/Utils.h"
#include "core/boot/MainManager.h"
#include "platform/physics/Collider.h"

namespace Talvo {

FIELDS(LoadArea, SceneID, UnloadArea);

void LoadArea::OnCreate() {
  if (UnloadArea) UnloadArea->RegisterListener(*this);
}

void LoadArea::OnDestroy() {
  if (UnloadArea) UnloadArea->UnregisterListener(*this);
}

void LoadArea::OnTriggerEnter(Collider& other) {
  WorldManager* world = MainManager::WorldManager();
  if (world && Utils::IsPlayer(other.Object())) world->LoadAsyncScene(SceneID, true);
}

void LoadArea::OnTriggerExit(Collider& other) {
  WorldManager* world = MainManager::WorldManager();
  // With an UnloadArea the scene outlasts this exit, so steps to and fro over the border do not
  // unload it.
  if (world && !UnloadArea && Utils::IsPlayer(other.Object())) world->UnloadSceneAsync(SceneID);
}

void LoadArea::OnListenedTriggerExit(ListenableTrigger&, Collider* culprit) {
  WorldManager* world = MainManager::WorldManager();
  if (world && culprit && Utils::IsPlayer(culprit->Object())) world->UnloadSceneAsync(SceneID);
}

}  // namespace Talvo
