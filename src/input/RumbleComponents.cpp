/*
 * Starts rumbles by packing values from level data into a RumbleSettings and executing it, either
 * when the player enters a volume, at once or after a delay, or when an animation names a
 * strength.
 */
#include "input/RumbleComponents.h"

#include "platform/physics/Collider.h"

namespace Talvo {

FIELDS(RumbleActionTrigger, Duration, Intensity, Priority, HasDelay, DelayTime);
FIELDS(RumbleEventHandler, m_StrongRumble, m_MidRumble, m_WeakRumble);
OPERATIONS(RumbleEventHandler, TriggerRumble);

void RumbleActionTrigger::OnTriggerEnter(Collider& other) {
  if (m_Triggered || !Utils::IsPlayer(other.Object())) return;
  if (!HasDelay) return Rumble();
  // OnUpdate has to run to watch the timer. It disables the component again once the rumble has
  // fired or when no timer is started.
  SetEnabled(true);
  m_DelayTimer.Start(DelayTime);
}

void RumbleActionTrigger::OnUpdate() {
  if (m_DelayTimer.IsElapsed() && !m_Triggered) Rumble();
  if (!m_DelayTimer.IsStarted() || m_Triggered) SetEnabled(false);
}

void RumbleActionTrigger::Rumble() {
  // Set for good, so later entries return early in OnTriggerEnter.
  m_Triggered = true;
  RumbleSettings{Duration, Intensity, Priority}.Execute();
}

const RumbleSettings* RumbleEventHandler::GetSettings(RumbleEventType type) const {
  switch (type) {
    case RumbleEventType::Strong: return &m_StrongRumble;
    case RumbleEventType::Mid: return &m_MidRumble;
    case RumbleEventType::Weak: return &m_WeakRumble;
  }
  return nullptr;
}

void RumbleEventHandler::TriggerRumble(RumbleEventType type) {
  if (const RumbleSettings* settings = GetSettings(type))
    RumbleSettings{settings->Duration, settings->Intensity}.Execute();
}

}  // namespace Talvo
