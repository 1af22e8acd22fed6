/*
 * Flies a particle system from the first target of a path to its last, one step a frame. Send sets
 * the path and the delay, then Update must be called each frame. It returns true once, on arrival,
 * and drops the path.
 */
#include "core/boids/CloudFlight.h"

#include "core/TransformExtensions.h"

namespace Talvo {

void CloudFlight::Send(BoidPath* path, float delay) {
  m_TargetIdx = 0;
  m_Path = path && path->NumTargets() > 0 ? path : nullptr;   // else it would never end
  m_WaitTimer.Start(delay);
}

bool CloudFlight::Update(ParticleSystem& cloud, float speed) {
  const BoidPath* path = m_Path;
  if (!path) return false;
  SceneObject& object = cloud.Object();
  const IBoidTarget* target = path->GetTarget(m_TargetIdx);
  if (m_WaitTimer.IsStarted()) {
    if (!m_WaitTimer.IsElapsed()) return false;
    m_WaitTimer.Stop();
    cloud.Play();
    if (target) object.SetPosition(target->Position());
  }
  if (!target) return false;

  const float step = (target->ChangeSpeed() ? target->Speed() : speed) * Utils::DeltaTime;
  Vector3 way = target->Position() - object.Position();
  // Anything within one step counts as reached, or the cloud would overshoot and swing back. At 6
  // units per second and a frame of 0.02 seconds that is 0.12 units.
  if (LengthSquared(way) <= step * step) {
    if (++m_TargetIdx >= path->NumTargets()) {
      object.SetPosition(target->Position());
      cloud.Stop();
      m_Path = nullptr;
      return true;
    }
    if (target->ChangeRenderSorting()) {
      cloud.sortingLayer = target->SortingLayerId();
      cloud.sortingOrder = target->SortingOrder();
    }
    if (const IBoidTarget* next = path->GetTarget(m_TargetIdx)) way = next->Position() - object.Position();
  }
  if (const float side = Sign(way.x); side != Sign(object.WorldScale().x)) {
    SetLocalScaleX(object, side);
    cloud.mirrored = side < 0 ? 1.0f : 0.0f;
  }
  object.Translate(Normalize(way) * step);
  return false;
}

}  // namespace Talvo
