#pragma once
// A list of switches in level data: which components of which objects go on or off. Applied inverted, every switch goes
// the other way.

#include <vector>

#include "core/Game.h"

namespace Talvo {

struct ActivateDeactivateComponent {
  struct ComponentState {
    // The first component of that kind, or the object itself.
    NESTED_ENUM_TABLE(ComponentName, None = 0, Animator = 1, Renderer = 2, Collider = 3, ActivableComponent = 4,
                      CustomEdgeCollider = 5, Object = 6);
    ComponentName m_Component = ComponentName::None;
    bool m_Active = false;
    RECORD(ComponentState);
  };

  Ref<SceneObject> m_Object;
  std::vector<ComponentState> m_Components;
  RECORD(ActivateDeactivateComponent);

  void DoAction() const { Apply(false); }
  void DoActionInverted() const { Apply(true); }

 private:
  friend struct ActivateDeactivateComponents;
  void Apply(bool inverted) const;
};

struct ActivateDeactivateComponents {
  std::vector<ActivateDeactivateComponent> m_Elements;
  RECORD(ActivateDeactivateComponents);

  void DoAction() const { Apply(false); }
  void DoActionInverted() const { Apply(true); }

 private:
  void Apply(bool inverted) const;
};

}  // namespace Talvo
