// What answers her weight: by an animation, by particles, by swinging, by sinking.

#include "audio/AudioManager.h"
#include "audio/SoundIds.h"
#include "core/TransformExtensions.h"
#include "core/boot/MainManager.h"
#include "core/time/Timer.h"
#include "platform/animation/Animator.h"
#include "platform/drawing/ParticleSystem.h"
#include "platform/math/Random.h"
#include "platform/physics/RigidBody.h"
#include "platform/system/Clock.h"
#include "save/progress/AchievementManager.h"
#include "world/heavy/BaseHeavyTriggeredObject.h"

namespace Talvo {

// --- animations --------------------------------------------------------------------------------------------------

// The animator's "State" follows.
class HeavyTriggerAnimatorObject : public BaseHeavyTriggeredObject {
  COMPONENT(HeavyTriggerAnimatorObject, BaseHeavyTriggeredObject);

 public:
  void OnEnable() override {
    BaseHeavyTriggeredObject::OnEnable();
    // OnEnable of the base has just set Idle. None differs from it, so the next update sends the
    // parameter again even if it was Idle before.
    m_LastParameterState = State::None;
  }
  void OnUpdate() override {
    BaseHeavyTriggeredObject::OnUpdate();
    // Compared after the base update, so the animator hears of a change in the same frame. The
    // exchange stores the state even without an animator.
    if (std::exchange(m_LastParameterState, m_State) != m_State && m_Animator)
      m_Animator->SetInteger("State", static_cast<int>(m_State));
  }

 protected:
  Ref<Animator> m_Animator;

 private:
  State m_LastParameterState = State::None;   // as it was told
};
FIELDS(HeavyTriggerAnimatorObject, m_Animator);

// Shakes, so that the player sees that it can be moved.
class HintableHeavyTriggerAnimatorObject : public HeavyTriggerAnimatorObject {
  COMPONENT(HintableHeavyTriggerAnimatorObject, HeavyTriggerAnimatorObject);

 protected:
  void OnStateChanged(State, State newState) override {
    // Both ends count. The previous state is ignored, so with the defaults it shakes when she
    // steps on lightly and also when she goes from heavy to light while standing there.
    if (m_MinHintState <= newState && newState <= m_MaxHintState && m_Animator) m_Animator->SetTrigger("Shake");
  }

 private:
  State m_MinHintState = State::GroundAgility, m_MaxHintState = State::GroundAgility;
};
FIELDS(HintableHeavyTriggerAnimatorObject, m_MinHintState, m_MaxHintState);

// Breaks for good under her weight.
class RageRock : public HintableHeavyTriggerAnimatorObject {
  COMPONENT(RageRock, HintableHeavyTriggerAnimatorObject);

 protected:
  void OnStateChanged(State prevState, State newState) override {
    HintableHeavyTriggerAnimatorObject::OnStateChanged(prevState, newState);
    // The order of the two tests matters: a light state returns before the exchange and leaves the
    // flag alone. The first state from GroundHeavy up sets it and goes on, and later ones find it
    // set, so the achievement is counted once.
    if (newState < State::GroundHeavy || std::exchange(m_IsDestroyed, true)) return;
    if (AchievementManager* achievements = MainManager::AchievementManager())
      achievements->IncreaseAchivement(AchievementManager::AchivementType::Z2_INUKSUIT);
  }
  void ListSaved(SavedFields& saved) override {
    saved("IsDestroyed", m_IsDestroyed);
    // Writing ends here, and so does reading a whole rock. A rock that was read as broken is
    // switched off and put straight into its broken pose, without passing through OnStateChanged
    // or counting the achievement again.
    if (!saved.IsReading() || !m_IsDestroyed) return;
    SetEnabled(false);
    if (m_Animator) m_Animator->Play("break_idle");
  }

 private:
  bool m_IsDestroyed = false;
};
FIELDS(RageRock);

// A mushroom that sways, and wakes something.
class SetasCuevaHeavyTrigger : public BaseHeavyTriggeredObject {
  COMPONENT(SetasCuevaHeavyTrigger, BaseHeavyTriggeredObject);

 protected:
  void OnStateChanged(State prevState, State newState) override {
    // Reacts to pressure being added, not to it changing while she is heavy. With the default
    // minimum, Idle to GroundAgility waves lightly and GroundAgility to GroundHeavy waves
    // strongly, but GroundHeavy back to GroundAgility does nothing.
    if (prevState > State::GroundAgility || newState < MinStateToWave) return;
    const bool strong = newState > State::GroundAgility;
    // The particles are chosen before the null check, so a missing strong system is not replaced
    // by the light one.
    if (ParticleSystem* particles = strong ? ParticlesCube : Particles) particles->Play();
    if (Animator) Animator->Play(strong ? NameId("Ondulacion") : NameId("OndulacionLeve"));
    AudioManager::Post(AudioEvent, &Object());
    // Reached only when it also waves, so a MinStateToActivate below MinStateToWave does not wake
    // the object any earlier. Nothing here puts it back to sleep.
    if (newState >= MinStateToActivate && ToActivate) ToActivate->SetActive(true);
  }

 private:
  State MinStateToWave = State::GroundAgility, MinStateToActivate = State::GroundAgility;
  Ref<platform::Animator> Animator;
  Ref<ParticleSystem> Particles, ParticlesCube;   // lightly, and with weight
  AudioEventRef AudioEvent;
  Ref<SceneObject> ToActivate;
};
FIELDS(SetasCuevaHeavyTrigger, MinStateToWave, MinStateToActivate, Animator, Particles, ParticlesCube, AudioEvent,
       ToActivate);

// --- particles ---------------------------------------------------------------------------------------------------

class ParticlesHeavyTriggerObject : public BaseHeavyTriggeredObject {
  COMPONENT(ParticlesHeavyTriggerObject, BaseHeavyTriggeredObject);

 public:
  struct ParticleSettings {
    BaseHeavyTriggeredObject::State State = BaseHeavyTriggeredObject::State::Idle;
    Ref<ParticleSystem> Particles;
    RECORD(ParticleSettings);
  };

  void OnCreate() override {
    // Cleared before the base OnCreate runs, so that the base already finds it false.
    m_Save = false;
    BaseHeavyTriggeredObject::OnCreate();
  }

 protected:
  void OnStateChanged(State, State newState) override {
    // A change during the cool-down is dropped, not kept for later. Enabled is tested here because
    // OnTriggerExit can also change the state, without an update.
    if (!Enabled() || (m_Timer.IsStarted() && !m_Timer.IsElapsed())) return;
    // The draw comes first: with PlayRandomPercentage at 0.25, a draw of 0.4 plays nothing.
    // Neither a failed draw nor a state without particles uses up the one shot or starts the
    // cool-down.
    if (Random::Shared().Value() > PlayRandomPercentage || !PlayParticles(newState)) return;
    if (IsOneShot) SetEnabled(false);
    else m_Timer.Start(CoolDown);
  }

 private:
  bool PlayParticles(State state) {
    // With entries for GroundAgility and MidLandHeavy, SlowLandHeavy takes the GroundAgility one.
    // If the entry found has no particles, the search does not go on to a lower one.
    const ParticleSettings* fitting = FindFitting(Particles, &ParticleSettings::State, state);
    if (!fitting || !fitting->Particles) return false;
    fitting->Particles->Play();
    return true;
  }

  std::vector<ParticleSettings> Particles;   // of a state and those above it
  bool IsOneShot = true;                     // until it is enabled again
  float CoolDown = 0;                        // seconds
  float PlayRandomPercentage = 1;            // 0..1
  Timer m_Timer;
};
FIELDS(ParticlesHeavyTriggerObject::ParticleSettings, State, Particles);
FIELDS(ParticlesHeavyTriggerObject, Particles, IsOneShot, CoolDown, PlayRandomPercentage);

// --- bodies ------------------------------------------------------------------------------------------------------

// Hanging things that swing a little by themselves, and are knocked away from her weight.
class MoveInteractiveRigidBodies : public BaseHeavyTriggeredObject {
  COMPONENT(MoveInteractiveRigidBodies, BaseHeavyTriggeredObject);

  // With the default HeavyForce of 1.8 these give 0.36, 1.8, 2.25 and 2.7, before distance and
  // chance change them.
  static constexpr float kGroundHeavyForceMultiplier = 0.2f, kSlowHeavyForceMultiplier = 1,
                         kMidHeavyForceMultiplier = 1.25f, kFastHeavyForceMultiplier = 1.5f;
  static constexpr float m_SqrMaxLinearSpeed = 25, m_MaxAngularSpeed = 720;   // faster ones are left alone

 public:
  void OnCreate() override {
    m_Save = false;
    BaseHeavyTriggeredObject::OnCreate();
  }
  void OnPhysics() override {
    // A period of zero must not reach the division below.
    if (SwingForce <= 0 || SwingPeriod <= 0) return;
    m_Time += Clock::FixedStep;
    for (std::size_t i = 0; i < m_MovableRigidBodies.size(); ++i) {
      // The phase is counted in turns and depends on the index, so the bodies do not all swing
      // together, yet each keeps its own rhythm from step to step. With a period of 4, a time of 1
      // and a phase of 0, the sine is 1 and the whole SwingForce points along positive x.
      const float phase = PerlinNoise(static_cast<float>(i) / 10, 3);
      if (RigidBody* body = m_MovableRigidBodies[i])
        body->AddForce({std::sin(2 * Pi * (m_Time / SwingPeriod + phase)) * SwingForce, 0});
    }
  }

 protected:
  void OnStateChanged(State, State newState) override {
    switch (newState) {
      case State::GroundHeavy: return Shake(HeavyForce * kGroundHeavyForceMultiplier);
      case State::SlowLandHeavy: return Shake(HeavyForce * kSlowHeavyForceMultiplier);
      case State::MidLandHeavy: return Shake(HeavyForce * kMidHeavyForceMultiplier);
      case State::FastLandHeavy: return Shake(HeavyForce * kFastHeavyForceMultiplier);
      // Idle and GroundAgility knock nothing, so stepping on lightly or leaving has no effect on
      // the bodies.
      default: return;
    }
  }

 private:
  void Shake(float force) {
    const Vector2 girl(Utils::MainCharacterPosition);
    for (RigidBody* body : m_MovableRigidBodies) {
      // The distance is tested before it is squared and used as a divisor.
      if (!body || MaxDistance <= 0) continue;
      const Vector2 way = Vector2(body->Position()) - girl;
      // Falls off with the square of the distance. With MaxDistance at 10, a body 5 away gets 1 -
      // 25 / 100 = 0.75 of the force before the random deviation; at 10 nothing is left, and
      // beyond that the factor is negative.
      const float push = Utils::GetRandomPercentualDeviation(
          (1 - LengthSquared(way) / (MaxDistance * MaxDistance)) * force, RandomPercentage);
      // The linear limit is a square: 25 stands for a speed of 5. Without these limits repeated
      // landings could keep adding speed to a body that already moves fast.
      if (push <= 0 || LengthSquared(body->Velocity()) >= m_SqrMaxLinearSpeed ||
          std::abs(body->AngularVelocity()) >= m_MaxAngularSpeed) continue;
      // The push is purely horizontal and away from her; a body with exactly her x goes towards
      // negative x. It acts at her position instead of the body's centre, so it can turn the body
      // as well.
      body->AddImpulseAt({way.x > 0 ? push : -push, 0}, girl);
    }
  }

  float MaxDistance = 10;                    // from her
  float SwingForce = 0.2f, SwingPeriod = 4;  // seconds
  float HeavyForce = 1.8f;
  float RandomPercentage = 0.5f;
  std::vector<Ref<RigidBody>> m_MovableRigidBodies;
  float m_Time = 0;
};
FIELDS(MoveInteractiveRigidBodies, MaxDistance, SwingForce, SwingPeriod, HeavyForce, RandomPercentage,
       m_MovableRigidBodies);

// --- the balloon -------------------------------------------------------------------------------------------------

// Hangs at one height, and sinks to another under her weight.
class AirBalloonComponent : public BaseHeavyTriggeredObject {
  COMPONENT(AirBalloonComponent, BaseHeavyTriggeredObject);
  using Sounds = SoundIds::EVENTS;

 public:
  void OnEnable() override {
    BaseHeavyTriggeredObject::OnEnable();
    // The exchange lets the sound play on the first enabling and not on later ones. The flag is
    // saved too.
    if (!std::exchange(m_IsUnlocked, true)) AudioManager::Post(Sounds::PLAY_SFX_DESERT_PUZZLE_BALLOON_UNLOCK, &Object());
  }
  void OnUpdate() override {
    BaseHeavyTriggeredObject::OnUpdate();
    // The base update has already run, so this uses the state of the current frame. Every state
    // from GroundHeavy up shares the lower target.
    SceneObject* target = m_State < State::GroundHeavy ? m_IdleObject : m_HeavyObject;
    if (!target) return;
    // With the defaults it rises at 1 when she is off it and at 0.75 when she stands on it
    // lightly, while the heavy states move it at 2.5.
    const float speed = m_State <= State::Idle            ? m_RegularSpeed
                        : m_State == State::GroundAgility ? m_AgilitySpeed
                                                          : m_HeavySpeed;
    // Only the height follows the target, and MoveTowards stops at it without overshooting. The
    // target is read anew each frame, so it may itself move.
    Object().SetPosition(WithY(Position(), MoveTowards(Position().y, target->Position().y, speed * Utils::DeltaTime)));
  }

 protected:
  void OnStateChanged(State prevState, State newState) override {
    // Only crossing the border at GroundHeavy makes a sound. A change from GroundHeavy to
    // SlowLandHeavy, for example, is silent.
    const bool wasHeavy = prevState >= State::GroundHeavy, isHeavy = newState >= State::GroundHeavy;
    if (wasHeavy && !isHeavy) {
      AudioManager::Post(Sounds::PLAY_SFX_DESERT_PUZZLE_BALLOON_IDLE, &Object());
      AudioManager::Post(Sounds::PLAY_SFX_DESERT_PUZZLE_BALLOON_UP, &Object());
    } else if (!wasHeavy && isHeavy) {
      AudioManager::Post(Sounds::STOP_SFX_DESERT_PUZZLE_BALLOON_IDLE, &Object());
    }
  }
  void ListSaved(SavedFields& saved) override {
    // The same calls serve writing and reading: the locals start from the present position, and
    // the balloon is moved only after a read.
    Vector3 position{Position().x, Position().y};
    saved("PositionX", position.x);
    saved("PositionY", position.y);
    saved("IsUnlocked", m_IsUnlocked);
    if (saved.IsReading()) Object().SetPosition(position);
  }

 private:
  Ref<SceneObject> m_IdleObject, m_HeavyObject;   // at the two heights
  float m_RegularSpeed = 1, m_AgilitySpeed = 0.75f, m_HeavySpeed = 2.5f;
  bool m_IsUnlocked = false;
};
FIELDS(AirBalloonComponent, m_IdleObject, m_HeavyObject, m_RegularSpeed, m_AgilitySpeed, m_HeavySpeed);

}  // namespace Talvo
