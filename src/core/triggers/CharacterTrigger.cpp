/*
 * Turns collider events into one enter and exit state for the characters that IsDesiredCharacter
 * accepts. Leaving and being disabled both go through DoExitTrigger, whose flag keeps a second
 * exit from being told.
 */
#include "core/triggers/CharacterTrigger.h"

#include "character/CharacterComponent.h"
#include "core/Utils.h"
#include "core/boot/MainManager.h"
#include "platform/physics/Collider.h"

namespace Talvo {

FIELDS(CharacterTrigger);
FIELDS(MainCharacterTrigger);

void CharacterTrigger::DoExitTrigger(SceneObject& object) {
  if (!Triggered) return;
  // Cleared before the handler runs, so an exit that is forced from inside it does nothing.
  Triggered = false;
  OnExitTrigger(object);
}

void CharacterTrigger::OnTriggerEnter(Collider& other) {
  if (!IsDesiredCharacter(other.Object())) return;
  Triggered = true;
  OnEnterTrigger(other.Object());
}

void CharacterTrigger::OnTriggerExit(Collider& other) {
  if (IsDesiredCharacter(other.Object())) DoExitTrigger(other.Object());
}

void CharacterTrigger::OnDisable() {
  if (CharacterComponent* character = MainManager::MainCharacter()) DoExitTrigger(character->Object());
}

bool MainCharacterTrigger::IsDesiredCharacter(SceneObject& object) { return Utils::IsPlayer(object); }

}  // namespace Talvo
