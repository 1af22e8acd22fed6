/*
 * Gives each entity a slot and that slot's current generation, so that a Ref can tell with one
 * comparison whether its target still lives. Ending a life raises the generation and frees the
 * slot for reuse.
 */
#include "platform/Ref.h"

#include <stdexcept>
#include <vector>

namespace platform {

namespace detail {
const std::uint32_t* g_Generations = nullptr;
void ThrowNone() { throw std::runtime_error("used a reference to nothing"); }
}  // namespace detail

namespace {
struct Slots {
  std::vector<std::uint32_t> generations;
  std::vector<std::uint32_t> free;
};
Slots& AllSlots() {
  static Slots* slots = new Slots;   // outlives every static object
  return *slots;
}
}  // namespace

Entity::Entity() {
  Slots& slots = AllSlots();
  if (slots.free.empty()) {
    m_Slot = static_cast<std::uint32_t>(slots.generations.size());
    slots.generations.push_back(1);
    // Growing the vector may move its array, so the pointer that Ref::Get reads is renewed.
    detail::g_Generations = slots.generations.data();
  } else {
    m_Slot = slots.free.back();
    slots.free.pop_back();
  }
  m_Generation = slots.generations[m_Slot];
}

void Entity::EndLife() {
  Slots& slots = AllSlots();
  // EndLife can run before the destructor calls it again; without this test the slot would be
  // freed twice.
  if (slots.generations[m_Slot] != m_Generation) return;
  ++slots.generations[m_Slot];
  slots.free.push_back(m_Slot);
}

Entity::~Entity() { EndLife(); }

}  // namespace platform
