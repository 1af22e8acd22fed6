#pragma once
// The inside of the world: who lives, who is stepped, who is to be destroyed. Only the platform includes this.

#include <span>
#include <unordered_map>

#include "platform/Component.h"
#include "platform/scene/Scene.h"
#include "platform/system/Failure.h"
#include "platform/system/Log.h"

namespace platform {

// Neither writes the same line again and again.
void LogFailure(const char* callback, const Component& component, const std::exception& e);
void LogFailure(const char* callback, const Component& component, const char* what);

// Runs a callback of the game. An exception is logged, and only this call ends.
template <class F>
void Guarded(const char* callback, const Component& component, F&& call) {
  try {
    call();
  } catch (const std::exception& e) {
    LogFailure(callback, component, e);
  }
}

class Runtime {
 public:
  static Runtime& Get();

  // --- objects. A template's objects have no scene: they are never active and no look-up finds them.
  SceneObject* NewObject(std::string name, SceneObject* parent, Scene* scene);
  Component* NewComponent(SceneObject& object, const TypeInfo& type);   // not created yet
  SceneObject* Copy(const SceneObject& original, SceneObject* parent, Scene* scene);   // not active yet
  void FinishLoading(SceneObject& object);   // of a whole tree, before its first activation
  void Activate(std::span<SceneObject* const> objects);   // one batch: all creations in type order
  void ActivateComponent(Component& component);           // one that was added to an object that lives already
  void RefreshActive(SceneObject& object);                // after its parent changed
  void Place(SceneObject& object, SceneObject* parent, Scene* scene);   // links only, no pose, no callbacks

  void SetActiveSelf(SceneObject& object, bool active);
  void SetEnabled(Component& component, bool enabled);
  void SetAuthored(SceneObject& object, bool active) { object.m_ActiveSelf = active; }   // before its first activation
  void SetAuthored(Component& component, bool enabled) { component.m_Enabled = enabled; }
  void Doom(SceneObject& object);
  void Doom(Component& component);
  void Discard(SceneObject& object);   // at once and without callbacks: for what was never active

  template <class F>
  void Visit(const TypeInfo* type, F&& visit);   // components of active objects, by type, unordered between types

  // --- the frame
  void Step(detail::StepKind kind);
  void StartNew();
  void DestroyDoomed();
  void PhysicsStepDone() { ++m_PhysicsSteps; }
  void Focus(bool focused);
  void Reset();

  // --- scenes
  std::vector<std::unique_ptr<Scene>> scenes;
  Scene kept;                            // objects that no load ends
  Scene* ActiveScene();                  // makes a nameless one when nothing is loaded
  std::unique_ptr<Scene> NewScene(std::string path);
  void BeginUnload(Scene& scene);        // dooms its objects
  void MarkLoaded(Scene& scene) { scene.m_State = Scene::State::Loaded; }
  bool IsUnloading(const Scene& scene) const { return scene.m_State == Scene::State::Unloading; }

  static bool IsDoomedAlone(const Component& component) { return component.m_Doomed; }
  static std::uint64_t Serial(const Component& component) { return component.m_Serial; }

 private:
  friend struct ComponentDeleter;

  struct Entry {
    std::uint64_t serial;
    Component* component;   // none once removed, until the list is tidied
  };
  // Components in order of creation.
  struct ComponentList {
    std::vector<Entry> entries;
    bool sorted = true, gaps = false;
    void Add(Component& component);
    void Remove(const Component& component);
    void Tidy();
  };
  struct TypeSlot {
    const TypeInfo* type;
    int order;
    ComponentList all;
    ComponentList steps[static_cast<int>(detail::StepKind::Count)];
    std::vector<void*> freeMemory;
    std::vector<std::unique_ptr<std::byte[]>> chunks;
  };

  TypeSlot& Slot(const TypeInfo& type);
  TypeSlot& Slot(const Component& component) { return *m_Types[static_cast<std::size_t>(component.Type().component->id)]; }
  void* Allocate(TypeSlot& slot);
  void Free(Component* component);

  void Load(Component& component);
  void Create(Component& component);
  void SwitchOn(Component& component);
  void SwitchOff(Component& component);
  void AddToSteps(Component& component, bool thatNeedStart);
  void RemoveFromSteps(Component& component);
  void MarkActive(SceneObject& object, std::vector<Component*>& changed);
  void MarkInactive(SceneObject& object, std::vector<Component*>& changed);
  void CreateBatch(std::vector<Component*>& batch);
  void Deactivate(SceneObject& object);
  void End(SceneObject& object);
  void EndLifeBelow(SceneObject& object);
  void Unlink(SceneObject& object);
  void DeleteTree(SceneObject* object);

  std::vector<std::unique_ptr<TypeSlot>> m_Types;   // by id
  std::vector<TypeSlot*> m_Ordered;                 // by step order, then by name
  std::vector<TypeSlot*> m_NewTypes;
  std::vector<Component*> m_NewComponents;          // switched on, not started
  std::vector<Component*> m_Starting;
  std::vector<SceneObject*> m_DoomedObjects;
  std::vector<Component*> m_DoomedComponents;

  // Destroyed things keep their memory until contacts have been told about them.
  struct Grave {
    SceneObject* object;
    ComponentPtr component;
    std::uint64_t physicsStep;
  };
  std::vector<Grave> m_Graves;
  std::uint64_t m_PhysicsSteps = 0;
  std::uint64_t m_NextSerial = 1;
};

template <class F>
void Runtime::Visit(const TypeInfo* type, F&& visit) {
  for (std::size_t t = 0; t < m_Types.size(); ++t) {
    if (type && !m_Types[t]->type->IsA(*type)) continue;
    const auto& entries = m_Types[t]->all.entries;
    for (std::size_t i = 0; i < entries.size(); ++i) {
      Component* c = entries[i].component;
      if (c && c->Object().ActiveInHierarchy() && !c->Object().IsDoomed() && !c->m_Doomed) visit(*c);
    }
  }
}

}  // namespace platform
