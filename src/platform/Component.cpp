#include "platform/Component.h"

#include "platform/scene/Runtime.h"

namespace platform {

const TypeInfo& Component::StaticType() {
  static const TypeInfo type = detail::MakeType<Component>("Component", {});
  return type;
}

void Component::SetEnabled(bool enabled) { Runtime::Get().SetEnabled(*this, enabled); }

}  // namespace platform
