/*
 * Lets animation clips and animator states act on the scene. Clips call AnimationEventsHandler
 * with the index of a place, and it either spawns an object there, from a pool kept for each
 * marker, or passes the call on to the particles of that place. Apart from this,
 * EarlyAnimatorUpdate steps an animator by hand, and the small state classes at the end set
 * animator parameters or the starting point when a state is entered or left.
 */
#include "presentation/animation/AnimationEvents.h"

#include "core/TransformExtensions.h"
#include "core/boot/MainManager.h"
#include "platform/math/Random.h"

namespace Talvo {

FIELDS(AnimationMarker, InstantiatePrefab, Probability);
FIELDS(AnimationParticles, Particles, UseRotation, UseScaleSign, PlayChildren, Probability);
FIELDS(AnimationEventsHandler, m_AnimationMarkers, m_AnimationParticles);
OPERATIONS(AnimationEventsHandler, SpawnMarker, PlayParticles, StopParticles, PlayParticlesIfExists,
           StopParticlesIfExists, DeactivateObject, DestroyObject);
FIELDS(EarlyAnimatorUpdate, m_Animator);

static void MirrorLike(SceneObject& object, const SceneObject& place) {
  // Keeps the object's own width and takes only the side from the place: a scale of -2 at a place
  // with scale 1 becomes 2.
  SetLocalScaleX(object, std::fabs(object.LocalScale().x) * Sign(place.LocalScale().x));
}

// --- things ----------------------------------------------------------------------------------------------------

SceneObject* AnimationEventsHandler::FindDeactivatedObject(const Pool& objects) {
  for (const Ref<SceneObject>& object : objects)
    if (object && !object->ActiveInHierarchy()) return object;
  return nullptr;
}

void AnimationEventsHandler::SpawnMarker(int i) {
  // A negative index turns into a huge unsigned number, so the one bounds check below catches it
  // too.
  const auto index = static_cast<std::size_t>(i);
  if (index >= m_AnimationMarkers.size() || !m_AnimationMarkers[index]) return;
  const AnimationMarker& marker = *m_AnimationMarkers[index];
  if (!marker.InstantiatePrefab || marker.Probability <= 0) return;
  // A probability of 1 or more needs no draw; at 0.25 a draw of 0.25 or above spawns nothing.
  if (marker.Probability < 1 && Random::Shared().Value() >= marker.Probability) return;

  // The pools have to match the list of markers before one is looked up, and the reference is
  // taken afterwards because resizing may move them.
  m_MarkersPool.resize(m_AnimationMarkers.size());
  Pool& pool = m_MarkersPool[index];
  const SceneObject& place = marker.Object();
  SceneObject* object = FindDeactivatedObject(pool);
  // An object that was switched off is moved while still inactive, and is switched on only after
  // it has its place and side.
  if (object) {
    object->SetPosition(place.Position());
    object->SetRotation(place.Rotation());
  } else {
    std::erase_if(pool, [](const Ref<SceneObject>& o) { return !o; });   // gone with their scene
    object = &World::Instantiate(*marker.InstantiatePrefab, place.Position(), place.Rotation(),
                                 MainManager::DynamicObjectContainer());
    pool.push_back(object);
  }
  MirrorLike(*object, place);
  object->SetActive(true);
}

void AnimationEventsHandler::OnDestroy() {
  for (Pool& pool : m_MarkersPool)
    for (Ref<SceneObject>& object : pool)
      if (object) World::Destroy(*object);
}

// --- particles -------------------------------------------------------------------------------------------------

void AnimationEventsHandler::PlayParticles(int idx) {
  const auto i = static_cast<std::size_t>(idx);
  if (i < m_AnimationParticles.size() && m_AnimationParticles[i]) m_AnimationParticles[i]->Play();
}
void AnimationEventsHandler::StopParticles(int idx) {
  const auto i = static_cast<std::size_t>(idx);
  if (i < m_AnimationParticles.size() && m_AnimationParticles[i]) m_AnimationParticles[i]->Stop();
}

void AnimationParticles::Play() {
  // A draw equal to the probability still plays, so a draw of exactly 1 passes at probability 1. A
  // place that is switched off plays nothing, yet Stop below still works for it.
  if (!Particles || !IsActiveAndEnabled() || Random::Shared().Value() > Probability) return;
  SceneObject& object = Particles->Object();
  object.SetPosition(Position());
  if (UseRotation) object.SetRotation(Object().Rotation());
  if (UseScaleSign) {
    MirrorLike(object, Object());
    // Reads the world scale, so a mirrored parent counts too, while MirrorLike goes by the local
    // scales.
    Particles->mirrored = Object().WorldScale().x < 0 ? 1 : 0;
  }
  Particles->Play(PlayChildren);
}
void AnimationParticles::Stop() {
  if (Particles) Particles->Stop();
}

// --- the clock -------------------------------------------------------------------------------------------------

void EarlyAnimatorUpdate::OnStart() {
  // Switched off here because OnUpdate moves it on by hand with the game's delta time.
  if (m_Animator) m_Animator->SetEnabled(false);
}
void EarlyAnimatorUpdate::OnUpdate() {
  if (m_Animator) m_Animator->Step(Utils::DeltaTime);
}

// --- states of animators that set its parameters ---------------------------------------------------------------

namespace {

constexpr std::int32_t m_OneShotHash = NameHash("OneShot"), m_ProbabilityHash = NameHash("Probability"),
                       m_TriggerHash = NameHash("Trigger");

class SetOneShotParameterOnStateEnter : public StateBehaviour {
  VARIANT(SetOneShotParameterOnStateEnter, StateBehaviour);

 public:
  void OnStateEnter(Animator& animator) override { animator.SetBool(m_OneShotHash, true); }
};

class SetProbabilityParameterOnStateEnter : public StateBehaviour {
  VARIANT(SetProbabilityParameterOnStateEnter, StateBehaviour);

 public:
  // Each entry makes a new draw, and leaving the state sets the parameter back to 0.
  void OnStateEnter(Animator& animator) override { animator.SetFloat(m_ProbabilityHash, Random::Shared().Value()); }
  void OnStateExit(Animator& animator) override { animator.SetFloat(m_ProbabilityHash, 0); }
};

class SetTriggerParameterFalseOnStateEnter : public StateBehaviour {
  VARIANT(SetTriggerParameterFalseOnStateEnter, StateBehaviour);

 public:
  void OnStateEnter(Animator& animator) override { animator.SetBool(m_TriggerHash, false); }
};

class SetTriggerParameterFalseOnStateExit : public StateBehaviour {
  VARIANT(SetTriggerParameterFalseOnStateExit, StateBehaviour);

 public:
  void OnStateExit(Animator& animator) override { animator.SetBool(m_TriggerHash, false); }
};

class StartAtRandomFirstTime : public StateBehaviour {
  VARIANT(StartAtRandomFirstTime, StateBehaviour);

 public:
  void OnStateEnter(Animator& animator) override {
    // The flag is cleared before Play is called, so if Play enters the state again there is no
    // second jump.
    if (std::exchange(m_IsFirstTime, false)) animator.Play(animator.CurrentState().shortNameHash, Random::Shared().Value());
  }

 private:
  bool m_IsFirstTime = true;
};

FIELDS(SetOneShotParameterOnStateEnter);
FIELDS(SetProbabilityParameterOnStateEnter);
FIELDS(SetTriggerParameterFalseOnStateEnter);
FIELDS(SetTriggerParameterFalseOnStateExit);
FIELDS(StartAtRandomFirstTime);

}  // namespace
}  // namespace Talvo
