#pragma once
// A wheel of blades that turns steadily. The girl slows it by standing on a rising blade, and stops it by her weight.

#include "audio/AudioEventRef.h"
#include "core/triggers/CharacterTrigger.h"
#include "platform/physics/Collider.h"

namespace Talvo {

class MillComponent : public CharacterTrigger {
  COMPONENT(MillComponent, CharacterTrigger);

 public:
  float RotatingSpeed() const { return m_RotatingSpeed; }
  void SetRotatingSpeed(float degreesPerSecond) { m_RotatingSpeed = degreesPerSecond; }
  bool CanSlowdownBlades() const;          // she stands on a blade that comes up under her

  void OnUpdate() override;

 private:
  void UpdateSpeed();
  void UpdateSounds(bool slowed);
  void RotateSelf();
  void UpdateColliders();

  float m_RotatingSpeed = 10;              // degrees a second
  bool m_SlowDownOnStand = false;
  float m_SlowRotatingSpeed = 5;
  float m_Acceleration = 10;               // degrees per second squared
  bool m_AntiClockWise = false;
  std::vector<Ref<EdgeCollider>> m_Blades; // with their ground lines beside them
  float m_BladesMinAngle = 40;             // from the horizontal
  AudioEventRef PlayAudioEvent, StopAudioEvent;
  float m_TargetRotatingSpeed = 0, m_CurrentRotatingSpeed = 0;
  bool m_AudioPlaying = false;
  bool m_IsSlowed = false;                 // as last told to the sound engine
};

}  // namespace Talvo
