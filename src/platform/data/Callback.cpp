#include "platform/data/Callback.h"

#include "platform/Component.h"

namespace platform {

FIELDS(Callback, target, operation, argument);
FIELDS(CallbackList, calls);

using OfSetActive = detail::Parameters<bool>;

// The object itself has one operation.
static SceneObject* Activated(const Callback& call) {
  return call.operation == "SetActive" ? dynamic_cast<SceneObject*>(call.target.Get()) : nullptr;
}

void Callback::Check(ReadContext& context) const {
  if (!target) return;
  bool isKnown = Activated(*this), fits = isKnown && OfSetActive::Fit(argument);
  const auto look = [&](const Component& component) {
    const Operation* found = FindOperation(component.Type(), operation, argument);
    isKnown |= found != nullptr;
    fits |= found && found->takes(argument);
  };
  if (const auto* component = dynamic_cast<const Component*>(target.Get())) look(*component);
  else for (const ComponentPtr& component : static_cast<const SceneObject&>(*target).Components()) look(*component);
  if (!isKnown) context.Fail("the target has no operation \"" + operation + "\"");
  if (!fits) context.Fail("\"" + operation + "\" does not take these arguments");
}

void CallbackList::Invoke() const {
  for (const Callback& call : std::vector(calls)) {   // a call may end whoever holds this list
    if (!call.target) continue;
    if (SceneObject* object = Activated(call))
      OfSetActive::Pass(call.argument, [&](bool active) { object->SetActive(active); });
    else if (auto* component = dynamic_cast<Component*>(call.target.Get()))
      component->Call(call.operation, call.argument);
    else
      static_cast<SceneObject&>(*call.target).Call(call.operation, call.argument);
  }
}

}  // namespace platform
