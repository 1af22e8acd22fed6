/*
 * Tells the girl's EnvironmentInteraction when she enters or leaves this area, handing over the
 * area itself. Neither method looks at m_IsActive, so an inactive area is announced as well, and
 * its state can be read through IsActive().
 */
#include "world/water/IgnoreWaterArea.h"

#include "character/EnvironmentInteraction.h"

namespace Talvo {

FIELDS(IgnoreWaterArea, m_IsActive);
OPERATIONS(IgnoreWaterArea, SetActive);

void IgnoreWaterArea::OnEnterTrigger(SceneObject& object) {
  if (EnvironmentInteraction* girl = object.GetInParents<EnvironmentInteraction>()) girl->EnterIgnoreWater(*this);
}

void IgnoreWaterArea::OnExitTrigger(SceneObject& object) {
  if (EnvironmentInteraction* girl = object.GetInParents<EnvironmentInteraction>()) girl->LeaveIgnoreWater(*this);
}

}  // namespace Talvo
