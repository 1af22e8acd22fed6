/*
 * Supplies the field list of EelBossComponent, which names Head.
 */
#include "creatures/EelBossComponent.h"

namespace Talvo {

FIELDS(EelBossComponent, Head);

}  // namespace Talvo
