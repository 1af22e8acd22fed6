#pragma once
// What animations do beside moving pictures: clips and states of animators name these in their data.

#include "core/Game.h"
#include "platform/animation/Animator.h"
#include "platform/drawing/ParticleSystem.h"

namespace Talvo {

// A place on an animated object where things appear.
class AnimationMarker : public Component {
  COMPONENT(AnimationMarker, Component);

 public:
  Ref<SceneObject> InstantiatePrefab;
  float Probability = 0;
};

// A place on an animated object where particles are played.
class AnimationParticles : public Component {
  COMPONENT(AnimationParticles, Component);

 public:
  void Play();
  void Stop();

 private:
  Ref<ParticleSystem> Particles;
  bool UseRotation = true;
  bool UseScaleSign = true;                    // mirrored where the place is
  bool PlayChildren = false;
  float Probability = 1;
};

// Beside an animator: the operations that its clips call, by the index of a place.
class AnimationEventsHandler : public Component {
  COMPONENT(AnimationEventsHandler, Component);

 public:
  void SpawnMarker(int i);                     // what has been switched off since is used again
  void PlayParticles(int idx);
  void StopParticles(int idx);
  void PlayParticlesIfExists(int idx) { PlayParticles(idx); }
  void StopParticlesIfExists(int idx) { StopParticles(idx); }
  void DeactivateObject() { Object().SetActive(false); }
  void DestroyObject() { World::Destroy(Object()); }

  void OnDestroy() override;                   // with everything that it spawned

 private:
  using Pool = std::vector<Ref<SceneObject>>;
  static SceneObject* FindDeactivatedObject(const Pool& objects);

  std::vector<Ref<AnimationMarker>> m_AnimationMarkers;
  std::vector<Ref<AnimationParticles>> m_AnimationParticles;
  std::vector<Pool> m_MarkersPool;             // for each marker
};

// Moves an animator on in its own step, by the game's clock.
class EarlyAnimatorUpdate : public Component {
  COMPONENT(EarlyAnimatorUpdate, Component);

 public:
  void OnStart() override;
  void OnUpdate() override;

 private:
  Ref<Animator> m_Animator;
};

}  // namespace Talvo
