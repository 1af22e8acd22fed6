#pragma once
// Places and things that have to do with the weather.

#include "core/triggers/CharacterTrigger.h"
#include "platform/drawing/ParticleSystem.h"

namespace Talvo {

// All particles on its object and below fall only while it rains.
class RainComponent : public Component {
  COMPONENT(RainComponent, Component);

 public:
  void OnCreate() override;
  void OnEnable() override;
  void OnDisable() override;

 private:
  std::vector<Ref<ParticleSystem>> m_ParticleSystems;
};

// A roof over the girl.
class IndoorArea : public MainCharacterTrigger {
  COMPONENT(IndoorArea, MainCharacterTrigger);

 protected:
  void OnEnterTrigger(SceneObject&) override;
  void OnExitTrigger(SceneObject&) override;
};

// Makes all water clear or solid as she comes, or ends that.
class FadeWaterTrigger : public MainCharacterTrigger {
  COMPONENT(FadeWaterTrigger, MainCharacterTrigger);

 protected:
  void OnEnterTrigger(SceneObject&) override;

 private:
  bool m_EnableOverrideWaterAlpha = true;
  float m_AlphaTarget = 0;
  float m_FadeDuration = 1;
  bool m_TriggerOnce = true;
  Once m_Triggered;
};

// Here her dashes through water leave no trace.
class DisableWaterDashParticlesTrigger : public MainCharacterTrigger {
  COMPONENT(DisableWaterDashParticlesTrigger, MainCharacterTrigger);

 protected:
  void OnEnterTrigger(SceneObject&) override;
  void OnExitTrigger(SceneObject&) override;
};

}  // namespace Talvo
