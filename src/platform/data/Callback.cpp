/*
 * Check judges a wired call against the registered operations, and Invoke later passes it by name
 * to its target, where a call that finds no operation is logged and the next ones still run.
 */
#include "platform/data/Callback.h"

#include "platform/Component.h"
#include "platform/system/Log.h"

namespace platform {

FIELDS(Callback, target, operation, argument);
FIELDS(CallbackList, calls);

using OfSetActive = detail::Parameters<bool>;

// The object itself has this one operation.
static bool Activates(const Callback& call) {
  return call.operation == "SetActive" && dynamic_cast<SceneObject*>(call.target.Get());
}

// The static_cast relies on an Entity that is no Component being a SceneObject.
static SceneObject& ObjectOf(Entity& target) {
  auto* component = dynamic_cast<Component*>(&target);
  return component ? component->Object() : static_cast<SceneObject&>(target);
}

void Callback::Check(ReadContext& context) const {
  if (!target) return;
  // Kept apart so that the error can tell an unknown name from arguments that do not fit.
  bool isKnown = Activates(*this), fits = isKnown && OfSetActive::Fit(argument);
  SceneObject& object = ObjectOf(*target);
  for (const ComponentPtr& component : object.Components()) {
    // An object as target may use the operations of all its components, a component only its own.
    if (target != &object && target != component.get()) continue;
    const Operation* found = FindOperation(component->Type(), operation, argument);
    isKnown |= found != nullptr;
    fits |= found && found->takes(argument);
  }
  if (!isKnown && !object.GetScene()) return;   // a template's copies may bring it
  if (!isKnown) context.Fail("the target has no operation \"" + operation + "\"");
  if (!fits) context.Fail("\"" + operation + "\" does not take these arguments");
}

void CallbackList::Invoke() const {
  for (const Callback& call : std::vector(calls)) {   // a call may end whoever holds this list
    if (!call.target) continue;
    SceneObject& object = ObjectOf(*call.target);
    auto* component = dynamic_cast<Component*>(call.target.Get());
    // Tested first, so "SetActive" on an object does not reach its components.
    if (Activates(call))
      OfSetActive::Pass(call.argument, [&](bool active) { object.SetActive(active); });
    else if (!(component ? component->Call(call.operation, call.argument) : object.Call(call.operation, call.argument)))
      Log::Error("\"" + object.name + "\" has no operation \"" + call.operation + "\"");
  }
}

}  // namespace platform
