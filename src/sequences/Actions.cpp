#include "sequences/Actions.h"

namespace Talvo {

FIELDS(InstantAction);
FIELDS(ConditionAction, trueEvent, falseEvent);
FIELDS(QuestionAction);
FIELDS(LastingAction, m_FinishedEvent);

}  // namespace Talvo
