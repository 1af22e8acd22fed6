/*
 * Answers questions about the girl's weight and dive by asking her context state machine; both
 * answers are false while there is no main character.
 */
#include "creatures/Senses.h"

#include "character/CharacterComponent.h"
#include "character/MainCharacterContextFSM.h"
#include "core/boot/MainManager.h"

namespace Talvo {

FIELDS(WalkTarget, TargetObject, ReachDistance, WaitTimeRandomRange);

bool IsGirlHeavy() {
  CharacterComponent* girl = MainManager::MainCharacter();
  return girl && girl->ContextFSM()->ShouldApplyHeavyWeight();
}

bool IsGirlInDiveBoost(float normalizedTime) {
  CharacterComponent* girl = MainManager::MainCharacter();
  return girl && girl->ContextFSM()->CharacterContextHelper().IsAtDiveBoostTime(normalizedTime);
}

}  // namespace Talvo
