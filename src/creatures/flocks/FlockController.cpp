/*
 * Spawns a flock, at once or spread over SpawnDuration, and steps it each frame. The live boids
 * fill the front of m_Boids up to m_BoidsSpawned, and spawning, updating and removal all rely on
 * that. In a frame new boids come first, then one slice of the flock looks for neighbours, then
 * the whole flock moves.
 */
#include "creatures/flocks/FlockController.h"

#include <algorithm>

namespace Talvo {

FIELDS(FlockController, NumBoids, FlocksPrefab, SpawnPoint, SpreadDistance, SpawnDuration, TargetWeight, Velocity,
       VelocityVariation, RotationCoeff, NeighborDist, NeighborCount, NeighborsTimeSliceCount, SeparationWeight,
       AlignmentWeight, CohesionWeight, m_Path);

void FlockController::OnStart() {
  m_Boids.assign(static_cast<std::size_t>(Max(NumBoids, 0)), nullptr);
  m_SpawnPositionOffset = SpreadDistance / static_cast<float>(Max(NumBoids, 1));
  m_SpawnPositionOffsetY = NeighborDist;
  // Starts half a NeighborDist below the centre; the steps of plus and minus NeighborDist then
  // alternate between that row and one as far above.
  m_SpawnPosition = (SpawnPoint ? *SpawnPoint : Object()).Position() - Vector3(SpreadDistance / 2, NeighborDist / 2);
  if (SpawnDuration > 0) m_SpawnTimer.Start(SpawnDuration);
  else SpawnBoids(NumBoids);
}

void FlockController::OnUpdate() {
  if (m_SpawnTimer.IsStarted()) {
    // The total due by now, not this frame's share, so fractions are not lost: halfway through,
    // 100 boids make 50 due, and with 47 there 3 are spawned.
    const auto due = static_cast<int>(m_SpawnTimer.GetProgressRatio() * static_cast<float>(NumBoids));
    SpawnBoids(due - m_BoidsSpawned);
    m_SpawnTimer.StopIfElapsed();
  }

  const int end = Min(m_UpdateNeighborsTimeSliceIndex + NeighborsTimeSliceCount, m_BoidsSpawned);
  for (int i = m_UpdateNeighborsTimeSliceIndex; i < end; ++i)
    if (FlockBoid* boid = m_Boids[static_cast<std::size_t>(i)]) boid->UpdateNeighbors(m_Boids, m_BoidsSpawned);
  // With 120 boids and slices of 50 the turns are 0-49, 50-99 and 100-119, then 0 again. An index
  // left beyond the end by removals also returns to 0.
  m_UpdateNeighborsTimeSliceIndex = end < m_BoidsSpawned ? end : 0;

  for (int i = 0; i < m_BoidsSpawned; ++i)
    if (FlockBoid* boid = m_Boids[static_cast<std::size_t>(i)]) boid->UpdateBoid();
}

// They begin on a line, in turn a little above and a little below it.
void FlockController::SpawnBoids(int count) {
  for (; count > 0 && m_BoidsSpawned < NumBoids; --count) {
    m_Boids[static_cast<std::size_t>(m_BoidsSpawned++)] = SpawnBoid(m_SpawnPosition);
    m_SpawnPosition += {m_SpawnPositionOffset, m_SpawnPositionOffsetY};
    m_SpawnPositionOffsetY = -m_SpawnPositionOffsetY;
  }
}

FlockBoid* FlockController::SpawnBoid(const Vector3& position) {
  if (!FlocksPrefab) return nullptr;
  FlockBoid* boid = World::Instantiate(FlocksPrefab->Object(), position, {}, &Object()).GetComponent<FlockBoid>();
  SetProperties(*boid);
  boid->ListenDestroy(*this);
  return boid;
}

void FlockController::SetProperties(FlockBoid& boid) const {
  boid.SetTargetPath(m_Path);
  boid.TargetWeight = TargetWeight;
  boid.velocity = Velocity;
  boid.velocityVariation = VelocityVariation;
  boid.rotationCoeff = RotationCoeff;
  boid.neighborDist = NeighborDist;
  // Goes through the setter because the list of neighbours must be resized with the count.
  boid.SetNeighborCount(NeighborCount);
  boid.CohesionWeight = CohesionWeight;
  boid.AlignmentWeight = AlignmentWeight;
  boid.SeparationWeight = SeparationWeight;
}

// The last live boid fills the gap, so the front stays dense; order is not kept. A boid that is
// not in the list changes nothing.
void FlockController::OnBoidDestroy(Boid& boid) {
  const auto end = m_Boids.begin() + m_BoidsSpawned;
  const auto gone = std::find(m_Boids.begin(), end, static_cast<FlockBoid*>(&boid));
  if (gone == end) return;
  *gone = m_Boids[static_cast<std::size_t>(--m_BoidsSpawned)];
  // Also clears the slot when the boid that goes was itself the last one.
  m_Boids[static_cast<std::size_t>(m_BoidsSpawned)] = nullptr;
}

}  // namespace Talvo
