#pragma once
// Rumbles that level data attaches to trigger volumes and animations.

#include "core/time/Timer.h"
#include "input/Rumble.h"

namespace Talvo {

// Rumbles once in its life, when the player comes into its volume.
class RumbleActionTrigger : public Component {
  COMPONENT(RumbleActionTrigger, Component);

 public:
  void OnTriggerEnter(Collider& other) override;
  void OnUpdate() override;

 private:
  void Rumble();

  float Duration = 0;                // until stopped
  int Intensity = -1;                // none
  RumblePriority Priority = RumblePriority::Medium;
  bool HasDelay = false;
  float DelayTime = 1;               // seconds, from the last entry
  bool m_Triggered = false;
  Timer m_DelayTimer;
};

// Called by animations.
class RumbleEventHandler : public Component {
  COMPONENT(RumbleEventHandler, Component);

 public:
  NESTED_ENUM_TABLE(RumbleEventType, Strong = 0, Mid = 1, Weak = 2);
  void TriggerRumble(RumbleEventType type);   // at medium priority whatever the settings say
  const RumbleSettings* GetSettings(RumbleEventType type) const;   // none for another value

 private:
  RumbleSettings m_StrongRumble, m_MidRumble, m_WeakRumble;
};

}  // namespace Talvo
