/*
 * Gives BaseColorNotifier a field list with no fields in it.
 */
#include "presentation/BaseColorNotifier.h"

namespace Talvo {

FIELDS(BaseColorNotifier);

}  // namespace Talvo
