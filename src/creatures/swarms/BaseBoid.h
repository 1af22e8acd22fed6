#pragma once
// A creature that steers towards its moving target: always at its speed, it only turns. One that
// follows a path, and may wait on it, is a Boid: neither is the base of the other.
//
// Kinds call UpdateTarget and CalculateVelocity once a frame, then move by m_Vel. The markers that its target heads for
// may change its numbers on the way.

#include "creatures/swarms/SwarmPathPoint.h"

namespace Talvo {

class BaseBoid : public Component, public BoidInterface {
  COMPONENT(BaseBoid, Component);

 public:
  void OnStart() override;

  // For emitters: at the end of its path it goes back to its emitter, or is destroyed when it has none.
  void Initialize(SwarmPathPoint& startingPoint) override;
  bool IsInitialized() const override { return m_Initialized; }
  void SetEmitter(SwarmSystem* emitter) override;
  void OnEndOfPath() override;

  void UpdateParams(const BoidOverridingParameters& op);
  void SetCurrentParamsAsDefault();
  void RestoreDefaultParams();           // not its depth and sorting order

 protected:
  // With a new target at the starting marker, which goes to `home` where its path ends. What an earlier trip has changed
  // stays, unless the first marker restores it.
  void SetOut(SwarmPathPoint* home = nullptr);
  void UpdateTarget();
  void CalculateVelocity();
  virtual Vector3 Cohesion() const { return m_TargetVec; }

  void OverrideParams(const BoidOverridingParameters& op);
  virtual void OnParametersOverrided(const BoidOverridingParameters&) {}
  virtual float Deviate(float value, float deviation) const;   // how its kind spreads the numbers of a marker
  void OverrideRadiusAndDepth(const BoidOverridingParameters& op);   // for kinds that have a radius

  Ref<SwarmPathPoint> m_StartingPoint;
  float m_Speed = 0, m_SpeedPercentRnd = 0;
  float m_SpeedMultiplier = 1, m_SpeedMultPercentRnd = 0;
  float m_SeparationMultiplier = 0.03f, m_CohesionMultiplier = 1.4f, m_AlignmentMultiplier = 0.1f;
  float m_UpdateProbability = 1;
  float m_MaxSteerF = 1;                 // the longest steering vector of a frame
  float m_TargetRadius = 1;              // nearer than this it keeps from running across its target

  BoidMovingTarget m_Target;
  BoidOverridingParameters m_DefaultParams;
  Vector3 m_Pos, m_Vel, m_Acc;
  float m_Z = 0;                         // its depth
  Vector3 m_TargetVec;                   // to the target, as of the last steering
  float m_TargetDis = 0;
  bool m_Initialized = false;            // by an emitter, or by itself
  bool m_HasSetOut = false;              // once at least
  Ref<SwarmSystem> m_Emitter;

 private:
  Vector3 Separation() const;
};

}  // namespace Talvo
