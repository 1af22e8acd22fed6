/*
 * Answers questions about the girl's moves through the main character that MainManager holds, and
 * says no while she or her context machine is missing.
 */
#include "character/Girl.h"

#include "character/CharacterComponent.h"
#include "character/MainCharacterContextFSM.h"
#include "core/boot/MainManager.h"

namespace Talvo {

MainCharacterContextFSM* GirlMoves() {
  const CharacterComponent* girl = MainManager::MainCharacter();
  return girl ? girl->ContextFSM() : nullptr;
}

// ShouldApplyHeavyWeight's default time decides when a transformation begins to count.
bool IsGirlHeavy() {
  const MainCharacterContextFSM* girl = GirlMoves();
  return girl && girl->ShouldApplyHeavyWeight();
}

bool IsGirlGrounded() {
  const MainCharacterContextFSM* girl = GirlMoves();
  return girl && girl->IsGrounded();
}

bool IsGirlInDiveBoost(float normalizedTime) {
  MainCharacterContextFSM* girl = GirlMoves();
  return girl && girl->CharacterContextHelper().IsAtDiveBoostTime(normalizedTime);
}

}  // namespace Talvo
