/*
 * Turns component and trigger events into calls on the EnvironmentManager or on the main
 * character's particles. Rain systems are registered for as long as their component is enabled,
 * and the triggers report entries and exits. If the manager or the character is absent, the event
 * passes without effect.
 */
#include "world/weather/WeatherAreas.h"

#include "character/CharacterComponent.h"
#include "character/effects/CharacterParticles.h"
#include "core/boot/MainManager.h"
#include "world/weather/EnvironmentManager.h"

namespace Talvo {

FIELDS(RainComponent);
FIELDS(IndoorArea);
FIELDS(FadeWaterTrigger, m_EnableOverrideWaterAlpha, m_AlphaTarget, m_FadeDuration, m_TriggerOnce);
FIELDS(DisableWaterDashParticlesTrigger);

void RainComponent::OnCreate() {
  // Gathered once at creation, so particle systems added below the object later are not
  // registered.
  for (ParticleSystem* rain : Object().GetAllInChildren<ParticleSystem>()) m_ParticleSystems.push_back(rain);
}
void RainComponent::OnEnable() {
  EnvironmentManager* weather = MainManager::EnvironmentManager();
  for (ParticleSystem* rain : m_ParticleSystems)
    if (weather && rain) weather->RegisterRain(*rain);
}
void RainComponent::OnDisable() {
  EnvironmentManager* weather = MainManager::EnvironmentManager();
  for (ParticleSystem* rain : m_ParticleSystems)
    if (weather && rain) weather->UnregisterRain(*rain);
}

void IndoorArea::OnEnterTrigger(SceneObject&) {
  if (EnvironmentManager* weather = MainManager::EnvironmentManager()) weather->SetIndoor(true);
}
void IndoorArea::OnExitTrigger(SceneObject&) {
  if (EnvironmentManager* weather = MainManager::EnvironmentManager()) weather->SetIndoor(false);
}

void FadeWaterTrigger::OnEnterTrigger(SceneObject&) {
  EnvironmentManager* weather = MainManager::EnvironmentManager();
  // The manager is checked first, so an entry without one never reaches the once-only test.
  if (!weather || !m_Triggered.Allows(m_TriggerOnce)) return;
  // Has no effect while another override is on, since the manager keeps the first.
  if (m_EnableOverrideWaterAlpha) weather->EnableOverrideWaterAlpha(m_AlphaTarget, m_FadeDuration);
  else weather->DisableOverrideWaterAlpha(m_FadeDuration);
}

static void AllowWaterDashParticles(bool can) {
  const CharacterComponent* girl = MainManager::MainCharacter();
  if (girl && girl->Particles()) girl->Particles()->SetCanDoWaterDashParticles(can);
}
void DisableWaterDashParticlesTrigger::OnEnterTrigger(SceneObject&) { AllowWaterDashParticles(false); }
void DisableWaterDashParticlesTrigger::OnExitTrigger(SceneObject&) { AllowWaterDashParticles(true); }

}  // namespace Talvo
