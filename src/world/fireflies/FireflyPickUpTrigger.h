#pragma once
// A single firefly in the world that waits to be picked up.

#include "audio/AudioEventRef.h"
#include "core/time/Timer.h"
#include "platform/animation/Animator.h"
#include "presentation/animation/SimpleSpriteAnimator.h"
#include "save/persistent/PersistentComponent.h"

namespace Talvo {

class DistortionWaveEffect;
class SimpleParticleSystem;

class FireflyPickUpTrigger : public PersistentComponent {
  COMPONENT(FireflyPickUpTrigger, PersistentComponent);

 public:
  bool IsCollected() const { return m_Collected; }
  void SetCollected(bool collected);           // without anything to see

  void OnStart() override;
  void OnUpdate() override;
  void OnTriggerEnter(Collider& other) override;

 protected:
  void ListSaved(SavedFields& saved) override { saved("m_Collected", m_Collected); }

 private:
  void ShowState();
  void UpdateParticles();
  void UpdateHintWave();
  void ShowFirefly(bool visible);

  bool m_SaveGameOnPickUp = true;
  bool m_SafeSave = true;                      // as soon as she stands safely
  Ref<SimpleSpriteAnimator> m_MagicWaveAnimator;   // now and then, while it waits; stepped here
  Ref<Animator> m_PickupMagicWaveAnimator;     // as she takes it
  Ref<SpriteRenderer> m_Visual, m_SolidWave;
  float m_MinParticlesElapsedTime = 1, m_ParticlesElapsedTimeDeviation = 0.3f;   // seconds between two
  Ref<SimpleParticleSystem> m_Particles;
  Ref<DistortionWaveEffect> m_PickUpWave;      // likewise
  Ref<SceneObject> m_HintsObject;              // what leads her here
  AudioEventRef m_CollectSound;
  float ProbabilityToHintWave = 0.2f;          // in each frame, once one is due
  float TimeBetweenHintWaves = 5;              // seconds
  bool m_Collected = false;
  Timer m_ParticlesTimer, m_HintWaveTimer;
  Vector3 m_InitialMagicWaveScale;
};

}  // namespace Talvo
