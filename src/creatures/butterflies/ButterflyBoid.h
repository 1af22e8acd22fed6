#pragma once
// A butterfly that flies along paths: it turns softly, brakes where it will stop, looks where it flies, and flutters.

#include "core/boids/CruisingBoid.h"
#include "presentation/animation/SimpleSpriteAnimator.h"

namespace Talvo {

class ButterflyBoid : public CruisingBoid {
  COMPONENT(ButterflyBoid, CruisingBoid);

 public:
  bool EnableMovement = true;            // else it stays where it is and only beats its wings
  Ref<SimpleSpriteAnimator> SimpleAnimator;

  void SetFlightDirection(const Vector3& direction) { m_FlightDirection = Vector2(direction); }

  void ExternalAwake() override;
  void Reset() override;

 protected:
  void OnNewTargetPathIdx() override;
  void UpdateMovement() override;
  void UpdateVisual() override;

 private:
  float BrakeTo(const IBoidTarget& target, float distance) const;

  float m_DirectionChangeSmoothTime = 0.5f;
  float MinVelocityPercent = 1;          // where it stops, and full speed
  float BreakingDistance = 0;            // that far before it; 0: it never brakes
  float m_NoiseFrequency = 0.25f, m_NoiseAmplitude = 2.7f;         // it strays
  float m_SubNoiseFrequency = 3.5f, m_SubNoiseAmplitude = 0.3f;    // and bobs up and down
  float m_SubNoisePercentRnd = 0;        // the part of these two that may be missing

  Vector2 m_FlightDirection, m_DirectionChangeVelocity{1, 1};
  Vector2 m_PreviousTargetPos;
  Vector2 m_NoiseSeed;
  float m_InstanceSubNoiseFrequency = 3.5f, m_InstanceSubNoiseAmplitude = 0.3f;
};

// Butterflies that the story sets moving together.
class ButterflyCollection : public Component {
  COMPONENT(ButterflyCollection, Component);

 public:
  std::vector<Ref<ButterflyBoid>> Butterflies;
};

}  // namespace Talvo
