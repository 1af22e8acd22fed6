/*
 * Supplies the field list of ActivableComponent, which is empty.
 */
#include "core/triggers/ActivableComponent.h"

namespace Talvo {

FIELDS(ActivableComponent);

}  // namespace Talvo
