/*
 * Registers the group with the progression while it is enabled, and lets it catch up with a power
 * that was unlocked before.
 */
#include "save/progress/PowerGroup.h"

#include "core/boot/MainManager.h"

namespace Talvo {

FIELDS(PowerGroup, m_Power, m_Action);

void PowerGroup::OnEnable() {
  PlayerProgressionManager* progression = MainManager::PlayerProgression();
  if (!progression) return;
  progression->AddPowerGroup(*this);
  // With the power locked, the look stays as it was.
  if (progression->IsPowerUnlocked(m_Power)) SetLook(true);
}

void PowerGroup::OnDisable() {
  if (PlayerProgressionManager* progression = MainManager::PlayerProgression()) progression->RemovePowerGroup(*this);
}

}  // namespace Talvo
