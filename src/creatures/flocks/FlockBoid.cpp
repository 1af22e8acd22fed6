/*
 * Steers one member of a flock in the plane. UpdateNeighbors fills the front of m_NearbyBoids, and
 * UpdateMovement reads that list until the next search, so its members may date from an earlier
 * frame while their positions are read fresh. Separation, alignment and cohesion are blended into
 * one direction; the boid turns towards it and moves along its own x axis.
 */
#include "creatures/flocks/FlockBoid.h"

#include "platform/math/Random.h"

namespace Talvo {

FIELDS(FlockBoid, velocity, velocityVariation, rotationCoeff, neighborDist, m_NeighborCount, TargetWeight,
       SeparationWeight, AlignmentWeight, CohesionWeight, SearchLayer);

void FlockBoid::ExternalAwake() {
  if (m_Initialized) return;
  Init();
  SetEnabled(false);
  m_NoiseOffset = 10 * Random::Shared().Value();
  // Squared once, so the search needs no root. A later change of neighborDist alters the push but
  // not this radius.
  m_NeighborDistSqr = neighborDist * neighborDist;
  SetNeighborCount(m_NeighborCount);
}

void FlockBoid::SetNeighborCount(int count) {
  m_NeighborCount = Max(count, 1);
  m_NearbyBoids.assign(static_cast<std::size_t>(m_NeighborCount), nullptr);
  m_NearbyBoids[0] = this;
  m_CurrentNeighbors = 1;
}

void FlockBoid::UpdateNeighbors(const std::vector<Ref<FlockBoid>>& boids, int numSpawned) {
  m_CurrentNeighbors = 0;
  // Takes the first ones in range, not the nearest, until the list is full.
  for (int i = 0; i < numSpawned && m_CurrentNeighbors < m_NeighborCount; ++i) {
    FlockBoid* other = boids[static_cast<std::size_t>(i)];
    if (other && LengthSquared(other->m_Position - m_Position) < m_NeighborDistSqr)
      m_NearbyBoids[static_cast<std::size_t>(m_CurrentNeighbors++)] = other;
  }
}

// The push has length 1 - distance / neighborDist: at distance 0.5 of 2 it is 0.75, fading to 0 at
// the edge.
Vector2 FlockBoid::GetSeparationVector(Vector2 boidPos, Vector2 targetPos) const {
  const Vector2 away = boidPos - targetPos;
  const float squared = LengthSquared(away);
  if (squared >= neighborDist * neighborDist || squared == 0) return {};   // most are too far: no root for them
  return away * (1 / std::sqrt(squared) - 1 / neighborDist);
}

void FlockBoid::UpdateMovement() {
  const IBoidTarget& target = *CurrentTarget();
  const Vector2 position(m_Position);

  // All turn about z, so two numbers of a rotation are enough.
  Vector2 separation, middle = Vector2(target.Position()) * TargetWeight;
  float turnZ = target.Rotation().z * Sign(target.Scale().x), turnW = target.Rotation().w;
  for (int i = 0; i < m_CurrentNeighbors; ++i) {
    const FlockBoid* other = m_NearbyBoids[static_cast<std::size_t>(i)];
    if (!other || other == this) continue;
    separation += GetSeparationVector(position, Vector2(other->m_Position));
    middle += Vector2(other->m_Position);
    // q and -q are the same rotation, so the sign is matched to the sum; otherwise equal headings
    // could cancel out.
    const float side = turnZ * other->m_Rotation.z + turnW * other->m_Rotation.w > 0 ? 1.0f : -1.0f;
    turnZ += side * other->m_Rotation.z;
    turnW += side * other->m_Rotation.w;
  }
  const auto count = static_cast<float>(Max(m_CurrentNeighbors, 1));
  turnZ /= count;
  turnW /= count;
  const Vector2 alignment(1 - 2 * turnZ * turnZ, 2 * turnZ * turnW);
  // The other boids count 1 each and the target TargetWeight, as in the sum: 3 in the list, itself
  // included, and a weight of 1 give 3.
  const float weight = count + TargetWeight - 1;
  const Vector2 cohesion = weight > 0 ? Normalize(middle / weight - position) : Vector2();

  const Vector2 direction =
      separation * SeparationWeight + alignment * AlignmentWeight + cohesion * CohesionWeight;
  Quaternion rotation = m_Rotation;
  // Without a direction the old rotation stays. The exponential makes the turn independent of the
  // frame rate: at coefficient 4, 0.25 seconds leave exp(-1), about 37%, of the angle.
  if (direction != Vector2())
    rotation = Slerp(Quaternion::AroundZ(std::atan2(direction.y, direction.x) * RadToDeg), m_Rotation,
                     std::exp(-rotationCoeff * Utils::DeltaTime));
  const float noise = 2 * PerlinNoise(Utils::Time, m_NoiseOffset) - 1;
  SetPositionAndRotation(
      m_Position + rotation * Vector3(1, 0, 0) * (velocity * (1 + noise * velocityVariation) * Utils::DeltaTime), rotation);
}

}  // namespace Talvo
