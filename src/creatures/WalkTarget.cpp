/*
 * Names the fields of WalkTarget for the FIELDS macro.
 */
#include "creatures/WalkTarget.h"

namespace Talvo {

FIELDS(WalkTarget, TargetObject, ReachDistance, WaitTimeRandomRange);

}  // namespace Talvo
