#pragma once
// The fight with the bird boss. The bird shows itself at one place after the other (BirdBossSituation) and screams; in
// between it is a flock of butterflies, kept and stepped here. The level says which place is next (SetSituation).

#include "audio/AudioEventRef.h"
#include "core/boids/CloudFlight.h"
#include "core/time/Timer.h"
#include "creatures/birdboss/BirdBossSituation.h"
#include "creatures/butterflies/ButterflyBoid.h"
#include "platform/animation/Animator.h"

namespace Talvo {

class BirdBossComponent : public Component, public Boid::IBoidFinishPathListener {
  COMPONENT(BirdBossComponent, Component);

 public:
  NESTED_ENUM_TABLE(SituationState, WaitingForSituation = 0, Disappear = 1, GoToSituation = 2, Appear = 3,
                    SituationIdle = 4, SituationScreamDelay = 5, SituationScream = 6, SituationScreamCooldown = 7,
                    SituationSuperScream = 8);

  // --- the bird of the level; without one there is no situation
  static BirdBossComponent* Instance();
  static bool HasInstance() { return Instance() != nullptr; }
  static BirdBossContextFSM* GetContextFSM();
  static bool IsCurrentSituation(const BirdBossSituation* situation);
  static SituationState GetCurrentSituationState();
  static float GetCurrentSituationScreamTime();   // seconds
  // The bird disappears and goes there, unless it is there. A cinematic has brought it there already, in that stance.
  static void SetSituation(BirdBossSituation* situation, bool startsWithCinematic = false,
                           BirdBossCharacterStates cinematicStance = BirdBossCharacterStates::Landed);

  Ref<Animator> animationController;

  // --- the flock
  int NumFinishedBoids() const { return m_NumFinishedBoids; }   // since paths were last given out
  void SendBoidsToIntroCinematic(BoidPathCollection& pathCollection, int numMainBoids, int numMainPaths,
                                 float spawnDuration, BoidPath* particlesPath, float particlesDelay);
  void ResetAllBoidsPath(const std::vector<Ref<BoidPath>>& paths);
  void SetAllBoidsPath(const std::vector<Ref<BoidPath>>& paths);
  void ResetBoid(ButterflyBoid& boid, float xDispersion, float yDispersion);
  void LaunchBoidsAudioEvent(const AudioEventRef& event);

  void SwitchSituationState(SituationState newState);

  void OnBoidFinishPath(Boid&, IBoidPath*) override { ++m_NumFinishedBoids; }
  void OnCreate() override;
  void OnEnable() override;
  void OnUpdate() override;
  void OnDisable() override;
  void OnDestroy() override;

 private:
  ButterflyBoid* BoidAt(int i) const { return m_Boids[static_cast<std::size_t>(i)]; }
  int FlockSize() const { return Clamp(m_NumBoids, 0, static_cast<int>(m_Boids.size())); }
  int BoidsInUse() const { return Clamp(m_SituationNumBoids, 0, FlockSize()); }
  void CreateBoids();
  void Send(ButterflyBoid& boid, const std::vector<Ref<BoidPath>>& paths, int first, int end);
  void UpdateBoids();
  void ShowBoids();

  void Go(BirdBossSituation* situation, bool startsWithCinematic, BirdBossCharacterStates cinematicStance);
  void EnterSituationState(SituationState state);
  void UpdateSituationState(const BirdBossSituation& situation, BirdBossContextFSM& body);
  void ExitSituationState(SituationState state);
  void TryReleaseFlock();
  void Scream(bool isSuper);
  void EndScream();
  void UpdateRumble();

  int m_NumBoids = 220;
  Ref<SceneObject> m_BoidPrefab;                  // the flock is made from it where level data lists none
  Ref<SceneObject> m_BoidsContainer;
  SortingLayer m_BoidsSortingLayer = SortingLayer::Character;
  int m_BoidsStartSortingOrder = -500;
  float m_MainPathPercentage = 0.65f;             // of the flock; the others take the side paths
  float m_ButerfliedParticlesWaitTime = 1;
  float m_ButterfliesParticlesDefaultSpeed = 11;  // units per second
  float m_SpawnBoidsDispersion = 0.5f;
  float m_SpawnBoidsDuration = 0.8f;
  AudioEventRef StartFlockSound, Start2DFlockSound, StopFlockSound;
  std::vector<Ref<ButterflyBoid>> m_Boids;
  Ref<BirdBossContextFSM> m_BirdBossContextFSM;

  Ref<ParticleSystem> m_BoidsParticles;           // a cloud that flies with them
  CloudFlight m_ParticlesFlight;

  int m_SituationNumBoids = 400;                  // in use
  int m_NumSpawnedBoids = 0, m_NumFinishedBoids = 0;
  Timer m_SpawnBoidsTimer;
  bool m_ForceReset = true;                       // the next arrival begins at the start of its paths

  Ref<BirdBossSituation> m_CurrentSituation;
  SituationState m_SituationState = SituationState::WaitingForSituation;
  Timer m_ScreamDelayTimer, m_AttackTimer, m_ScreamCoolDownTimer;
  bool m_IsPlayingRumble = false;

  // Nothing reads these.
  std::vector<Ref<BoidPath>> m_StartCinematicPaths;
  int m_StartCinematicsFlyingBoids = 12;
  float m_StartCinematicMainPathPercentage = 0.2f;
};

}  // namespace Talvo
