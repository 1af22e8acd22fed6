/*
 * Tells the entering character's EnvironmentInteraction about the shelter and, if it has a time
 * limit, runs that from entry to exit.
 */
#include "world/wind/IgnoreWindArea.h"

#include "character/EnvironmentInteraction.h"

namespace Talvo {

FIELDS(IgnoreWindArea, m_IsActive, m_HasActiveTime, m_ActiveTime);
OPERATIONS(IgnoreWindArea, SetActive);

void IgnoreWindArea::OnUpdate() {
  // Overwrites the flag each frame, so with m_ActiveTime 3 the shelter ends three seconds after
  // entry.
  if (m_HasActiveTime) m_IsActive = m_ActiveTimer.IsStarted() && !m_ActiveTimer.IsElapsed();
}

void IgnoreWindArea::OnEnterTrigger(SceneObject& object) {
  if (m_HasActiveTime) m_ActiveTimer.Start(m_ActiveTime);
  if (EnvironmentInteraction* girl = object.GetInParents<EnvironmentInteraction>()) girl->EnterIgnoreWind(*this);
}

void IgnoreWindArea::OnExitTrigger(SceneObject& object) {
  m_ActiveTimer.Stop();
  if (EnvironmentInteraction* girl = object.GetInParents<EnvironmentInteraction>()) girl->LeaveIgnoreWind(*this);
}

}  // namespace Talvo
