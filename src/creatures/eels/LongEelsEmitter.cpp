/*
 * Keeps two long eels ready and throws one or both past, each from its own spawn point. The play
 * methods choose an eel and end in PlayEel, which places it and starts its animation. For a
 * double, the first comes at once and a timer leaves the second to OnUpdate, which also shifts the
 * playing eels by the owner's speed.
 */
#include "creatures/eels/LongEelsEmitter.h"

#include "creatures/eels/EelBossComponent.h"
#include "platform/math/Random.h"

namespace Talvo {

FIELDS(LongEelsEmitter, Owner, m_TopSpawnPoint, m_BottomSpawnPoint, m_TopLongEel, m_BottomLongEel,
       m_LongEelHorizontalDeviation, m_MinSecondEelDelay, m_SecondEelDelay, m_TopSpawnOffset, m_BottomSpawnOffset);
OPERATIONS(LongEelsEmitter, PlayTopLongEel, PlayBottomLongEel, PlayDoubleLongEel, PlayRandomLongEel);

void LongEelsEmitter::OnStart() {
  for (SimpleSpriteAnimator* eel : {m_TopLongEel.Get(), m_BottomLongEel.Get()})
    if (eel) eel->Object().SetParent(nullptr);
}

void LongEelsEmitter::PlayTopLongEel() { PlayEel(m_TopLongEel, m_TopSpawnPoint, m_TopSpawnOffset); }
void LongEelsEmitter::PlayBottomLongEel() { PlayEel(m_BottomLongEel, m_BottomSpawnPoint, m_BottomSpawnOffset); }
void LongEelsEmitter::PlayRandomLongEel() { Random::Shared().Value() > 0.5f ? PlayBottomLongEel() : PlayTopLongEel(); }
void LongEelsEmitter::PlayDoubleLongEel() {
  if (SkipPlay) return;
  // With the defaults the second eel follows after 0.2 to 0.7 seconds.
  m_Timer.Start(Random::Shared().Value() * m_SecondEelDelay + m_MinSecondEelDelay);
  Random::Shared().Value() < 0.5f ? PlayBottomLongEel() : PlayTopLongEel();
}

void LongEelsEmitter::PlayEel(SimpleSpriteAnimator* eel, SceneObject* spawnPoint, Vector3& spawnOffset) {
  if (SkipPlay || !eel || !spawnPoint) return;
  // The deviation is a full width: 1 gives an offset from -0.5 to 0.5.
  spawnOffset.x = (Random::Shared().Value() - 0.5f) * m_LongEelHorizontalDeviation;
  SceneObject& object = eel->Object();
  const Vector3 scale = object.LocalScale();
  // The spawn point decides whether the eel is upside down; abs drops the sign left by the last
  // play, so flips don't add up.
  object.SetLocalScale({scale.x, std::abs(scale.y) * Sign(spawnPoint->WorldScale().y), scale.z});
  object.SetPosition(spawnPoint->Position() + spawnOffset);
  object.SetRotation(spawnPoint->Rotation());
  object.SetActive(true);   // until it has passed
  eel->PlayAnimation(0);
}

void LongEelsEmitter::OnUpdate() {
  if (m_Timer.IsElapsed()) {
    m_TopLongEel && m_TopLongEel->IsPlaying() ? PlayBottomLongEel() : PlayTopLongEel();
    // Stops even if SkipPlay has been set meanwhile, so that second eel is dropped, not put off.
    m_Timer.Stop();
  }
  // Without an owner the eels get no shift; at speed 4 and a frame of 0.02 seconds it is 0.08
  // units.
  const float way = Owner ? Owner->CurrentSpeed() * Utils::DeltaTime : 0;
  for (SimpleSpriteAnimator* eel : {m_TopLongEel.Get(), m_BottomLongEel.Get()})
    if (eel && eel->IsPlaying()) eel->Object().Translate(eel->Object().Right() * -way);
}

}  // namespace Talvo
