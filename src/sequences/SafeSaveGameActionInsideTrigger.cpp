/*
 * Being enabled is what makes this component wait: it is off from creation, entering turns it on,
 * and leaving or saving turns it off. While it is on, OnUpdate keeps asking whether the girl can
 * save safely. The ID of the last save point lies in the player's progression, so entering the
 * same one twice running does not arm it again.
 */
#include "sequences/SafeSaveGameActionInsideTrigger.h"

#include "character/CharacterComponent.h"
#include "character/Girl.h"
#include "character/MainCharacterContextFSM.h"
#include "core/Utils.h"
#include "core/boot/MainManager.h"
#include "platform/physics/Collider.h"
#include "save/progress/PlayerProgressionManager.h"

namespace Talvo {

FIELDS(SafeSaveGameActionInsideTrigger, Action, TriggerOnce);

void SafeSaveGameActionInsideTrigger::OnCreate() {
  PersistentComponent::OnCreate();
  SetEnabled(false);
}

void SafeSaveGameActionInsideTrigger::OnTriggerEnter(Collider& other) {
  if (!Utils::IsPlayer(other.Object()) || m_Triggered) return;
  if (MainManager::PlayerProgression()->LastSaveGameTriggeredID == ComponentID) return;
  m_InsideTrigger = true;
  SetEnabled(true);
}

void SafeSaveGameActionInsideTrigger::OnTriggerExit(Collider& other) {
  if (!Utils::IsPlayer(other.Object())) return;
  m_InsideTrigger = false;
  SetEnabled(false);
}

void SafeSaveGameActionInsideTrigger::OnUpdate() {
  MainCharacterContextFSM* girl = GirlMoves();
  if (!m_InsideTrigger || !girl || !girl->CharacterContextHelper().CanDoSafeSaveGame()) return;
  // Stored before DoAction, so the save starts with this ID already in place.
  MainManager::PlayerProgression()->LastSaveGameTriggeredID = ComponentID;
  // Safe it is already.
  if (Action.Action == SaveGameActionWrapper::SaveAction::SafeSaveProgress)
    Action.Action = SaveGameActionWrapper::SaveAction::SaveProgress;
  Action.DoAction();
  m_Triggered = TriggerOnce;
  SetEnabled(false);
}

}  // namespace Talvo
