/*
 * Preloading finishes without loading anything, and unloading leaves everything as it is.
 */
#include "core/MorvSceneLoadManager.h"

namespace Talvo {

FIELDS(MorvSceneLoadManager);

Routine MorvSceneLoadManager::PreloadAssetsForScene(std::string) { co_return; }
void MorvSceneLoadManager::UnloadAssetsIfNecessary(const std::string&) {}

}  // namespace Talvo
