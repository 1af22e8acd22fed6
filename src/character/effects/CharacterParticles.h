#pragma once
// What the girl stirs up: beside her steps and landings, the wake of her slides, her dash in the water, the trace of a
// flap, and the burst as gravity turns over.

#include "character/effects/BaseCharacterParticles.h"
#include "world/water/WaterArea.h"

namespace Talvo {

class CustomEdgeCollider;
class EnvironmentInteraction;

class CharacterParticles : public BaseCharacterParticles {
  COMPONENT(CharacterParticles, BaseCharacterParticles);

 public:
  static constexpr int StepOrder = 30;       // after the girl and what she senses

  void PlayWalkStepFX(CustomMaterial material) { PlayParticleFX(m_WalkStepSettings, material); }
  void PlaySadStepFX(CustomMaterial material) { PlayParticleFX(m_SadStepSettings, material); }
  void PlayBreakFX(CustomMaterial material) { PlayParticleFX(m_BreakSettings, material); }
  void PlayRunChangeDirectionFX(CustomMaterial material) { PlayParticleFX(m_RunChangeDirectionSettings, material); }
  void PlaySlideJumpFX(CustomMaterial material) { PlayParticleFX(m_SlideJumpSettings, material); }
  void PlayHeavySmallStomp(CustomMaterial material) { PlayParticleFX(m_HeavySmallStompSettings, material); }

  void StartSlide();                         // the wake follows her and the ground until she stops
  void StopSlide();

  void PlayChangeGravityFX(bool isFastChange);
  void PlayFlapFX(bool redFlap);             // or yellow
  void PlayWaterDashFX();
  void StopWaterDashFX();
  bool CanDoWaterDashParticles() const { return m_CanDoWaterDashParticles; }
  void SetCanDoWaterDashParticles(bool can);

  const WaterArea::WaterEffect* GetWaterEffect(WaterArea::SplashType type) const;   // none: as it is

  void OnCreate() override;
  void OnUpdate() override;

 private:
  void SlideOnMaterial(CustomMaterial material);
  void StopSlidingOnMaterial();
  void UpdateSlideAnimation(const CustomEdgeCollider& ground, const EdgeInformation& edge);

  SettingsList m_SlideSettings, m_SlideJumpSettings, m_WalkStepSettings, m_SadStepSettings,
      m_RunChangeDirectionSettings, m_BreakSettings, m_HeavySmallStompSettings;
  std::vector<WaterArea::WaterEffect> WaterEffects;
  Ref<ParticleSystem> m_WaterDashParticle, m_RedFlapTraceParticle, m_YellowFlapTraceParticle, ChangeGravitySlow,
      ChangeGravityFast;
  Ref<EnvironmentInteraction> m_Environment;

  bool m_Sliding = false;
  CustomMaterial m_SlidingMaterial = CustomMaterial::Undefined;
  const ParticleSettings* m_SlidingParticleSettings = nullptr;   // of m_SlideSettings; none: no wake on this ground
  Ref<ParticleAnimations> m_SlidingParticleAnimations;
  float m_AnimationStartTime = 0;
  bool m_SlidingAnimationPlaying = false;
  bool m_CanDoWaterDashParticles = true;
};

}  // namespace Talvo
