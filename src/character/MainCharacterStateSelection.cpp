/*
 * Tells whether the girl is in the context that level data asks for, and in the right sub-state of
 * it.
 */
#include "character/MainCharacterStateSelection.h"

#include "character/CharacterComponent.h"
#include "character/MainCharacterContextFSM.h"
#include "core/boot/MainManager.h"

namespace Talvo {

FIELDS(MainCharacterStateSelection, m_WaitForCharacterState, m_SelectedState, m_SelectedCustomState);

bool MainCharacterStateSelection::IsValidated() const {
  if (!m_WaitForCharacterState) return true;
  CharacterComponent* character = MainManager::MainCharacter();
  MainCharacterContextFSM* contexts = character ? character->ContextFSM() : nullptr;
  // No character means not met. A custom state of 3 asks for sub-state 2, and 1 for sub-state 0.
  return contexts && contexts->IsInContext(m_SelectedState) &&
         (m_SelectedCustomState == 0 ||
          m_SelectedCustomState - 1 == contexts->GetCurrentCustomStatePerState(m_SelectedState));
}

}  // namespace Talvo
