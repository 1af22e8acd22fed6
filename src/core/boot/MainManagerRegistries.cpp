// What scenes share through the main manager.

#include <algorithm>
#include <map>

#include "core/GameplayManager.h"
#include "core/boot/MainManager.h"
#include "platform/system/Log.h"
#include "world/fireflies/FireflyBoid.h"

namespace Talvo {

namespace {

struct CommonObjectHandler {
  Ref<SceneObject> Object;
  // Starts at 1 because the first load creates the entry, so one load and one unload already bring
  // it to 0.
  int RefCount = 1;
};

// An entry can become empty when its manager is destroyed without unregistering, so readers check
// each one.
std::vector<Ref<GameplayManager>> m_GameplayManager;
std::map<MainManager::CommonObjectId, CommonObjectHandler> m_CommonObjectsReferences;

}  // namespace

// --- managers of levels ------------------------------------------------------------------------------------------

bool MainManager::RegisterGameplayManager(GameplayManager& manager) {
  // Only an entry of exactly the same class refuses the newcomer; one whose manager is gone does
  // not block it.
  if (FindGameplayManager(manager.Type())) return false;
  m_GameplayManager.push_back(&manager);
  return true;
}

void MainManager::UnregisterGameplayManager(GameplayManager& manager) {
  // Entries whose manager is already gone are swept out too, so the list does not fill up with
  // empty ones.
  std::erase_if(m_GameplayManager, [&](const auto& m) { return !m || m == &manager; });
}

GameplayManager* MainManager::FindGameplayManager(const TypeInfo& type) {
  // The address of the type is compared, so a subclass is not found under its base class. The
  // static_cast in GetGameplayManager relies on that exact match.
  for (GameplayManager* manager : m_GameplayManager)
    if (manager && &manager->Type() == &type) return manager;
  return nullptr;
}

// --- common objects ----------------------------------------------------------------------------------------------

void MainManager::ForgetCommonObjects() { m_CommonObjectsReferences.clear(); }

void MainManager::LoadCommonObject(CommonObjectId objectId, SceneObject* commonObject) {
  auto it = m_CommonObjectsReferences.find(objectId);
  if (it != m_CommonObjectsReferences.end()) {   // one that was destroyed meanwhile does not come back
    ++it->second.RefCount;
    return;
  }
  // No entry is made here, so an unload that follows for this id finds nothing and returns.
  if (!commonObject) return Log::Error("A common object of " + NameOf(objectId) + " names no object");
  m_CommonObjectsReferences[objectId] = {commonObject};
  commonObject->SetParent(nullptr);
  commonObject->SetActive(true);
  World::KeepAcrossLoads(*commonObject);
}

void MainManager::UnloadCommonObject(CommonObjectId objectId) {
  auto it = m_CommonObjectsReferences.find(objectId);
  // Two loads make the count 2; the first unload leaves 1 and keeps the object, the second reaches
  // 0 and goes on.
  if (it == m_CommonObjectsReferences.end() || --it->second.RefCount != 0) return;
  // Copied out first, because erasing destroys the entry that the iterator refers to. The id is
  // also free again before the object goes.
  Ref<SceneObject> object = it->second.Object;
  m_CommonObjectsReferences.erase(it);
  if (object) World::Destroy(*object);
}

// --- fireflies ---------------------------------------------------------------------------------------------------

FireflyBoid& MainManager::AddFirefly() {
  SceneObject& object = m_FireflyPrefab ? World::Instantiate(*m_FireflyPrefab, DynamicObjectContainer())
                                        : World::Create("Firefly", DynamicObjectContainer());
  FireflyBoid* firefly = object.GetComponent<FireflyBoid>();
  if (!firefly) firefly = &object.AddComponent<FireflyBoid>();
  // Stays off until NewFirefly has given it an owner.
  object.SetActive(false);
  // One that went with its scene leaves its place.
  auto gone = std::find(m_FirefliesPool.begin(), m_FirefliesPool.end(), nullptr);
  if (gone != m_FirefliesPool.end()) *gone = firefly;
  else m_FirefliesPool.push_back(firefly);
  return *firefly;
}

FireflyBoid& MainManager::NewFirefly(IBoidOwner& owner) {
  MainManager& manager = *Ref<MainManager>(Instance());
  // Stops at the first place that is empty or holds a firefly without an owner. An empty place
  // leads to AddFirefly, which fills that same place.
  auto free = std::find_if(manager.m_FirefliesPool.begin(), manager.m_FirefliesPool.end(),
                           [](const Ref<FireflyBoid>& f) { return !f || !f->Owner(); });
  FireflyBoid& firefly = free != manager.m_FirefliesPool.end() && *free ? **free : manager.AddFirefly();
  firefly.RequestOwnership(&owner);
  firefly.Object().SetActive(true);
  return firefly;
}

// The firefly stays in the pool and is not destroyed; having no owner is what lets NewFirefly hand
// it out again.
void MainManager::FreeFirefly(FireflyBoid& firefly) {
  firefly.Object().SetActive(false);
  firefly.SetTargetPath(nullptr);
  firefly.RequestOwnership(nullptr);
}

}  // namespace Talvo
