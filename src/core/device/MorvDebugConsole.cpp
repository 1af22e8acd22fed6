/*
 * A static reference decides which console object outlives the scene loads.
 */
#include "core/device/MorvDebugConsole.h"

namespace Talvo {

FIELDS(MorvDebugConsole);

void MorvDebugConsole::OnCreate() {
  static Ref<MorvDebugConsole> instance;
  // The whole object goes, not just this component.
  if (instance) return World::Destroy(Object());
  instance = this;
  World::KeepAcrossLoads(Object());
}

}  // namespace Talvo
