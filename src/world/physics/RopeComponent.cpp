/*
 * Copies the place of each hinge into the line at every physics step, one point per hinge in list
 * order; Delete destroys the hinges and empties the line.
 */
#include "world/physics/RopeComponent.h"

namespace Talvo {

FIELDS(RopeComponent, m_Material, SortingLayer, SortingOrder, RootLink, LastJointPosition, Width, NumHingesPerUnit,
       Length, AngleLimit, LinearDrag, AngularDrag, GravityScale, Mass, AddDistanceJoint, ForceMultiplier, ContactForce,
       SwingForce, SwingFrequency, m_LineRenderer, m_AllHinges);
OPERATIONS(RopeComponent, Delete);

void RopeComponent::OnPhysics() {
  if (!m_LineRenderer || m_AllHinges.empty()) return;
  std::vector<Vector3>& line = m_LineRenderer->positions;
  line.resize(m_AllHinges.size());
  // A hinge that is gone leaves its point as it was, so the other points keep their index.
  for (std::size_t i = 0; i < line.size(); ++i)
    if (const HingeJoint* hinge = m_AllHinges[i]) line[i] = Object().InverseTransformPoint(hinge->Position());
}

void RopeComponent::Delete() {
  for (HingeJoint* hinge : m_AllHinges)
    if (hinge) World::Destroy(hinge->Object());
  m_AllHinges.clear();
  if (m_LineRenderer) m_LineRenderer->positions.clear();
}

}  // namespace Talvo
