/*
 * Registers the fields of the shared action shapes and runs the delayed move, in which one timer
 * serves first the wait and then the move.
 */
#include "sequences/Actions.h"

namespace Talvo {

FIELDS(InstantAction);
FIELDS(ConditionAction, trueEvent, falseEvent);
FIELDS(QuestionAction);
FIELDS(LastingAction, m_FinishedEvent);
FIELDS(DelayedMoveAction, m_FinishEvent, m_InterPolationTime, m_DelayTime, m_EasyType);

void DelayedMoveAction::OnEnter() {
  m_Move.Time.Start(Max(m_DelayTime, 0.0f));
  m_Waitting = true;
  // Without a delay, or when nothing can move, the first step runs on entry and not at the next
  // update.
  if (m_DelayTime <= 0 || !CanMove()) OnUpdate();
}

void DelayedMoveAction::OnUpdate() {
  if (!CanMove()) return Finish(m_FinishEvent);
  if (m_Waitting) {
    if (!m_Move.Time.IsElapsed()) return;
    m_Waitting = false;
    m_Move.Start(Max(Get(m_InterPolationTime), 0.0f), Place());   // without a time it is there at once
  }
  MoveTo(m_Move.To(Goal(), m_EasyType));
  if (m_Move.Time.IsElapsed()) Finish(m_FinishEvent);
}

}  // namespace Talvo
