// Flat eels of pictures: a head that bobs before a trail, and a train of heads and bodies along a curve.

#include "core/boot/MainManager.h"
#include "core/time/Timer.h"
#include "platform/animation/Animator.h"
#include "platform/drawing/Renderer.h"
#include "platform/math/Random.h"
#include "world/movers/FollowBezier.h"

namespace Talvo {

// Bobs and tilts the head on one sine wave of world time, and hands out particles from a pool of
// fixed size by a timer. What a particle does is left to PlayParticle in a derived class; here it
// does nothing.
class EelComponent : public Component {
  COMPONENT(EelComponent, Component);

 public:
  virtual void PlayParticle(Animator*) {}   // none: all of them are busy

  void OnCreate() override {
    m_Head = Object().GetInChildren<SpriteRenderer>(true);
    m_TrailRenderer = Object().GetInChildren<TrailRenderer>(true);
    if (m_TrailRenderer) {
      m_TrailRenderer->sortingLayer = SortingLayerNamed(m_SortingLayer);
      m_TrailRenderer->sortingOrder = m_SortingOrder;
    }
    // Frequency and amplitude are drawn separately, though from the same deviation, so eels with
    // equal settings can still differ.
    m_InstanceHeadFrequency = Utils::GetRandomPercentualDeviation(m_HeadMovementFrequency, m_HeadMovementPrecentualDeviation);
    m_InstanceHeadAmplitude = Utils::GetRandomPercentualDeviation(m_HeadMovementAmplitude, m_HeadMovementPrecentualDeviation);
    // Shifts the wave by up to half its length, so that eels created together don't bob in step.
    m_HeadMovementOffset = Random::Shared().Value() * Pi;
    // Makes empty places only; FindParticle fills them when needed. Without a particle to copy
    // there are no places, so its loop never reaches the copying.
    if (m_Particle) m_AllParticles.resize(static_cast<std::size_t>(Max(m_NumMaxParticles, 0)));
  }
  void OnEnable() override {
    if (m_Particle) StartEmitter();
  }
  void OnUpdate() override {
    if (m_ParticleEmitterTimer.IsElapsed()) {
      // Gets null when no place is free, so an override must allow for it. The timer starts again
      // either way, and the next try comes after another interval.
      PlayParticle(FindParticle());
      StartEmitter();
    }
    if (!MoveHead || !m_Head) return;
    const float phase = Utils::Time * m_InstanceHeadFrequency + m_HeadMovementOffset;
    const Vector3 position = m_Head->Object().LocalPosition();
    // Height is replaced, not added to, so the head swings about local height 0, whatever it was
    // set to before.
    m_Head->Object().SetLocalPosition({position.x, m_InstanceHeadAmplitude * std::sin(phase), position.z});
    // Tilt runs ahead of the bob: at phase 0 the head is at mid height but already turned by 15 *
    // sin(1.86), about 14.4 degrees.
    const float angle = m_HeadMovementMaxAngle * std::sin(phase + m_HeadRotationSyncOffset);
    m_Head->Object().SetLocalRotation(Quaternion::AroundZ(angle));
  }
  // Particles hang under the shared container and not under the eel, so they must be destroyed
  // here. The emptied places stay, and are filled anew once the eel is enabled again.
  void OnDisable() override {
    for (Ref<Animator>& particle : m_AllParticles) {
      if (particle) World::Destroy(particle->Object());
      particle = nullptr;
    }
  }

 private:
  static constexpr const char* kParticleIdleAnimation = "Idle";

  void StartEmitter() { m_ParticleEmitterTimer.Start(m_Time + m_TimeDeviation * Random::Shared().Value()); }
  // The first place that is empty or idle wins. A particle counts as free while its animator is in
  // the idle state, so the caller must start another state or the same one is handed out again.
  Animator* FindParticle() {                // one that rests, or a new one in a free place
    for (Ref<Animator>& particle : m_AllParticles) {
      if (!particle) particle = &World::Instantiate(*m_Particle, MainManager::DynamicObjectContainer());
      else if (!particle->CurrentState().IsName(kParticleIdleAnimation)) continue;
      return particle;
    }
    return nullptr;
  }

  std::string m_SortingLayer = "Character";
  int m_SortingOrder = 100;
  bool MoveHead = false;
  float m_HeadMovementPrecentualDeviation = 0;   // 0..1, of the next two
  float m_HeadMovementFrequency = 1, m_HeadMovementAmplitude = 1;
  float m_HeadMovementMaxAngle = 15;        // degrees
  float m_HeadRotationSyncOffset = 1.86f;   // radians, ahead of its movement
  Ref<Animator> m_Particle;
  float m_Time = 0.5f, m_TimeDeviation = 0.5f;   // seconds between particles: at least, and at most so many more
  int m_NumMaxParticles = 10;
  Ref<SpriteRenderer> m_Head;
  Ref<TrailRenderer> m_TrailRenderer;
  std::vector<Ref<Animator>> m_AllParticles;
  Timer m_ParticleEmitterTimer;
  float m_InstanceHeadFrequency = 1, m_InstanceHeadAmplitude = 1, m_HeadMovementOffset = 0;
};
FIELDS(EelComponent, m_SortingLayer, m_SortingOrder, MoveHead, m_HeadMovementPrecentualDeviation,
       m_HeadMovementFrequency, m_HeadMovementAmplitude, m_HeadMovementMaxAngle, m_HeadRotationSyncOffset, m_Particle,
       m_Time, m_TimeDeviation, m_NumMaxParticles);

// Lets out copies at even intervals, first the head and then bodies, and gives each a follower on
// the same curve. Since they share one speed, time becomes distance: 0.1 of the curve a second and
// 0.3 seconds leave 0.03 of the curve between neighbours.
class EelFollowBezier : public Component {
  COMPONENT(EelFollowBezier, Component);

 public:
  void OnStart() override { m_InstantiateTimer.Start(TimeSpacing); }
  void OnUpdate() override {
    // With NumBodies at 5, the count stops at 4: the head and three bodies.
    if (!m_InstantiateTimer.IsElapsed() || InstanceCount >= NumBodies - 1) return;
    const SceneObject* original = InstanceCount == 0 ? Head : Body;
    if (original) Release(World::Instantiate(*original, &Object()));
    m_InstantiateTimer.Start(TimeSpacing);
    // Counts even when there was nothing to copy, so a missing head leaves its gap and the bodies
    // still follow.
    ++InstanceCount;
  }

 private:
  static constexpr float FirstStep = 0.015f;   // of the curve: where it looks at first

  void Release(SceneObject& part) const {
    // The copy is a child of this object, so a zero local position starts it exactly here.
    part.SetLocalPosition({});
    part.SetLocalRotation({});
    part.SetLocalScale(SpawnScale);
    FollowBezier& follower = part.AddComponent<FollowBezier>();
    follower.m_Bezier = m_Bezier;
    follower.m_Speed = m_Speed;
    follower.m_Orientate = true;
    // Measured from the curve back to this object: if the curve sets out to the right, the
    // difference points left and the angle is 180 degrees. Without a curve the follower keeps its
    // own initial angle.
    if (m_Bezier) follower.m_InitialAngle = SignedAngle({1, 0}, Vector2(Position() - m_Bezier->GetPointAt(FirstStep)));
  }

  Ref<BezierCurve> m_Bezier;
  float m_Speed = 0.1f;                     // parts of the curve a second
  Ref<SceneObject> Head, Body;
  int NumBodies = 5;                        // one more than come
  float TimeSpacing = 0.3f;                 // seconds
  Vector3 SpawnScale{1, 1, 1};
  Timer m_InstantiateTimer;
  int InstanceCount = 0;
};
FIELDS(EelFollowBezier, m_Bezier, m_Speed, Head, Body, NumBodies, TimeSpacing, SpawnScale);

// Marks the splash of a bird that becomes an eel.
class BirdToEelSplash : public Component {
  COMPONENT(BirdToEelSplash, Component);
};
FIELDS(BirdToEelSplash);

}  // namespace Talvo
