/*
 * Calls the derived Trigger when the player enters, until it once returns true; after a refusal
 * the next entry tries again.
 */
#include "character/contexts/ChaseTrigger.h"

#include "character/MainCharacterContextFSM.h"
#include "core/Utils.h"
#include "platform/physics/Collider.h"

namespace Talvo {

FIELDS(ChaseTrigger);

void ChaseTrigger::OnTriggerEnter(Collider& other) {
  if (m_Triggered || !Utils::IsPlayer(other.Object())) return;
  if (auto* girl = other.Object().GetInParents<MainCharacterContextFSM>()) m_Triggered = Trigger(*girl);
}

}  // namespace Talvo
