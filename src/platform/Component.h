#pragma once
// What a scene object is made of. A component overrides the callbacks that it needs; only those are ever called.
//
//   class Lamp : public Component {
//     COMPONENT(Lamp, Component);
//    public:
//     static constexpr int StepOrder = 10;      // optional: lower numbers are stepped and created first, default 0
//     void OnUpdate() override;
//    private:
//     float m_Power = 1;
//   };
//   FIELDS(Lamp, m_Power);                      // in the source file
//
// Order of a component's life: OnLoad, OnCreate and OnEnable (before the call that made it returns; fields are set
// already), OnStart (once, before its first frame), then the frames, OnDisable, OnDestroy. A component that is disabled
// still gets OnCreate, contacts, animation events and direct calls. An object that was never active gets neither OnCreate
// nor OnDestroy. Each callback may disable or destroy its component or object. An exception ends only the running call.

#include "platform/data/Operations.h"
#include "platform/scene/SceneObject.h"

namespace platform {

class Collider;

class Component : public Entity {
 public:
  using BaseType = void;
  static constexpr int StepOrder = 0;
  static const TypeInfo& StaticType();
  virtual const TypeInfo& Type() const { return StaticType(); }

  SceneObject& Object() const { return *m_Object; }
  template <class T>
  T* GetComponent() const { return m_Object->GetComponent<T>(); }
  const Vector3& Position() const { return m_Object->Position(); }

  // Calls an operation that data names; false when it has none of that name. Works while it is disabled, too.
  bool Call(std::string_view operation, std::span<const Argument> arguments = {});

  bool Enabled() const { return m_Enabled; }
  void SetEnabled(bool enabled);   // runs OnEnable or OnDisable at once when it changes something
  bool IsActiveAndEnabled() const { return m_Enabled && m_Object->ActiveInHierarchy(); }
  bool IsDoomed() const { return m_Doomed || m_Object->IsDoomed(); }   // its destruction was asked for

  // Of a whole scene or copy before anything in it is created, inactive objects too: the place to finish what level
  // data left out and others may ask for in their OnCreate.
  virtual void OnLoad() {}
  virtual void OnCreate() {}
  virtual void OnEnable() {}
  virtual void OnStart() {}
  virtual void OnPhysics() {}       // each fixed step, before the contacts
  virtual void OnUpdate() {}        // once a frame
  virtual void OnAnimate() {}       // after every OnUpdate, delayed call and routine
  virtual void OnLateUpdate() {}    // after all movement and animation
  virtual void OnDisable() {}
  virtual void OnDestroy() {}

  // Contacts of a collider of this object, when it or the other one is a trigger volume.
  virtual void OnTriggerEnter(Collider& other) { (void)other; }
  virtual void OnTriggerStay(Collider& other) { (void)other; }
  virtual void OnTriggerExit(Collider& other) { (void)other; }

  virtual void OnFocus(bool focused) { (void)focused; }   // the application gained or lost the focus
  virtual void OnFieldsChanged() {}                       // an animation has written into a field

 private:
  friend class Runtime;
  friend class SceneObject;
  SceneObject* m_Object = nullptr;
  std::uint64_t m_Serial = 0;         // order of creation
  enum class Life : std::uint8_t { New, Loaded, Creating, Created } m_Life = Life::New;
  bool m_Enabled = true;
  bool m_SwitchedOn = false;          // OnEnable ran last, not OnDisable
  bool m_Started = false;
  bool m_Doomed = false;
};

template <class T>
T* SceneObject::As(Component* component) {
  if (component->m_Doomed) return nullptr;
  if constexpr (std::is_base_of_v<Component, T>)
    return component->Type().IsA(T::StaticType()) ? static_cast<T*>(component) : nullptr;
  else
    return dynamic_cast<T*>(component);
}

namespace detail {

// The callbacks that a frame goes through for many components.
enum class StepKind { Physics, Update, Animate, LateUpdate, Count };

struct ComponentTraits {
  std::size_t size, alignment;
  Component* (*construct)(void* memory);   // none for an abstract class
  int order;
  bool steps[static_cast<int>(StepKind::Count)];
  bool contacts;                            // overrides a contact callback
  int id = -1;                              // the runtime's index of this type
};

template <class T>
ComponentTraits* MakeComponentTraits() {
  // An overridden callback is a member of another class than Component.
  static ComponentTraits traits{
      sizeof(T), alignof(T), nullptr, T::StepOrder,
      {!std::is_same_v<decltype(&T::OnPhysics), void (Component::*)()>,
       !std::is_same_v<decltype(&T::OnUpdate), void (Component::*)()>,
       !std::is_same_v<decltype(&T::OnAnimate), void (Component::*)()>,
       !std::is_same_v<decltype(&T::OnLateUpdate), void (Component::*)()>},
      !std::is_same_v<decltype(&T::OnTriggerEnter), void (Component::*)(Collider&)> ||
          !std::is_same_v<decltype(&T::OnTriggerStay), void (Component::*)(Collider&)> ||
          !std::is_same_v<decltype(&T::OnTriggerExit), void (Component::*)(Collider&)>};
  if constexpr (!std::is_abstract_v<T>) traits.construct = [](void* memory) -> Component* { return new (memory) T; };
  return &traits;
}

}  // namespace detail
}  // namespace platform

#define COMPONENT(T, Base)                                                          \
 public:                                                                            \
  using BaseType = Base;                                                            \
  static const ::platform::TypeInfo& StaticType();                                  \
  const ::platform::TypeInfo& Type() const override { return StaticType(); }        \
                                                                                    \
 private:
