#include "character/VisualSingObject.h"

namespace Talvo {

FIELDS(VisualSingObject);

}  // namespace Talvo
