#pragma once
// Everything that lives: look-ups over the loaded scenes and the kept objects, copies of templates, destruction, and the
// frame.

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "platform/Component.h"

namespace platform::detail {
// Components of active objects by creation: of a type (none: any) that `fits` (none: all do).
std::vector<Component*> FindComponents(const TypeInfo* type, bool (*fits)(Component&));
Component& InstantiateWith(const Component& original, SceneObject* parent);   // its copy
}

namespace platform::World {

// --- look-ups: objects that are active, disabled components included, in order of creation ----------------------

template <class T>
T* Find();
template <class T>
std::vector<T*> FindAll();
template <class T>
int Count() { return static_cast<int>(FindAll<T>().size()); }
SceneObject* FindByTag(std::string_view tag);
SceneObject* FindByName(std::string_view name);

// --- making and ending ------------------------------------------------------------------------------------------

// A new object at the root of the active scene, or under a parent.
SceneObject& Create(std::string name, SceneObject* parent = nullptr);

// A deep copy: references inside the original lead to the copy, others stay. Without a parent it stands at the root of
// the active scene; under one, it keeps its local pose. The copy of "X" is called "X(Clone)".
SceneObject& Instantiate(const SceneObject& original, SceneObject* parent = nullptr);
SceneObject& Instantiate(const SceneObject& original, const Vector3& position, const Quaternion& rotation = {},
                         SceneObject* parent = nullptr);
template <class T>
  requires std::is_base_of_v<Component, T>
T& Instantiate(const T& original, SceneObject* parent = nullptr);   // copies the whole object of the component

// The object of a template file (loaded once, never active itself), to be copied with Instantiate.
SceneObject& LoadTemplate(const std::string& path);

// Takes effect when the frame ends; look-ups and counts do not find it from now on.
void Destroy(SceneObject& object);
void Destroy(Component& component);

void KeepAcrossLoads(SceneObject& object);   // becomes a root that no scene load ends

// --- calls for later --------------------------------------------------------------------------------------------

void Post(std::function<void()> call);       // from any thread; runs on the main thread when the next frame begins

// Runs `call` after `seconds` of game time unless `owner` is destroyed or cancels its calls.
void Delay(Component& owner, float seconds, std::function<void()> call);
void CancelDelayed(Component& owner);

// --- the frame --------------------------------------------------------------------------------------------------

// One whole frame: posted calls, news of playing sounds, physics steps, starts and updates, delayed calls and routines,
// animators, late updates, starts of what is new since, drawing, end-of-frame routines, destruction.
void Frame(float seconds);
void SetFocus(bool focused);

// Ends everything at once without callbacks; the next frame begins with an empty world.
void Reset();

// --- machinery --------------------------------------------------------------------------------------------------

template <class T>
std::vector<T*> FindAll() {
  std::vector<Component*> found;
  if constexpr (std::is_base_of_v<Component, T>) found = platform::detail::FindComponents(&T::StaticType(), nullptr);
  else found = platform::detail::FindComponents(nullptr, [](Component& c) { return dynamic_cast<T*>(&c) != nullptr; });
  std::vector<T*> all;
  for (Component* c : found) all.push_back(dynamic_cast<T*>(c));
  return all;
}
template <class T>
T* Find() {
  std::vector<T*> all = FindAll<T>();
  return all.empty() ? nullptr : all.front();
}
template <class T>
  requires std::is_base_of_v<Component, T>
T& Instantiate(const T& original, SceneObject* parent) {
  return static_cast<T&>(platform::detail::InstantiateWith(original, parent));
}

}  // namespace platform::World
