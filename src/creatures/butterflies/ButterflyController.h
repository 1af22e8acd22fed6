#pragma once
// Single butterflies that decorate a level: they rest until something startles them.

#include "creatures/swarms/BaseBoid.h"
#include "platform/animation/Animator.h"
#include "world/triggers/RemoteTriggerableObject.h"

namespace Talvo {

class BaseButterfly : public BaseBoid, public RemoteTriggerableObject {
  COMPONENT(BaseButterfly, BaseBoid);

 public:
  void OnColliderEnterTrigger(Collider&) override { m_FlyAwayTriggered = true; }
  void OnColliderExitTrigger(Collider&) override {}

  void Initialize(SwarmPathPoint& startingPoint) override;
  void OnEnable() override;              // a used one begins again at its marker

 protected:
  void Dress();                          // its own size, colour and rhythm; it rests or flies as it is told to
  void PlayFlight();
  float Noise(float frequency, Vector2 row) const;   // around 0, half a unit to each side
  // Where the flutter has it now: it strays by `strength`, and bobs. The rows keep kinds of butterflies apart.
  Vector3 Flutter(float strength, Vector2 upRow, Vector2 bobRow) const;

  bool m_StartAtRest = true;
  float m_FlyAwayDelay = 0;              // seconds after it was startled
  bool m_Rescale = false;
  float m_Scale = 1, m_ScaleDeviation = 0;
  bool m_UseTint = false;
  std::vector<Color> m_TintColors;       // one of them
  float m_NoiseFrequency = 0, m_NoiseAmplitude = 0, m_SubNoiseFrequency = 0, m_SubNoiseAmplitude = 0;
  bool m_AdditiveNoise = false;          // the flutter carries it off its way

  Ref<Animator> m_Animator;
  bool m_FlyAwayTriggered = false, m_isFlying = false;
  float m_NoiseSeed = 0;
  float m_T = 0;                         // of the flutter
};

// Flies off along a graph of markers.
class NewButterflyController : public BaseButterfly {
  COMPONENT(NewButterflyController, BaseButterfly);

 public:
  void Initialize(SwarmPathPoint& startingPoint) override;
  void FlyAway();
  void OnStart() override;
  void OnUpdate() override;

 private:
  float m_FlyAwayDelayDeviation = 0;
};

// Flies off in one direction and is gone. One that does not rest flutters around its markers until then.
class ButterflyController : public BaseButterfly {
  COMPONENT(ButterflyController, BaseButterfly);

 public:
  void FlyAway();
  void OnStart() override;
  void OnUpdate() override;

 private:
  void UpdateFlyAway();
  void UpdateFlutter();

  Vector3 m_FlyAwayDirection{0, 1, 0}, m_DirectionDeviation;
  float m_SpeedDeviation = 0;
  float m_LifeSpan = 0;                  // the distance after which it is gone
  Vector3 m_InitialPos, m_Perp;          // across its direction
};

}  // namespace Talvo
