#pragma once
// The weather: the rain, which keeps off her while she is indoors, and how deep one sees into the water.

#include "audio/AudioEventRef.h"
#include "core/boot/IGameListener.h"
#include "core/time/ReversibleFade.h"
#include "platform/drawing/ParticleSystem.h"
#include "save/ComponentSaveGameListener.h"

namespace Talvo {

class EnvironmentManager : public ComponentSaveGameListener, public IGameListener {
  COMPONENT(EnvironmentManager, ComponentSaveGameListener);

 public:
  // --- rain
  bool IsRaining() const { return m_IsRaining; }
  void StartRaining(bool sendAudioEvent);
  void StopRaining(bool sendAudioEvent);
  void RegisterRain(ParticleSystem& rain);       // falls with the other rain from now on
  void UnregisterRain(ParticleSystem& rain);     // what falls, goes on
  ParticleSystem* CharacterRain() const { return m_CharacterRain; }
  ParticleSystem* BackgroundRain() const { return m_BackgroundRain; }

  // --- roofs: each entry needs its exit
  bool IsIndoor() const { return m_IndoorCounters > 0; }
  void SetIndoor(bool isIndoor);

  // --- water: one who can dive sees deeper into it while she is below. An override holds until it is taken back.
  void EnableOverrideWaterAlpha(float alpha, float fadeDuration);
  void DisableOverrideWaterAlpha(float fadeDuration);
  void SetWaterAlpha(float alpha);

  void OnEnable() override;
  void OnStart() override;
  void OnUpdate() override;
  void OnDisable() override;

  void ResetSection(SectionType section) override;
  void OnGameEnded() override;

 private:
  void ListSaved(SavedFields& saved) override;
  void SetRaining(bool raining, const AudioEventRef& sound);
  void ShowRain(ParticleSystem* rain) const;
  void FadeOverride(bool on, float duration);
  void ResetWaterAlpha();
  void UpdateWaterAlpha();
  float WaterAlphaAroundHer() const;

  Ref<ParticleSystem> m_CharacterRainPrefab, m_BackgroundRainPrefab;
  AudioEventRef m_RainSound, m_RainStopSound;
  std::shared_ptr<Material> m_WaterMaterial;     // that all waters share
  float m_DistanceToTransparency = 3;            // below the surface, within which the water clears
  float m_DistanceToTransparencyOffset = 2;      // the depth at which that begins
  float m_SolidWaterAlpha = 0.3f, m_TransparentWaterAlpha = 0.2f;
  float m_AlphaSmoothTime = 0.5f;

  bool m_IsRaining = false;
  std::vector<Ref<ParticleSystem>> m_AllRains;   // of the levels
  Ref<ParticleSystem> m_CharacterRain, m_BackgroundRain;
  int m_IndoorCounters = 0;

  float m_OverrideWaterAlphaValue = 0;
  ReversibleFade m_OverrideWaterFade;
  float m_LastWaterAlpha = 1;
  float m_AlphaVelocity = 0;
};

}  // namespace Talvo
