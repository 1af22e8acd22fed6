#include "sequences/Actions.h"

namespace Talvo {

FIELDS(InstantAction);
FIELDS(ConditionAction, trueEvent, falseEvent);

}  // namespace Talvo
