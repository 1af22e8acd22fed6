#pragma once
// One of a flock: it keeps its distance to its neighbours, flies their way, and stays with them on the way to the
// target. Its controller steps it.

#include "core/boids/Boid.h"

namespace Talvo {

class FlockBoid : public Boid {
  COMPONENT(FlockBoid, Boid);

 public:
  float velocity = 6;                    // units per second
  float velocityVariation = 0.5f;        // the part of it that comes and goes
  float rotationCoeff = 4;               // how fast it turns
  float neighborDist = 2;                // neighbours that near push it away; at creation, how far it looks for them
  float TargetWeight = 1, SeparationWeight = 1, AlignmentWeight = 1, CohesionWeight = 1;

  void SetNeighborCount(int count);      // at most
  void UpdateNeighbors(const std::vector<Ref<FlockBoid>>& boids, int numSpawned);
  int CurrentNeighbors() const { return m_CurrentNeighbors; }   // itself included
  Vector2 GetSeparationVector(Vector2 boidPos, Vector2 targetPos) const;

  void ExternalAwake() override;

 protected:
  SceneObject* GetVisual() override { return &Object(); }
  void UpdateMovement() override;

 private:
  int m_NeighborCount = 30;
  float m_NoiseOffset = 0;               // its own row of the noise
  std::vector<Ref<FlockBoid>> m_NearbyBoids;   // the first m_CurrentNeighbors
  int m_CurrentNeighbors = 1;
  float m_NeighborDistSqr = 4;

  // Nothing reads these.
  std::uint32_t SearchLayer = 0;
};

}  // namespace Talvo
