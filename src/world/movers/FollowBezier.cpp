/*
 * Drives an object along a curve by a progress value from 0 to 1, to which each frame adds a speed
 * in parts of the curve. UpdateSpeed derives that speed from m_Speed, so it has to run again after
 * every change of m_Speed. The triggers, listened to from OnCreate to OnDestroy, make such
 * changes, unless the master trigger holds the speed fixed.
 */
#include "world/movers/FollowBezier.h"

#include "core/Utils.h"

namespace Talvo {

FIELDS(FollowBezier::ChangeSpeedTrigger, trigger, speed);
FIELDS(FollowBezier, m_SpeedIsCurveRelative, m_Bezier, m_InitialProgress, m_Speed, m_Orientate, m_RotationSpeed,
       m_DeactivateObjectWhenFinished, m_Offset, m_InitialAngle, ChangeSpeedTriggers, MasterTriggerIdx);

void FollowBezier::OnCreate() {
  for (ChangeSpeedTrigger& change : ChangeSpeedTriggers)
    if (change.trigger) change.trigger->RegisterListener(*this);
}

void FollowBezier::OnDestroy() {
  for (ChangeSpeedTrigger& change : ChangeSpeedTriggers)
    if (change.trigger) change.trigger->UnregisterListener(*this);
}

void FollowBezier::OnStart() {
  m_Progress = m_InitialProgress;
  m_CurrentAngle = m_InitialAngle;
  if (m_Bezier) Object().SetPosition(m_Bezier->GetPointAt(m_Progress) + m_Offset);
  UpdateSpeed();
}

// With a speed in units, 2 units a second on a curve 10 long give 0.2 of the curve a second.
// Without a curve, or with one of no length, the speed is 0 and nothing is divided by zero.
void FollowBezier::UpdateSpeed() {
  const float length = m_SpeedIsCurveRelative ? 1 : m_Bezier ? m_Bezier->Length() : 0;
  m_SpeedOnCurve = length > 0 ? m_Speed / length : 0;
}

void FollowBezier::OnUpdate() {
  if (!m_Bezier) return;
  m_Progress += m_SpeedOnCurve * Utils::DeltaTime;
  if (m_Progress < 0 || m_Progress > 1) {
    if (m_Bezier->IsClosed()) {
      // Keeps what went beyond the end, so the lap closes without a jerk: 1.03 becomes 0.03, and
      // -0.02 becomes 0.98.
      m_Progress += m_Progress > 1 ? -1 : 1;
    } else {
      // An open curve holds the object at its end. Reaching exactly 1 does not count as finished;
      // the step that would go past it does.
      m_Progress = Clamp01(m_Progress);
      if (m_DeactivateObjectWhenFinished) m_DeactivateObjectWhenFinished->SetActive(false);
    }
  }
  // Has to be read before the move, since the heading is the difference between the two places.
  const Vector3 before = Position();
  Object().SetPosition(m_Bezier->GetPointAt(m_Progress) + m_Offset);
  if (!m_Orientate) return;
  const Vector2 way(Position() - before);
  // The angle to the x axis has no sign, so a way that leads down is negated: straight down is 90
  // and becomes -90.
  const float angle = Angle(way, {1, 0});
  m_CurrentAngle = MoveTowardsAngle(m_CurrentAngle, way.y < 0 ? -angle : angle, m_RotationSpeed * Utils::DeltaTime);
  Object().SetRotation(Quaternion::AroundZ(m_CurrentAngle));
}

// --- triggers on the way -----------------------------------------------------------------------------------------

int FollowBezier::IndexOf(const ListenableTrigger& trigger) const {
  for (std::size_t i = 0; i < ChangeSpeedTriggers.size(); ++i)
    if (ChangeSpeedTriggers[i].trigger.Get() == &trigger) return static_cast<int>(i);
  return -1;
}

void FollowBezier::OnListenedTriggerEnter(ListenableTrigger& trigger, Collider*) {
  const int index = IndexOf(trigger);
  if (index < 0 || m_IsInMasterTrigger) return;
  m_Speed = ChangeSpeedTriggers[static_cast<std::size_t>(index)].speed;
  UpdateSpeed();
  // Set after the speed, so the master trigger still applies its own speed on entry and only later
  // entries are ignored.
  m_IsInMasterTrigger = IsMasterTrigger(index);
}

// Leaving a trigger does not bring the former speed back. Leaving the master one only lets the
// next entry change it again.
void FollowBezier::OnListenedTriggerExit(ListenableTrigger& trigger, Collider*) {
  const int index = IndexOf(trigger);
  if (index >= 0 && IsMasterTrigger(index)) m_IsInMasterTrigger = false;
}

}  // namespace Talvo
