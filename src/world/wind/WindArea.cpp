/*
 * Reports itself to the EnvironmentInteraction that enters or leaves, and gives the direction of
 * its wind.
 */
#include "world/wind/WindArea.h"

#include "character/EnvironmentInteraction.h"

namespace Talvo {

FIELDS(WindArea, m_IsActive, m_IsStrong, m_LeftToRight, m_Speed, m_Acceleration, m_StrongSpeed, m_StrongAcceleration,
       m_RollTime, m_DoEdgeClamping);

// Turns with the object: rotated a quarter turn to the left, it blows up with m_LeftToRight set
// and down without.
Vector2 WindArea::Direction() const {
  Vector2 right(Object().Right());
  return m_LeftToRight ? right : -right;
}

void WindArea::OnEnterTrigger(SceneObject& object) {
  if (EnvironmentInteraction* girl = object.GetInParents<EnvironmentInteraction>()) girl->EnterWind(*this);
}

void WindArea::OnExitTrigger(SceneObject& object) {
  if (EnvironmentInteraction* girl = object.GetInParents<EnvironmentInteraction>()) girl->LeaveWind(*this);
}

}  // namespace Talvo
