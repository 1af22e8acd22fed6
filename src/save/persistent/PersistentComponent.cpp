/*
 * Ties a scene object to its entry in a section of the save game, found by scene name and then by
 * ComponentID. OnCreate registers it as a listener; from then on the section calls lead through
 * DeserializeObject or SerializeObject to ListSaved. A derived class overrides ListSaved, or those
 * two where a plain list is not enough.
 */
#include "save/persistent/PersistentComponent.h"

#include <map>

#include "core/boot/MainManager.h"
#include "platform/scene/Scene.h"
#include "platform/system/Log.h"
#include "save/SaveGameManager.h"

namespace Talvo {

FIELDS(PersistentComponent, m_Save, m_Section);

void PersistentComponent::OnCreate() {
  if (!m_Save) return;
  if (ComponentID == InvalidComponentID) {
    // All of them would share one state.
    Log::Error(std::string(Type().name) + " on \"" + Object().name + "\" has no ComponentID: its state is not saved");
    return;
  }
  SaveGameManager* saves = MainManager::SaveGameManager();
  if (!saves) return;
  // OnDestroy goes by this flag, so a component that was turned away above is not unregistered.
  m_Registered = true;
  saves->RegisterSaveGameListener(m_Section, *this, true);
}

void PersistentComponent::OnDestroy() {
  SaveGameManager* saves = MainManager::SaveGameManager();
  if (m_Registered && saves) saves->UnregisterSaveGameListener(m_Section, *this, true);
}

void PersistentComponent::ReportShared(const Scene& scene) {
  std::map<std::string_view, const PersistentComponent*> known;
  const auto add = [&](const PersistentComponent& component) {
    if (!component.m_Save || component.ComponentID == InvalidComponentID) return;
    // The first owner of an ID stays in the map. If three objects use "Door", the second and the
    // third are each reported against the first, which makes two errors.
    const auto [first, isNew] = known.try_emplace(component.ComponentID, &component);
    if (isNew) return;
    Log::Error("scenes/" + scene.Name() + ".json, object \"" + component.Object().name + "\", " + component.Type().name +
               ", ComponentID: \"" + component.ComponentID + "\" is that of the object \"" + first->second->Object().name +
               "\" too: they would share one saved state");
  };
  for (const SceneObject* root : scene.Roots()) root->VisitChildren<PersistentComponent>(true, add);
}

void PersistentComponent::DeserializeSection(SectionType, Json& sectionJSON) {
  Json* scene = sectionJSON.AsObject(SceneName());
  Json* saved = scene ? scene->Find(ComponentID) : nullptr;
  // Without a saved object nothing is called, and the component keeps the values it was created
  // with.
  if (!saved || !saved->IsObject()) return;
  // A copy: what reads its state may wake others, which add theirs to the section.
  Json objectJSON = *saved;
  DeserializeObject(objectJSON);
}

void PersistentComponent::SerializeSection(SectionType, Json& sectionJSON) {
  Json nobodyKeepsThis = Json::Object();
  Json* scene = sectionJSON.AsObject(SceneName());
  Json* saved = scene ? scene->AsObject(ComponentID) : nullptr;
  // SerializeObject runs even when there is no place for the state; it then fills a temporary
  // object that is dropped on return.
  SerializeObject(saved ? *saved : nobodyKeepsThis);
}

void PersistentComponent::DeserializeObject(Json& objectJSON) {
  SavedFields saved(objectJSON, SavedFields::Way::Read);
  ListSaved(saved);
}

// Writing and reading share the one list in ListSaved, so a field has the same key both ways.
void PersistentComponent::SerializeObject(Json& objectJSON) {
  SavedFields saved(objectJSON, SavedFields::Way::Write);
  ListSaved(saved);
}

}  // namespace Talvo
