#pragma once
// A flock that comes into being here and follows a path together.

#include "creatures/flocks/FlockBoid.h"

namespace Talvo {

class FlockController : public Component, public Boid::IBoidDestroyListener {
  COMPONENT(FlockController, Component);

 public:
  int NumSpawned() const { return m_BoidsSpawned; }
  void SpawnBoids(int count);
  FlockBoid* SpawnBoid(const Vector3& position);
  void SetProperties(FlockBoid& boid) const;

  void OnStart() override;
  void OnUpdate() override;
  void OnBoidDestroy(Boid& boid) override;

 private:
  int NumBoids = 100;
  Ref<FlockBoid> FlocksPrefab;
  Ref<SceneObject> SpawnPoint;           // none: here
  float SpreadDistance = 1;              // width of the line that they begin on
  float SpawnDuration = 0;               // seconds until all are there
  Ref<BoidPath> m_Path;
  // What each of them gets.
  float TargetWeight = 1, SeparationWeight = 1, AlignmentWeight = 1, CohesionWeight = 1;
  float Velocity = 10, VelocityVariation = 0.15f, RotationCoeff = 4;
  float NeighborDist = 1;
  int NeighborCount = 30;
  int NeighborsTimeSliceCount = 50;      // so many look round in a frame, in turn

  std::vector<Ref<FlockBoid>> m_Boids;   // the first m_BoidsSpawned
  int m_BoidsSpawned = 0;
  Timer m_SpawnTimer;
  Vector3 m_SpawnPosition;
  float m_SpawnPositionOffset = 0, m_SpawnPositionOffsetY = 0;
  int m_UpdateNeighborsTimeSliceIndex = 0;
};

}  // namespace Talvo
