/*
 * Sets all five powers from its own fields when the player enters, so a field left false takes
 * that power away.
 */
#include "save/progress/SetPlayerProgressionTrigger.h"

#include "core/Utils.h"
#include "core/boot/MainManager.h"
#include "platform/physics/Collider.h"
#include "save/progress/PlayerProgressionManager.h"

namespace Talvo {

FIELDS(SetPlayerProgressionTrigger, Agility, Heavy, Lightness, Dive, Sing, TriggerOnce);

void SetPlayerProgressionTrigger::OnTriggerEnter(Collider& other) {
  if (m_Triggered || !Utils::IsPlayer(other.Object())) return;
  // In the order of PlayerProgressionManager::Powers, because one index reads both.
  const bool given[] = {Agility, Heavy, Lightness, Dive, Sing};
  for (std::size_t i = 0; i < PlayerProgressionManager::Powers.size(); ++i)
    MainManager::PlayerProgression()->SetPower(PlayerProgressionManager::Powers[i], given[i]);
  m_Triggered = TriggerOnce;
}

}  // namespace Talvo
