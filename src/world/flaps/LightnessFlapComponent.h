#pragma once

#include "core/time/Timer.h"
#include "creatures/butterflies/ButterflyBoid.h"
#include "world/flaps/FlapArea.h"

namespace Talvo {

// A cluster of butterflies that gather around her as she comes, and carry one flap each time.
class LightnessFlapComponent : public FlapArea {
  COMPONENT(LightnessFlapComponent, FlapArea);

 public:
  float FlapSpeed = 15;
  float FlapMaxAngle = 60;                    // degrees

  bool IsUsed() const { return m_Used; }      // she has prepared a flap since she came

  float Speed() const override { return FlapSpeed; }
  Vector2 GetDirection(const Vector3&) const override { return Vector2(Object().Up()); }
  float GetMaxAngle(const Vector3&) const override { return FlapMaxAngle; }
  void Prepare() override;
  void Flap(const Vector3& velocity) override;

  void OnStart() override;
  void OnUpdate() override;

 protected:
  virtual void SpecificFlap() {}
  void OnEnterTrigger(SceneObject& object) override;
  void OnExitTrigger(SceneObject& object) override;

 private:
  void ShowBoids(float duration);
  void ExciteBoids();

  float m_ActivationRadius = 20;              // the butterflies stand still while she is farther away
  float m_ReappearBoidsTime = 1;              // seconds after a flap
  float m_BoidsAppearDuration = 0.5f, m_OnStartBoidsAppearDuration = 0.5f;
  std::vector<Ref<ButterflyBoid>> m_Boids;    // disabled: they are stepped here
  Ref<BoidPath> m_DefaultPath;                // at rest
  Ref<BoidPath> m_ActivePath;                 // around her, a target for each
  float m_MinTimeForRelocateActiveTargets = 1;   // seconds before they take other places
  bool m_SpawnBoidsInTarget = false;          // or where they vanished
  Ref<ParticleSystem> m_MovingParticles;      // while they are there

  bool m_Used = false;
  Timer m_CooldownTimer;                      // from a flap until they are back
  float m_LastExciteTimeStamp = 0;
};

}  // namespace Talvo
