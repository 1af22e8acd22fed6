/*
 * Keeps the state of the rain and the water alpha and passes it on to particles, sound and
 * material. Rain changes go through SetRaining, which stores the flag before ShowRain reads it for
 * the two systems under the camera and for the registered ones. The water alpha is worked out in
 * OnUpdate: a target from the water around the main character is blended with the override, then
 * approached smoothly. A save holds the rain and the override, but not the indoor count.
 */
#include "world/weather/EnvironmentManager.h"

#include <limits>

#include "audio/AudioManager.h"
#include "audio/SoundIds.h"
#include "character/CharacterComponent.h"
#include "character/EnvironmentInteraction.h"
#include "character/MainCharacterContextFSM.h"
#include "core/TransformExtensions.h"
#include "core/boot/MainManager.h"
#include "presentation/camera/CameraController.h"
#include "save/SaveGameManager.h"
#include "save/progress/PlayerProgressionManager.h"
#include "world/water/WaterArea.h"

namespace Talvo {

FIELDS(EnvironmentManager, m_CharacterRainPrefab, m_BackgroundRainPrefab, m_RainSound, m_RainStopSound, m_WaterMaterial,
       m_DistanceToTransparency, m_DistanceToTransparencyOffset, m_SolidWaterAlpha, m_TransparentWaterAlpha,
       m_AlphaSmoothTime);

void EnvironmentManager::OnEnable() {
  if (SaveGameManager* save = MainManager::SaveGameManager())
    save->RegisterSaveGameListener(SectionType::Progress, *this, false);
}

void EnvironmentManager::OnDisable() {
  if (SaveGameManager* save = MainManager::SaveGameManager())
    save->UnregisterSaveGameListener(SectionType::Progress, *this, false);
}

void EnvironmentManager::OnStart() {
  CameraController* camera = MainManager::MainCamera();
  // The reference is filled before ShowRain, which compares with m_CharacterRain to apply the
  // indoor rule; rain that has already begun shows at once. Without a prefab or camera it stays
  // empty, which ShowRain accepts.
  auto add = [&](Ref<ParticleSystem>& rain, const ParticleSystem* prefab, const Vector3& place) {
    if (!prefab || !camera) return;
    rain = &World::Instantiate(*prefab, &camera->Object());
    rain->Object().SetLocalPosition(place);
    ShowRain(rain);
  };
  add(m_CharacterRain, m_CharacterRainPrefab, {0, 20});
  add(m_BackgroundRain, m_BackgroundRainPrefab, {0, 4, 6.5f});
  ResetWaterAlpha();
}

void EnvironmentManager::OnUpdate() {
  if (m_IsRaining && m_CharacterRain) SetPositionZ(m_CharacterRain->Object(), 0);
  const PlayerProgressionManager* progression = MainManager::PlayerProgression();
  // Until Dive is unlocked the water alpha is not updated, and the fade of an override does not
  // advance either.
  if (progression && progression->IsPowerUnlocked(CharacterPower::Dive)) UpdateWaterAlpha();
}

// --- rain --------------------------------------------------------------------------------------------------------

void EnvironmentManager::StartRaining(bool sendAudioEvent) {
  // Acts on a change only, so a repeated call neither plays the particles again nor repeats the
  // sound. Without the audio event, the ambience state still switches.
  if (!m_IsRaining) SetRaining(true, sendAudioEvent ? m_RainSound : AudioEventRef());
}
void EnvironmentManager::StopRaining(bool sendAudioEvent) {
  if (m_IsRaining) SetRaining(false, sendAudioEvent ? m_RainStopSound : AudioEventRef());
}

void EnvironmentManager::SetRaining(bool raining, const AudioEventRef& sound) {
  m_IsRaining = raining;
  ShowRain(m_CharacterRain);
  ShowRain(m_BackgroundRain);
  for (ParticleSystem* rain : m_AllRains) ShowRain(rain);

  AudioManager* audio = MainManager::AudioManager();
  if (!audio) return;
  audio->LaunchEventIfValid(sound);
  using Ambience = SoundIds::STATES::ST_AMBIENCES_FOREST_WATER;
  audio->SetState(Ambience::GROUP, raining ? Ambience::STATE::ST_AMBIENCES_FOREST_WATER_ON
                                           : Ambience::STATE::ST_AMBIENCES_FOREST_WATER_OFF);
}

void EnvironmentManager::ShowRain(ParticleSystem* rain) const {
  if (!rain) return;
  // A roof stops only the character rain; the background rain and the registered ones play on.
  if (m_IsRaining && !(rain == m_CharacterRain && IsIndoor())) rain->Play();
  else rain->Stop();
}

void EnvironmentManager::RegisterRain(ParticleSystem& rain) {
  m_AllRains.push_back(&rain);
  if (m_IsRaining) rain.Play();
}
void EnvironmentManager::UnregisterRain(ParticleSystem& rain) {
  auto found = std::find(m_AllRains.begin(), m_AllRains.end(), &rain);
  if (found != m_AllRains.end()) m_AllRains.erase(found);
}

void EnvironmentManager::SetIndoor(bool isIndoor) {
  const bool wasIndoor = IsIndoor();
  // Counts overlapping areas: two entries and one exit leave 1, still indoors. The floor of 0
  // swallows an exit without an entry, such as one that comes after OnGameEnded has cleared the
  // count.
  m_IndoorCounters = Max(0, m_IndoorCounters + (isIndoor ? 1 : -1));
  if (wasIndoor != IsIndoor()) ShowRain(m_CharacterRain);
}

// --- water -------------------------------------------------------------------------------------------------------

void EnvironmentManager::EnableOverrideWaterAlpha(float alpha, float fadeDuration) {
  // The first override wins: a later one, while it is on, changes neither value nor fade.
  if (m_OverrideWaterFade.IsOn()) return;
  m_OverrideWaterAlphaValue = alpha;
  FadeOverride(true, fadeDuration);
}
void EnvironmentManager::DisableOverrideWaterAlpha(float fadeDuration) {
  if (m_OverrideWaterFade.IsOn()) FadeOverride(false, fadeDuration);
}
void EnvironmentManager::FadeOverride(bool on, float duration) {
  if (duration > 0) m_OverrideWaterFade.Start(on, duration);
  else m_OverrideWaterFade.Jump(on);
}

void EnvironmentManager::SetWaterAlpha(float alpha) {
  static const int ms_AlphaPropertyID = PropertyId("_Alpha");
  static const int ms_WaterTransparencyPropertyID = PropertyId("_WaterTransparency");
  if (m_WaterMaterial) m_WaterMaterial->SetFloat(ms_AlphaPropertyID, alpha);
  ShaderGlobals().SetFloat(ms_WaterTransparencyPropertyID, 1 - alpha);
}

void EnvironmentManager::ResetWaterAlpha() {
  m_LastWaterAlpha = m_SolidWaterAlpha;
  SetWaterAlpha(m_SolidWaterAlpha);
}

float EnvironmentManager::WaterAlphaAroundHer() const {
  const CharacterComponent* girl = MainManager::MainCharacter();
  const WaterArea* water = girl && girl->Environment() ? girl->Environment()->TriggeredWater() : nullptr;
  if (!water) return m_SolidWaterAlpha;
  using Behaviour = WaterArea::MaterialBehaviourType;
  switch (water->GetMaterialBehaviour()) {
    case Behaviour::FadeIn: return m_SolidWaterAlpha;
    case Behaviour::FadeOut: return m_TransparentWaterAlpha;
    // Aiming at the present value holds the alpha still while no override weighs in.
    case Behaviour::Keep: return m_LastWaterAlpha;
    case Behaviour::FadeInOut: break;
  }
  const float depth = water->GetDistanceToClosestSurface(girl->ContextFSM()->SpriteCenter);
  const float beyond = depth - m_DistanceToTransparencyOffset;
  // With the default fields, a depth of 3.5 gives beyond 1.5, clear 0.5 and alpha 0.25. A
  // transparency distance of 0 turns the slope into a step at the offset and avoids dividing by
  // zero.
  const float clear = m_DistanceToTransparency > 0 ? beyond / m_DistanceToTransparency : beyond > 0 ? 1.0f : 0.0f;
  return Lerp(m_SolidWaterAlpha, m_TransparentWaterAlpha, clear);
}

void EnvironmentManager::UpdateWaterAlpha() {
  // Advanced first so that the blend uses this frame's value. SmoothDamp then follows the blend,
  // so even an override without a fade duration arrives gradually.
  m_OverrideWaterFade.Update();
  const float alpha = Lerp(WaterAlphaAroundHer(), m_OverrideWaterAlphaValue, m_OverrideWaterFade.Value());
  if (std::fabs(m_LastWaterAlpha - alpha) <= 0.0001f) return;
  m_LastWaterAlpha = SmoothDamp(m_LastWaterAlpha, alpha, m_AlphaVelocity, m_AlphaSmoothTime,
                                std::numeric_limits<float>::infinity(), Utils::DeltaTime);
  SetWaterAlpha(m_LastWaterAlpha);
}

// --- the save game -----------------------------------------------------------------------------------------------

void EnvironmentManager::ListSaved(SavedFields& saved) {
  // Read into locals because StartRaining returns early when m_IsRaining is already set; loading
  // straight into the member would skip the particles and the sound.
  bool raining = m_IsRaining, overridden = m_OverrideWaterFade.IsOn();
  float alpha = m_OverrideWaterAlphaValue;
  saved("IsRaining", raining);
  saved("OverrideWaterAlphaEnabled", overridden);
  if (overridden) saved("OverrideWaterAlphaValue", alpha);
  if (!saved.IsReading()) return;
  if (raining) StartRaining(true);   // a dry save leaves the rain of the level
  if (overridden) EnableOverrideWaterAlpha(alpha, 0);
}

void EnvironmentManager::OnGameEnded() {
  StopRaining(true);   // that of a level that has gone too
  m_IndoorCounters = 0;
}

void EnvironmentManager::ResetSection(SectionType) {
  StopRaining(true);
  // The override goes too, or the next updates would pull the water back towards it.
  m_OverrideWaterFade.Jump(false);
  ResetWaterAlpha();
}

}  // namespace Talvo
