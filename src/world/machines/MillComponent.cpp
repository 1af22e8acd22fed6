/*
 * Turns a mill and lets the girl brake it by standing on a blade. Each update picks a target
 * speed, moves the current speed towards it, rotates, and then refreshes the blade colliders so
 * that they fit the new pose. Her light standing gives the slow speed, and her weight brings the
 * target to zero.
 */
#include "world/machines/MillComponent.h"

#include "audio/AudioManager.h"
#include "audio/SoundIds.h"
#include "character/CharacterComponent.h"
#include "character/Girl.h"
#include "character/MainCharacterContextFSM.h"
#include "character/controller/CharacterController2D.h"
#include "core/boot/MainManager.h"
#include "world/machines/Level.h"
#include "world/movers/Turning.h"

namespace Talvo {

FIELDS(MillComponent, m_RotatingSpeed, m_SlowDownOnStand, m_SlowRotatingSpeed, m_Acceleration, m_AntiClockWise,
       m_Blades, m_BladesMinAngle, PlayAudioEvent, StopAudioEvent);

void MillComponent::OnUpdate() {
  UpdateSpeed();
  RotateSelf();
  UpdateColliders();
}

void MillComponent::UpdateSpeed() {
  const bool slowed = m_SlowDownOnStand && Triggered && CanSlowdownBlades();
  m_TargetRotatingSpeed = !slowed ? m_RotatingSpeed : IsGirlHeavy() ? 0 : m_SlowRotatingSpeed;
  UpdateSounds(slowed);
  m_CurrentRotatingSpeed =
      MoveTowards(m_CurrentRotatingSpeed, m_TargetRotatingSpeed, m_Acceleration * Utils::DeltaTime);
}

bool MillComponent::CanSlowdownBlades() const {
  CharacterComponent* girl = MainManager::MainCharacter();
  const CharacterController2D* body = girl ? girl->Controller() : nullptr;
  if (!body || !body->IsGrounded()) return false;
  const float side = Utils::MainCharacterPosition.x - Position().x;
  const CustomEdgeCollider* ground = body->State().LastValidCustomGroundObject;
  // She brakes only on the side where the blades rise against her: to the right of the axle on an
  // anticlockwise mill, to the left on a clockwise one. Exactly above the axle she has no effect.
  if (!ground || (m_AntiClockWise ? side <= 0 : side >= 0)) return false;
  return std::any_of(m_Blades.begin(), m_Blades.end(),
                     [&](const Ref<EdgeCollider>& blade) { return blade && &blade->Object() == &ground->Object(); });
}

void MillComponent::UpdateSounds(bool slowed) {
  if (slowed != std::exchange(m_IsSlowed, slowed))
    if (AudioManager* audio = MainManager::AudioManager())
      audio->SetRTPCValue(SoundIds::GAME_PARAMETERS::GP_SYS_SPEED, slowed ? 1 : 0, Object(), 2000);
  // Follows the target and not the current speed, so the stop event is posted as soon as she
  // weighs it down, while the mill may still be running out.
  const bool turns = m_TargetRotatingSpeed > 0;
  if (turns != std::exchange(m_AudioPlaying, turns))
    AudioManager::Post(turns ? PlayAudioEvent : StopAudioEvent, &Object());
}

void MillComponent::RotateSelf() {
  const float step = m_CurrentRotatingSpeed * Utils::DeltaTime;
  TurnBy(Object(), m_AntiClockWise ? step : -step);
}

// The blades of a clockwise mill are drawn across its arms: they lie level when their objects stand upright.
void MillComponent::UpdateColliders() {
  // The comparison turns the test round for clockwise mills. With a limit of 40, a blade at 90
  // degrees is solid on a clockwise mill and off on an anticlockwise one; at 10 degrees it is the
  // reverse.
  for (EdgeCollider* blade : m_Blades)
    if (blade) blade->SetEnabled(IsNearHorizontal(blade->Object(), m_BladesMinAngle) == m_AntiClockWise);
}

}  // namespace Talvo
