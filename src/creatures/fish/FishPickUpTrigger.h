#pragma once
// A school of fish that the girl takes along. Out of the water they become butterflies; when she has flapped on those,
// or they are sent away, the school is back where she found it.

#include "audio/AudioEventRef.h"
#include "core/time/Timer.h"
#include "creatures/butterflies/ButterflyBoid.h"
#include "creatures/fish/FishBoid.h"
#include "world/flaps/FlapArea.h"

namespace Talvo {

class FishPickUpTrigger : public FlapArea {
  COMPONENT(FishPickUpTrigger, FlapArea);

 public:
  NESTED_ENUM_TABLE(ActiveBoids, None = 0, Butterflies = 1, Fish = 2);

  void TransformToButterflies(IBoidPath* path);
  void Respawn();
  bool InButterflyMode() const;          // or on the way there
  IBoidPath* GetFishesPath() const;
  void SetFishesPath(IBoidPath* path, bool consecutiveTargets);   // each its own target, or all the same
  void SetButterfliesPath(IBoidPath* path);

  float Speed() const override { return m_Speed; }
  Vector2 GetDirection(const Vector3& position) const override;
  float GetMaxAngle(const Vector3&) const override { return m_MaxAngle; }
  void Flap(const Vector3& velocity) override;

  void OnStart() override;
  void OnUpdate() override;

 protected:
  void OnEnterTrigger(SceneObject& object) override;
  void OnExitTrigger(SceneObject&) override {}

 private:
  void UpdateBoids();
  void BecomeButterflies();
  void ReappearAtHome();
  void StopTrace(std::size_t fish);

  float m_SquareActivationRadius = 900;  // farther from the girl the school stands still
  std::vector<Ref<FishBoid>> m_FishBoids;
  std::vector<Ref<ButterflyBoid>> m_ButterflyBoids;              // one for each fish
  Ref<BoidPath> m_DefaultPath;           // at home
  float m_TimeToTransform = 0.5f, m_ShowDuration = 0.5f, m_HideDuration = 0.5f, m_TimeToRespawn = 0.5f;
  float m_Speed = 15;                    // of a flap
  float m_MaxAngle = 60;
  bool m_CheckForGravityDirection = false;
  std::vector<Ref<ParticleSystem>> m_FishTraceParticles;         // one for each fish
  std::vector<Ref<ParticleSystem>> m_ObtainedParticles;
  AudioEventRef AudioEventOnPick;

  bool m_Collected = false;              // it is with the girl
  Timer m_TransformTimer, m_RespawnTimer;
  ActiveBoids m_ActiveBoids = ActiveBoids::Fish;
};

// Sends a school that she carries home.
class RemoveButterflyFishes : public MainCharacterTrigger {
  COMPONENT(RemoveButterflyFishes, MainCharacterTrigger);

 protected:
  void OnEnterTrigger(SceneObject& object) override;
  void OnExitTrigger(SceneObject&) override {}
};

}  // namespace Talvo
