/*
 * Keeps objects in their hierarchy and answers questions about it. Switching, moving to another
 * parent and adding components go through Runtime, while lookups, ancestry and sibling order work
 * directly on the object's own lists. A change of parent reads the world pose, lets Runtime move
 * the object, and then solves for the local pose under the new parent.
 */
#include "platform/scene/SceneObject.h"

#include <algorithm>

#include "platform/scene/Runtime.h"

namespace platform {

SceneObject::~SceneObject() = default;

void SceneObject::SetActive(bool active) { Runtime::Get().SetActiveSelf(*this, active); }

void SceneObject::SetLayer(int layer) {
  m_Layer = layer;
  MarkMoved();   // physics keeps colliders by layer
}

void SceneObject::SetParent(SceneObject* parent, bool keepWorldPose) {
  // A parent from below the object itself is refused, as it would close the hierarchy into a ring.
  if (m_Doomed || parent == m_Parent || (parent && parent->IsChildOf(*this))) return;
  Runtime& runtime = Runtime::Get();
  // Read before Place, since afterwards the same calls would answer for the new parent.
  Vector3 position = Position(), scale = WorldScale();
  Quaternion rotation = Rotation();
  runtime.Place(*this, parent, parent ? parent->m_Scene : m_Scene ? m_Scene : runtime.ActiveScene());
  if (keepWorldPose) {
    SetPosition(position);
    SetRotation(rotation);
    Vector3 above = parent ? parent->WorldScale() : Vector3(1, 1, 1);
    auto divide = [](float a, float b) { return b == 0 ? 0 : a / b; };
    // A world scale of 6 under a parent of 3 becomes a local 2; under a flattened axis it becomes
    // 0 rather than infinite.
    SetLocalScale({divide(scale.x, above.x), divide(scale.y, above.y), divide(scale.z, above.z)});
  }
  runtime.RefreshActive(*this);
}

SceneObject* SceneObject::Child(std::string_view childName) const {
  for (SceneObject* child : m_Children)
    if (child->name == childName && Finds(*child)) return child;
  return nullptr;
}

SceneObject* SceneObject::FindInHierarchy(std::string_view objectName) {
  if (name == objectName) return this;
  for (SceneObject* child : m_Children)
    if (SceneObject* found = Finds(*child) ? child->FindInHierarchy(objectName) : nullptr) return found;
  return nullptr;
}

namespace {
std::vector<SceneObject*>* Siblings(const SceneObject& object) {
  if (object.Parent()) return const_cast<std::vector<SceneObject*>*>(&object.Parent()->Children());
  return object.GetScene() ? const_cast<std::vector<SceneObject*>*>(&object.GetScene()->Roots()) : nullptr;
}
}  // namespace

void SceneObject::SetSiblingIndex(int index) {
  auto* siblings = Siblings(*this);
  if (!siblings) return;
  siblings->erase(std::find(siblings->begin(), siblings->end(), this));
  // Clamped after the erase, so with four siblings an index of 9 becomes 3, which is the end.
  siblings->insert(siblings->begin() + Clamp(index, 0, static_cast<int>(siblings->size())), this);
}

bool SceneObject::IsChildOf(const SceneObject& other) const {
  for (const SceneObject* o = this; o; o = o->m_Parent)
    if (o == &other) return true;
  return false;
}

Component& SceneObject::AddComponent(const TypeInfo& type) {
  Runtime& runtime = Runtime::Get();
  Component* component = runtime.NewComponent(*this, type);
  runtime.ActivateComponent(*component);
  return *component;
}

Component* SceneObject::GetComponent(std::string_view typeName) const {
  const TypeInfo* type = FindType(typeName);
  for (const ComponentPtr& c : m_Components)
    if (type && !c->m_Doomed && c->Type().IsA(*type)) return c.get();
  return nullptr;
}

int SceneObject::Call(std::string_view operation, std::span<const Argument> arguments) {
  int called = 0;
  // By index and with the size asked anew, because an operation may add components and move the
  // vector.
  for (std::size_t i = 0; i < m_Components.size(); ++i) called += m_Components[i]->Call(operation, arguments);
  return called;
}

}  // namespace platform
