#pragma once
// Water that shows and sounds its splashes.

#include "audio/AudioEventRef.h"
#include "world/water/WaterArea.h"

namespace Talvo {

class CharacterController2D;

class SplashingWaterArea : public WaterArea {
  COMPONENT(SplashingWaterArea, WaterArea);

 public:
  static float ImpactOf(float mass, float speed) { return mass * speed / 30; }   // how hard somebody meets the water

 protected:
  static float ImpactOf(const CharacterController2D& girl);   // signed by her way, up or down
  float SplashVelocity(float impact) const { return Clamp(std::fabs(impact), m_MinSplashVelocity, m_MaxSplashVelocity); }

  // Points and vectors are in this object's space, but the drops fly along `emission` in the world.
  void PlaySmallSplash(Vector2 point, Vector2 emission, float velocity);
  static Vector2 SprayOfHer(SplashType splashType);   // against her way in, along her way out
  void PlayLargeSplash(Vector2 point, Vector2 direction, Vector2 normal, SplashIntensity intensity, SceneObject& obj,
                       SplashType splashType);
  void PlaySplashDown(Vector2 point, Vector2 direction, Vector2 normal, SplashType splashType, SortingLayer layer,
                      int order);

 private:
  const AudioEventRef& SoundOf(SplashIntensity intensity) const;

  float m_MinSplashVelocity = 0.01f, m_MaxSplashVelocity = 0.1f;
  float m_MinSplashParticleVelocity = 1.5f;
  int m_MinNumSplashParticles = 15, m_MaxNumSplashParticles = 50;
  // Effects of its own; without them it takes those that all waters share.
  Ref<ParticleSystem> m_WaterSmallSplashInstance;
  Ref<Animator> m_WaterLargeSplashInstance;
  Ref<WaterSplashDownComponent> m_WaterLargeSplashDownInstance;
  AudioEventRef m_EnterWaterLargeSplashSound, m_EnterWaterHugeSplashSound, m_ExitWaterSplashSound;
};

}  // namespace Talvo
