#include "core/ActivableComponent.h"

namespace Talvo {

FIELDS(ActivableComponent);

}  // namespace Talvo
