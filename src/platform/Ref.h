#pragma once
// Handles between objects. A Ref reads as none as soon as its target is destroyed, so it is the only way in which one
// object keeps another.

#include <cstddef>
#include <cstdint>
#include <type_traits>

namespace platform {

// What a Ref can point at: scene objects and components.
class Entity {
 public:
  Entity();
  virtual ~Entity();
  Entity(const Entity&) = delete;
  Entity& operator=(const Entity&) = delete;

 protected:
  void EndLife();  // from here on every Ref to this reads as none; the memory may live on a little

 private:
  template <class T>
  friend class Ref;
  std::uint32_t m_Slot;
  std::uint32_t m_Generation;
};

namespace detail {
extern const std::uint32_t* g_Generations;   // current generation of each slot
[[noreturn]] void ThrowNone();
}  // namespace detail

template <class T>
class Ref {
 public:
  constexpr Ref() = default;
  constexpr Ref(std::nullptr_t) {}
  Ref(T* target) {
    if (!target) return;
    const Entity* entity;
    if constexpr (std::is_base_of_v<Entity, T>) entity = target;
    else entity = dynamic_cast<const Entity*>(target);   // an interface of a component
    m_Slot = entity->m_Slot;
    m_Generation = entity->m_Generation;
    m_Target = target;
  }
  template <class U>
    requires(!std::is_same_v<U, T> && std::is_convertible_v<U*, T*>)
  Ref(const Ref<U>& other) : Ref(static_cast<T*>(other.Get())) {}

  T* Get() const { return m_Target && detail::g_Generations[m_Slot] == m_Generation ? m_Target : nullptr; }
  explicit operator bool() const { return Get() != nullptr; }
  operator T*() const { return Get(); }

  // Throws when there is no target: the runtime logs it and only the running callback ends.
  T* operator->() const {
    T* target = Get();
    if (!target) detail::ThrowNone();
    return target;
  }
  T& operator*() const { return *operator->(); }

  friend bool operator==(const Ref& a, const Ref& b) { return a.Get() == b.Get(); }
  friend bool operator==(const Ref& a, T* b) { return a.Get() == b; }
  friend bool operator==(const Ref& a, std::nullptr_t) { return a.Get() == nullptr; }

 private:
  T* m_Target = nullptr;
  std::uint32_t m_Slot = 0;
  std::uint32_t m_Generation = 0;
};

}  // namespace platform
