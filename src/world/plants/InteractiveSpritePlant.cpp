/*
 * Drives one damped spring from the sideways forces on a plant and hands its position to the
 * sprite's material. AddForce() and Impact() only gather force in m_Force; the next OnPhysics()
 * near the main character adds the rain, moves the spring, clears the force and writes the block
 * to the renderer. PrepareSprite() has to fill that block first, so OnPhysics() calls it each near
 * step until it succeeds. InitSpriteProperties() only drops the flag, and the next near step reads
 * the sprite anew into the same block.
 */
#include "world/plants/InteractiveSpritePlant.h"

#include "audio/AudioManager.h"
#include "audio/SoundIds.h"
#include "core/Utils.h"
#include "core/boot/MainManager.h"
#include "platform/math/Random.h"
#include "platform/system/Clock.h"
#include "world/weather/EnvironmentManager.h"

namespace Talvo {

FIELDS(InteractiveSpritePlant, m_SpriteRenderer, m_FlipVertically, m_YMinOffset, kSpringConstant, kDamping,
       m_ForceMultiplier, m_MaxSpeed, m_MaxDisplacement, m_UpdateMinSquareDistance, m_NoiseAmplitude, m_NoiseSpeed,
       m_NoiseRandomDeviation, m_AffectsRain, m_RainForce, m_RainSpeed, m_EnableSound);
OPERATIONS(InteractiveSpritePlant, InitSpriteProperties);

void InteractiveSpritePlant::OnCreate() {
  if (!m_SpriteRenderer) m_SpriteRenderer = GetComponent<SpriteRenderer>();
  m_Position = Vector2(Position());
  m_RandomOffset = 2 * Pi * Random::Shared().Value();
}

void InteractiveSpritePlant::OnDestroy() {
  if (m_PropertyBlock) MainManager::ReleaseMaterialPropertyBlock(m_PropertyBlock);
}

// Once its atlas is there. A picture that fills its whole texture has none, and stands still.
bool InteractiveSpritePlant::PrepareSprite() {
  static const int ms_SpriteParamsID = PropertyId("_SpriteParams"), ms_NoisePropertyID = PropertyId("_Noise");
  const Sprite* sprite = m_SpriteRenderer ? m_SpriteRenderer->sprite.get() : nullptr;
  if (!sprite || !sprite->Ready()) return false;
  const Rect part = sprite->UvRect();
  if (part == Rect{0, 0, 1, 1}) return false;

  initSpriteDone = true;
  if (!m_PropertyBlock) m_PropertyBlock = MainManager::AcquireMaterialPropertyBlock();
  m_SpriteRenderer->GetBlock(*m_PropertyBlock);
  // The foot is the edge that stands still, the last value the free end. With part.y 0.5, height
  // 0.25 and m_YMinOffset 0.2, still is 0.05: the foot lies at 0.55 and the tip at 0.75, or at 0.7
  // and 0.5 when flipped.
  const float still = m_YMinOffset * part.height;
  const float foot = m_FlipVertically ? part.yMax() - still : part.y + still;
  m_PropertyBlock->SetVector(ms_SpriteParamsID, {part.x, foot, part.xMax(), m_FlipVertically ? part.y : part.yMax()});
  m_PropertyBlock->SetVector(ms_NoisePropertyID,
                             {m_RandomOffset, Utils::GetRandomPercentualDeviation(m_NoiseSpeed, m_NoiseRandomDeviation),
                              Utils::GetRandomPercentualDeviation(m_NoiseAmplitude, m_NoiseRandomDeviation), 0});
  return true;
}

void InteractiveSpritePlant::AddForce(Vector2 force) {
  // A mirrored plant needs the force mirrored too: at x scale -1 and the default multiplier, a
  // push of 3 is stored as -0.03.
  const Vector3& scale = Object().LocalScale();
  m_Force += Vector2(force.x * Sign(scale.x), force.y * Sign(scale.y)) * m_ForceMultiplier;
}

void InteractiveSpritePlant::Impact(Vector2 force, const Vector3&, bool fromHeavy) {
  AddForce(force);
  AudioManager* audio = MainManager::AudioManager();
  if (audio && !fromHeavy && m_EnableSound) audio->LaunchEventIfValid(SoundIds::EVENTS::PLAY_SFX_TREES_GEN_MOV);
}

void InteractiveSpritePlant::OnPhysics() {
  static const int ms_SpringOffsetPropertyID = PropertyId("_SpringPosition");
  // Both sides are squared, so the default 1024 means 32 units. Force that arrives beyond that
  // stays in m_Force until the next near step.
  if (LengthSquared(Vector2(Utils::MainCharacterPosition) - m_Position) > m_UpdateMinSquareDistance) return;
  if (!initSpriteDone && !PrepareSprite()) return;

  const EnvironmentManager* weather = m_AffectsRain ? MainManager::EnvironmentManager() : nullptr;
  // The rain passes through the multiplier as well: 0.05 becomes at most 0.0005 a step. The random
  // phase keeps neighbours from swaying together.
  if (weather && weather->IsRaining())
    AddForce({m_RainForce * std::sin(m_RandomOffset + m_RainSpeed * Clock::Time()), 0});

  PlantSpring& spring = m_Springs;
  // Taken from the old position and speed, before either moves. Constants count per physics step,
  // not per second: from rest, a force of 0.05 gives speed 0.05 and position 0, then position 0.05
  // and speed 0.0465.
  const float acceleration = m_Force.x - (kSpringConstant * spring.Position + kDamping * spring.Speed);
  spring.Position = Clamp(spring.Position + spring.Speed, -m_MaxDisplacement, m_MaxDisplacement);
  spring.Speed = Clamp(spring.Speed + acceleration, -m_MaxSpeed, m_MaxSpeed);
  m_Force = {};
  m_PropertyBlock->SetFloat(ms_SpringOffsetPropertyID, spring.Position);
  m_SpriteRenderer->SetBlock(*m_PropertyBlock);
}

}  // namespace Talvo
