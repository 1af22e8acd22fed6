/*
 * Reports a scene's root to the world manager, which uses GetLinkFor to set it beside its
 * neighbours, and signs it off when it is destroyed.
 */
#include "core/scenes/SceneRoot.h"

#include "core/boot/MainManager.h"
#include "core/scenes/WorldManager.h"
#include "save/persistent/PersistentComponent.h"

namespace Talvo {

FIELDS(SceneLink, Scene);
FIELDS(SceneRoot, Scene, Links);

SceneLink* SceneRoot::GetLinkFor(std::string_view scene) const {
  // The first match wins; SceneRootLoaded finds double links by that.
  for (const Ref<SceneLink>& link : Links)
    if (link && link->Scene == scene) return link;
  return nullptr;
}

void SceneRoot::OnLoad() { PersistentComponent::ReportShared(*Object().GetScene()); }

void SceneRoot::OnCreate() {
  if (WorldManager* world = MainManager::WorldManager()) world->SceneRootLoaded(*this);
}

void SceneRoot::OnDestroy() {
  if (WorldManager* world = MainManager::WorldManager()) world->SceneRootUnloaded(*this);
}

}  // namespace Talvo
