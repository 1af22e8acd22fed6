#pragma once
// A condition of level data: what the girl must be doing.

#include "character/CharacterStates.h"

namespace Talvo {

struct MainCharacterStateSelection {
  bool m_WaitForCharacterState = false;      // false: always met
  CharacterStates m_SelectedState = CharacterStates::AgilityGround;
  int m_SelectedCustomState = 0;             // the value of the sub-state plus 1; 0 is any
  RECORD(MainCharacterStateSelection);

  bool IsValidated() const;
};

}  // namespace Talvo
