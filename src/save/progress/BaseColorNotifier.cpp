/*
 * Gives the base an empty field list, as it has no data of its own.
 */
#include "save/progress/BaseColorNotifier.h"

namespace Talvo {

FIELDS(BaseColorNotifier);

}  // namespace Talvo
