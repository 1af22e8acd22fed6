/*
 * Holds the markers of a path and the target that travels between them, pausing at each. A marker
 * prepares the links to its next targets on first use and picks one by weight. BoidMovingTarget
 * copies the chosen link, runs along it until time or nearness says it has arrived, waits there,
 * then asks that marker for the next. Where no link follows, it heads for its default target or
 * tells its boid that the path has ended.
 */
#include "creatures/swarms/SwarmPathPoint.h"

#include "core/Utils.h"
#include "platform/math/Random.h"

namespace Talvo {

FIELDS(BoidOverridingParameters, UseCurrentSettings, RestoreDefaults, OverrideParams, OverrideDefaults,
       OverrideTargetSpeed, MovingTargetSpeed, MovingTargetSpeedDeviation, OverrideTargetRadius, MovingTargetRadius,
       MovingTargetRadiusDeviation, OverrideBoidSpeed, BoidSpeedScale, BoidSpeedScaleDeviation, OverrideSwarmParams,
       SeparationMultiplier, CohesionMultiplier, AlignmentMultiplier, OverrideSteerForce, SteerForce,
       SteerForceDeviation, OverrideOrderInLayer, OrderInLayer, OverrideZ, NewZ);
FIELDS(SwarmPathPointNextTarget, Obj, Probability);
FIELDS(SwarmPathPoint, m_MinPauseTime, m_MaxPauseTime, m_MovingObject, m_OrderInLayer, m_Targets,
       m_BoidOverrideingParams);

// --- markers -----------------------------------------------------------------------------------------------------

void SwarmPathPointNextTarget::Init(const Vector3& srcPos) {
  if (!Obj) return;
  const Vector3 way = Obj->Position() - srcPos;
  Distance = Length(way);
  Direction = Normalize(Vector3(way.x, way.y));
  // Copies the settings of the marker ahead into the link; later changes to that marker do not
  // reach it. An object without a marker is still a destination and keeps the link's own values.
  const SwarmPathPoint* marker = Obj->GetComponent<SwarmPathPoint>();
  if (!marker) return;
  MinPauseTime = marker->m_MinPauseTime;
  MaxPauseTime = marker->m_MaxPauseTime;
  IsMoving = marker->m_MovingObject;
  OrderInLayer = marker->m_OrderInLayer;
  OverParams = marker->m_BoidOverrideingParams;
}

// Runs on first use, so markers can be asked in any order of creation. Distances and directions
// are measured this once.
void SwarmPathPoint::Prepare() {
  if (m_Prepared) return;
  m_Prepared = true;
  for (SwarmPathPointNextTarget& next : m_Targets) next.Init(Position());
  UpdateProbabilities();
}

void SwarmPathPoint::UpdateProbabilities() {
  m_NextTargetsTotalProbability = 0;
  for (const SwarmPathPointNextTarget& next : m_Targets) m_NextTargetsTotalProbability += next.Probability;
}

const std::vector<SwarmPathPointNextTarget>& SwarmPathPoint::Targets() {
  Prepare();
  return m_Targets;
}

void SwarmPathPoint::SetTargets(std::vector<SwarmPathPointNextTarget> targets) {
  // Marks the marker as prepared before the list is replaced, so no later call runs Init on the
  // new links: they are used just as the caller hands them over.
  Prepare();
  m_Targets = std::move(targets);
  UpdateProbabilities();
}

const SwarmPathPointNextTarget* SwarmPathPoint::GetNextTarget() {
  Prepare();
  // A single link is taken whatever its probability.
  if (m_Targets.size() < 2) return m_Targets.empty() ? nullptr : &m_Targets.front();
  // Probabilities are weights and need not add up to 1. With weights 1 and 3, a draw of 0.5 gives
  // threshold 2: the first sum, 1, is too small, the second, 4, passes, so the second link is
  // taken.
  const float threshold = Random::Shared().Value() * m_NextTargetsTotalProbability;
  float sum = 0;
  for (const SwarmPathPointNextTarget& next : m_Targets)
    if (sum += next.Probability; threshold < sum) return &next;
  // Reached when all weights are 0, or when rounding leaves the threshold at the total.
  return &m_Targets.back();
}

// --- the target that walks between them --------------------------------------------------------------------------

BoidMovingTarget::BoidMovingTarget(SwarmPathPoint& startingPoint, float speed, BoidInterface& boid,
                                   SwarmPathPoint* defaultTarget)
    : m_Speed(speed),
      m_InitialSpeed(speed),
      m_Position(startingPoint.Position()),
      m_DefaultTarget(defaultTarget),
      m_boid(&boid) {
  // Comes last, since it needs the position, the speed, the default target and the boid set above.
  MoveToNextTarget(startingPoint.GetNextTarget());
}

// Returns the new link in the frame in which it sets out for it, otherwise null; the pointer
// refers to its own copy.
const SwarmPathPointNextTarget* BoidMovingTarget::Update() {
  bool leaves = false;
  if (m_State == State::WAITING) {
    m_TimeToLeaveTarget -= Utils::DeltaTime;
    if (m_TimeToLeaveTarget < 0) {
      SwarmPathPoint* marker = m_CurrentTarget.Obj ? m_CurrentTarget.Obj->GetComponent<SwarmPathPoint>() : nullptr;
      leaves = MoveToNextTarget(marker ? marker->GetNextTarget() : nullptr);
    }
    // Keeps up with a moving marker during the pause as well.
    if (m_CurrentTarget.IsMoving) Chase();
  }
  if (m_State == State::MOVING && m_CurrentTarget.Obj) {
    if (m_CurrentTarget.IsMoving) {
      Chase();
      // One and a half steps, so that it cannot jump back and forth over the marker: speed 6 at
      // 0.02 seconds steps 0.12 and arrives within 0.18.
      const float near = m_Speed * Utils::DeltaTime * 1.5f;
      if (Distance(m_CurrentTarget.Obj->Position(), m_Position) < near) SetWaitState();
    } else {
      // A fixed marker is reached by time, not by distance. The last step may run a little past
      // it, which SetWaitState corrects by placing it on the marker.
      m_Position += m_Velocity * Utils::DeltaTime;
      m_TimeToTarget -= Utils::DeltaTime;
      if (m_TimeToTarget < 0) SetWaitState();
    }
  }
  return leaves ? &m_CurrentTarget : nullptr;
}

void BoidMovingTarget::Chase() {
  if (!m_CurrentTarget.Obj) return;
  m_Velocity = Normalize(m_CurrentTarget.Obj->Position() - m_Position) * m_Speed;
  m_Position += m_Velocity * Utils::DeltaTime;
}

void BoidMovingTarget::SetWaitState() {
  m_Position = m_CurrentTarget.Obj->Position();
  m_State = State::WAITING;
  // Even a pause of 0 lasts until the next Update, which takes the time below 0.
  m_TimeToLeaveTarget = Random::Shared().Range(m_CurrentTarget.MinPauseTime, m_CurrentTarget.MaxPauseTime);
}

bool BoidMovingTarget::MoveToNextTarget(const SwarmPathPointNextTarget* next) {
  // Read before m_CurrentTarget is overwritten, as is the position `from` below.
  const bool leftMoving = m_CurrentTarget.IsMoving;
  if (next) {
    m_CurrentTarget = *next;
  } else if (m_DefaultTarget) {
    const Vector3 from = m_CurrentTarget.Obj ? m_CurrentTarget.Obj->Position() : m_Position;
    m_CurrentTarget = {&m_DefaultTarget->Object(), from};
  } else {
    if (m_boid) m_boid->OnEndOfPath();
    // Tells Update that there is no new link to report.
    return false;
  }
  m_State = State::MOVING;
  if (m_CurrentTarget.IsMoving || !m_CurrentTarget.Obj) return true;
  const Vector3 way = m_CurrentTarget.Obj->Position() - m_Position;   // from where the marker that was left is now
  // The stored distance starts at the marker's place when it was prepared. After a moving marker
  // that no longer holds, so the way is measured anew. A distance of 6 at speed 3 takes 2 seconds.
  m_TimeToTarget = (leftMoving ? Length(way) : m_CurrentTarget.Distance) / m_Speed;
  m_Velocity = (leftMoving ? Normalize(way) : m_CurrentTarget.Direction) * m_Speed;
  return true;
}

// Heads for the marker at once from wherever it is, cutting short any pause.
const SwarmPathPointNextTarget& BoidMovingTarget::GotToTarget(SwarmPathPoint& marker) {
  m_CurrentTarget = {&marker.Object(), m_Position};
  m_State = State::MOVING;
  if (!m_CurrentTarget.IsMoving) {
    m_TimeToTarget = m_CurrentTarget.Distance / m_Speed;
    m_Velocity = Normalize(marker.Position() - m_Position) * m_Speed;
  }
  return m_CurrentTarget;
}

void BoidMovingTarget::SetSpeed(float speed) {
  // Does not go below the speed it was made with: from 5, a request for 3 gives 5 and one for 7
  // gives 7.
  m_Speed = Max(m_InitialSpeed, speed);
  m_Velocity = Normalize(m_Velocity) * m_Speed;
}

}  // namespace Talvo
