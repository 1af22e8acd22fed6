/*
 * Fades sprites, with optional particles and a sound, as the player enters and leaves a trigger
 * volume; a second component uses its own volume to switch such lights on. Trigger events and
 * override calls both go through OnEnter and OnExit, which set the direction of the shared fade.
 * OnUpdate passes its value on to the sprites while it changes.
 */
#include "audio/AudioManager.h"
#include "core/time/ReversibleFade.h"
#include "platform/drawing/ParticleSystem.h"
#include "platform/physics/Collider.h"
#include "world/triggers/SpriteAlphas.h"

namespace Talvo {

// Glows while the girl is near.
class SimpleLuminescentComponent : public Component {
  COMPONENT(SimpleLuminescentComponent, Component);

 public:
  void OnEnter() {                              // as if she came
    // Called again while the light is on, this posts no second sound and leaves fade and particles
    // alone.
    if (m_Fade.IsOn()) return;
    m_Fade.Start(true, LightOnTime);
    if (Particles) Particles->Play();
    AudioManager::Post(OnEnterAudioEvent, &Object());
  }
  void OnExit() {
    m_Fade.Start(false, LightOffTime);
    if (Particles) Particles->Stop();
  }
  void TurnOnOverride() {                       // from now on only others decide
    // With the flag set, her leaving no longer reaches OnExit, so the light stays on until
    // TurnOffOverride or a direct call of OnExit.
    m_OverrideTrigger = true;
    OnEnter();
  }
  void TurnOffOverride() {
    // From here on the trigger events count again, beginning with her next entry or exit.
    m_OverrideTrigger = false;
    OnExit();
  }

  void OnStart() override { SetAlphas(SpritesOn, m_AlphaTarget, 0); }
  void OnUpdate() override {
    if (m_Fade.Update()) SetAlphas(SpritesOn, m_AlphaTarget, m_Fade.Value());
  }
  void OnTriggerEnter(Collider& other) override {
    if (!m_OverrideTrigger && Utils::IsPlayer(other.Object())) OnEnter();
  }
  void OnTriggerExit(Collider& other) override {
    if (!m_OverrideTrigger && Utils::IsPlayer(other.Object())) OnExit();
  }

 private:
  float LightOnTime = 0.45f, LightOffTime = 0.45f;   // seconds
  std::vector<Ref<SpriteRenderer>> SpritesOn;
  std::vector<float> m_AlphaTarget;             // of each, when it is lit
  AudioEventRef OnEnterAudioEvent;
  Ref<ParticleSystem> Particles;
  bool m_OverrideTrigger = false;
  ReversibleFade m_Fade;
};
FIELDS(SimpleLuminescentComponent, LightOnTime, LightOffTime, SpritesOn, OnEnterAudioEvent, m_AlphaTarget, Particles);
OPERATIONS(SimpleLuminescentComponent, TurnOnOverride, TurnOffOverride);

// Whoever comes here lights them for good.
class SimpleLuminescentOverrideComponent : public Component {
  COMPONENT(SimpleLuminescentOverrideComponent, Component);

 public:
  // It doesn't ask who came: whatever collider enters sets it off. Nothing in this class calls
  // TurnOffOverride, and entering again changes nothing for lights that are still on.
  void OnTriggerEnter(Collider&) override {
    for (SimpleLuminescentComponent* light : m_LuminescentToOverride)
      if (light) light->TurnOnOverride();
  }

 private:
  std::vector<Ref<SimpleLuminescentComponent>> m_LuminescentToOverride;
};
FIELDS(SimpleLuminescentOverrideComponent, m_LuminescentToOverride);

}  // namespace Talvo
