/*
 * Remembers whether the object is to be seen, and switches it if there is one.
 */
#include "save/progress/SwitchedGroup.h"

namespace Talvo {

FIELDS(SwitchedGroup, m_ObjectToSwitch);

void SwitchedGroup::SetVisible(bool visible) {
  m_isVisible = visible;
  if (m_ObjectToSwitch) m_ObjectToSwitch->SetActive(visible);
}

}  // namespace Talvo
