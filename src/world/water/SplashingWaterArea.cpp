/*
 * Plays the effects and sounds of a splash for the waters derived from it. Callers give points and
 * directions in the water's space; these are turned into a world placement, and the SplashType
 * picks the animation and its settings. Each effect is the area's own instance or else the shared
 * one, and when neither exists that effect is skipped.
 */
#include "world/water/SplashingWaterArea.h"

#include "audio/AudioManager.h"
#include "character/CharacterComponent.h"
#include "character/controller/CharacterController2D.h"
#include "character/effects/CharacterAudio.h"
#include "core/Utils.h"
#include "core/boot/MainManager.h"

namespace Talvo {

FIELDS(SplashingWaterArea, m_MinSplashVelocity, m_MaxSplashVelocity, m_MinSplashParticleVelocity,
       m_MinNumSplashParticles, m_MaxNumSplashParticles, m_WaterSmallSplashInstance, m_WaterLargeSplashInstance,
       m_WaterLargeSplashDownInstance, m_EnterWaterLargeSplashSound, m_EnterWaterHugeSplashSound,
       m_ExitWaterSplashSound);

namespace {

constexpr Vector2 Up{0, 1}, Down{0, -1};

// The shared effect is asked for only when there is no own one. The result can still be null, so
// callers check it.
template <class T>
T* OwnOr(const Ref<T>& own, T* (*shared)()) {
  return own ? own.Get() : shared();
}

void Show(SceneObject& effect, const SceneObject& water, Vector2 point, float angle, float scale) {
  effect.SetActive(true);
  // The angle is added to the water's own rotation, so that an effect on tilted water tilts with
  // it. PlaySmallSplash leaves that rotation out because its emission is already a world
  // direction.
  effect.SetRotation(water.Rotation() * Quaternion::AroundZ(angle));
  effect.SetPosition(water.TransformPoint(Vector3(point)));
  effect.SetLocalScale({scale, scale, scale});
}

}  // namespace

float SplashingWaterArea::ImpactOf(const CharacterController2D& girl) {
  // Only vertical speed counts. A mass of 60 falling at 0.5 gives 60 * -0.5 / 30 = -1.
  return ImpactOf(girl.Mass(), girl.Velocity().y);
}

Vector2 SplashingWaterArea::SprayOfHer(SplashType splashType) {
  const CharacterComponent* girl = MainManager::MainCharacter();
  // Without a girl or her controller the way is zero, and so is the spray.
  const Vector2 way = girl && girl->Controller() ? Normalize(girl->Controller()->Velocity()) : Vector2();
  return splashType == SplashType::EnterWater ? -way : way;
}

void SplashingWaterArea::PlaySmallSplash(Vector2 point, Vector2 emission, float velocity) {
  ParticleSystem* splash = OwnOr(m_WaterSmallSplashInstance, GetSmallSplash);
  if (!splash) return;
  splash->Object().SetActive(true);
  splash->Object().SetRotation(Quaternion::AroundZ(SignedAngle(Up, emission)));
  splash->Object().SetPosition(Object().TransformPoint(Vector3(point)));

  // Strength grows with the distance from the minimum velocity, and a maximum of zero gives none
  // instead of a division by zero. With the defaults a velocity of 0.05 gives (0.05 - 0.01) / 0.1
  // = 0.4, hence a particle speed of 1.9 and about 29 drops.
  const float strength = m_MaxSplashVelocity != 0 ? std::fabs((velocity - m_MinSplashVelocity) / m_MaxSplashVelocity) : 0;
  const float speed = strength + m_MinSplashParticleVelocity;
  splash->speed = {speed, speed};
  splash->Emit(m_MinNumSplashParticles +
               ToIntSaturated(strength * static_cast<float>(m_MaxNumSplashParticles - m_MinNumSplashParticles)));
}

void SplashingWaterArea::PlayLargeSplash(Vector2 point, Vector2 direction, Vector2 normal, SplashIntensity intensity,
                                         SceneObject& obj, SplashType splashType) {
  const AudioEventRef& sound = SoundOf(intensity);
  const CharacterComponent* girl = MainManager::MainCharacter();
  // The sound comes before the effect is looked up, so a splash without an animator is still
  // heard. The player's goes through her own audio, anything else's through the AudioManager with
  // the object as its source.
  if (Utils::IsAnyPlayerTag(obj)) {
    if (girl && girl->Audio()) girl->Audio()->LaunchEvent(sound.Id());
  } else if (AudioManager* audio = MainManager::AudioManager()) {
    audio->LaunchEventIfValid(sound, &obj);
  }

  Animator* splash = OwnOr(m_WaterLargeSplashInstance, GetLargeSplash);
  if (!splash) return;
  const WaterEffect effect = GetWaterEffect(splashType);
  Vector2 outward = normal;
  // A unit vector has a squared length of 1 and a missing direction 0, so 0.5 tells them apart. On
  // entry the direction is turned round, to point back where she came from; otherwise the surface
  // normal stands.
  if (effect.Orientate && LengthSquared(direction) > 0.5f)
    outward = splashType == SplashType::EnterWater ? -direction : direction;
  Show(splash->Object(), Object(), point, SignedAngle(Up, outward), effect.ScaleMultiplier);
  splash->Play(GetAnimationId(splashType));
}

void SplashingWaterArea::PlaySplashDown(Vector2 point, Vector2 direction, Vector2 normal, SplashType splashType,
                                        SortingLayer layer, int order) {
  WaterSplashDownComponent* splash = OwnOr(m_WaterLargeSplashDownInstance, GetLargeSplashDown);
  if (!splash) return;
  // Without a usable direction the splash goes straight into the water, against the normal.
  if (LengthSquared(direction) < 0.5f) direction = -normal;
  splash->SetRenderSorting(layer, order);
  // Measured from Down, unlike the large splash: a direction straight down needs no turn.
  Show(splash->Object(), Object(), point, SignedAngle(Down, direction), GetWaterEffect(splashType).ScaleMultiplier);
  if (splash->Animator()) splash->Animator()->Play(GetAnimationId(splashType));
}

const AudioEventRef& SplashingWaterArea::SoundOf(SplashIntensity intensity) const {
  // Static because a reference to it is returned and must outlive the call.
  static const AudioEventRef None;
  switch (intensity) {
    case SplashIntensity::Small:
    case SplashIntensity::Large: return m_EnterWaterLargeSplashSound;
    case SplashIntensity::Huge: return m_EnterWaterHugeSplashSound;
    case SplashIntensity::Exit: return m_ExitWaterSplashSound;
    // A puddle has no sound here and falls through to None.
    case SplashIntensity::Puddle: break;
  }
  return None;
}

}  // namespace Talvo
