/*
 * Gives components their base type record, calls operations by name and leaves enabling to the
 * runtime.
 */
#include "platform/Component.h"

#include "platform/scene/Runtime.h"

namespace platform {

const TypeInfo& Component::StaticType() {
  static const TypeInfo type = detail::MakeType<Component>("Component", {});
  return type;
}

bool Component::Call(std::string_view operation, std::span<const Argument> arguments) {
  // A doomed component answers false. True means that the operation was found, not that it
  // succeeded.
  const Operation* found = m_Doomed ? nullptr : FindOperation(Type(), operation, arguments);
  if (found) Guarded(found->name, *this, [&] { found->call(*this, arguments); });
  return found;
}

void Component::SetEnabled(bool enabled) { Runtime::Get().SetEnabled(*this, enabled); }

}  // namespace platform
