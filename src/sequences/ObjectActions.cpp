// Graph actions that switch objects and their parts.

#include "platform/physics/Collider.h"
#include "sequences/Actions.h"

namespace Talvo {

// The timer starts on entry, and OnUpdate then returns early until it has run out. The delay is
// read once, at the start, but m_Object and m_IsActive are read only when the time is up.
class ActivateObjectWithDelayAction : public GraphAction {
  VARIANT(ActivateObjectWithDelayAction, GraphAction);

 public:
  void OnEnter() override { m_DelayTimer.Start(Get(m_Delay)); }
  void OnUpdate() override {
    if (!m_DelayTimer.IsElapsed()) return;
    // With no object to switch, the action still finishes, so its state is not held up.
    if (SceneObject* object = ObjectOrOwn(m_Object)) object->SetActive(Get(m_IsActive));
    Finish();
  }

 private:
  GraphValue<Ref<SceneObject>> m_Object;
  GraphValue<float> m_Delay{1};
  GraphValue<bool> m_IsActive{true};
  Timer m_DelayTimer;
};
FIELDS(ActivateObjectWithDelayAction, m_Object, m_Delay, m_IsActive);

// Holds the switching once for each kind of T. IsActive starts as false, so a node left at its
// defaults switches its component off.
template <class T>
class SwitchAction : public InstantAction {
 protected:
  void Act() override {
    if (Component) Component->SetEnabled(Get(IsActive));
  }
  GraphValue<Ref<SceneObject>> m_Object;
  Ref<T> Component;
  GraphValue<bool> IsActive{false};
};

class ActivateCollider2DGraph : public SwitchAction<Collider> {
  VARIANT(ActivateCollider2DGraph, InstantAction);
};
FIELDS(ActivateCollider2DGraph, m_Object, Component, IsActive);

class ActivateComponentGraph : public SwitchAction<platform::Component> {
  VARIANT(ActivateComponentGraph, InstantAction);
};
FIELDS(ActivateComponentGraph, m_Object, Component, IsActive);

}  // namespace Talvo
