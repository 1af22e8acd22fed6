/*
 * Turns lists of switches from level data into calls on scene objects. The outer list hands the
 * inverted flag to its elements, and each element looks up its components by kind at the moment it
 * is applied, so no component pointers are kept between calls.
 */
#include "world/triggers/ActivateDeactivateComponents.h"

#include "core/lines/CustomEdgeCollider.h"
#include "core/triggers/ActivableComponent.h"
#include "platform/animation/Animator.h"
#include "platform/drawing/Renderer.h"
#include "platform/physics/Collider.h"

namespace Talvo {

using ComponentState = ActivateDeactivateComponent::ComponentState;

FIELDS(ActivateDeactivateComponent::ComponentState, m_Component, m_Active);
FIELDS(ActivateDeactivateComponent, m_Object, m_Components);
FIELDS(ActivateDeactivateComponents, m_Elements);

namespace {

Component* FindComponent(const SceneObject& object, ComponentState::ComponentName kind) {
  using enum ComponentState::ComponentName;
  switch (kind) {
    // The enumerators brought in above have the same names as the classes, so the classes are
    // written with their full path.
    case Animator: return object.GetComponent<::platform::Animator>();
    case Renderer: return object.GetComponent<::platform::Renderer>();
    case Collider: return object.GetComponent<::platform::Collider>();
    case ActivableComponent: return object.GetComponent<::Talvo::ActivableComponent>();
    case CustomEdgeCollider: return object.GetComponent<::Talvo::CustomEdgeCollider>();
    default: return nullptr;
  }
}

}  // namespace

void ActivateDeactivateComponent::Apply(bool inverted) const {
  for (const ComponentState& state : m_Components) {
    // Asked again for each switch, since an earlier one may have run code that ended the object.
    if (!m_Object) return;
    // Inverting flips the stored value: true with inverted gives false, and false gives true.
    const bool active = state.m_Active != inverted;
    if (state.m_Component == ComponentState::ComponentName::Object) m_Object->SetActive(active);
    else if (Component* component = FindComponent(*m_Object, state.m_Component)) component->SetEnabled(active);
  }
}

void ActivateDeactivateComponents::Apply(bool inverted) const {
  for (const ActivateDeactivateComponent& element : m_Elements) element.Apply(inverted);
}

}  // namespace Talvo
