#pragma once
// A fish that glides along paths: it keeps up with targets that move, and dawdles around those that rest.

#include "core/boids/CruisingBoid.h"
#include "presentation/animation/SimpleSpriteAnimator.h"

namespace Talvo {

class FishBoid : public CruisingBoid {
  COMPONENT(FishBoid, CruisingBoid);

 public:
  static constexpr int TURN_ANIMATION = 1;

  FishBoid() { m_Speed = 2; }
  float CurrentSpeed() const { return m_CurrentSpeed; }
  Vector3 SwimDirection() const { return m_SwimDirection; }

  void ExternalAwake() override;
  void Reset() override { m_SwimDirection = {}; }

 protected:
  void OnNewTargetPathIdx() override;
  void UpdateMovement() override;
  void UpdateWaitting() override { MoveBoid(); }   // it swims on at its target
  void UpdateVisual() override;

 private:
  void MoveBoid();
  float GoalSpeed(Vector2 way, float targetSpeed) const;

  Ref<SimpleSpriteAnimator> m_Animator;
  float m_DirectionChangeSmoothTime = 0.15f;
  float m_MinSpeed = 0.4f;                 // around a target that rests
  float m_CatchUpSpeed = 1;                // more than a target that swims ahead
  float m_AccelerationSmoothTime = 0.5f;
  float m_IdleDistance = 2;                // that near it is with its target
  float m_NoiseFrequency = 0.25f, m_NoiseAmplitude = 0.5f, m_NoiseAmplitudeAccel = 0.6f;   // its picture sways
  float m_RotationSpeed = 360;             // degrees per second

  Vector2 m_SwimDirection, m_DirectionChangeVelocity;
  float m_CurrentSpeed = 0, m_Acceleration = 0;
  Vector3 m_LastTargetPosition;
  Vector2 m_NoiseSeed;
  float m_CurrentNoiseAmplitude = 0;
};

}  // namespace Talvo
