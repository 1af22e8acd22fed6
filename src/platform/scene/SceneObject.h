#pragma once
// An object of a scene: a name, a pose, a place in the hierarchy, and the components that make it something.

#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "platform/Ref.h"
#include "platform/data/Fields.h"
#include "platform/scene/Transform.h"

namespace platform {

class Component;
class Scene;
struct ComponentDeleter {
  void operator()(Component* component) const;
};
using ComponentPtr = std::unique_ptr<Component, ComponentDeleter>;

class SceneObject final : public Entity, public Transform {
 public:
  std::string name;
  std::string tag;

  int Layer() const { return m_Layer; }
  void SetLayer(int layer);                  // 0..31, see Layers.h
  Scene* GetScene() const { return m_Scene; }  // none for a template

  // Switching runs the enabled and disabled callbacks at once, and only on a real change.
  void SetActive(bool active);
  bool ActiveSelf() const { return m_ActiveSelf; }
  bool ActiveInHierarchy() const { return m_Active; }
  bool IsDoomed() const { return m_Doomed; }   // its destruction was asked for

  SceneObject* Parent() const { return m_Parent; }
  // None: a root of its own scene, and goes with that. What is to be destroyed stays where it is.
  void SetParent(SceneObject* parent, bool keepWorldPose = true);
  const std::vector<SceneObject*>& Children() const { return m_Children; }
  SceneObject* Child(std::string_view childName) const;             // direct children
  SceneObject* FindInHierarchy(std::string_view objectName);        // itself and all below, inactive ones too
  void SetSiblingIndex(int index);
  bool IsChildOf(const SceneObject& other) const;                   // itself included

  // Creation and enabled run before this returns when the object is active.
  template <class T>
  T& AddComponent() { return static_cast<T&>(AddComponent(T::StaticType())); }
  Component& AddComponent(const TypeInfo& type);

  // By class, base class or interface; disabled components count, destroyed ones do not.
  template <class T>
  T* GetComponent() const {
    for (const ComponentPtr& c : m_Components)
      if (T* found = As<T>(c.get())) return found;
    return nullptr;
  }
  Component* GetComponent(std::string_view typeName) const;   // the same for a class that data names
  // Itself first, then depth first in child order.
  template <class T>
  T* GetInChildren(bool includeInactive = false) const {
    if (!includeInactive && !m_Active) return nullptr;
    if (T* found = GetComponent<T>()) return found;
    for (SceneObject* child : m_Children)
      if (T* found = Finds(*child) ? child->GetInChildren<T>(includeInactive) : nullptr) return found;
    return nullptr;
  }
  template <class T>
  std::vector<T*> GetAllInChildren(bool includeInactive = false) const {
    std::vector<T*> all;
    VisitChildren<T>(includeInactive, [&](T& c) { all.push_back(&c); });
    return all;
  }
  // `f` may add to and take away from what is visited; what it adds is left out.
  template <class T, class F>
  void VisitChildren(bool includeInactive, F&& f) const {
    if (!includeInactive && !m_Active) return;
    std::size_t children = m_Children.size();
    for (std::size_t i = 0, n = m_Components.size(); i < n && i < m_Components.size(); ++i)
      if (T* found = As<T>(m_Components[i].get())) f(*found);
    for (std::size_t i = 0; i < children && i < m_Children.size(); ++i)
      if (Finds(*m_Children[i])) m_Children[i]->VisitChildren<T>(includeInactive, f);
  }
  template <class T>
  T* GetInParents() const {
    for (const SceneObject* o = this; o; o = o->m_Parent)
      if (T* found = o->GetComponent<T>()) return found;
    return nullptr;
  }
  const std::vector<ComponentPtr>& Components() const { return m_Components; }

  // Physics hears of the moves of an object while this count is above 0.
  void CountColliders(int delta) { m_Colliders += delta; }

  // Calls an operation on every component of this object that has it; the number called.
  int Call(std::string_view operation, std::span<const Argument> arguments = {});
  int Call(std::string_view operation, const Argument& argument) { return Call(operation, {&argument, 1}); }

 private:
  friend class Runtime;
  friend class Transform;
  SceneObject() = default;
  ~SceneObject() override;
  template <class T>
  static T* As(Component* component);   // Component.h
  // Of the living, what is to be destroyed is no longer found; the dying find each other to the end.
  bool Finds(const SceneObject& child) const { return m_Doomed || !child.m_Doomed; }

  Scene* m_Scene = nullptr;
  SceneObject* m_Parent = nullptr;
  std::vector<SceneObject*> m_Children;
  std::vector<ComponentPtr> m_Components;
  int m_Layer = 0;
  int m_Colliders = 0;
  bool m_ActiveSelf = true;
  bool m_Active = false;
  bool m_Doomed = false;
};

}  // namespace platform
