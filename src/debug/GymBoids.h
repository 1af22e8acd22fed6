#pragma once
// Boids in formations, for scenes of the developers.

#include "core/boids/Boid.h"
#include "core/boids/CloudFlight.h"
#include "platform/animation/Animator.h"
#include "platform/physics/Collider.h"

namespace Talvo {

// Boids that each wait at a place of their own, and follow when it is moved.
class BoidFormation {
 public:
  void Add(const Boid& original, const Vector3& position, SceneObject* parent, float reachDistance);
  void Send();                                           // when all are there
  int Count() const { return static_cast<int>(m_Boids.size()); }
  Boid* At(int i) const { return m_Boids[static_cast<std::size_t>(i)]; }
  void Move(int i, const Vector3& position) { m_Path.Targets[static_cast<std::size_t>(i)].SetPosition(position); }

 private:
  DynamicBoidPath m_Path;
  std::vector<Ref<Boid>> m_Boids;
};

// After a while they fill the box of its object, in rows.
class TestBoids : public Component {
  COMPONENT(TestBoids, Component);

 public:
  const BoidFormation& Boids() const { return m_Boids; }

  void OnStart() override;
  void OnUpdate() override;

 private:
  int NumBoids = 100;
  Ref<Boid> BoidsPrefab;
  Ref<SceneObject> SpawnPoint;                           // none: its own object
  float TargetNoise = 0;
  float SpawnDistance = 1;
  float Delay = 4;                                       // seconds

  int m_Columns = 0, m_Rows = 0;
  BoidFormation m_Boids;
  Timer m_Timer;
};

// One for each vertex of a mesh. While the left Control key is held they follow it.
class Gym_BirdBossTest : public Component {
  COMPONENT(Gym_BirdBossTest, Component);

 public:
  void OnStart() override;
  void OnUpdate() override;

 private:
  Ref<Boid> ToInstantiate;
  Ref<SceneObject> ParentGO, SpawnPoint;
  float SpawnRandomRangeX = 10.5f, SpawnRandomRangeY = 10.5f;
  Ref<MeshFilter> m_SkinnedComponent;
  BoidFormation m_Boids;
};

// The bird boss leaves as a swarm of butterflies, and takes shape at the other one of two places. N sends it off.
class Gym_BirdBossAppearTest : public Component, public Boid::IBoidFinishPathListener {
  COMPONENT(Gym_BirdBossAppearTest, Component);

 public:
  NESTED_ENUM_TABLE(State, Invisible = 0, Appearing = 1, Idle = 2, Disappearing = 3);
  State CurrentState() const { return m_CurrentState; }

  void OnBoidFinishPath(Boid& boid, IBoidPath* path) override;
  void OnEnable() override;
  void OnUpdate() override;
  void OnDisable() override;

 private:
  void SetPaths(bool first);
  void SendButterflies();
  void Disappear();
  void UpdateDisappearing();
  void ShowButterflies();
  BoidPath* RandomAlternative() const;
  Vector3 RandomDisappearPosition() const;

  int NumBoids = 100;
  Ref<Boid> BoidPrefab;
  Ref<ParticleSystem> BoidsParticles;                    // flies ahead of them
  float ButerfliedParticlesWaitTime = 1;
  float ButterfliesSpeed = 9;                            // of those particles, units per second
  Ref<ParticleSystem> ParticleSystemLoop;                // while the bird is there
  float MainPathPrecentage = 0.75f;                      // of the butterflies; the others take the alternatives
  Ref<SceneObject> BirdTarget1, BirdTarget2;
  Ref<BoidPath> MainMovingPath1, MainMovingPath2;
  std::vector<Ref<BoidPath>> AlternativeMovingPath1, AlternativeMovingPath2;
  int NumFinshedBoidsToPlayAppear = 0;
  float SpawnDispersion = 2;
  float ShowBoidsProgress = 0.4f;                        // of the bird's disappearing
  float DisappearDuration = 1;                           // seconds in which the butterflies come out
  std::vector<Ref<SceneObject>> DisappearPositions;

  State m_CurrentState = State::Invisible;
  Ref<SpriteRenderer> m_BirdSprite;
  Ref<Animator> m_BirdAnimator;
  std::vector<Ref<Boid>> m_Butterflies;
  int m_BoidsShown = 0, m_NumFinishedBoids = 0;
  Timer m_ShowBoidsTimer;
  bool m_IsOnFirstPath = false;
  Ref<BoidPath> m_CurrentMainPath;
  CloudFlight m_ParticlesFlight;
};

}  // namespace Talvo
