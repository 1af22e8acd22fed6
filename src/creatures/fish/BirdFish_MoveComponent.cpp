/*
 * Moves a fish in a straight line at a speed that random strokes push up. A swim timer offers a
 * stroke at fixed intervals; a stroke raises the acceleration, and UpdateSpeed turns that into
 * speed before the fish is moved. A second timer can switch the fish off after a while.
 */
#include "audio/AudioManager.h"
#include "audio/SoundIds.h"
#include "core/time/Timer.h"
#include "platform/math/Random.h"
#include "presentation/animation/SimpleSpriteAnimator.h"

namespace Talvo {

// A flying fish that crosses the picture stroke by stroke.
class BirdFish_MoveComponent : public Component {
  COMPONENT(BirdFish_MoveComponent, Component);

  static constexpr int SWIM_ANIMATION_INDEX = 1;
  static constexpr float StrokeProbability = 0.6f;

 public:
  void OnStart() override {
    // Made one unit long, so that speed alone sets the distance covered.
    m_Direction = Normalize(m_Direction);
    m_DeactivateTimer.Start(m_TimeToDeactivate);
    // Kept before the first stroke changes it; UpdateSpeed uses it as the floor when UseOldWay is
    // off.
    m_InitialAcceleration = m_Acceleration;
    m_SwimTimer.Start(m_CheckSwimTime);
  }

  void OnUpdate() override {
    if (m_SwimTimer.IsElapsed()) {
      m_SwimTimer.Start(m_CheckSwimTime);
      // Six chances in ten succeed, so with a check every 2 seconds a stroke comes about every 3.3
      // seconds on average.
      if (Random::Shared().Value() < StrokeProbability) Impulse();
    }
    UpdateSpeed(Utils::DeltaTime);
    m_Transform->Translate(m_Direction * (m_Speed * Utils::DeltaTime));
    if (m_DeactivateAfterTime && m_DeactivateTimer.IsElapsed()) {
      AudioManager::Post(m_AudioDeactivateEvent);
      Object().SetActive(false);
    }
  }

 private:
  void Impulse() {
    m_SimpleAnimator->PlayAnimation(SWIM_ANIMATION_INDEX);
    AudioManager::Post(SoundIds::EVENTS::PLAY_SFX_FISH_FLYBY, &Object());
    // The old way drops what is left of the last stroke: the acceleration is 2 again. Otherwise
    // the new one comes on top: 1.5 left gives 3.5.
    m_Acceleration = (UseOldWay ? 0 : m_Acceleration) + m_ImpulseForce;
  }

  void UpdateSpeed(float dt) {
    if (UseOldWay) {
      // A stroke of 2 with a drag of 0.5 wears off in 4 seconds. As the acceleration never goes
      // below 0, speed here climbs towards the maximum and doesn't fall back.
      m_Acceleration = Max(0.0f, m_Acceleration - m_Drag * dt);
      m_Speed = Clamp(m_Speed + m_Acceleration * dt, m_MinSpeed, m_MaxSpeed);
    } else {
      // Speed is built from the minimum each frame and not carried over, so it sinks again as the
      // acceleration does.
      m_Speed = Clamp(m_MinSpeed + m_Acceleration * dt, m_MinSpeed, m_MaxSpeed);
      m_Acceleration = Max(m_InitialAcceleration, m_Acceleration - m_Drag * dt);
    }
  }

  Vector3 m_Direction{1, 0};
  float m_MaxSpeed = 2.5f, m_MinSpeed = 1;   // units per second
  float m_ImpulseForce = 2;                  // acceleration that a stroke gives
  float m_Acceleration = 0;
  float m_Drag = 0.5f;                       // of the acceleration, per second
  Ref<SimpleSpriteAnimator> m_SimpleAnimator;
  Ref<SceneObject> m_Transform;
  bool m_DeactivateAfterTime = false;
  float m_TimeToDeactivate = 1;              // seconds
  AudioEventRef m_AudioDeactivateEvent;
  bool UseOldWay = true;                     // strokes add up
  float m_CheckSwimTime = 2;                 // seconds between strokes, or chances of one
  float m_Speed = 0, m_InitialAcceleration = 0;
  Timer m_DeactivateTimer, m_SwimTimer;
};
FIELDS(BirdFish_MoveComponent, m_Direction, m_MaxSpeed, m_MinSpeed, m_ImpulseForce, m_Acceleration, m_Drag,
       m_SimpleAnimator, m_Transform, m_DeactivateAfterTime, m_TimeToDeactivate, m_AudioDeactivateEvent, UseOldWay,
       m_CheckSwimTime);

}  // namespace Talvo
