/*
 * Names m_PlayCharacterFXOnLastHit as the one field in this component's FIELDS list.
 */
#include "world/BaseBreakableComponent.h"

namespace Talvo {

FIELDS(BaseBreakableComponent, m_PlayCharacterFXOnLastHit);

}  // namespace Talvo
