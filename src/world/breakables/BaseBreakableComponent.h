#pragma once
// Something that the girl breaks by landing on it while she is heavy, once or several times. It stays broken.
//
// The kinds count the hits; here is what a hit, the break and the hint that it can be broken look and sound like.

#include "audio/AudioEventRef.h"
#include "core/triggers/ListenableTrigger.h"
#include "input/Rumble.h"
#include "save/persistent/PersistentComponent.h"

namespace platform {
class Animator;
class ParticleSystem;
}

namespace Talvo {

class BaseBreakableComponent : public PersistentComponent, public ITriggerListener {
  COMPONENT(BaseBreakableComponent, PersistentComponent);

 public:
  virtual int GetHitsLeft() const = 0;
  bool IsBroken() const { return GetHitsLeft() <= 0; }
  void TriggerHint() { m_GiveHint = true; }   // in its next frame
  // Whether her own stomp effect plays as well for the hit that breaks it.
  bool GetPlayCharacterFXOnLastHit() const { return m_PlayCharacterFXOnLastHit; }

  void OnEnable() override;
  void OnStart() override;
  void OnUpdate() override;                   // last in that of a kind
  void OnDisable() override;
  void OnListenedTriggerEnter(ListenableTrigger& trigger, Collider* culprit) override;
  void OnListenedTriggerExit(ListenableTrigger& trigger, Collider* culprit) override;

 protected:
  void DoHit(bool fromSerialization);         // after it was counted; loaded ones are silent
  virtual void OnBrokenObject(bool fromSerialization);   // first that of a kind

  Ref<Animator> m_Animator;                   // told "HitsLeft" and, for a frame, "Hint"

 private:
  void SetAnimatorHint(bool value);
  void ShowHitsLeft() const;

  Ref<SceneObject> m_ObjectToToggleOnBreak;
  AudioEventRef m_BreakingSound, m_HintSound;
  Ref<ParticleSystem> m_BreakParticles;       // of every hit
  Ref<Animator> m_EffectsAnimator;            // plays "Broken"
  RumbleSettings m_RumbleSettings;            // of every hit
  Ref<ListenableTrigger> m_HintTrigger;       // the hint is given to who lands or grows heavy here
  Ref<ParticleSystem> m_HintParticles;
  bool m_PlayCharacterFXOnLastHit = false;
  RumbleSettings m_RumbleSettingsOnHint;

  bool m_IsInsideTrigger = false;
  bool m_HintGiven = false, m_GiveHint = false;
  bool m_IsBroken = false;                    // and that was shown
  Ref<SceneObject> m_Culprit;                 // who came to the hint trigger last
};

}  // namespace Talvo
