// Gears that turn step by step and rest in between.

#include "audio/AudioManager.h"
#include "audio/SoundIds.h"
#include "core/time/Easing.h"
#include "core/time/Timer.h"
#include "platform/animation/Animator.h"
#include "platform/physics/Collider.h"
#include "world/machines/Level.h"

namespace Talvo {

// Always on in one direction.
class GearComponent : public Component {
  COMPONENT(GearComponent, Component);

 public:
  enum class State { Idle = 0, Moving = 1 };

  void OnStart() override {
    // Begins with a rest, so the first turn comes after m_WaitTime, 2 seconds by default.
    EnterIdle();
    ActivateGears();
  }
  void OnUpdate() override {
    if (m_State == State::Moving) {
      RotateSelf();
      // Also runs in the update that ends a turn, so the colliders match the final pose. During
      // the rest nothing rotates here and they can stay as they are.
      UpdateColliders();
    } else if (m_Timer.IsElapsed()) {
      EnterMoving();
    }
  }
  void OnTriggerEnter(Collider& other) override {
    if (Utils::IsPlayer(other.Object())) PostToEmitters(SoundIds::EVENTS::PLAY_SFX_DESERT_MECHANISM_LOOP);
  }
  void OnTriggerExit(Collider& other) override {
    if (Utils::IsPlayer(other.Object())) PostToEmitters(SoundIds::EVENTS::STOP_SFX_DESERT_MECHANISM_LOOP);
  }

 protected:
  virtual void CacheTargetRotation() {
    m_InitialRotation = Object().Rotation();
    // Each step starts from the present rotation, so steps add up: eight of 45 degrees make a full
    // turn. A positive angle around Z is anticlockwise.
    m_TargetRotation = m_InitialRotation * Quaternion::AroundZ(m_AntiClockWise ? m_AngleToRotate : -m_AngleToRotate);
  }
  virtual void OnInterpolationFinished() { EnterIdle(); }

  bool m_AntiClockWise = false;

 private:
  void EnterIdle() {
    m_State = State::Idle;
    // Virtual, so a subclass can choose the direction of the next turn here, before the rest
    // begins.
    CacheTargetRotation();
    m_Timer.Start(m_WaitTime);
  }
  void EnterMoving() {
    m_State = State::Moving;
    // The one timer measures both the rest and the turn, so m_State must tell which of them has
    // elapsed.
    m_Timer.Start(m_TimeToRotate);
    AudioManager::Post(m_AudioEventPlatform, &Object());
  }
  void ActivateGears() {
    for (Animator* gear : m_GearsToActivate)
      if (gear) gear->SetEnabled(true);
    if (m_AudioCollider) m_AudioCollider->SetEnabled(true);
  }
  void RotateSelf() {
    // Slow at both ends: after a quarter of the time the eased value is 0.125, about 5.6 of 45
    // degrees, and after half the time it is 0.5.
    const float way = Utils::Easing::EaseInOutQuad(m_Timer.GetProgressRatio());
    Object().SetRotation(Slerp(m_InitialRotation, m_TargetRotation, way));
    // Must come after the rotation is set, because finishing takes the object's present rotation
    // as the start of the next step.
    if (m_Timer.IsElapsed()) OnInterpolationFinished();
  }
  void UpdateColliders() {
    // With the default limit of 40, a platform at 0 or 180 degrees carries her, and one at 45 does
    // not.
    for (EdgeCollider* platform : m_Platforms)
      if (platform) platform->SetEnabled(IsNearHorizontal(platform->Object(), m_PlatformMinAngle));
  }
  void PostToEmitters(std::uint32_t event) {
    for (SceneObject* emitter : m_SoundEmittersToActivate)
      if (emitter) AudioManager::Post(event, emitter);
  }

  float m_TimeToRotate = 1, m_WaitTime = 2;   // seconds
  float m_AngleToRotate = 45;                 // degrees
  std::vector<Ref<EdgeCollider>> m_Platforms;
  float m_PlatformMinAngle = 40;              // from the horizontal
  AudioEventRef m_AudioEventPlatform;         // at each step
  std::vector<Ref<Animator>> m_GearsToActivate;
  std::vector<Ref<SceneObject>> m_SoundEmittersToActivate;
  Ref<Collider> m_AudioCollider;
  Quaternion m_InitialRotation, m_TargetRotation;
  Timer m_Timer;
  State m_State = State::Idle;
};
FIELDS(GearComponent, m_TimeToRotate, m_AngleToRotate, m_AntiClockWise, m_Platforms, m_PlatformMinAngle, m_WaitTime,
       m_AudioEventPlatform, m_GearsToActivate, m_SoundEmittersToActivate, m_AudioCollider);

// Up, back, down, back.
class BoomerangGearComponent : public GearComponent {
  COMPONENT(BoomerangGearComponent, GearComponent);

 public:
  NESTED_ENUM_TABLE(BoomerangState, Up = 0, Mid = 1, Down = 2);

  void OnStart() override {
    // Must be set before the base starts, which already computes the first target from it.
    m_Direction = m_StartsCounterClockWise ? 1 : -1;
    GearComponent::OnStart();
  }

 protected:
  void CacheTargetRotation() override {
    m_AntiClockWise = WantsToGoUp();
    GearComponent::CacheTargetRotation();
  }
  void OnInterpolationFinished() override {
    // The direction flips on reaching an end, not in the middle. Starting at Mid with direction 1,
    // it turns anticlockwise to Up and the direction becomes -1; it then turns clockwise to Mid
    // and on to Down, where the direction becomes 1 again, and anticlockwise back to Mid.
    if (m_BoomerangState != BoomerangState::Mid) {
      m_BoomerangState = BoomerangState::Mid;
    } else {
      m_BoomerangState = m_Direction > 0 ? BoomerangState::Up : BoomerangState::Down;
      m_Direction = -m_Direction;
    }
    // Comes last, because the base computes the next target from the state and direction just set.
    GearComponent::OnInterpolationFinished();
  }

 private:
  // The test for Up matters when the gear is set to begin there with direction 1: without it the
  // first swing would go further up instead of back.
  bool WantsToGoUp() const { return m_BoomerangState != BoomerangState::Up && m_Direction > 0; }

  BoomerangState m_BoomerangState = BoomerangState::Mid;
  bool m_StartsCounterClockWise = true;
  int m_Direction = 1;                        // of the next swing away from the middle
};
FIELDS(BoomerangGearComponent, m_BoomerangState, m_StartsCounterClockWise);

}  // namespace Talvo
